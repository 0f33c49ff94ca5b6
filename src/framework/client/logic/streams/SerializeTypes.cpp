/*
 * Holds the codecs for ground positions, 2D vectors and rotations, and the table that finds a
 * codec by its short name. Positions become scaled integers through SerializeInt, while the other
 * two are the raw memory of their floats. The table keeps pointers only, and SetSymbol changes it
 * without touching the lookup by type in the header.
 */
#include "framework/client/logic/streams/SerializeTypes.h"

#include "engine/base/maths/Rounding.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/streams/SerializeInt.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <map>

namespace Qel::Corvane::Logic {

namespace {

// The floats are copied to and from the wire as they lie in memory, so another byte order would
// change the format.
static_assert(std::endian::native == std::endian::little);

template <size_t count>
Value FromFloats(const std::array<float, count>& numbers)
{
    return Value::Bytes({reinterpret_cast<const char*>(numbers.data()), sizeof numbers});
}

// Two floats must come as exactly 8 bytes and four as 16. NaN and infinity are refused here,
// before they can reach any calculation. The copy by memcpy also works for bytes that are not
// aligned for a float.
template <size_t count>
std::array<float, count> ToFloats(const Value& bytes)
{
    std::array<float, count> numbers;
    const auto view = bytes.BytesView();
    if (view.size() != sizeof numbers)
        throw DataError("a vector of another size");
    std::memcpy(numbers.data(), view.data(), sizeof numbers);
    if (!std::ranges::all_of(numbers, [](float number) { return std::isfinite(number); }))
        throw DataError("a vector that is not finite");
    return numbers;
}

// With an accuracy of 2 the scale is 100, so x = 1.25 travels as 125 and is divided back to 1.25.
// Both ends must use the same accuracy, or the place comes out scaled wrongly.
class PositionFormatter final : public SerializeFormatter<Vec3f>
{
    Value Serialize(const Vec3f& place) const override
    {
        return SerializeInt::Int2Byte(Scaled(place.x), Scaled(place.z));
    }
    Vec3f Deserialize(const Value& bytes) const override
    {
        const Vec2i scaled = SerializeInt::Byte2Vector(bytes);
        const float scale = float(Scale());
        // The second number is z, although Vec2i calls it y.
        return {float(scaled.x) / scale, 0, float(scaled.y) / scale};
    }

    static double Scale() { return std::pow(10, ConnectManager::PositionAccuracy()); }
    static int32_t Scaled(float coordinate) { return Value(Scale() * coordinate).ToInt32(); }
};

class Vector2Formatter final : public SerializeFormatter<Vec2f>
{
    Value Serialize(const Vec2f& v) const override { return FromFloats<2>({v.x, v.y}); }
    Vec2f Deserialize(const Value& bytes) const override
    {
        const auto [x, y] = ToFloats<2>(bytes);
        return {x, y};
    }
};

class QuaternionFormatter final : public SerializeFormatter<Quat>
{
    // On the wire w comes first, while Quat is built with w last; Deserialize puts it back at the
    // end.
    Value Serialize(const Quat& q) const override { return FromFloats<4>({q.w, q.x, q.y, q.z}); }
    Quat Deserialize(const Value& bytes) const override
    {
        const auto [w, x, y, z] = ToFloats<4>(bytes);
        return {x, y, z, w};
    }
};

auto& FormattersBySymbol()
{
    // The transparent std::less<> lets GetFormatter search with a string_view without building a
    // string.
    static std::map<std::string, const AnySerializeFormatter*, std::less<>> formatters = {
        {"2", &Vector2SerializeFormatter()},
        {"3", &PositionSerializeFormatter()},
        {"q", &QuaternionSerializeFormatter()},
        {"g", &SceneObjectSerializeFormatter()},
        {"p", &PlayerSerializeFormatter()}};
    return formatters;
}

}

// Replaces an entry of the same name. Only the address is kept, so the formatter must outlive its
// use through the table.
void SerializeTypes::SetSymbol(std::string symbol, const AnySerializeFormatter& formatter)
{
    FormattersBySymbol()[std::move(symbol)] = &formatter;
}

const AnySerializeFormatter* SerializeTypes::GetFormatter(std::string_view symbol)
{
    // Uses find, as operator[] would add an empty entry for an unknown name.
    const auto found = FormattersBySymbol().find(symbol);
    return found == FormattersBySymbol().end() ? nullptr : found->second;
}

// Made on the first call, so it can be used while other statics are still being set up, and its
// address stays the same for both lookups.
const SerializeFormatter<Vec3f>& PositionSerializeFormatter()
{
    static const PositionFormatter formatter;
    return formatter;
}

const SerializeFormatter<Vec2f>& Vector2SerializeFormatter()
{
    static const Vector2Formatter formatter;
    return formatter;
}

const SerializeFormatter<Quat>& QuaternionSerializeFormatter()
{
    static const QuaternionFormatter formatter;
    return formatter;
}

}
