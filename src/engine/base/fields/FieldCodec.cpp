/*
 * Turns JSON values into plain members and back. PlainFieldCodec::Read picks a Take overload by
 * member type, which both converts the value and tells whether it fitted; Write goes through the
 * matching Give overload. Errors go to the FieldContext, which knows the place being read, and the
 * wording comes from kindName. Enums take their own path through ReadEnumName, which compares
 * names instead of converting.
 */
#include "engine/base/fields/FieldCodec.h"

#include "engine/base/maths/Color.h"
#include "engine/base/text/Text.h"

#include <cmath>
#include <limits>

namespace {

bool Take(const Json& value, bool& member)
{
    member = value.ToBool();
    return value.GetKind() == Json::Kind::Bool;
}

// Two comparisons guard the narrowing. With 300 for a uint8_t, whole is 300 but the cast gives 44,
// so the last test refuses it. With 2.5, whatever integer ToInt64 gives differs from the value, so
// the middle test refuses it.
template <std::integral T>
bool Take(const Json& value, T& member)
{
    const int64_t whole = value.ToInt64();
    member = static_cast<T>(whole);
    return value.IsNumber() && value == Json(whole) && member == whole;
}

// Unlike the integers, there is no test for loss: a number that a float can't hold exactly is
// rounded and accepted.
template <std::floating_point T>
bool Take(const Json& value, T& member)
{
    member = static_cast<T>(value.ToNumber());
    return value.IsNumber();
}

bool Take(const Json& value, std::string& member)
{
    member = value.TextView();
    return value.IsText();
}

// The && fold runs from left to right, so index++ pairs each part with its item, and the count
// must match exactly. It stops at the first misfit with the earlier parts already written: [1,
// "a", 3] sets x of a Vec3f and then fails at y.
template <class... Parts>
bool TakeParts(const Json& value, Parts&... parts)
{
    size_t index = 0;
    return value.IsArray() && value.Count() == sizeof...(Parts) && (Take(value.At(index++), parts) && ...);
}

bool Take(const Json& value, Vec2i& member)
{
    return TakeParts(value, member.x, member.y);
}

bool Take(const Json& value, Vec2f& member)
{
    return TakeParts(value, member.x, member.y);
}

bool Take(const Json& value, Vec3f& member)
{
    return TakeParts(value, member.x, member.y, member.z);
}

bool Take(const Json& value, Vec4f& member)
{
    return TakeParts(value, member.x, member.y, member.z, member.w);
}

bool Take(const Json& value, Color& member)
{
    if (!value.IsText())
        return TakeParts(value, member.r, member.g, member.b, member.a);
    const std::optional<Color> colour = ParseColor(value.TextView());
    // A text that is no colour leaves the member as it was.
    member = colour.value_or(member);
    return colour.has_value();
}

bool Take(const Json& value, Json& member)
{
    member = value;
    return true;
}

// The fallback for whatever Json converts from by itself. The overloads below win for their types
// because a non-template is preferred on an equal match.
template <class T>
Json Give(const T& member)
{
    return member;
}

Json Give(const Vec2i& member)
{
    return Json::Array({member.x, member.y});
}

Json Give(const Vec2f& member)
{
    return Json::Array({member.x, member.y});
}

Json Give(const Vec3f& member)
{
    return Json::Array({member.x, member.y, member.z});
}

Json Give(const Vec4f& member)
{
    return Json::Array({member.x, member.y, member.z, member.w});
}

Json Give(const Color& member)
{
    // Not every colour has a text: an authored one may be brighter than white.
    std::string text = ToText(member);
    // The text is used only if it parses back to exactly this colour; a failed parse gives an
    // empty optional, which equals no colour. Otherwise the four numbers keep the full value.
    if (ParseColor(text) == member)
        return text;
    return Json::Array({member.r, member.g, member.b, member.a});
}

template <class T>
constexpr std::string_view kindName;
template <>
constexpr std::string_view kindName<bool> = "bool";
template <>
constexpr std::string_view kindName<uint8_t> = "int from 0 to 255";
template <>
constexpr std::string_view kindName<int32_t> = "int";
template <>
constexpr std::string_view kindName<int64_t> = "int";
template <>
constexpr std::string_view kindName<float> = "number";
template <>
constexpr std::string_view kindName<double> = "number";
template <>
constexpr std::string_view kindName<std::string> = "text";
template <>
constexpr std::string_view kindName<Vec2i> = "[int, int]";
template <>
constexpr std::string_view kindName<Vec2f> = "[x, y]";
template <>
constexpr std::string_view kindName<Vec3f> = "[x, y, z]";
template <>
constexpr std::string_view kindName<Vec4f> = "[x, y, z, w]";
template <>
constexpr std::string_view kindName<Color> = "colour";
template <>
constexpr std::string_view kindName<Json> = "JSON";

}

template <class T>
std::string PlainFieldCodec<T>::Kind()
{
    return std::string(kindName<T>);
}

// The message must keep its ", not " before the value: FieldContext::ReportHere cuts there to hide
// secrets.
template <class T>
void PlainFieldCodec<T>::Read(T& member, const Json& value, FieldContext& context)
{
    // Take may fill a part before it fails, so it works on a temporary and the member changes only
    // as a whole.
    T taken{};
    // Take comes before the test for none, because a Json member accepts that too. For the other
    // kinds, none leaves the member as it is without a report.
    if (Take(value, taken))
        member = std::move(taken);
    else if (!value.IsNone())
        context.ReportHere("must be " + Kind() + ", not " + value.MaskedText());
}

template <class T>
Json PlainFieldCodec<T>::Write(const T& member, FieldContext&)
{
    return Give(member);
}

// The header only declares the members, so each plain kind must be instantiated here to link. A
// new one also needs a Take overload and a kindName.
template struct PlainFieldCodec<bool>;
template struct PlainFieldCodec<uint8_t>;
template struct PlainFieldCodec<int32_t>;
template struct PlainFieldCodec<int64_t>;
template struct PlainFieldCodec<float>;
template struct PlainFieldCodec<double>;
template struct PlainFieldCodec<std::string>;
template struct PlainFieldCodec<Vec2i>;
template struct PlainFieldCodec<Vec2f>;
template struct PlainFieldCodec<Vec3f>;
template struct PlainFieldCodec<Vec4f>;
template struct PlainFieldCodec<Color>;
template struct PlainFieldCodec<Json>;

// Sets out only when it returns true, so the caller keeps its old value otherwise. Numbers are
// refused even if they equal an entry's value.
bool ReadEnumName(const Json& value, std::span<const EnumName> names, int& out, FieldContext& context)
{
    if (value.IsNone())
        return false;
    std::vector<std::string_view> known;
    for (const EnumName& entry : names)
    {
        known.push_back(entry.name);
        if (value.IsText() && entry.name == value.TextView())
        {
            out = entry.value;
            return true;
        }
    }
    // Without a match the loop has run to its end, so known holds every name by now.
    const std::string_view nearest = Text::Nearest(value.TextView(), known);
    std::string text = "can't be " + value.MaskedText();
    if (!nearest.empty())
        text.append("; the nearest name is \"").append(nearest).append("\"");
    context.ReportHere(text);
    return false;
}
