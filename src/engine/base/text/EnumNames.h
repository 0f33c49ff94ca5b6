#pragma once

#include <concepts>
#include <span>
#include <string_view>

struct EnumName
{
    int value;
    std::string_view name;
};

// An enum that content, logs and records write by name has, beside it, a function
//     std::span<const EnumName> NamesOf(MyEnum);
template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    { NamesOf(e) } -> std::convertible_to<std::span<const EnumName>>;
};

// Empty when the table lacks the value.
template <NamedEnum E>
std::string_view NameOf(E value)
{
    for (const EnumName& entry : NamesOf(value))
        if (entry.value == static_cast<int>(value))
            return entry.name;
    return {};
}
