#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/base/text/EnumNames.h"

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

class Json;
class Value;

// One argument of Format: a number keeps its precision, everything else is a text.
class FormatArgument
{
public:
    FormatArgument(std::nullptr_t) {}
    FormatArgument(bool value);
    FormatArgument(float value);
    FormatArgument(double value);
    template <std::integral T>
        requires(!std::same_as<T, bool> && !std::same_as<T, char>)
    FormatArgument(T value)
    {
        if constexpr (std::is_signed_v<T>)
            SetInteger(value);
        else
            SetUnsigned(value);
    }
    template <class E>
        requires std::is_enum_v<E>
    FormatArgument(E value)
    {
        SetInteger(static_cast<int64_t>(value));
        if constexpr (NamedEnum<E>)
            if (!NameOf(value).empty())
                text = NameOf(value);
    }
    FormatArgument(std::string_view value) : text(value) {}
    FormatArgument(const std::string& value) : text(value) {}
    FormatArgument(const char* value) : text(value ? value : "") {}
    FormatArgument(Vec2i value);
    FormatArgument(Vec3i value);
    FormatArgument(Vec2f value);
    FormatArgument(Vec3f value);
    FormatArgument(const Json& value);
    FormatArgument(const Value& value);

    // A text that may hold a number: {0} shows it as it stands, {0:F} formats it.
    static FormatArgument FromText(const std::string& value);

    const std::string& Text() const { return text; }
    // The text in one of the forms "d2", "F", "0", "N" with thousands separators and, for bytes as megabytes,
    // "MB"; false when the form is unknown or this is no number.
    bool Append(std::string_view form, std::string& out) const;

private:
    void SetInteger(int64_t value);
    void SetUnsigned(uint64_t value);

    std::string text;
    double number = 0;
    bool isNumber = false;
    bool isWhole = false;
};

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments);

// Fills a template that may come from tables or assets: {0}, {1:d2}, {0:F}, {0:0}. Never throws: a
// placeholder that does not fit stays as text.
template <class... Args>
std::string Format(std::string_view pattern, const Args&... arguments)
{
    if constexpr (sizeof...(Args) == 0)
        return FormatList(pattern, {});
    else
        return FormatList(pattern, std::initializer_list<FormatArgument>{FormatArgument(arguments)...});
}
