/*
 * Adds the optional case to FieldCodec by wrapping the codec of the inner type: none in JSON
 * stands for an empty optional.
 */
#pragma once

#include "engine/base/fields/FieldCodec.h"

#include <optional>

// A value that content may leave out.
template <class T>
struct FieldCodec<std::optional<T>>
{
    static std::string Kind() { return FieldCodec<T>::Kind(); }
    static void Read(std::optional<T>& member, const Json& value, FieldContext& context)
    {
        member.reset();
        // The inner codec needs an object to fill, so a default value is put in first and stays if
        // the read reports a mistake.
        if (!value.IsNone())
            FieldCodec<T>::Read(member.emplace(), value, context);
    }
    static Json Write(const std::optional<T>& member, FieldContext& context)
    {
        return member ? FieldCodec<T>::Write(*member, context) : Json(nullptr);
    }
    static void Copy(std::optional<T>& to, const std::optional<T>& from, FieldContext& context)
    {
        to.reset();
        if (from)
            FieldCodec<T>::Copy(to.emplace(), *from, context);
    }
};
