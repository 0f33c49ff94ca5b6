#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/maths/Random.h"
#include "engine/run/Routine.h"
#include "engine/view/scene/NavSurface.h"

#include <optional>

namespace Qel {

struct Block;

// The ground of a scene. It keeps the window of streamed blocks around a centre, and can build a navigation
// mesh.
class TerrainBase : public Component
{
public:
    // Percent; 100 means done.
    using Progress = std::function<void(int32_t)>;

    static const FieldTable& Fields();

    int32_t x = 5;
    int32_t y = 5;
    bool random = false;
    int32_t randomSeed = 0;
    int32_t type = 0;
    int32_t xg = 6;
    int32_t zg = 6;
    // At level 0 no blocks are streamed.
    uint8_t level = 0;
    Vec3f center;
    SeededRandom r{0};

    // These store what they are given and call Create() or Open().
    void Create(int32_t width, int32_t depth, SeededRandom source, int32_t terrainType, Progress progress);
    void Create(SeededRandom source, int32_t terrainType, Progress progress);
    void Create(SeededRandom source, Progress progress);
    void Create(SeededRandom source);
    void Open(Progress progress);
    // Subscribes the block hooks, for as long as the terrain lives, and sets the size of the blocks.
    virtual void Create();
    virtual void Open() {}

    SeededRandom GetRandom() const;
    void BuildProcess(int32_t percent) const;

    virtual void ChangeLevel(uint8_t newLevel);
    // Centres the window on the position's cell, unless it is there already.
    virtual void UpdateCenter(Vec3f position);
    // Takes the position as it stands.
    void InitCenter(Vec3f position);
    // The cell of a position, as (column, 0, row).
    static Vec3f GetPoint(Vec3f position);

    virtual Vec3f GetRandomPoint(SeededRandom& /*source*/) const { return {}; }
    virtual Vec3f GetRandomPoint() { return GetRandomPoint(r); }
    virtual Vec3f GetBirthPoint(int32_t /*index*/) const { return {}; }

    // Collects sources, bounds and settings for a mesh that is still empty.
    void GenerateNav();
    // Also builds it at once, and shows it to the queries.
    void BuildNav();
    void Show();
    void Hide() { navInstance = {}; }
    const std::vector<NavSource>& GetNavMeshSources();
    // These count from the next update on.
    void AddNavMesh(const NavSource& source) { navSources.push_back(source); }
    void RemoveNavMesh(const NavSource& source);
    // One update on a worker.
    Task<> UpdateNavMesh();
    Routine UpdateNavMeshAsync();
    Routine UpdateNavMeshAsyncLoop();
    // Starts one update after the other, for as long as the terrain is in use.
    void UpdateNavMeshLoop();

    // An override calls this too.
    void OnDestroy() override;

protected:
    virtual void OnAddBlock(const Block& /*block*/) {}
    virtual void OnRemoveBlock(const Block& /*block*/) {}
    virtual void OnUpdateBefore(const Block& /*block*/) {}
    virtual void OnUpdateAfter(const Block& /*block*/) {}
    virtual void OnKeep(const Block& /*block*/) {}

    virtual NavBuildSettings MakeNavMeshSetting(NavBuildSettings settings) { return settings; }
    // Without sources, or with empty bounds, the object's NavSurface supplies them.
    virtual std::optional<std::vector<NavSource>> MakeNavMeshSources() { return {}; }
    virtual Bounds MakeNavMeshBounds() { return {}; }
    // Before each update.
    virtual void UpdateNavMeshData() {}

private:
    NavPose Pose() const;

    Progress process;
    std::vector<Connection> blockHooks;

    NavBuildSettings navSettings;
    std::vector<NavSource> navSources;
    Bounds navBounds;
    std::shared_ptr<NavMeshData> navData;
    NavMeshInstance navInstance;
    bool navNeedUpdate = false;
};

}
