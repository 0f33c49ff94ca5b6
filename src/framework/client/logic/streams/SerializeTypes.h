#pragma once

#include "engine/base/maths/Quat.h"
#include "engine/base/values/Value.h"

#include <concepts>

namespace Qel::Corvane::Logic {

// How a value of the game travels in a stream: as bytes of its own.
template <class T>
class SerializeFormatter
{
public:
    virtual ~SerializeFormatter() = default;

    virtual Value Serialize(const T& value) const = 0;
    // Throws DataError for bytes that it did not write.
    virtual T Deserialize(const Value& bytes) const = 0;
};

// x and z of a place on the ground, with the accuracy of the server settings; the height is lost.
const SerializeFormatter<Vec3f>& PositionSerializeFormatter();
const SerializeFormatter<Vec2f>& Vector2SerializeFormatter();
const SerializeFormatter<Quat>& QuaternionSerializeFormatter();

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

}
