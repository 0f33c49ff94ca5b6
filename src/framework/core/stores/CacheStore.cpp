/*
 * Keeps one owner's values in a table in memory and mirrors it in a file with an earlier copy
 * beside it. Setters change only the table and raise hasChanged; Save writes it out. Load switches
 * the owner: a table whose write failed waits in unsaved under its file name, and comes back when
 * that owner is loaded again or goes out with a later Save. While obstacle holds a text, Save does
 * not write the current table. The mutex guards this state; the private helpers that touch it
 * expect the caller to hold it.
 */
#include "framework/core/stores/CacheStore.h"

#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Pattern.h"
#include "framework/core/stores/FileTools.h"

namespace Qel {

namespace {

constexpr const char* before = ".before";

// A preference of a wrong kind must not end the page that reads it.
template <class T>
T Converted(const Value& value, T (Value::*convert)() const, T otherwise)
{
    try
    {
        return (value.*convert)();
    }
    catch (const DataError&)
    {
        return otherwise;
    }
}

}

bool CacheStore::HasKey(std::string_view key) const
{
    std::lock_guard lock(mutex);
    return table.contains(key);
}

void CacheStore::SetObject(std::string_view key, const Value& value)
{
    std::lock_guard lock(mutex);
    Set(key, value);
}

void CacheStore::SetObjects(const ValueMap& entries)
{
    std::lock_guard lock(mutex);
    // One lock covers all entries, so no reader sees only half of them.
    for (const auto& [key, value] : entries)
        Set(key.ToText(), value);
}

void CacheStore::Set(std::string_view key, const Value& value)
{
    // A new key always counts as a change. For a known key an equal value returns early, so that
    // Save has nothing to write.
    const auto [entry, isNew] = table.try_emplace(std::string(key), value);
    if (!isNew && Same(entry->second, value))
        return;
    entry->second = value;
    hasChanged = true;
}

Value CacheStore::GetObject(std::string_view key) const
{
    std::lock_guard lock(mutex);
    const auto found = table.find(key);
    return found == table.end() ? Value() : found->second;
}

std::string CacheStore::GetString(std::string_view key) const
{
    return Converted(GetObject(key), &Value::ToText, {});
}

int32_t CacheStore::GetInt(std::string_view key) const
{
    return Converted(GetObject(key), &Value::ToInt32, 0);
}

float CacheStore::GetFloat(std::string_view key) const
{
    return Converted(GetObject(key), &Value::ToFloat, 0.0f);
}

bool CacheStore::GetBool(std::string_view key) const
{
    return Converted(GetObject(key), &Value::ToBool, false);
}

std::string CacheStore::GetString(std::string_view key, std::string_view defaultValue)
{
    // Reading with a default stores it when the key is missing, and so can cause a write at the
    // next Save. A stored value that does not convert stays in the table; only the caller gets the
    // default.
    return Converted(GetOrAdd(key, defaultValue), &Value::ToText, std::string(defaultValue));
}

int32_t CacheStore::GetInt(std::string_view key, int32_t defaultValue)
{
    return Converted(GetOrAdd(key, defaultValue), &Value::ToInt32, defaultValue);
}

float CacheStore::GetFloat(std::string_view key, float defaultValue)
{
    return Converted(GetOrAdd(key, defaultValue), &Value::ToFloat, defaultValue);
}

bool CacheStore::GetBool(std::string_view key, bool defaultValue)
{
    return Converted(GetOrAdd(key, defaultValue), &Value::ToBool, defaultValue);
}

Value CacheStore::GetOrAdd(std::string_view key, const Value& defaultValue)
{
    // Search and insertion share one lock, so another thread cannot add the key in between.
    std::lock_guard lock(mutex);
    const auto found = table.find(key);
    if (found != table.end())
        return found->second;
    table.emplace(key, defaultValue);
    hasChanged = true;
    return defaultValue;
}

void CacheStore::DeletePrefixKey(std::string_view prefix)
{
    const Pattern pattern("^" + std::string(prefix));
    std::lock_guard lock(mutex);
    // The number of erased entries serves as the condition: when nothing matched, hasChanged keeps
    // its value.
    if (std::erase_if(table, [&](const auto& entry) { return pattern.Matches(entry.first); }))
        hasChanged = true;
}

void CacheStore::DeleteKey(std::string_view key)
{
    std::lock_guard lock(mutex);
    if (const auto found = table.find(key); found != table.end())
    {
        table.erase(found);
        hasChanged = true;
    }
}

void CacheStore::DeleteAll()
{
    std::lock_guard lock(mutex);
    // An earlier unsaved change must survive the clearing of an empty table, hence no plain
    // assignment.
    hasChanged |= !table.empty();
    table.clear();
}

CacheStore::Found CacheStore::Load(std::string_view id)
{
    std::lock_guard lock(mutex);
    // This must come before owner changes, as FileOfOwner still has to name the old file. Only a
    // table whose write failed is kept; other changes are lost with the table, so Save has to come
    // before Load.
    if (hasFailed)
        unsaved[FileOfOwner()] = std::move(table);
    owner = id;
    // A waiting table is newer than its file and takes the file's place. Loading the same owner
    // again after a failed write also ends here, with its table intact.
    const auto waiting = unsaved.extract(FileOfOwner());
    if (waiting.empty())
        return ReadFiles();
    table = std::move(waiting.mapped());
    // Both flags are raised so that the next Save writes the table and another Load before that
    // would park it again.
    hasChanged = hasFailed = true;
    obstacle.clear();
    return Found::Sound;
}

CacheStore::Found CacheStore::ReadFiles()
{
    table.clear();
    hasChanged = hasFailed = false;
    obstacle.clear();
    const std::string file = FileOfOwner();
    std::vector<std::string> damaged;
    bool isRead = false;
    for (const std::string& copy : {file, file + before})
    {
        // A process that was killed in a save leaves only the second one, which is whole.
        if (isRead || !Files::Exists(copy))
            continue;
        const Result<std::string> bytes = Files::Read(copy);
        if (!bytes)
        {
            // The file may be sound though it cannot be read now, so the obstacle keeps Save from
            // writing over it until a Load succeeds.
            obstacle = bytes.ErrorText();
            return Found::Closed;
        }
        if (std::optional<Table> read = Read(*bytes))
        {
            table = *std::move(read);
            isRead = true;
        }
        else
            damaged.push_back(copy);
    }
    for (const std::string& copy : damaged)
        PutAside(copy);
    // With no file at all this is Sound with an empty table. A damaged file and a readable earlier
    // copy give Before; if no copy could be decoded, it is Damaged.
    if (damaged.empty())
        return Found::Sound;
    return isRead ? Found::Before : Found::Damaged;
}

// Or the next save would put the damaged file in the place of the sound one.
void CacheStore::PutAside(const std::string& damaged)
{
    const auto moved = Files::Move(damaged, damaged + ".broken-" + std::to_string(Clock::UnixSeconds()));
    // If the file cannot be moved, Save must not replace it either.
    if (!moved)
        obstacle = moved.ErrorText();
}

bool CacheStore::GoBack(const std::function<bool()>& isWhole)
{
    const std::string file = File();
    const Result<std::string> bytes = Files::Read(file + before);
    std::optional<Table> other = bytes ? Read(*bytes) : std::nullopt;
    if (!other)
        return false;
    // Swapping twice restores the first state, so the same step also undoes the exchange.
    const auto exchange = [&] {
        std::lock_guard lock(mutex);
        std::swap(table, *other);
    };
    exchange();
    // The lock is free during this call, so the check can use the getters, which take it
    // themselves. It sees the earlier copy's values as the current ones.
    if (!isWhole())
    {
        exchange();
        return false;
    }
    std::lock_guard lock(mutex);
    // Otherwise the next Load would read the rejected file again.
    PutAside(file);
    return true;
}

std::optional<CacheStore::Table> CacheStore::Read(std::string_view bytes)
{
    const Result<Value> stored = FileTools::Deserialize(bytes);
    if (!stored || stored->GetKind() != Value::Kind::Map)
        return {};
    Table table;
    // Keys of other kinds become text here; when two give the same text, the later one wins.
    for (const auto& [key, value] : stored->Entries())
        table.insert_or_assign(FormatArgument(key).Text(), value);
    return table;
}

Result<void> CacheStore::Save()
{
    std::lock_guard lock(mutex);
    Result<void> earlier;
    // Tables of earlier owners are tried first, even when the current one is blocked or unchanged.
    // Those written leave the list, the others wait for the next Save.
    std::erase_if(unsaved, [&earlier](const auto& entry) {
        const Result<void> written = Write(entry.first, entry.second);
        if (!written)
            earlier = written;
        return bool(written);
    });
    if (!obstacle.empty())
        return Error{obstacle};
    if (!hasChanged)
        return earlier;
    const Result<void> written = Write(FileOfOwner(), table);
    // A failure leaves both flags up: the next Save tries again, and a Load in between parks the
    // table.
    hasChanged = hasFailed = !written;
    // The current table's own error goes before one from a waiting table.
    return written ? earlier : written;
}

Result<void> CacheStore::Write(const std::string& file, const Table& table)
{
    ValueMap entries(table.begin(), table.end());
    return Files::WriteKeepingOld(file, file + before, FileTools::Serialize(Value::Map(std::move(entries))));
}

// For callers without the lock; code that holds it uses FileOfOwner instead.
std::string CacheStore::File() const
{
    std::lock_guard lock(mutex);
    return FileOfOwner();
}

std::string CacheStore::FileOfOwner() const
{
    // The owner's safe name stands directly before the store's name, with no separator; without an
    // owner the file has the store's name alone.
    return Folders::Data() + "/" + (owner.empty() ? "" : Files::SafeName(owner)) + name;
}

CacheStore& DataCache()
{
    // The store is never deleted, so it can still be used while other static objects are destroyed
    // at exit.
    static CacheStore& store = *new CacheStore("DataCache");
    return store;
}

CacheStore& PlayerCache()
{
    static CacheStore& store = *new CacheStore("PlayerCache");
    return store;
}

}
