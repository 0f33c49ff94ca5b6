#pragma once

#include "engine/base/Ref.h"
#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"

#include <functional>
#include <string>
#include <string_view>
#include <variant>

class SceneObject;

// What a message or an event carries: nothing, or one thing of an exact kind. The constructors take these
// kinds only, so that a pointer never travels as a bool or a character as a number.
class Payload
{
public:
    // Handlers are filed by kind; an object and an array are kinds of their own.
    enum class Kind : uint8_t
    {
        None,
        Object,
        Text,
        Bool,
        Float,
        Int,
        JsonObject,
        JsonArray,
        SceneObject
    };

    Payload() = default;
    template <std::same_as<bool> T>
    Payload(T value) : content(value)
    {
    }
    template <std::same_as<int32_t> T>
    Payload(T value) : content(value)
    {
    }
    template <std::same_as<float> T>
    Payload(T value) : content(value)
    {
    }
    Payload(Value value) : content(std::move(value)) {}
    Payload(Json value) : content(std::move(value)) {}
    Payload(Ref<::SceneObject> value) : content(std::move(value)) {}
    Payload(std::string value) : content(std::move(value)) {}
    Payload(std::string_view value) : content(std::string(value)) {}
    Payload(const char* value) : content(std::string(value)) {}

    Kind GetKind() const;

    template <class T>
    const T& Get() const
    {
        return std::get<T>(content);
    }

private:
    std::variant<std::monostate, Value, std::string, bool, float, int32_t, Json, Ref<::SceneObject>> content;
};
