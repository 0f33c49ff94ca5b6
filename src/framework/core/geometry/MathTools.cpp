/*
 * Converts cells to and from text, rounds and draws numbers, and measures and turns vectors. The
 * forms for space mostly drop to the x-z plane through ToVector2 and reuse the flat ones. Angles
 * are returned in degrees, while turns take radians, except for RotationPoint.
 */
#include "framework/core/geometry/MathTools.h"

#include "engine/base/Result.h"
#include "engine/base/maths/Rounding.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "framework/core/texts/StringTools.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace Qel::MathTools {

std::string ToString(Vec2i cell)
{
    return Format("{0},{1}", cell.x, cell.y);
}

Vec2i ToVector2(std::string_view text)
{
    const std::vector<std::string> parts = Text::Split(text, ',');
    // Only too few parts are refused here; parts after the second are ignored.
    if (parts.size() < 2)
        throw DataError(Format("\"{0}\" is no cell", text));
    return {StringTools::ToInt(parts[0]), StringTools::ToInt(parts[1])};
}

int32_t Rounding(float number, int32_t size)
{
    // Floor goes down for negative numbers too: -7 with size 5 gives floor(-1.4) * 5 = -10.
    return TruncToInt32(double(std::floor(number / float(size))) * size);
}

float FormatAudioFader(int32_t volume)
{
    // Zero is a case of its own, far below the line that runs from -39.55 at 1 to 5 at 100.
    return volume == 0 ? -80 : float(volume) / 100 * 45 - 40;
}

int32_t RandomIndex(SeededRandom& random, int32_t length)
{
    // Above 100 the quotient 100 / length below would be 0 and then serve as a divisor. For length
    // 30 it is 3, so a draw of 95 gives 31 and is capped to 29.
    if (length > 100)
        return random.Next(length);
    if (length < 1)
        return 0;
    // Many lengths do not divide 100: their last index gets the rest.
    return std::min(random.Next(0, 99) / (100 / length), length - 1);
}

bool CheckSame(std::span<const Vec2i> a, std::span<const Vec2i> b)
{
    return std::ranges::equal(a, b);
}

int32_t Distance(Vec2i a, Vec2i b)
{
    return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}

float GetAngle(Vec2i a, Vec2i b, Vec2i c)
{
    const auto way = [b](Vec2i to) { return Vec2f{float(to.x - b.x), float(to.y - b.y)}; };
    return AngleBetween(way(a), way(c));
}

float GetAngle(Vec3f a, Vec3f b, Vec3f c)
{
    return AngleBetween(a - b, c - b);
}

float GetAngle(Vec2f a, Vec2f b)
{
    const Vec2f way = Normalised(a - b);
    // atan2 yields -180 to 180, so a point straight below comes as -90 and leaves as 270.
    const float angle = std::atan2(way.y, way.x) * radiansToDegrees;
    const float positive = angle < 0 ? angle + 360 : angle;
    // The sum may round up to the full circle.
    return positive < 360 ? positive : 0;
}

float GetHAngle(Vec3f a, Vec3f b)
{
    return GetAngle(ToVector2(a), ToVector2(b));
}

float GetVAngle(Vec3f a, Vec3f b)
{
    const float level = Length(ToVector2(a - b));
    // Both points are laid into an upright plane, with b at the level distance to the right of a.
    // If a is 1 higher and 1 aside, the direction is 135 and the result 45; if it is 1 lower, 225
    // and -45.
    return 180 - GetAngle(Vec2f{0, a.y}, Vec2f{level, b.y});
}

Vec2f Rotate(Vec2f point, double radians)
{
    const float cosine = static_cast<float>(std::cos(radians));
    const float sine = static_cast<float>(std::sin(radians));
    return {point.x * cosine - point.y * sine, point.y * cosine + point.x * sine};
}

Vec3f Rotate(Vec3f point, double radians)
{
    return ToVector3(Rotate(ToVector2(point), radians));
}

Vec3f GetThreePoint(Vec3f one, Vec3f two, double radians)
{
    const Vec3f way = two - one;
    // The same turn as Rotate, but the result is a way and not a point: add it to one to get a
    // position.
    return {static_cast<float>(std::cos(radians) * way.x - std::sin(radians) * way.z), 0,
            static_cast<float>(std::sin(radians) * way.x + std::cos(radians) * way.z)};
}

Vec3f RotationPoint(Vec3f c, Vec3f a, float degrees)
{
    const Vec3f arm = a - c;
    // The minus changes the sense of Rotate into that of a yaw: (1,2,0) about zero by 90 degrees
    // becomes (0,2,-1), its height kept.
    const Vec2f turned = Rotate(ToVector2(arm), -Radians(degrees));
    return c + Vec3f{turned.x, arm.y, turned.y};
}

}
