#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Transforms.h"
#include "engine/run/Task.h"

#include <memory>
#include <vector>

struct BuiltNavMesh;
struct NavPlacement;

// The walker for whom a navigation mesh is built.
struct NavBuildSettings
{
    static const FieldTable& Fields();

    float agentRadius = 0.5f;
    float agentHeight = 2;
    float agentClimb = 0.4f;
    float agentSlope = 45; // degrees
    float voxelSize = 0.125f;

    friend bool operator==(const NavBuildSettings&, const NavBuildSettings&) = default;
};

// All that a build reads. It owns its data, so the scene may change while a worker builds.
struct NavBuildInput
{
    NavBuildSettings settings;
    // Triangles in world space.
    std::vector<Vec3f> vertices;
    std::vector<int32_t> indices;
    Bounds bounds;
};

// A position and rotation, for converting between the world and the space of a navigation mesh.
struct NavPose
{
    Vec3f position;
    Quat rotation;

    Vec3f ToLocal(Vec3f point) const { return Inverse(rotation) * (point - position); }
    Vec3f ToWorld(Vec3f point) const { return rotation * point + position; }
};

// Where walkers can go, relative to the pose at which it was made. Queries see it once it is registered
// through a NavMeshInstance. Hold it in a shared_ptr; main thread only.
class NavMeshData : public std::enable_shared_from_this<NavMeshData>
{
public:
    explicit NavMeshData(NavPose pose) : pose(pose) {}

    void Build(NavBuildInput input);
    // Builds on a worker, and keeps the old mesh until that is done. An unchanged input needs no work.
    Task<> Update(NavBuildInput input);

    // None if nothing is walkable.
    const std::shared_ptr<BuiltNavMesh>& Built() const { return built; }

private:
    NavPose pose;
    std::shared_ptr<const NavBuildInput> latest;
    std::shared_ptr<BuiltNavMesh> built;
};

// Registers a navigation mesh at a pose for as long as it lives.
class NavMeshInstance
{
public:
    NavMeshInstance() = default;
    NavMeshInstance(std::shared_ptr<NavMeshData> data, NavPose pose);

private:
    std::shared_ptr<NavPlacement> placement;
};
