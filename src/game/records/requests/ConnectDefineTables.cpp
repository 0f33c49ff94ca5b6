/*
 * Passes relation and referer records through to RecordStores and turns static table assets into
 * rows. A table goes from asset text through MessagePack to an array of raw rows, then through a
 * schema to decoded ones, and LoadRefererData hands the result to the store under the table's
 * type. A table that can't be read is logged and becomes an empty list, so the later steps run on
 * no rows instead of stopping.
 */
#include "game/records/requests/ConnectDefine.h"

#include "engine/base/values/MessagePack.h"
#include "framework/shell/content/Resource.h"
#include "game/records/schema/Define.h"

namespace project::core {

Json ConnectDefine::GetRelationData(std::string_view dataType, std::string_view dataKey)
{
    return RecordStores::GetRelationData(dataType, dataKey);
}

void ConnectDefine::SetRelationData(std::string_view dataType, const Json& relation)
{
    RecordStores::SetRelationData(dataType, relation);
}

Json ConnectDefine::GetRefererData(std::string_view dataType, std::string_view dataKey)
{
    return RecordStores::GetRefererData(dataType, dataKey);
}

void ConnectDefine::SetRefererData(std::string_view dataType, const Json& table)
{
    RecordStores::SetRefererData(dataType, table);
}

Value ConnectDefine::LoadData(std::string_view type)
{
    const auto bytes = Qel::Resource::LoadText(type);
    // A missing asset gets its own error text here, because the bytes may only be dereferenced
    // when they exist.
    const Result<Value> rows = bytes ? MessagePack::Read(*bytes) : Error{"there is no such asset"};
    if (rows && rows->IsArray())
        return *rows;
    // Three failures end here: no asset, bytes that don't decode, and a decoded value that is no
    // array. The caller gets an empty array for each, so only the log tells them from an empty
    // table.
    Log::Error("The table {0} can't be read: {1}", type, rows ? "it is no list of rows" : rows.ErrorText());
    return Value::Array(0);
}

JsonArray ConnectDefine::LoadData(std::string_view type, const Schema& fields)
{
    return JsonArray(Define::ParseList(fields, LoadData(type)));
}

void ConnectDefine::LoadRefererData(const StaticTable& table)
{
    const Value rows = LoadData(table.type);
    const auto decode = [&table](const Value& row) { return Define::Parse(table.fields(), row); };
    // Assigned only after the whole mapping has succeeded, so a failure inside the guard leaves
    // this empty object to be stored.
    Json decoded = Json::Object();
    RunGuarded(Format("the table {0}", table.type), [&] {
        decoded = table.outerKey.empty() ? Define::Map(rows, table.key, decode)
                                         : Define::Map(rows, table.outerKey, table.key, decode);
    });
    SetRefererData(table.type, decoded);
}

}
