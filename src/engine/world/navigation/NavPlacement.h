#pragma once

#include "engine/world/navigation/NavMeshData.h"

#include <recastnavigation/DetourNavMeshQuery.h>

#include <optional>

// What the files of this folder share of the navigation library. Nothing outside includes this header.

class NavCrowd;

struct BuiltNavMesh
{
    NavBuildSettings settings;
    dtNavMesh mesh;
    dtNavMeshQuery query;
    dtQueryFilter filter;
};

// None if nothing is walkable. Any thread.
std::shared_ptr<BuiltNavMesh> BuildNavMesh(const NavBuildInput& input, NavPose pose);

// A registered navigation mesh.
struct NavPlacement : std::enable_shared_from_this<NavPlacement>
{
    // A point on a mesh, in that mesh's space.
    struct Spot
    {
        NavPlacement* placement = nullptr;
        dtPolyRef polygon = 0;
        Vec3f local;

        Vec3f World() const { return placement->pose.ToWorld(local); }
    };

    NavPlacement(std::shared_ptr<NavMeshData> data, NavPose pose);
    ~NavPlacement();

    // The nearest spot within a reach to the sides and up or down.
    std::optional<Spot> Nearest(Vec3f world, float sideways, float vertical);
    static std::optional<Spot> NearestOfAll(Vec3f world, float sideways, float vertical);
    // Where somebody stands who has cut a corner or was placed roughly.
    static std::optional<Spot> Footing(Vec3f world) { return NearestOfAll(world, 1, 2); }

    std::shared_ptr<NavMeshData> data;
    NavPose pose;
    std::shared_ptr<NavCrowd> crowd;
};

// The library takes a point as three floats.
inline float* Floats(Vec3f& point)
{
    return &point.x;
}
inline const float* Floats(const Vec3f& point)
{
    return &point.x;
}
inline Vec3f PointAt(const float* floats)
{
    return {floats[0], floats[1], floats[2]};
}
