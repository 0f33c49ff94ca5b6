#pragma once

#include "engine/base/maths/Random.h"
#include "engine/run/Routine.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "engine/view/scene/NavSurface.h"
#include "game/mapdata/grids/XYMap.h"

#include <optional>

namespace Qel {

class BuildArea;
class BuildBlock;
class BuildCover;
class BuildItem;

// A map that is being painted: blocks on a grid, the covers and items on them, areas, and sub-terrains, which
// are groups of blocks that move as one until they are merged. Cells are (column, row), with (0, 0) in the
// middle. An edit outside the map, or without a current template, does nothing.
//
// A terrain's template lists its blocks as children, each with its "localOffset".
//
// A new kind of land, cover, item or patch for the map editor is a template in templates/Editor, a card in
// Editor/Page and a line in the palette of its scene. What is exported must also stand, by name, in
// "Terrains/Pieces".
class BuildTerrain : public Component
{
public:
    // Must be Referable.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        virtual void TerrainInit(int32_t x, int32_t y) = 0;
    };
    enum class Mode : int32_t
    {
        Normal,
        BuildBlock,
        RemoveBlock,
        BuildCover,
        RemoveCover,
        SelectItem,
        MoveItem,
        RefreshItem,
        SelectSub,
        MoveSub,
        RefreshSub,
        SelectArea
    };

    static const FieldTable& Fields();

    // World units for the size of the map, but counts of cells for the fills.
    int32_t x = 0;
    int32_t y = 0;
    bool hex = false;
    bool sub = false;
    int32_t index = 0;
    int32_t itemIndex = 0;
    int32_t angle = 0;
    Vec2i offset;
    std::vector<Ref<BuildBlock>> blockList;
    std::vector<Ref<BuildTerrain>> subList;
    std::vector<Ref<BuildArea>> areaList;
    Ref<Template> EmptyBlock;
    Ref<Template> Area;
    std::vector<Ref<Template>> assetsList;
    std::vector<Ref<Template>> randoms;
    int32_t randomValue = 0;
    int32_t randomTotal = 0;
    float clickTime = 0.2f;

    void Set(Notice* n) { notice = n; }
    // Makes the block map; only the first call counts.
    void Init();
    void UpdateSize() const;
    // Columns and rows of the block map.
    Vec2i GridSize() const;
    Vec3f FormatPosition(Vec2i p) const;
    int32_t GetStepAngle() const { return hex ? 60 : 90; }
    // The terrain that a sub-terrain lies on; otherwise itself.
    BuildTerrain& Main();
    // Makes the object a child, where it stands.
    void Adopt(Component& part) const;

    // A sub-terrain answers from its own blocks, by local cell.
    BuildBlock* GetBlock(Vec2i p) const;
    bool HasBlock(Vec2i p) const { return GetBlock(p) != nullptr; }
    bool AllowBlock(Vec2i p) const { return blockMap.In(p, true); }
    bool InRange(Vec2i p) const { return HasBlock(p - offset); }
    bool IsSameBlock(Vec2i p, const BuildBlock& b) const;
    bool IsCenterBlock(Vec2i p, const BuildBlock& b) const;
    BuildItem* GetItem(Vec2i p) const;
    // Column by column, from the lowest.
    void ForEach(const std::function<void(Vec2i, BuildBlock&)>& cb) const;
    // Collected once: later edits don't show.
    const std::vector<NavSource>& GetNavMeshSources();

    // The current template, as its root object: what the next add makes.
    void SetAddAssets(Ref<const SceneObject> value);
    void SetAddAssets(const Ref<Template>& value) { SetAddAssets(value ? &value->Root() : nullptr); }
    const SceneObject* Assets() const { return assets.Get(); }
    bool AssetsIsEmpty() const { return !assets; }

    // Paints a cell, and lets the blocks within two rings choose their pieces again.
    void AddBlock(Vec2i p);
    // The same without the neighbours. It takes over the cover and item of the block that it replaces.
    BuildBlock* MakeBlock(Vec2i p);
    // The block at p, or else a new placeholder.
    BuildBlock* MakeEmptyBlock(Vec2i p);
    // Leaves a placeholder with the cover and item.
    void ClearBlock(Vec2i p);
    void RemoveBlock(Vec2i p);
    void RefreshBlock(Vec2i p) const;
    void AutoAddBlock(Vec2i p);
    // Clears the walls round p that have no centre beside them any more; for square grids.
    void AutoRemoveBlock(Vec2i p);
    // These two change only list and map.
    void AddBlock(BuildBlock& block);
    void RemoveBlock(BuildBlock& block);

    // BuildTerrainThings.cpp. What is tentative ("Tmp") waits for its Confirm or Cancel.
    void AddCover(Vec2i p);
    void AutoAddCover(Vec2i p) const;
    void RemoveCover(Vec2i p) const;
    bool HasSamePlane(Vec2i p) const;
    void AddTmpPlane(Vec2i p);
    void ConfirmCover();
    void CancelCover();

    // Neither AddItem nor MoveItem puts an item on a cell of another one, or a site into the water.
    void AddItem(Vec2i p);
    void AddTmpItem(Vec2i p);
    void SelectItem(Vec2i p);
    void MoveItem(Vec2i p);
    void RemoveItem(Vec2i p) const;
    void ConfirmItem() const;
    void CancelItem() const;

    void SelectArea(Vec2i p);
    void AddArea();
    void RemoveArea();
    // These three work on the points of the current area.
    void AddArea(Vec2i p) const;
    void RemoveArea(Vec2i p) const;
    void MoveArea(Vec2i p) const;
    bool CheckArea() const;
    void ConfirmArea();
    void UpdateArea();
    void FixAreaPosition();

