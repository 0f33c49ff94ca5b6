#pragma once

#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"

// A table as it is authored: a number written with a decimal point becomes a float32, any other an integer.
inline Value TableValue(const Json& json)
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
            items.push_back(TableValue(json.At(i)));
        return items;
    }
    case Json::Kind::Object:
    {
        ValueMap entries;
        for (size_t i = 0; i < json.Count(); i++)
            entries.emplace_back(json.NameAt(i), TableValue(json.At(i)));
        return Value::Map(std::move(entries));
    }
    default:
        return {};
    }
}
