/*
 * Decodes one element into JSON by the type of its field. Value picks the converter; structs go
 * back to Define::Parse, and lists and maps to Define with Parse as the decoder of their items, so
 * the calls alternate down to the plain values. The static converters hold no state, and those
 * that return Json can also serve as the parse function of a collection.
 */
#include "game/records/schema/Field.h"

#include "engine/base/text/Text.h"
#include "framework/client/Client.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/records/schema/Define.h"

#include <algorithm>
#include <limits>

namespace project::core {

// Bytes that are not well formed are taken apart into code points and written again, in place of
// being passed on as they are.
static std::string WellFormedText(std::string_view bytes)
{
    return Text::IsWellFormed(bytes) ? std::string(bytes) : Text::FromPoints(Text::Points(bytes));
}

// The corrected time may leave the 32-bit range: 2147483652 becomes 2147483647.
static Json LocalSeconds(int32_t serverSeconds)
{
    // The last of them stands for "never", and has no room for a clock that is ahead.
    using Range = std::numeric_limits<int32_t>;
    return std::clamp<int64_t>(Qel::Corvane::Client::FixTimestamp(serverSeconds), Range::min(), Range::max());
}

Json Field::Value(const ::Value& element) const
{
    // One item and a list of items are enough for the four collections: MapList is a map whose
    // values go through items, ListList a list of such lists.
    const auto item = [this](const ::Value& value) { return Parse(value); };
    const auto items = [&item](const ::Value& values) { return Define::List(values, item); };
    switch (type)
    {
    case FieldType::String:
        return String(element);
    case FieldType::Int:
        return Int(element);
    case FieldType::BigInt:
        return BigInt(element);
    case FieldType::Byte:
        return Byte(element);
    case FieldType::Float:
        return Float(element);
    case FieldType::Boolean:
        return Boolean(element);
    case FieldType::Struct:
        return Define::Parse(fields ? fields() : Schema::Empty(), element);
    case FieldType::List:
        return items(element);
    case FieldType::Map:
        return Define::Map(element, item);
    case FieldType::MapList:
        return Define::Map(element, items);
    case FieldType::ListList:
        return Define::List(element, items);
    case FieldType::Vector2:
        return Vector2(element);
    case FieldType::Times:
        return Times(element);
    case FieldType::Timestamp:
        return Timestamp(element);
    case FieldType::Duration:
        return Duration(element);
    case FieldType::None:
        break;
    }
    return nullptr;
}

Json Field::Parse(const ::Value& element) const
{
    return parse ? parse(element) : Define::Parse(fields ? fields() : Schema::Empty(), element);
}

Json Field::String(const ::Value& element)
{
    // An array is read as byte values, so 72 and 105 give "Hi". Numbers and other kinds become
    // text too.
    if (element.IsText())
        return element.TextView();
    if (element.IsArray())
        return ObjectToString(element);
    if (element.GetKind() != ::Value::Kind::Bytes)
        return element.ToText();
    const auto bytes = element.BytesView();
    return WellFormedText({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

std::string Field::ObjectToString(const ::Value& array)
{
    std::string bytes;
    for (const ::Value& item : array.Items())
        bytes += static_cast<char>(item.ToByte());
    return WellFormedText(bytes);
}

Json Field::Int(const ::Value& element)
{
    return element.ToInt32();
}

Json Field::BigInt(const ::Value& element)
{
    return element.ToInt64();
}

Json Field::Byte(const ::Value& element)
{
    return element.ToByte();
}

Json Field::Float(const ::Value& element)
{
    return element.ToFloat();
}

Json Field::Boolean(const ::Value& element)
{
    return element.ToBool();
}

Json Field::Vector2(const ::Value& element)
{
    namespace SerializeInt = Qel::Corvane::Logic::SerializeInt;
    if (element.GetKind() != ::Value::Kind::Bytes)
        element.Refuse("a position");
    const auto bytes = element.BytesView();
    return bytes.empty() ? "" : SerializeInt::Vector2String(SerializeInt::Byte2Vector(bytes));
}

Json Field::Times(const ::Value& element)
{
    const int32_t seconds = element.ToInt32();
    // Zero skips the clock correction, which would make a real moment of it.
    return seconds == 0 ? Json(0) : LocalSeconds(seconds);
}

Json Field::Timestamp(const ::Value& element)
{
    const int64_t milliseconds = element.ToInt64();
    // The test comes before the division, so 500 counts as a time although it is 0 seconds. The
    // quotient goes back into a Value so that ToInt32 narrows it, not a cast.
    return milliseconds == 0 ? Json(0) : LocalSeconds(::Value(milliseconds / 1000).ToInt32());
}

Json Field::Duration(const ::Value& element)
{
    // The division drops the fraction: 2500 gives 2.
    return ::Value(element.ToInt64() / 1000).ToInt32();
}

Json Field::Object(const ::Value& /*element*/)
{
    return Json::Object();
}

Json Field::Plain(const ::Value& element)
{
    using Kind = ::Value::Kind;
    const Kind kind = element.GetKind();
    if (kind == Kind::Nil || kind == Kind::Array)
        return Define::List(element, Plain);
    if (kind == Kind::Bool)
        return Boolean(element);
    // An unsigned 64-bit number may not fit into BigInt, so it becomes a double, which can round
    // integers above 2 to the power of 53.
    if (element.IsNumber())
        return element.IsInteger() && kind != Kind::UInt64 ? BigInt(element) : Json(element.ToDouble());
    if (kind == Kind::Bytes)
    {
        const auto bytes = element.BytesView();
        // The bytes become an array of numbers and take the array branch above.
        return Plain(ValueArray(bytes.begin(), bytes.end()));
    }
    if (kind != Kind::Map)
        return element.ToText();
    const Json object = Json::Object();
    // Keys of other kinds are turned into text here, where Define::Map refuses them: key 1 becomes
    // "1".
    for (const auto& [name, value] : element.Entries())
        object.Set(name.ToText(), Plain(value));
    return object;
}

}
