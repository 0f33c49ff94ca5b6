/*
 * Keeps a navigation mesh together with the input it was last asked to build. Build works at once
 * on the calling thread, Update hands the work to a worker and swaps the mesh in afterwards. A
 * NavMeshInstance makes the placement through which queries and crowds reach the mesh.
 */
#include "engine/world/navigation/NavMeshData.h"

#include "engine/run/Workers.h"
#include "engine/world/navigation/NavPlacement.h"

#include <algorithm>

namespace {

bool IsSameInput(const NavBuildInput& a, const NavBuildInput& b)
{
    const auto identical = [](Vec3f x, Vec3f y) { return Identical(x, y); };
    return a.settings == b.settings && a.indices == b.indices && Identical(a.bounds.min, b.bounds.min) &&
           Identical(a.bounds.max, b.bounds.max) && std::ranges::equal(a.vertices, b.vertices, identical);
}

}

const FieldTable& NavBuildSettings::Fields()
{
    using Settings = NavBuildSettings;
    static const FieldTable table =
        FieldTable::Of<Settings>("NavBuildSettings")
            .Add("agentRadius", &Settings::agentRadius, "The distance that is kept from walls")
            .Add("agentHeight", &Settings::agentHeight, "The room that is needed overhead")
            .Add("agentClimb", &Settings::agentClimb, "The highest step that can be taken")
            .Add("agentSlope", &Settings::agentSlope, "The steepest slope, in degrees")
            .Add("voxelSize", &Settings::voxelSize, "The finest detail; smaller takes longer to build");
    return table;
}

void NavMeshData::Build(NavBuildInput input)
{
    // Replacing this also makes an Update that is still running drop its result.
    latest = std::make_shared<const NavBuildInput>(std::move(input));
    built = BuildNavMesh(*latest, pose);
}

Task<> NavMeshData::Update(NavBuildInput input)
{
    // The input is stored before its build is done, so asking again for the same one returns at
    // once, perhaps before the mesh is there.
    if (latest && IsSameInput(*latest, input))
        co_return;
    // Keeps this object alive until the worker is done, even if its owner lets go.
    const auto self = shared_from_this();
    const auto asked = latest = std::make_shared<const NavBuildInput>(std::move(input));
    auto result = co_await Workers::Run([asked, pose = pose] { return BuildNavMesh(*asked, pose); });
    // A later update may have overtaken this one.
    if (latest == asked)
        built = std::move(result);
}

NavMeshInstance::NavMeshInstance(std::shared_ptr<NavMeshData> data, NavPose pose)
    : placement(std::make_shared<NavPlacement>(std::move(data), pose))
{
}
