#include "screens/battle/MapPointer.h"

#include "engine/view/scene/Camera.h"
#include "framework/core/geometry/EngineTools.h"
#include "framework/core/messages/SystemInput.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/space/BigGameService.h"

#include <algorithm>

namespace MapPointer {

namespace {

using Velkarn::Elements::BuildElement;

constexpr float buildRadius = 0.6f;
// In canvas units: from far out a building is still 60 wide for the pointer.
constexpr float leastBuildRadius = 30;
constexpr float plateRise = 16;
// How many cells away from the ground under the pointer a building may stand. From far out, its plate may be
// as far from it.
constexpr int32_t searchedCells = 8;

// From the line between the building's foot and its top, in radii of the building.
float DistanceFromBuild(const Camera& camera, const BuildElement& build, Vec2f pixel)
{
    const float scale = Qel::SystemInput::Get().scale;
    const auto onScreen = [&](Vec3f offset) {
        const Vec3f point = camera.WorldToScreen(build.GetPosition() + offset);
        return Vec2f{point.x, point.y};
    };
    const Vec2f foot = onScreen({}), plate = {0, plateRise * scale};
    const Vec2f axis = onScreen({0, build.GetHeight(), 0}) + plate - foot;
    const float radius = std::max(Length(onScreen({buildRadius, 0, 0}) - foot), leastBuildRadius * scale);
    const float along = Clamp01(Dot(pixel - foot, axis) / std::max(Dot(axis, axis), 1.0f));
    return Length(pixel - foot - axis * along) / radius;
}

}

Vec3f GroundAt(const Camera& camera, Vec2f pixel)
{
    const Vec2i size = camera.PixelSize();
    const Ray ray = camera.ScreenToRay(
        {std::clamp(pixel.x, 0.0f, float(size.x)), std::clamp(pixel.y, 0.0f, float(size.y))});
    return Qel::EngineTools::RayToPlane(ray.origin, ray.direction, {0, 1, 0},
                                        {ray.origin.x, 0, ray.origin.z});
}

Qel::HexCube CellAt(const Camera& camera, Vec2f pixel)
{
    const auto map = Qel::BigGameService::single();
    const Vec2i ground = Qel::HexCube::FromPosition(GroundAt(camera, pixel)).ToOffset();
    Vec2i nearest = ground;
    float least = 1;
    for (int32_t y = ground.y - searchedCells; y <= ground.y + searchedCells; y++)
        for (int32_t x = ground.x - searchedCells; x <= ground.x + searchedCells; x++)
        {
            const Vec2i cell = {x, y};
            const BuildElement* build = map->FindBuild(cell);
            if (!build)
                continue;
            if (build->Panel && build->Panel->IsAt(pixel))
                return Qel::HexCube::FromOffset(cell);
            if (const float distance = cell == ground ? 0 : DistanceFromBuild(camera, *build, pixel);
                distance < least)
            {
                least = distance;
                nearest = cell;
            }
        }
    return Qel::HexCube::FromOffset(nearest);
}

}
