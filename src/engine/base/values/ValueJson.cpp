/*
 * Converts recursively between Json and Value, choosing by the kind of the source. The way there
 * and back is not exact: floats return as doubles, and cells as arrays.
 */
#include "engine/base/values/ValueJson.h"

Value ValueOf(const Json& json)
{
    // Declared ahead of the switch, because a case label may not jump past their construction.
    ValueArray items;
    ValueMap entries;
    switch (json.GetKind())
    {
    case Json::Kind::Bool:
        return json.ToBool();
    case Json::Kind::Int:
        // The two reads agree if nothing was cut off by the narrower one: 5 becomes an int32,
        // 3000000000 stays an int64.
        return json.ToInt64() == json.ToInt() ? Value(json.ToInt()) : Value(json.ToInt64());
    case Json::Kind::Double:
        return json.ToNumber();
    case Json::Kind::Float:
        return json.ToFloat();
    case Json::Kind::Text:
        return json.TextView();
    case Json::Kind::Array:
        for (size_t i = 0; i < json.Count(); i++)
            items.push_back(ValueOf(json.At(i)));
        return items;
    case Json::Kind::Object:
        for (size_t i = 0; i < json.Count(); i++)
            entries.emplace_back(json.NameAt(i), ValueOf(json.At(i)));
        return Value::Map(std::move(entries));
    default:
        return {};
    }
}

Json JsonOf(const Value& value)
{
    switch (value.GetKind())
    {
    case Value::Kind::Nil:
    case Value::Kind::Object:
        return nullptr;
    case Value::Kind::Bool:
        return value.ToBool();
    case Value::Kind::Float32:
    case Value::Kind::Float64:
        return value.ToDouble();
    case Value::Kind::Text:
        return value.TextView();
    case Value::Kind::Bytes:
        return std::string(value.BytesView().begin(), value.BytesView().end());
    case Value::Kind::Cell:
        return Json::Array({value.ToCell()->x, value.ToCell()->y});
    case Value::Kind::Array:
    {
        const Json list = Json::Array();
        for (const Value& item : value.Items())
            list.Append(JsonOf(item));
        return list;
    }
    case Value::Kind::Map:
    {
        const Json object = Json::Object();
        // Keys that give the same text, such as the number 1 and the text "1", share one name in
        // the object. A key without a text form, such as an array, makes ToText throw.
        for (const auto& [key, item] : value.Entries())
            object.Set(key.ToText(), JsonOf(item));
        return object;
    }
    default:
        // The integer kinds end here. A uint64 above the int64 range throws instead of wrapping
        // round.
        return value.ToInt64();
    }
}
