#include "engine/base/maths/Rounding.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/base/values/ValueBlock.h"

#include <array>
#include <limits>

void Value::Refuse(std::string_view wanted) const
{
    // Indexed by the number of the kind, so the order here must follow the order of Value::Kind. A
    // text without a number in it, asked for an int32, gives "a text is not an int32".
    static constexpr std::array<std::string_view, 18> names = {
        "nil",     "a bool",   "an int8",  "an int16", "an int32", "an int64",
        "a uint8", "a uint16", "a uint32", "a uint64", "a float",  "a double",
        "a text",  "bytes",    "an array", "a map",    "a cell",   "an object"};
    throw DataError(std::string(names[static_cast<size_t>(kind)]) + " is not " + std::string(wanted));
}

// Tries the sources in order: integers and bools from their bits, fractions by rounding, texts by
// parsing, and nil as 0. A text that doesn't parse falls through to Refuse.
int64_t Value::ToWhole(std::string_view wanted, int64_t min, int64_t max) const
{
    const auto inRange = [&](int64_t whole) {
        if (whole < min || whole > max)
            throw DataError(std::to_string(whole) + " is out of range for " + std::string(wanted));
        return whole;
    };
    // A uint64 of 2^63 or more reads as negative through int64 bits. Without this check
    // 9223372036854775808 would pass ToInt64 as -9223372036854775808.
    if (kind == Kind::UInt64 && Bits<int64_t>() < 0)
        throw DataError(std::to_string(Bits<uint64_t>()) + " is out of range for " + std::string(wanted));
    if (IsInteger() || kind == Kind::Bool)
        return inRange(Bits<int64_t>());
    if (IsNumber())
    {
        // Rounded before the range check, so the limits apply to the whole number that is
        // returned. The cast below is undefined for a double outside int64, hence the test in
        // between.
        const double rounded = RoundEven(ToDouble());
        // The first double above the int64 range; NaN fails the comparison too.
        if (!(rounded >= -0x1p63 && rounded < 0x1p63))
            throw DataError(Text::FromNumber(rounded) + " is out of range for " + std::string(wanted));
        return inRange(static_cast<int64_t>(rounded));
    }
    if (IsText())
        if (const Result<int64_t> parsed = Text::ParseInt(TextView()))
            return inRange(*parsed);
    if (!IsNil())
        Refuse(wanted);
    return 0;
}

template <class T>
static constexpr int64_t smallest = std::numeric_limits<T>::min();
template <class T>
static constexpr int64_t largest = std::numeric_limits<T>::max();

int32_t Value::ToInt32() const
{
    return static_cast<int32_t>(ToWhole("an int32", smallest<int32_t>, largest<int32_t>));
}

int64_t Value::ToInt64() const
{
    return ToWhole("an int64", smallest<int64_t>, largest<int64_t>);
}

uint64_t Value::ToUInt64() const
{
    // Its own kind skips ToWhole, which stops at 2^63 - 1. For other kinds that remains the upper
    // limit, and a negative number is refused.
    return kind == Kind::UInt64 ? Bits<uint64_t>()
                                : static_cast<uint64_t>(ToWhole("a uint64", 0, largest<int64_t>));
}

uint16_t Value::ToUInt16() const
{
    return static_cast<uint16_t>(ToWhole("a uint16", 0, largest<uint16_t>));
}

uint8_t Value::ToByte() const
{
    return static_cast<uint8_t>(ToWhole("a byte", 0, largest<uint8_t>));
}

float Value::ToFloat() const
{
    // A float keeps its exact bits, NaN included; the other kinds are read as a double and then
    // narrowed.
    return kind == Kind::Float32 ? Bits<float>() : static_cast<float>(ToDouble());
}

double Value::ToDouble() const
{
    switch (kind)
    {
    case Kind::Nil:
        return 0;
    case Kind::Float32:
        return Bits<float>();
    case Kind::Float64:
        return Bits<double>();
    case Kind::UInt64:
        return static_cast<double>(Bits<uint64_t>());
    case Kind::Text:
        if (const Result<double> parsed = Text::ParseNumber(TextView()))
            return *parsed;
        // Throws, so a text that is no number doesn't run on into the default case.
        Refuse("a number");
    default:
        if (!IsInteger() && kind != Kind::Bool)
            Refuse("a number");
        // Integers beyond 2^53 may lose their last digits: 9007199254740993 becomes
        // 9007199254740992.
        return static_cast<double>(Bits<int64_t>());
    }
}

// A text must spell True or False, in whatever case. The text "1" is refused though the number 1
// is true, and NaN is true because it differs from zero.
bool Value::ToBool() const
{
    if (IsText())
    {
        if (Text::EqualIgnoringCase(TextView(), "True"))
            return true;
        if (Text::EqualIgnoringCase(TextView(), "False"))
            return false;
    }
    else if (IsNil() || IsNumber() || kind == Kind::Bool)
        return ToDouble() != 0;
    Refuse("a bool");
}

std::string Value::ToText() const
{
    switch (kind)
    {
    case Kind::Nil:
        return {};
    case Kind::Bool:
        return Bits<int64_t>() ? "True" : "False";
    case Kind::Text:
        return std::string(TextView());
    case Kind::Float32:
        return Text::FromNumber(Bits<float>());
    case Kind::Float64:
        return Text::FromNumber(Bits<double>());
    case Kind::UInt64:
        return std::to_string(Bits<uint64_t>());
    case Kind::Cell:
        return FormatArgument(Bits<Vec2i>()).Text();
    default:
        // Bytes, arrays, maps and objects have no text form here and are refused.
        if (!IsInteger())
            Refuse("a text");
        return std::to_string(Bits<int64_t>());
    }
}

std::optional<Vec2i> Value::ToCell() const
{
    if (IsNil())
        return std::nullopt;
    if (kind != Kind::Cell)
        Refuse("a cell");
    return Bits<Vec2i>();
}

// Nil passes as well as a text. The view owns nothing, so it must not outlive the characters it
// points to.
std::string_view Value::TextView() const&
{
    if (!IsText() && !IsNil())
        Refuse("a text");
    return Characters();
}

std::span<const uint8_t> Value::BytesView() const&
{
    if (kind != Kind::Bytes && !IsNil())
        Refuse("bytes");
    const std::string_view bytes = Characters();
    return {reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()};
}
