#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/base/text/EnumNames.h"

#include <cstdint>
#include <vector>

enum class FogPlane
{
    XY,
    YZ,
    XZ
};
std::span<const EnumName> NamesOf(FogPlane);

// A square window of the world in which fog is kept, pixel by pixel.
struct FogMap
{
    Vec2i resolution = {128, 128};
    float size = 64;     // world units
    Vec2f offset = {};   // of its centre, on the plane
    float pixelSize = 2; // pixels in a world unit
    FogPlane plane = FogPlane::XZ;
    bool update = false; // the offset has changed
};

// What one viewer sees: an oval round a point.
struct FogShape
{
    Vec3f eyePosition = {};
    Vec2f forward = {0, 1};
    Vec2f offset = {};
    bool absoluteOffset = false; // otherwise it turns with the viewer
    Vec2f radius = {1, 1};
    float softEdge = 0.3f; // the part of the radius over which sight fades
    bool byCells = false;  // line of sight by cells: the shape snaps to the map's pixels
};

// Where a shape lies in a map, in pixels.
struct FogDrawInfo
{
    FogDrawInfo(const FogMap& map, const FogShape& shape);

    Vec2f Rotate(Vec2f pos) const { return {pos.x * _cos - pos.y * _sin, pos.y * _cos + pos.x * _sin}; }

    Vec2f fogCenterPos;
    Vec2i fogEyePos;
    Vec2f fogForward;
    float forwardAngle = 0; // radians
    float _sin = 0;
    float _cos = 1;
    // Inclusive; a shape outside the map has a minimum above its maximum.
    int32_t xMin = 0;
    int32_t xMax = 0;
    int32_t yMin = 0;
    int32_t yMax = 0;
};

namespace FogConversion {

// An unknown plane is logged and gives (0, 0).
Vec2f WorldToFogPlane(Vec3f position, FogPlane plane);
Vec2f WorldToFog(Vec2f w, Vec2f offset, Vec2i resolution, float size);
Vec2f SnapToNearestFogPixel(Vec2f f);
Vec2i ToInt(Vec2f v);
// Degrees. For a = (0, 1) the sign is that of b.x.
float ClockwiseAngle(Vec2f a, Vec2f b);

}

// Clears shapes out of a map's fog.
class FogDrawer
{
public:
    void Initialise(const FogMap& newMap);
    const FogMap& Map() const { return map; }

    void UpdateOffset(Vec2f p);
    bool IsUpdate() const { return map.update; }

    // Covers everything again, and takes note of the offset.
    void Clear();
    void Draw(const FogShape& shape);
    // Row by row: 255 is unseen, 0 is seen.
    const std::vector<uint8_t>& Values() const { return values; }

private:
    FogMap map;
    std::vector<uint8_t> values;
};
