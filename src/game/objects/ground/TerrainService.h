#pragma once

#include "engine/base/maths/Random.h"
#include "engine/view/scene/NavSurface.h"
#include "framework/core/interfaces/GameServices.h"

#include <optional>

class MeshRenderer;

namespace Qel {

class TerrainBase;

// Creates the scene's terrain, reports its progress to StatusService, and answers questions about the ground.
class TerrainService final : public SceneService<TerrainService>
{
public:
    Ref<TerrainBase> terrain;

    // From the templates in "Terrains"; none if it is missing. It is neither started nor kept.
    static TerrainBase* Create(std::string_view map);
    // The map is complete when the terrain reports 100. Without a terrain, these take the one called "Base".
    void CreateTerrain(int32_t x, int32_t y, int32_t seed, int32_t type, TerrainBase* terrainBase);
    void CreateTerrain(int32_t x, int32_t y, int32_t seed, int32_t type);
    // The map is complete at the terrain's first report.
    void CreateTerrain(std::string_view map);

    // Both throw without a terrain. The second draws a point that is not occupied, if it can find one.
    Vec3f GetBirthPoint(int32_t index) const;
    Vec3f GetBirthPoint();
    // Whether an occupied point is within 1 of it.
    bool IsCollisionRange(Vec3f point) const;
    void ApplyPoint(Vec3f point) { pointList.push_back(point); }
    void ReleasePoint(Vec3f point);

    // A mesh keeps the place at which it was first added.
    void AddNavMesh(MeshRenderer& filter);
    void RemoveNavMesh(MeshRenderer& filter);

    // The corners of the way, without the start. None if no point within 1 of the goal is on the mesh.
    static std::optional<std::vector<Vec3f>> FindPosition(Vec3f currentPosition, Vec3f position);
    // Moves the points away from edges that are nearer than the distance.
    static void FixPaths(std::span<Vec3f> points, float distance);
    // How far one gets along the ground.
    static Vec3f Raycast(Vec3f currentPosition, Vec3f direction, float distance);
    // The same, but at an edge it turns the direction to the side with more room.
    static Vec3f EdgePosition(Vec3f currentPosition, Vec3f& direction, float distance);
    static Vec3f RotateRound(Vec3f position, Vec3f center, Vec3f axis, float angle);

    void OnInit() override { pointList.clear(); }
    void OnUpdate() override {}

private:
    const NavSource* FindSource(const MeshRenderer& filter) const;

    std::vector<Vec3f> pointList;
    std::optional<SeededRandom> random;
    std::vector<std::pair<Ref<MeshRenderer>, NavSource>> sources;
};

}
