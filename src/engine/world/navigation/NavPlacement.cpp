/*
 * Keeps the list of registered navigation meshes and finds the nearest point on them. A placement
 * enters the list when it is made and leaves it when it is destroyed; the list holds plain
 * pointers and has no lock.
 */
#include "engine/world/navigation/NavPlacement.h"

#include <cmath>

namespace {

std::vector<NavPlacement*>& RegisteredPlacements()
{
    static std::vector<NavPlacement*> placements;
    return placements;
}

}

NavPlacement::NavPlacement(std::shared_ptr<NavMeshData> data, NavPose pose)
    : data(std::move(data)), pose(pose)
{
    RegisteredPlacements().push_back(this);
}

NavPlacement::~NavPlacement()
{
    std::erase(RegisteredPlacements(), this);
}

std::optional<NavPlacement::Spot> NavPlacement::Nearest(Vec3f world, float sideways, float vertical)
{
    const BuiltNavMesh* built = data->Built().get();
    if (!built)
        return {};
    const Vec3f point = pose.ToLocal(world);
    const Vec3f reach = {sideways, vertical, sideways};
    Spot spot = {.placement = this, .local = {}};
    // The polygon stays 0 if the library finds none.
    built->query.findNearestPoly(Floats(point), Floats(reach), &built->filter, &spot.polygon,
                                 Floats(spot.local));
    // The library compares boxes only, so a large polygon may be found from far away.
    const Vec3f gap = spot.local - point;
    // With 1 allowed sideways, a gap of 0.8 in both x and z is 1.13 and is refused.
    if (!spot.polygon || std::hypot(gap.x, gap.z) > sideways || std::abs(gap.y) > vertical)
        return {};
    return spot;
}

std::optional<NavPlacement::Spot> NavPlacement::NearestOfAll(Vec3f world, float sideways, float vertical)
{
    std::optional<Spot> best;
    for (NavPlacement* placement : RegisteredPlacements())
    {
        const auto spot = placement->Nearest(world, sideways, vertical);
        // Compared in world space, since each mesh has its own space. On a tie the earlier
        // registered one stays.
        if (spot && (!best || Distance(spot->World(), world) < Distance(best->World(), world)))
            best = spot;
    }
    return best;
}
