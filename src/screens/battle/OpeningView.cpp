#include "screens/battle/OpeningView.h"

#include "engine/view/scene/Camera.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/overlays/OverlayCover.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/match/TestService.h"
#include "game/rules/things/Build.h"

#include <algorithm>
#include <cfloat>
#include <optional>

namespace {

using Velkarn::Elements::BuildElement;

std::vector<const BuildElement*> BuildsRound(Vec2i keep)
{
    std::vector<const BuildElement*> builds;
    const auto add = [&](Vec2i cell) {
        if (const BuildElement* build = Qel::BigGameService::single()->FindBuild(cell); build && build->Panel)
            builds.push_back(build);
    };
    add(keep);
    for (const auto& [end, road] : Qel::RoadService::single()->GetRoads(keep))
        add(end);
    return builds;
}

enum class Part
{
    Body,
    All // with the plate and the name
};

// What it takes of the screen.
Extent BoxOf(const Camera& camera, const BuildElement& build, Part part)
{
    constexpr float radius = 0.6f;
    const auto onScreen = [&](Vec3f offset) {
        const Vec3f point = camera.WorldToScreen(build.GetPosition() + offset);
        return Vec2f{point.x, point.y};
    };
    const Vec2f top = onScreen({0, build.GetHeight(), 0});
    Extent box = part == Part::All ? build.Panel->PlateBox(top) : Extent{top, top};
    for (const Vec3f foot : {Vec3f{-radius, 0, 0}, Vec3f{radius, 0, 0}, Vec3f{0, 0, -radius}})
        box.Include(onScreen(foot));
    return box;
}

// The view of that zoom whose middle is nearest to the wanted one. None if no view has them all free.
std::optional<Vec3f> FindView(FreeCamera& camera, Vec3f wanted, std::span<const BuildElement* const> builds,
                              std::span<const BuildElement* const> others, std::span<const Extent> covers)
{
    constexpr float step = 0.5f, margin = 12;
    const Qel::SystemInput& input = Qel::SystemInput::Get();
    const Vec2f corner = Vec2f{margin, margin} * input.scale;
    const Extent screen = {corner, input.screenSize - corner};
    const auto isFree = [&](const Extent& box) {
        return screen.Holds(box) &&
               std::ranges::none_of(covers, [&](const Extent& cover) { return cover.Touches(box); });
    };
    const auto shows = [&](const BuildElement* build) {
        return isFree(BoxOf(*camera.Camera, *build, Part::All));
    };
    const auto lacksPlate = [&](const BuildElement* build) {
        return isFree(BoxOf(*camera.Camera, *build, Part::Body)) && !shows(build);
    };
    const float height = input.y;
    const Vec2f reach = {FreeCamera::GetOffsetX(height), FreeCamera::GetOffsetZ(height)};
    std::optional<Vec3f> found;
    float least = FLT_MAX;
    for (float z = -reach.y; z <= reach.y; z += step)
        for (float x = -reach.x; x <= reach.x; x += step)
        {
            camera.SetPosition(wanted + Vec3f{x, 0, z});
            // The camera may have stopped at the edge of the map.
            const Vec3f middle = input.center;
            float loss = Distance(middle, wanted);
            if (loss >= least || !std::ranges::all_of(builds, shows) ||
                std::ranges::any_of(others, lacksPlate))
                continue;
            if (loss < least)
            {
                least = loss;
                found = middle;
            }
        }
    return found;
}

}

void OpeningView::Show(FreeCamera& camera, const SceneObject& page, Vec2i keep)
{
    constexpr float zoomStep = 0.1f, lean = 0.25f;
    const auto builds = BuildsRound(keep);
    std::vector<const BuildElement*> others;
    for (const auto& site : Qel::TestService::single()->bList)
        if (const BuildElement* build = Qel::BigGameService::single()->FindBuild(site->GetPosition());
            build && build->Panel && build->Panel->isBase && std::ranges::find(builds, build) == builds.end())
            others.push_back(build);
    std::vector<Extent> covers;
    Qel::OverlayCover::Collect(page, covers);
    Vec3f low = builds.front()->GetPosition(), high = low;
    for (const BuildElement* build : builds)
    {
        const Vec3f place = build->GetPosition();
        low = {std::min(low.x, place.x), 0, std::min(low.z, place.z)};
        high = {std::max(high.x, place.x), 0, std::max(high.z, place.z)};
    }
    // The middle of the map is the world's origin.
    const Vec3f wanted = (low + high) * (0.5f * (1 - lean));
    for (float zoom = camera.normal; zoom <= camera.maxSize; zoom += zoomStep)
    {
        camera.SetProcess(zoom);
        if (const auto view = FindView(camera, wanted, builds, others, covers))
            return camera.SetPosition(*view);
    }
}
