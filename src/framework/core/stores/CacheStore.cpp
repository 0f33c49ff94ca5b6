#include "framework/core/stores/CacheStore.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Pattern.h"
#include "framework/core/stores/FileTools.h"

namespace Qel {

namespace {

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

void CacheStore::SetObject(std::string_view key, Value value)
{
    std::lock_guard lock(mutex);
    table.insert_or_assign(std::string(key), std::move(value));
    hasChanged = true;
}

void CacheStore::SetObjects(const ValueMap& entries)
{
    std::lock_guard lock(mutex);
    for (const auto& [key, value] : entries)
        table.insert_or_assign(key.ToText(), value);
    hasChanged |= !entries.empty();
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
    hasChanged |= !table.empty();
    table.clear();
}

void CacheStore::Load(std::string_view id)
{
    if (const Result<void> loaded = LoadTable(id); !loaded)
        Log::Error(loaded.ErrorText());
}

Result<void> CacheStore::LoadTable(std::string_view id)
{
    std::lock_guard lock(mutex);
    owner = id;
    table.clear();
    const std::string file = File();
    if (!Files::Exists(file))
        return {};
    Result<Table> read = Read(file);
    if (read)
    {
        table = *std::move(read);
        return {};
    }
    const std::string aside = file + ".broken-" + std::to_string(Clock::UnixSeconds());
    if (const Result<void> moved = Files::Move(file, aside); !moved)
        return moved;
    if (const Result<void> written = Write(); !written)
        return written;
    return Error{Format("{0} can't be read: {1}. It is kept as {2}", file, read.ErrorText(), aside)};
}

Result<CacheStore::Table> CacheStore::Read(const std::string& file)
{
    const Result<std::string> bytes = Files::Read(file);
    if (!bytes)
        return Error{bytes.ErrorText()};
    const Result<Value> stored = FileTools::Deserialize(*bytes);
    if (!stored)
        return Error{stored.ErrorText()};
    if (stored->GetKind() != Value::Kind::Map)
        return Error{"no table"};
    Table table;
    for (const auto& [key, value] : stored->Entries())
        table.insert_or_assign(FormatArgument(key).Text(), value);
    return table;
}

bool CacheStore::IsUnsaved() const
{
    std::lock_guard lock(mutex);
    return hasChanged;
}

void CacheStore::Save()
{
    std::unique_lock lock(mutex);
    const Result<void> written = hasChanged ? Write() : Result<void>();
    lock.unlock();
    // What could not be written is tried again by the next save.
    if (!written)
        Log::Error(written.ErrorText());
}

Result<void> CacheStore::Write()
{
    ValueMap entries(table.begin(), table.end());
    const Result<void> written =
        Files::Write(File(), FileTools::Serialize(Value::Map(std::move(entries))), Files::Durable::Yes);
    hasChanged = !written;
    return written;
}

std::string CacheStore::File() const
{
    return Folders::Data() + "/" + (owner.empty() ? "" : Files::SafeName(owner)) + name;
}

CacheStore& DataCache()
{
    static CacheStore& store = *new CacheStore("DataCache");
    return store;
}

CacheStore& PlayerCache()
{
    static CacheStore& store = *new CacheStore("PlayerCache");
    return store;
}

}
