/*
 * Turns a Json or a Value into the argument that a format call prints. Floating-point numbers and
 * Bools are handed to the constructors for those types, texts are taken as they are, and objects
 * and arrays go out through MaskedText. Null, Missing and nil set no text.
 */
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Value.h"

// Numbers keep their forms; whole documents go out only with their tokens blanked.

FormatArgument::FormatArgument(const Json& value)
{
    switch (value.GetKind())
    {
    case Json::Kind::Missing:
    case Json::Kind::Null:
        break;
    case Json::Kind::Int:
        SetInteger(value.ToInt64());
        break;
    case Json::Kind::Double:
        *this = value.ToNumber();
        break;
    case Json::Kind::Float:
        *this = value.ToFloat();
        break;
    case Json::Kind::Bool:
        *this = value.ToBool();
        break;
    case Json::Kind::Text:
        text = value.TextView();
        break;
    case Json::Kind::Object:
    case Json::Kind::Array:
        text = value.MaskedText();
        break;
    }
}

FormatArgument::FormatArgument(const Value& value)
{
    if (value.GetKind() == Value::Kind::Float32)
        *this = static_cast<float>(value.ToDouble());
    else if (value.GetKind() == Value::Kind::Float64)
        *this = value.ToDouble();
    else if (value.GetKind() == Value::Kind::Bool)
        *this = value.ToBool();
    else if (value.IsText())
        text = value.TextView();
    else if (!value.IsNil())
        text = value.MaskedText();
    // These come last, since the assignments above replace the whole argument. Integers have no
    // branch of their own and are marked as numbers only here.
    isNumber = value.IsNumber();
    isWhole = value.IsInteger();
}
