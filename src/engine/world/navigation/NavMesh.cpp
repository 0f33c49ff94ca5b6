/*
 * Answers world space questions about paths, points, edges and obstacles with Detour's mesh
 * queries. Apart from NearestPoint, each query looks up the footing of its start, which chooses
 * the placement, then asks the library in that mesh's space and turns the result back with the
 * placement's pose. An empty result stands for a missing footing as well as for a query that found
 * nothing.
 */
#include "engine/world/navigation/NavMesh.h"

#include "engine/world/navigation/NavPlacement.h"

#include <array>

namespace {

// FindPath and Raycast each keep an array of this size on the stack.
constexpr int mostPathPolygons = 2048;

// Points from an edge into the mesh. The library gives no direction for a point that lies on the edge itself,
// so that one is moved a little towards the middle of its polygon.
Vec3f NudgedInwards(const BuiltNavMesh& built, const NavPlacement::Spot& spot)
{
    const dtMeshTile* tile = nullptr;
    const dtPoly* polygon = nullptr;
    // The unchecked lookup needs a valid polygon, which a spot from a query on this same mesh has.
    built.mesh.getTileAndPolyByRefUnsafe(spot.polygon, &tile, &polygon);
    Vec3f sum;
    for (int i = 0; i < polygon->vertCount; i++)
        sum += PointAt(tile->verts + polygon->verts[i] * 3);
    return MoveTowards(spot.local, sum / polygon->vertCount, 0.002f);
}

}

std::optional<std::vector<Vec3f>> NavMesh::FindPath(Vec3f from, Vec3f to)
{
    const auto start = NavPlacement::Footing(from);
    if (!start)
        return {};
    // A spot comes only from a placement that has a built mesh, so this pointer is not null.
    const BuiltNavMesh& built = *start->placement->data->Built();
    // The mesh ends about the agent's radius before a wall, so a goal right at the wall must still
    // be found. The default settings reach 0.5 + 0.125 = 0.625 to the sides and 2 up or down.
    const auto goal = start->placement->Nearest(to, built.settings.agentRadius + built.settings.voxelSize,
                                                built.settings.agentHeight);
    if (!goal)
        return {};

    std::array<dtPolyRef, mostPathPolygons> polygons;
    int count = 0;
    built.query.findPath(start->polygon, goal->polygon, Floats(start->local), Floats(goal->local),
                         &built.filter, polygons.data(), &count, mostPathPolygons);
    if (count == 0)
        return {};
    // This also pulls a goal that was not reached onto the last polygon.
    std::vector<Vec3f> corners(count + 2);
    // A way through 3 polygons crosses 2 shared edges with at most one corner each. With the start
    // and the goal that makes 4, and there is room for 5.
    int cornerCount = 0;
    built.query.findStraightPath(Floats(start->local), Floats(goal->local), polygons.data(), count,
                                 Floats(corners.front()), nullptr, nullptr, &cornerCount,
                                 int(corners.size()));
    if (cornerCount == 0)
        return {};
    corners.resize(cornerCount);
    // The library merges a goal at the start with it.
    if (cornerCount == 1)
        corners.push_back(corners.front());
    for (Vec3f& corner : corners)
        corner = start->placement->pose.ToWorld(corner);
    return corners;
}

std::optional<Vec3f> NavMesh::NearestPoint(Vec3f point, float radius)
{
    // The search limits sideways and vertical distance separately, so the true distance is checked
    // after it. With a radius of 1, a spot 0.9 aside and 0.9 up is 1.27 away and is refused.
    const auto spot = NavPlacement::NearestOfAll(point, radius, radius);
    if (!spot || Distance(spot->World(), point) > radius)
        return {};
    return spot->World();
}

std::optional<NavHit> NavMesh::NearestEdge(Vec3f point)
{
    const auto spot = NavPlacement::Footing(point);
    if (!spot)
        return {};
    const BuiltNavMesh& built = *spot->placement->data->Built();
    constexpr float farthest = 10000;
    NavHit hit;
    const Vec3f inside = NudgedInwards(built, *spot);
    built.query.findDistanceToWall(spot->polygon, Floats(inside), farthest, &built.filter, &hit.distance,
                                   Floats(hit.position), Floats(hit.normal));
    // With no edge in range the library returns the search radius itself as the distance.
    if (hit.distance >= farthest)
        return {};
    const NavPose& pose = spot->placement->pose;
    const Vec3f away = inside - hit.position;
    // The library measures its distance in the horizontal plane, so dividing the flat difference
    // by it gives a normal of length 1. The returned distance counts from the spot itself, not
    // from the nudged point.
    return NavHit{pose.ToWorld(hit.position),
                  pose.rotation * (hit.distance > 0 ? Vec3f{away.x, 0, away.z} / hit.distance : Vec3f()),
                  Distance(spot->local, hit.position)};
}

std::optional<NavHit> NavMesh::Raycast(Vec3f from, Vec3f to)
{
    const auto start = NavPlacement::Footing(from);
    if (!start)
        return {};
    const BuiltNavMesh& built = *start->placement->data->Built();
    const NavPose& pose = start->placement->pose;
    const Vec3f end = pose.ToLocal(to);
    std::array<dtPolyRef, mostPathPolygons> crossed;
    dtRaycastHit hit = {};
    hit.path = crossed.data();
    hit.maxPath = mostPathPolygons;
    const dtStatus status =
        built.query.raycast(start->polygon, Floats(start->local), Floats(end), &built.filter, 0, &hit);
    // The library gives the hit as a fraction of the way, and a huge number if the end was
    // reached. On a way of 10 units, 0.4 is a hit after 4.
    if (dtStatusFailed(status) || hit.t > 1)
        return {};
    Vec3f point = Lerp(start->local, end, hit.t);
    // The library looks from above only; the slope gives the height.
    if (hit.pathCount > 0)
        built.query.closestPointOnPoly(crossed[hit.pathCount - 1], Floats(Vec3f(point)), Floats(point),
                                       nullptr);
    return NavHit{pose.ToWorld(point), pose.rotation * PointAt(hit.hitNormal), Distance(start->local, point)};
}
