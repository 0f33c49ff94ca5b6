#pragma once

#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

// The stores as the program uses them: what is set is on the disk when the call returns. If it can't be,
// Saving tries again and tells the player. Any thread.
namespace Qel::CacheTools {

enum class Store : uint8_t
{
    App,
    Player
};

// An absent key takes the default, which the next save of that store writes.
std::string GetVal(std::string_view key, std::string_view d, Store store = Store::App);
int32_t GetVal(std::string_view key, int32_t d, Store store = Store::App);
float GetVal(std::string_view key, float d, Store store = Store::App);
bool GetBool(std::string_view key, bool d, Store store);
// Only a true bool chooses this form: a text literal would turn into one.
template <std::same_as<bool> T>
bool GetVal(std::string_view key, T d, Store store = Store::App)
{
    return GetBool(key, d, store);
}
// The value as it is stored, or nil.
Value GetVal(std::string_view key);
void SetVal(std::string_view key, const Value& value, Store store = Store::App);
// Several values of the player with one save.
void SetPlayer(const ValueMap& entries);

// Documents, kept as text. An absent or broken one reads as an empty object or array.
Json GetObjVal(std::string_view key);
void SetObjVal(std::string_view key, const Json& object);
Json GetArrVal(std::string_view key);
void SetArrVal(std::string_view key, const Json& array);

// Replies that are kept for some seconds, as lists or documents. Nil or missing when there is none or its
// time is over.
Value GetData(std::string_view key);
Value GetData(std::string_view key, int32_t time);
void SetData(std::string_view key, int32_t seconds, const Value& list);
Json GetJsonData(std::string_view key);
Json GetJsonData(std::string_view key, int32_t time);
void SetJsonData(std::string_view key, int32_t seconds, const Json& node);

using ListReply = std::function<void(Value list)>;
using JsonReply = std::function<void(Json node)>;

// The kept reply at once, or the one that get fetches, which is then kept. A failed fetch gives nil or
// missing and keeps nothing.
void GetData(std::string_view key, int32_t seconds, const std::function<void(ListReply)>& get, ListReply cb);
void GetJsonData(std::string_view key, int32_t seconds, const std::function<void(JsonReply)>& get,
                 JsonReply cb);

// Lists that grow by what changed since the last fetch: get is told its time, 0 at first. A new item takes
// the place of the one it matches, else it comes to the end.
void GetData(std::string_view key, const std::function<void(int32_t since, ListReply)>& get, ListReply cb,
             std::function<bool(const Value& stored, const Value& incoming)> compare);
// Items match when their fields of that name are equal.
void GetData(std::string_view key, std::string_view id,
             const std::function<void(int32_t since, JsonReply)>& get, JsonReply cb);

// Keeps one hook for changes, in place of the earlier one. The stores do not call it.
using ChangeHook = std::function<void(const std::string& key, const Value& value)>;
void RegisterCb(ChangeHook hook);
ChangeHook& cb();

void LoadData();
// As CacheStore::GoBack; the player is told.
void GoBackInData(const std::function<bool()>& isWhole);
void LoadPlayer(std::string_view id);
void SaveData();
void SavePlayer();
void SaveAll();

// From both stores.
void RemovePrefix(std::string_view prefix);
void RemoveKey(std::string_view key);
void Clear();

}
