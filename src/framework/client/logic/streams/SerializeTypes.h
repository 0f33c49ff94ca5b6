#pragma once

#include "engine/base/Ref.h"
#include "engine/base/maths/Quat.h"
#include "engine/base/values/Value.h"

#include <concepts>

class SceneObject;

namespace Qel::Corvane::Logic {

class GamePlayer;

class AnySerializeFormatter
{
public:
    virtual ~AnySerializeFormatter() = default;
};

// How a value of the game travels in a stream: as bytes of its own.
template <class T>
class SerializeFormatter : public AnySerializeFormatter
{
public:
    virtual Value Serialize(const T& value) const = 0;
    // Throws DataError for bytes that it did not write.
    virtual T Deserialize(const Value& bytes) const = 0;
};

// x and z of a place on the ground, with the accuracy of the server settings; the height is lost.
const SerializeFormatter<Vec3f>& PositionSerializeFormatter();
const SerializeFormatter<Vec2f>& Vector2SerializeFormatter();
const SerializeFormatter<Quat>& QuaternionSerializeFormatter();
// These two ask the sync service, on the main thread: the id of the scene object's networked object, and the
// player's user id. What is unknown reads as none.
const SerializeFormatter<Ref<SceneObject>>& SceneObjectSerializeFormatter();
const SerializeFormatter<std::shared_ptr<GamePlayer>>& PlayerSerializeFormatter();

// The codecs by exact type. Set at the start, then read on any thread.
namespace SerializeTypes {

template <class T>
const SerializeFormatter<T>*& Slot()
{
    static const SerializeFormatter<T>* formatter = [] {
        if constexpr (std::same_as<T, Vec3f>)
            return &PositionSerializeFormatter();
        else if constexpr (std::same_as<T, Vec2f>)
            return &Vector2SerializeFormatter();
        else if constexpr (std::same_as<T, Quat>)
            return &QuaternionSerializeFormatter();
        else if constexpr (std::same_as<T, Ref<SceneObject>>)
            return &SceneObjectSerializeFormatter();
        else if constexpr (std::same_as<T, std::shared_ptr<GamePlayer>>)
            return &PlayerSerializeFormatter();
        else
            return nullptr;
    }();
    return formatter;
}

template <class T>
void Register(const SerializeFormatter<T>& formatter)
{
    Slot<T>() = &formatter;
}

// None when the type has none.
template <class T>
const SerializeFormatter<T>* GetFormatter()
{
    return Slot<T>();
}

// Codecs also have short names: "2", "3", "q", "g" and "p" for those above.
void SetSymbol(std::string symbol, const AnySerializeFormatter& formatter);
const AnySerializeFormatter* GetFormatter(std::string_view symbol);

template <class T>
void Register(std::string symbol, const SerializeFormatter<T>& formatter)
{
    Register(formatter);
    SetSymbol(std::move(symbol), formatter);
}

}

// A value of the game in a stream. It meets its codec only when the stream is written.
template <class T>
struct CustomValue
{
    T value;

    Value ToWire() const
    {
        if (const auto* formatter = SerializeTypes::GetFormatter<T>())
            return formatter->Serialize(value);
        throw std::logic_error("a value without a codec was sent");
    }
};

// Any value as a slot of a stream.
template <class T>
Value ToStream(const T& value)
{
    if constexpr (std::is_enum_v<T>)
        return Value(static_cast<std::underlying_type_t<T>>(value));
    else if constexpr (std::is_constructible_v<Value, T>)
        return Value(value);
    else
        return Value::Object(std::make_shared<const CustomValue<T>>(value));
}

// The way back, through the codec of the type if it has one. Throws DataError for a slot that does not fit.
template <class T>
T FromStream(const Value& value)
{
    if constexpr (std::same_as<T, Value>)
        return value;
    else if constexpr (std::same_as<T, bool>)
        return value.ToBool();
    else if constexpr (std::is_enum_v<T>)
        return T(FromStream<std::underlying_type_t<T>>(value));
    else if constexpr (std::integral<T>)
    {
        const int64_t number = value.ToInt64();
        if (!std::in_range<T>(number))
            value.Refuse("a number in range");
        return T(number);
    }
    else if constexpr (std::same_as<T, float>)
        return value.ToFloat();
    else if constexpr (std::same_as<T, double>)
        return value.ToDouble();
    else if constexpr (std::same_as<T, std::string>)
        return value.ToText();
    else if (const auto unsent = value.As<CustomValue<T>>())
        return unsent->value;
    else if (const auto* formatter = SerializeTypes::GetFormatter<T>())
        return formatter->Deserialize(value);
    else
        throw std::logic_error("a value without a codec was asked for");
}

}
