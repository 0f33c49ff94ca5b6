/*
 * Reads, changes and clears values in one of two stores, and follows each setter and removal with
 * a save that goes through Saving. Loading runs through Tell, which reports what the load has
 * found and then saves as well. Getters with a default may change the table but save nothing, so
 * that default waits for the next save of the same store. Documents are turned to text and back
 * here and live in the program's store.
 */
#include "framework/core/stores/CacheTools.h"

#include "framework/core/stores/CacheStore.h"
#include "framework/core/stores/Saving.h"

namespace Qel::CacheTools {

namespace {

CacheStore& In(Store store)
{
    return store == Store::Player ? PlayerCache() : DataCache();
}

// The lambda holds only the enum and looks the store up when it runs, so it stays valid if Saving
// keeps it for another try.
void Save(Store store)
{
    Saving::Run(store == Store::Player ? "PlayerCache" : "DataCache", [store] { return In(store).Save(); });
}

// Sound and Closed have no message of their own. After Closed the store refuses to write until its
// next load, so the save at the end brings that to light.
void Tell(Store store, CacheStore::Found found)
{
    if (found == CacheStore::Found::Before)
        Saving::Tell({"storeBefore", In(store).File()});
    else if (found == CacheStore::Found::Damaged)
        Saving::Tell({"storeDamaged", In(store).File()});
    // Writes nothing, but tells at once if nothing can be saved.
    Save(store);
}

// The default text also sets the kind that is accepted. With "[]" as default, a stored "{}" parses
// as an object, the kinds differ, and the empty array is returned.
Json Parsed(std::string_view key, std::string_view otherwise)
{
    const Json stored = Json::ParseOrMissing(DataCache().GetString(key, otherwise));
    const Json empty = Json::ParseOrMissing(otherwise);
    return stored.GetKind() == empty.GetKind() ? stored : empty;
}

}

std::string GetVal(std::string_view key, std::string_view d, Store store)
{
    return In(store).GetString(key, d);
}

int32_t GetVal(std::string_view key, int32_t d, Store store)
{
    return In(store).GetInt(key, d);
}

float GetVal(std::string_view key, float d, Store store)
{
    return In(store).GetFloat(key, d);
}

bool GetBool(std::string_view key, bool d, Store store)
{
    return In(store).GetBool(key, d);
}

Value GetVal(std::string_view key)
{
    return DataCache().GetObject(key);
}

void SetVal(std::string_view key, const Value& value, Store store)
{
    In(store).SetObject(key, value);
    Save(store);
}

void SetPlayer(const ValueMap& entries)
{
    PlayerCache().SetObjects(entries);
    SavePlayer();
}

Json GetObjVal(std::string_view key)
{
    return Parsed(key, "{}");
}

void SetObjVal(std::string_view key, const Json& object)
{
    SetVal(key, object.Write());
}

Json GetArrVal(std::string_view key)
{
    return Parsed(key, "[]");
}

void SetArrVal(std::string_view key, const Json& array)
{
    SetVal(key, array.Write());
}

void RegisterCb(ChangeHook hook)
{
    cb() = std::move(hook);
}

// The hook is built at the first call, so it can be registered at any point of the start. It is
// empty until then, and calling an empty std::function throws.
ChangeHook& cb()
{
    static ChangeHook hook;
    return hook;
}

void LoadData()
{
    Tell(Store::App, DataCache().Load());
}

// A refusal leaves the table as it was and tells nothing. Success is reported just like a damaged
// file at loading.
void GoBackInData(const std::function<bool()>& isWhole)
{
    if (DataCache().GoBack(isWhole))
        Tell(Store::App, CacheStore::Found::Before);
}

void LoadPlayer(std::string_view id)
{
    Tell(Store::Player, PlayerCache().Load(id));
}

void SaveData()
{
    Save(Store::App);
}

void SavePlayer()
{
    Save(Store::Player);
}

void SaveAll()
{
    SavePlayer();
    SaveData();
}

// Both tables change before the first save. As the prefix is a regular expression, a plain dot in
// it matches any character.
void RemovePrefix(std::string_view prefix)
{
    PlayerCache().DeletePrefixKey(prefix);
    DataCache().DeletePrefixKey(prefix);
    SaveAll();
}

void RemoveKey(std::string_view key)
{
    PlayerCache().DeleteKey(key);
    DataCache().DeleteKey(key);
    SaveAll();
}

void Clear()
{
    PlayerCache().DeleteAll();
    DataCache().DeleteAll();
    SaveAll();
}

}
