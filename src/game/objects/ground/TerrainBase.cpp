/*
 * Runs a terrain's set-up, its window of streamed blocks and its navigation mesh. The Create and
 * Open overloads store their arguments and end in the virtual method without arguments, where
 * derived terrains do their work. Create also subscribes to the block manager, whose window then
 * follows center and level. On the navigation side, GenerateNav gathers sources, bounds and
 * settings into members, and the build, the updates and Show work from those, so it has to come
 * first.
 */
#include "game/objects/ground/TerrainBase.h"

#include "engine/tree/SceneObject.h"
#include "framework/core/hex/HexCube.h"
#include "game/mapdata/blocks/BlockManager.h"

#include <algorithm>
#include <limits>

namespace Qel {

const FieldTable& TerrainBase::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TerrainBase>("TerrainBase")
            .Add("x", &TerrainBase::x, "Its width in world units")
            .Add("y", &TerrainBase::y, "Its depth")
            .Add("random", &TerrainBase::random, "Whether it comes out different each time it is opened")
            .Add("randomSeed", &TerrainBase::randomSeed, "The seed otherwise")
            .Add("type", &TerrainBase::type, "Its kind, for derived terrains")
            .Add("xg", &TerrainBase::xg, "Half the width of a block at level 1, in cells")
            .Add("zg", &TerrainBase::zg, "Half its depth")
            .Add("level", &TerrainBase::level, "The factor on the size of a block; 0 streams none")
            .Add("center", &TerrainBase::center, "The first centre of the window of blocks");
    return table;
}

void TerrainBase::Create(int32_t width, int32_t depth, SeededRandom source, int32_t terrainType,
                         Progress progress)
{
    x = width;
    y = depth;
    Create(source, terrainType, std::move(progress));
}

void TerrainBase::Create(SeededRandom source, int32_t terrainType, Progress progress)
{
    type = terrainType;
    Create(source, std::move(progress));
}

void TerrainBase::Create(SeededRandom source, Progress progress)
{
    process = std::move(progress);
    Create(source);
}

void TerrainBase::Create(SeededRandom source)
{
    r = source;
    Create();
}

void TerrainBase::Create()
{
    BlockSyncManager& manager = BlockTools::SyncManager();
    // The call goes through a pointer to a virtual method, so the override of a derived terrain
    // runs.
    const auto hook = [this](auto& event, void (TerrainBase::*method)(const Block&)) {
        blockHooks.push_back(
            event.Add(UntilDestroyed([this, method](const Block& block) { (this->*method)(block); })));
    };
    // Create may run again on the same terrain. A second set of hooks would handle each block
    // event twice.
    if (blockHooks.empty())
    {
        hook(manager.OnKeepEvent, &TerrainBase::OnKeep);
        hook(manager.OnAddBlockEvent, &TerrainBase::OnAddBlock);
        hook(manager.OnRemoveBlockEvent, &TerrainBase::OnRemoveBlock);
        hook(manager.OnUpdateBeforeEvent, &TerrainBase::OnUpdateBefore);
        hook(manager.OnUpdateAfterEvent, &TerrainBase::OnUpdateAfter);
    }
    // With xg = 6 and level = 2 the first size is 12 and its half 6. The halves are whole numbers,
    // so an odd product rounds down. Level 0 makes them all 0.
    manager.Init(xg * level, zg * level, xg * level / 2, zg * level / 2);
}

void TerrainBase::Open(Progress progress)
{
    process = std::move(progress);
    // The new generator is in place before Open() runs, so an override can draw from r.
    r = GetRandom();
    Open();
}

SeededRandom TerrainBase::GetRandom() const
{
    return SeededRandom(random ? Random::Range(0, std::numeric_limits<int32_t>::max()) : randomSeed);
}

void TerrainBase::BuildProcess(int32_t percent) const
{
    if (process)
        process(percent);
}

void TerrainBase::ChangeLevel(uint8_t newLevel)
{
    level = newLevel;
    // InitCenter hands the centre on again although it has not changed. UpdateCenter would read it
    // as a world position and convert it to a cell a second time.
    BlockTools::SyncManager().Update(xg * level, zg * level, xg * level / 2, zg * level / 2);
    InitCenter(center);
}

void TerrainBase::UpdateCenter(Vec3f position)
{
    // Cells are compared, not positions, so moving about within one cell leaves the window alone.
    if (const Vec3f point = GetPoint(position); !Same(point, center))
        InitCenter(point);
}

void TerrainBase::InitCenter(Vec3f position)
{
    center = position;
    BlockTools::SyncManager().UpdateCenter(center);
}

Vec3f TerrainBase::GetPoint(Vec3f position)
{
    const Vec2i cell = HexCube::FromPosition(position).ToOffset();
    return {float(cell.x), 0, float(cell.y)};
}

NavPose TerrainBase::Pose() const
{
    return {Object().Position(), Object().Rotation()};
}

const std::vector<NavSource>& TerrainBase::GetNavMeshSources()
{
    auto own = MakeNavMeshSources();
    // Only a missing list falls back on the NavSurface; an empty one is kept. Either way the old
    // list is replaced, including what AddNavMesh put there.
    navSources = own ? std::move(*own) : Object().FindOrAdd<NavSurface>()->CollectSources();
    return navSources;
}

void TerrainBase::GenerateNav()
{
    // The sources come first because the fallback for empty bounds is measured from them.
    GetNavMeshSources();
    navBounds = MakeNavMeshBounds();
    if (Same(navBounds.Size(), {}))
        navBounds = NavSurface::WorldBounds(navSources);
    navSettings = MakeNavMeshSetting(Object().FindOrAdd<NavSurface>()->settings);
    navData = std::make_shared<NavMeshData>(Pose());
}

void TerrainBase::BuildNav()
{
    GenerateNav();
    navData->Build(NavSurface::MakeInput(navSettings, navSources, navBounds));
    Show();
}

void TerrainBase::Show()
{
    if (navData)
        navInstance = NavMeshInstance(navData, Pose());
}

void TerrainBase::RemoveNavMesh(const NavSource& source)
{
    // Removes the first equal source only. An unknown one is ignored.
    if (const auto found = std::ranges::find(navSources, source); found != navSources.end())
        navSources.erase(found);
}

Task<> TerrainBase::UpdateNavMesh()
{
    if (!navData)
        throw std::logic_error("a navigation mesh was updated before it was generated");
    // Runs before the input is made, so sources that an override adds or removes here count in
    // this very update.
    UpdateNavMeshData();
    return navData->Update(NavSurface::MakeInput(navSettings, navSources, navBounds));
}

Routine TerrainBase::UpdateNavMeshAsync()
{
    co_yield UpdateNavMesh();
}

Routine TerrainBase::UpdateNavMeshAsyncLoop()
{
    while (navNeedUpdate)
    {
        co_yield UpdateNavMesh();
        // An update without changes is done at once.
        co_yield Wait::Frame();
    }
}

void TerrainBase::UpdateNavMeshLoop()
{
    // Set before the start, because the routine tests it before its first update. The mesh must
    // have been generated by then, or that update throws.
    navNeedUpdate = true;
    StartRoutine(UpdateNavMeshAsyncLoop());
}

void TerrainBase::OnDestroy()
{
    // An empty list also lets a later Create subscribe anew.
    blockHooks.clear();
    Hide();
}

}
