/*
 * Makes format arguments from Json and Value, choosing masked text for containers and plain text
 * for the rest. Numbers also carry their value and whether they are whole, which decides how the
 * forms of Append treat them.
 */
#include "engine/base/json/Json.h"
#include "engine/base/text/Format.h"
#include "engine/base/values/Value.h"

// Whole documents go out only with their tokens blanked.

FormatArgument::FormatArgument(const Json& value)
    : text(value.IsObject() || value.IsArray() ? value.MaskedText() : value.ToText()),
      number(value.IsNumber() ? value.ToNumber() : 0), isNumber(value.IsNumber()),
      isWhole(value.GetKind() == Json::Kind::Int)
{
}

FormatArgument::FormatArgument(const Value& value)
    : number(value.IsNumber() ? value.ToDouble() : 0), isNumber(value.IsNumber()), isWhole(value.IsInteger())
{
    switch (value.GetKind())
    {
    // Bytes are masked like the containers.
    case Value::Kind::Bytes:
    case Value::Kind::Array:
    case Value::Kind::Map:
    case Value::Kind::Object:
        text = value.MaskedText();
        break;
    default:
        text = value.ToText();
    }
}
