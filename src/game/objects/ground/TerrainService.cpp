/*
 * Holds the current terrain and answers questions about places on it. CreateTerrain takes a
 * terrain from the pool, creates or opens it, and passes its progress on to StatusService. Birth
 * points and navigation sources go through that terrain, so one must have been created before they
 * are used. The path and edge helpers ask the navigation mesh directly.
 */
#include "game/objects/ground/TerrainService.h"

#include "engine/view/renderers/MeshRenderer.h"
#include "engine/world/navigation/NavMesh.h"
#include "game/objects/ground/TerrainBase.h"
#include "game/objects/services/PooledComponent.h"
#include "game/objects/space/StatusService.h"

#include <algorithm>
#include <limits>

namespace Qel {

namespace {

void ReportMapProgress(int32_t percent, bool isComplete)
{
    const auto status = StatusService::single();
    status->mapProcess = percent;
    // Once set, the flag stays set, whatever later reports say.
    status->mapEnd |= isComplete;
}

}

TerrainBase* TerrainService::Create(std::string_view map)
{
    return PooledComponent<TerrainBase>(ObjectService::single()->GetObj("Terrains", map));
}

void TerrainService::CreateTerrain(int32_t x, int32_t y, int32_t seed, int32_t type, TerrainBase* terrainBase)
{
    if (!terrainBase)
        return;
    // Set before Create, which may already report progress while it runs, as PlainTerrain does.
    terrain = terrainBase;
    terrain->Create(x, y, SeededRandom(seed), type,
                    [](int32_t percent) { ReportMapProgress(percent, percent == 100); });
}

void TerrainService::CreateTerrain(int32_t x, int32_t y, int32_t seed, int32_t type)
{
    CreateTerrain(x, y, seed, type, Create("Base"));
}

void TerrainService::CreateTerrain(std::string_view map)
{
    TerrainBase* opened = Create(map);
    if (!opened)
        return;
    terrain = opened;
    terrain->Open([](int32_t percent) { ReportMapProgress(percent, true); });
}

Vec3f TerrainService::GetBirthPoint(int32_t index) const
{
    const Vec3f point = terrain->GetBirthPoint(index);
    return {point.x, 0, point.z};
}

Vec3f TerrainService::GetBirthPoint()
{
    constexpr int mostDraws = 100;
    // Seeded on first use and then carried on, so repeated calls continue one sequence.
    if (!random)
        random.emplace(Random::Range(0, std::numeric_limits<int32_t>::max()));
    Vec3f point;
    for (int i = 0; i < mostDraws; i++)
    {
        point = terrain->GetRandomPoint(*random);
        if (!IsCollisionRange(point))
            return point;
    }
    Log::Warning("No free birth point was found in {0} draws", mostDraws);
    // With every draw taken, the last one is returned all the same, so a caller always gets a
    // point.
    return point;
}

bool TerrainService::IsCollisionRange(Vec3f point) const
{
    // A distance of exactly 1 still counts as taken.
    return std::ranges::any_of(pointList, [point](Vec3f taken) { return Distance(taken, point) <= 1; });
}

void TerrainService::ReleasePoint(Vec3f point)
{
    const auto found =
        std::ranges::find_if(pointList, [point](Vec3f taken) { return Identical(taken, point); });
    if (found != pointList.end())
        pointList.erase(found);
}

const NavSource* TerrainService::FindSource(const MeshRenderer& filter) const
{
    for (const auto& [known, source] : sources)
        if (known.Get() == &filter)
            return &source;
    return nullptr;
}

void TerrainService::AddNavMesh(MeshRenderer& filter)
{
    // Drops entries whose renderer is gone, so that the list does not grow with dead ones.
    std::erase_if(sources, [](const auto& entry) { return !entry.first; });
    if (!FindSource(filter))
        sources.emplace_back(&filter, NavSource{filter.mesh, filter.Object().LocalToWorld()});
    // The terrain gets the stored source. RemoveNavMesh later passes the same one, and since the
    // terrain finds it by equality, it still matches after the renderer has moved.
    terrain->AddNavMesh(*FindSource(filter));
}

void TerrainService::RemoveNavMesh(MeshRenderer& filter)
{
    if (const NavSource* source = FindSource(filter))
        terrain->RemoveNavMesh(*source);
}

std::optional<std::vector<Vec3f>> TerrainService::FindPosition(Vec3f currentPosition, Vec3f position)
{
    auto path = NavMesh::FindPath(currentPosition, position);
    // The nearest point on the mesh is looked up only if the target itself cannot be reached. If
    // that fails too, the result is empty.
    if (const auto near = path ? std::nullopt : NavMesh::NearestPoint(position, 1))
        path = NavMesh::FindPath(currentPosition, *near);
    if (path)
        path->erase(path->begin());
    // The first point, where the path starts, has been dropped, so the rest are the points still
    // to walk to.
    return path;
}

void TerrainService::FixPaths(std::span<Vec3f> points, float distance)
{
    // With distance 0.5, a point 0.2 from an edge is moved to 0.5 from it along the edge's normal.
    // Points further away, or with no edge found, stay.
    for (Vec3f& point : points)
        if (const auto edge = NavMesh::NearestEdge(point); edge && edge->distance < distance)
            point = edge->position + edge->normal * distance;
}

Vec3f TerrainService::Raycast(Vec3f currentPosition, Vec3f direction, float distance)
{
    // The ray is distance long only if direction has length 1.
    const Vec3f end = currentPosition + direction * distance;
    const auto hit = NavMesh::Raycast(currentPosition, end);
    return hit ? hit->position : end;
}

Vec3f TerrainService::EdgePosition(Vec3f currentPosition, Vec3f& direction, float distance)
{
    constexpr float sight = 10;
    const auto hit = NavMesh::Raycast(currentPosition, currentPosition + direction * sight);
    if (!hit)
        return currentPosition + direction * distance;
    if (hit->distance > distance)
        return hit->position;

    // Starts off the edge, then looks one degree to either side. The probe that gets further shows
    // the way along the edge: with 4.2 on the right and 3.9 on the left, the right one wins. Equal
    // distances favour neither side, so direction stays unchanged.
    const Vec3f from = hit->position + hit->normal * distance * 2;
    const auto probe = [&](float degrees) {
        return NavMesh::Raycast(from, from + AboutAxis(degrees, {0, 1, 0}) * direction * sight)
            .value_or(NavHit());
    };
    const NavHit right = probe(1);
    const NavHit left = probe(-1);
    if (right.distance == left.distance)
        return hit->position;
    const Vec3f point = right.distance > left.distance ? right.position : left.position;
    direction = Normalised(point - currentPosition);
    return point;
}

Vec3f TerrainService::RotateRound(Vec3f position, Vec3f center, Vec3f axis, float angle)
{
    // The angle is in degrees. Turning (3, 0, 0) by 180 about the upright axis through (1, 0, 0)
    // turns the difference (2, 0, 0) into (-2, 0, 0) and gives (-1, 0, 0).
    return center + AboutAxis(angle, axis) * (position - center);
}

}
