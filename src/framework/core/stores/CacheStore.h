#pragma once

#include "engine/base/Result.h"
#include "engine/base/values/Value.h"

#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

namespace Qel {

// A table of texts, numbers, bools and lists, kept whole in one file of the data folder. Any thread.
//
// Sets change the table alone; Save writes it when it has changed. A process that is killed meanwhile leaves
// the old file or the new one. The file before the last save stays beside it as ".before", and takes over
// when the first one is damaged.
class CacheStore
{
public:
    // What Load has found.
    enum class Found : uint8_t
    {
        Sound,   // or nothing at all
        Before,  // the file was damaged: the one before the last save has taken over
        Damaged, // and so was that one: the table is empty
        Closed   // the file cannot be opened. It stays as it is, and no save works until the next Load
    };

    explicit CacheStore(std::string name) : name(std::move(name)) {}

    bool HasKey(std::string_view key) const;

    // A value that it holds already changes nothing.
    void SetObject(std::string_view key, const Value& value);
    // A save has all of them or none.
    void SetObjects(const ValueMap& entries);
    void SetString(std::string_view key, std::string_view value) { SetObject(key, value); }
    void SetInt(std::string_view key, int32_t value) { SetObject(key, value); }
    void SetFloat(std::string_view key, float value) { SetObject(key, value); }
    void SetBool(std::string_view key, bool value) { SetObject(key, value); }
    void SetLong(std::string_view key, int64_t value) { SetObject(key, value); }

    // Nil when the key is absent.
    Value GetObject(std::string_view key) const;
    // An absent key reads as "", 0 or false. Values of another kind are converted; what can't be reads as the
    // default.
    std::string GetString(std::string_view key) const;
    int32_t GetInt(std::string_view key) const;
    float GetFloat(std::string_view key) const;
    bool GetBool(std::string_view key) const;
    // An absent key takes the default, which the next save then writes.
    std::string GetString(std::string_view key, std::string_view defaultValue);
    int32_t GetInt(std::string_view key, int32_t defaultValue);
    float GetFloat(std::string_view key, float defaultValue);
    bool GetBool(std::string_view key, bool defaultValue);

    // The prefix is a regular expression.
    void DeletePrefixKey(std::string_view prefix);
    void DeleteKey(std::string_view key);
    void DeleteAll();

    // Replaces the table by that of the file, which belongs to the given owner. Damaged files are kept under
    // another name.
    Found Load(std::string_view id = {});
    // For who finds that values are missing which are always saved together. What was there before the last
    // save takes over, if that is whole; else nothing changes.
    bool GoBack(const std::function<bool()>& isWhole);
    // What could not be written is tried again by the next save, also when another owner has come since.
    Result<void> Save();
    std::string File() const;

private:
    using Table = std::map<std::string, Value, std::less<>>;

    Found ReadFiles();
    void PutAside(const std::string& damaged);
    static Result<void> Write(const std::string& file, const Table& table);
    void Set(std::string_view key, const Value& value);
    Value GetOrAdd(std::string_view key, const Value& defaultValue);
    static std::optional<Table> Read(std::string_view bytes);
    std::string FileOfOwner() const;

    const std::string name;

    mutable std::mutex mutex;
    std::string owner;
    Table table;
    bool hasChanged = false;
    bool hasFailed = false;               // to save what has changed
    std::string obstacle;                 // why the files must not be written
    std::map<std::string, Table> unsaved; // of earlier owners, by file
};

// The store of the program, and that of the player who is signed in.
CacheStore& DataCache();
CacheStore& PlayerCache();

}
