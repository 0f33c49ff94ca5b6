#pragma once

#include "engine/world/navigation/NavMeshData.h"

#include <optional>

class NavAgent;
class dtCrowd;

// The agents on one navigation mesh, which find their ways and avoid each other. For NavAgent only. Points
// are in world space.
class NavCrowd
{
public:
    explicit NavCrowd(NavPlacement& placement);
    ~NavCrowd();

    // The crowd of the mesh at that point, or none.
    static std::shared_ptr<NavCrowd> At(Vec3f point);
    // False once its mesh was rebuilt or unregistered.
    bool IsCurrent() const;

    // Returns the member's number, or -1 if the crowd is full.
    int Add(const NavAgent& agent, Vec3f position);
    void Remove(int member);
    // False if the destination is not near the mesh.
    bool SetDestination(int member, Vec3f destination);
    void Halt(int member);
    // Takes over the agent's settings and returns its position in this frame.
    Vec3f Step(int member, const NavAgent& agent);
    // None until the way was found.
    std::optional<float> RemainingDistance(int member) const;

private:
    std::weak_ptr<NavPlacement> placement;
    std::shared_ptr<BuiltNavMesh> built;
    NavPose pose;
    std::unique_ptr<dtCrowd> crowd;
    int64_t steppedFrame = -1;
};
