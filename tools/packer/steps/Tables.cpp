#include "tools/packer/Steps.h"

#include "engine/base/MessagePack.h"
#include "engine/base/Value.h"

namespace {

// A number written with a decimal point is packed as float32, any other as integer.
Value ToValue(const Json& json)
{
    switch (json.GetKind())
    {
    case Json::Kind::Bool:
        return json.ToBool();
    case Json::Kind::Int:
        return json.ToInt64();
    case Json::Kind::Double:
    case Json::Kind::Float:
        return json.ToFloat();
    case Json::Kind::Text:
        return json.TextView();
    case Json::Kind::Array:
    {
        ValueArray items;
        for (size_t i = 0; i < json.Count(); i++)
            items.push_back(ToValue(json.At(i)));
        return items;
    }
    case Json::Kind::Object:
    {
        ValueMap entries;
        for (size_t i = 0; i < json.Count(); i++)
            entries.emplace_back(json.NameAt(i), ToValue(json.At(i)));
        return Value::Map(std::move(entries));
    }
    default:
        return {};
    }
}

}

// Rows of values as MessagePack.
void PackTable(SourceFile& file)
{
    JsonPlaces places;
    const Json table = file.ReadJson(&places);
    if (table.IsMissing())
        return;
    if (!table.IsArray())
        return file.Mistake("a table must be a list of rows");
    for (size_t i = 0; i < table.Count(); i++)
        if (!table.At(i).IsArray())
            file.Mistake("line " + std::to_string(places.LineOf(table, i)) +
                         ": a row must be a list of values");
    file.Add(AssetKind::Text, MessagePack::Write(ToValue(table)));
}
