/*
 * Lets a field be absent: an empty optional is written as a null Json, a none value is read as
 * empty, and a present value is passed on to FieldType of T.
 */
#pragma once

#include "engine/base/FieldType.h"

#include <optional>

// A value that content may leave out.
template <class T>
struct FieldType<std::optional<T>>
{
    static std::string Kind() { return FieldType<T>::Kind(); }
    static void Read(std::optional<T>& member, const Json& value, FieldContext& context)
    {
        // Cleared first, so that a present value is read into a fresh T and not over the old one.
        member.reset();
        if (!value.IsNone())
            FieldType<T>::Read(member.emplace(), value, context);
    }
    static Json Write(const std::optional<T>& member, FieldContext& context)
    {
        return member ? FieldType<T>::Write(*member, context) : Json(nullptr);
    }
    static void Copy(std::optional<T>& to, const std::optional<T>& from, FieldContext& context)
    {
        to.reset();
        if (from)
            FieldType<T>::Copy(to.emplace(), *from, context);
    }
};
