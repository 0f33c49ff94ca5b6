/*
 * Keeps a grid of fog values over a window of the world and clears ovals out of it. A drawer is
 * given a map by Initialise; then Clear covers the grid and Draw lowers the values under each
 * shape. For that FogDrawInfo converts the shape from world units to pixels, with the helpers of
 * FogConversion, and limits it to the grid.
 */
#include "engine/view/fog/FogMap.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Rounding.h"

#include <algorithm>
#include <cmath>

std::span<const EnumName> NamesOf(FogPlane)
{
    static constexpr EnumName names[] = {{0, "XY"}, {1, "YZ"}, {2, "XZ"}};
    return names;
}

namespace FogConversion {

Vec2f WorldToFogPlane(Vec3f position, FogPlane plane)
{
    switch (plane)
    {
    case FogPlane::XY:
        return {position.x, position.y};
    case FogPlane::YZ:
        return {position.y, position.z};
    case FogPlane::XZ:
        return {position.x, position.z};
    }
    Log::Error("There is no fog plane {0}", int(plane));
    return {};
}

Vec2f WorldToFog(Vec2f w, Vec2f offset, Vec2i resolution, float size)
{
    // The window's edges fall on the middles of the outer pixels. With 128 pixels over 64 units,
    // 32 units off centre gives about 127 and -32 about 0. The centre gives 63.4987, just short of
    // the tie at 63.5, so it rounds to 63.
    const auto axis = [size](float away, float last) { return last * 0.49999f + away * last / size; };
    return {axis(w.x - offset.x, float(resolution.x - 1)), axis(w.y - offset.y, float(resolution.y - 1))};
}

Vec2f SnapToNearestFogPixel(Vec2f f)
{
    // The added part is just under a half, so ToInt still finds the same pixel: 10.7 becomes
    // 11.4999 and then 11.
    return {float(RoundEven(f.x)) + 0.4999f, float(RoundEven(f.y)) + 0.4999f};
}

Vec2i ToInt(Vec2f v)
{
    // Ties go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
    return {TruncToInt32(RoundEven(v.x)), TruncToInt32(RoundEven(v.y))};
}

float ClockwiseAngle(Vec2f a, Vec2f b)
{
    const float angle = AngleBetween(a, b);
    return a.x * b.y + a.y * b.x < 0 ? -angle : angle;
}

}

FogDrawInfo::FogDrawInfo(const FogMap& map, const FogShape& shape) : fogForward(shape.forward)
{
    using namespace FogConversion;
    const auto toFog = [&map](Vec2f w) { return WorldToFog(w, map.offset, map.resolution, map.size); };
    const Vec2f radius = shape.radius * map.pixelSize;
    if (!shape.absoluteOffset)
    {
        // Rotate turns the other way from this angle, hence the negated sine. Forward (1, 0) gives
        // 90 degrees, sine -1 and cosine 0, and Rotate takes the offset (0, 1) to (1, 0), straight
        // ahead. An absolute offset keeps sine 0 and cosine 1, which change nothing.
        forwardAngle = ClockwiseAngle({0, 1}, fogForward) * degreesToRadians;
        _sin = -std::sin(forwardAngle);
        _cos = std::cos(forwardAngle);
    }
    const Vec2f eye = WorldToFogPlane(shape.eyePosition, map.plane);
    fogCenterPos = toFog(eye + Rotate(shape.offset));
    fogEyePos = ToInt(toFog(eye));
    Vec2i low = ToInt(fogCenterPos - radius), high = ToInt(fogCenterPos + radius);
    if (shape.byCells)
    {
        fogCenterPos = SnapToNearestFogPixel(fogCenterPos);
        fogEyePos = ToInt(SnapToNearestFogPixel(toFog({shape.eyePosition.x, shape.eyePosition.y})));
        // Centre and radius are rounded separately, so the box keeps its size wherever the shape
        // stands.
        low = ToInt(fogCenterPos) - ToInt(radius);
        high = ToInt(fogCenterPos) + ToInt(radius);
    }
    xMin = std::max(0, low.x);
    xMax = std::min(map.resolution.x - 1, high.x);
    yMin = std::max(0, low.y);
    yMax = std::min(map.resolution.y - 1, high.y);
}

void FogDrawer::Initialise(const FogMap& newMap)
{
    map = newMap;
    values.assign(size_t(map.resolution.x) * size_t(map.resolution.y), 255);
}

void FogDrawer::UpdateOffset(Vec2f p)
{
    // Values still belong to the old window until the next Clear and Draw; the flag tells of that.
    map.offset = p;
    map.update = true;
}

void FogDrawer::Clear()
{
    std::ranges::fill(values, 255);
    map.update = false;
}

void FogDrawer::Draw(const FogShape& shape)
{
    const Vec2f radius = shape.radius * map.pixelSize;
    // The distance below divides by both radii.
    if (radius.x <= 0 || radius.y <= 0)
        return;
    const FogDrawInfo info(map, shape);
    // Keeps a hard edge from dividing by 0.
    const float soft = std::max(shape.softEdge, 0.001f);
    for (int32_t y = info.yMin; y <= info.yMax; y++)
        for (int32_t x = info.xMin; x <= info.xMax; x++)
        {
            const Vec2f away = Vec2f{float(x), float(y)} - info.fogCenterPos;
            // Measured in radii, so 1 is the rim of the oval in any direction.
            const float distance = Length(Vec2f{away.x / radius.x, away.y / radius.y});
            uint8_t& value = values[size_t(y) * size_t(map.resolution.x) + size_t(x)];
            // With a soft edge of 0.3, distance 0.7 gives 0, 0.85 about 127 and 1 gives 255. The
            // lower value wins, so shapes may overlap and come in any order.
            value = std::min(value, uint8_t(255 * Clamp01((distance - 1 + soft) / soft)));
        }
}