    // BuildTerrainSubs.cpp. A sub-terrain's blocks enter the map when it is confirmed.
    void AddSub(Vec2i p);
    void SelectSub(Vec2i p);
    void MoveSub(Vec2i p) const;
    // Turns a sub-terrain one step.
    virtual void Refresh();
    // Whether the cell is free for a block of a sub-terrain. None stands for one that is still to be made.
    bool AllowSub(Vec2i cell, const BuildTerrain* terrain) const;
    bool AllowSub(const BuildTerrain& terrain) const;
    // The one that is being dragged, or none.
    const BuildTerrain* DraggedSub() const { return IsDraggingSub() ? tmpTerrain.Get() : nullptr; }
    // One that does not fit is removed.
    void ConfirmSub();
    void RemoveSub();
    void CancelSub() { tmpTerrain = nullptr; }
    void Merge();
    // These two destroy the terrain itself too.
    void Clear();
    void ClearAll();

    // BuildTerrainTools.cpp. Places one of `randoms` a frame, `randomTotal` + 1 times.
    void Random();
    // Each step of these makes one block, and hands out its object.
    Routine AutoEdgeBlock(Ref<BuildBlock> startBlock);
    Routine AutoFullBlock();
    static std::optional<Vec2i> FindNextEdge(const BuildBlock& block);
    static std::optional<Vec2i> FindPrevEdge(const BuildBlock& block);
    // Repairs, after the templates of `assetsList` have changed.
    void FixItem();
    void FixItemCover();
    void FixSub();
    void CheckSub();

    // BuildTerrainInput.cpp. The first four leave no current template.
    void BuildBlockMode() { EnterMode(Mode::BuildBlock, nullptr); }
    void BuildCoverMode() { EnterMode(Mode::BuildCover, nullptr); }
    void SelectItemMode() { EnterMode(Mode::SelectItem, nullptr); }
    void SelectSubMode() { EnterMode(Mode::SelectSub, nullptr); }
    void SelectAreaMode() { EnterMode(Mode::SelectArea, Area ? &Area->Root() : nullptr); }
    void RemoveBlockMode() { EnterMode(Mode::RemoveBlock, Assets()); }
    void RemoveCoverMode() { EnterMode(Mode::RemoveCover, Assets()); }
    void QuitBuild() { EnterMode(Mode::Normal, Assets()); }
    Mode GetMode() const { return mode; }

    // The left or right button went down or up.
    void Down(Vec2i p);
    void Up(Vec2i p);
    // Each frame while it is held.
    void Left(Vec2i p);
    void Right(Vec2i p);
    // The middle button, R and T went up.
    void Center(Vec2i p);
    void Refresh(Vec2i p);
    void Clear(Vec2i p);
    void Confirm();
    void Cancel();
    // An item, a sub-terrain or the stroke of a group of covers is under way.
    bool IsDragging() const;
    // Sets down what is being dragged.
    void EndDrag();
    // Something waits for Confirm, Cancel or Merge.
    bool HasPending() const { return !subList.empty() || !tmpCoverList.empty() || tmpItem; }

    void OnCreate() override;
    void OnUpdate() override;

private:
    template <class T>
    T* MakeInfo(Vec2i p) const
    {
        SceneObject* made = Instantiate(*assets, &Object());
        made->SetLocalPosition(FormatPosition(p));
        return made->FindOrAdd<T>();
    }
    // A new instance in the place of the old object, which is destroyed; none if its name is not listed.
    SceneObject* Renew(SceneObject& old) const;

    bool IsOfAssets(const Component& part) const { return assets && part.Object().Name() == assets->Name(); }
    void WithPlaceholder(const std::function<void()>& edit);
    void Register(Vec2i p, BuildBlock& block);
    void Unregister(const BuildBlock& block);
    void AutoRefreshBlock(BuildBlock& block, bool added);
    void AutoRefreshBlock(Vec2i p, int32_t d) const;

    BuildCover* GetCover(Vec2i p) const;
    // The item itself, or that of the template it will be made from.
    bool IsRoomFor(const BuildItem* item, std::span<const Vec2i> cells) const;
    std::vector<Ref<BuildBlock>> MakeEmptyBlocks(std::span<const Vec2i> cells);
    void FinishArea();

    void RegisterSub(const BuildTerrain& terrain);
    void MergeSub(BuildTerrain& terrain);
    void PlaceAtRandom();

    void EnterMode(Mode next, const SceneObject* nextAssets);
    bool IsDraggingItem() const { return mode == Mode::MoveItem || mode == Mode::RefreshItem; }
    bool IsDraggingSub() const { return mode == Mode::MoveSub || mode == Mode::RefreshSub; }
    void DownOnArea(Vec2i p);
    void DownOnSub(Vec2i p);
    void DownOnItem(Vec2i p);

    Ref<Notice> notice;
    Ref<const SceneObject> assets;
    ::Framework::Scripts::MapData::XYMap<Ref<BuildBlock>> blockMap;
    std::optional<std::vector<NavSource>> sources;
    std::optional<SeededRandom> random; // while the random mode runs
    int32_t randomNum = 0;
    bool init = false;

    Mode mode = Mode::Normal;
    Ref<BuildArea> tmpArea;
    Ref<BuildCover> tmpCover; // the first area cover of the stroke
    std::vector<Ref<BuildCover>> tmpCoverList;
    Ref<BuildItem> tmpItem;
    Ref<BuildTerrain> tmpTerrain;
    double pressTime = 0;
    Vec2i clickP;
    bool add = false; // the last press made something
};

}
