/*
 * Stores the painted blocks and carries out edits on single cells. A terrain keeps its blocks in a
 * list; the main one also has a map from cell to block, made by Init, which holds the blocks of
 * sub-terrains too. Painting goes through AddBlock and MakeBlock, which use the current template,
 * and then refreshes the neighbours so that their pieces fit. Removal takes a block out of map and
 * list first and destroys it last.
 */
#include "game/terrain/blocks/BuildTerrain.h"

#include "framework/core/hex/HexCube.h"
#include "game/terrain/areas/BuildArea.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildCover.h"
#include "game/terrain/blocks/BuildItem.h"

#include <algorithm>
#include <utility>

namespace Qel {

const FieldTable& BuildTerrain::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BuildTerrain>("BuildTerrain")
            .Add("x", &BuildTerrain::x, "The map's width in world units; the fills take so many columns")
            .Add("y", &BuildTerrain::y, "Its depth, and their rows")
            .Add("hex", &BuildTerrain::hex, "Its cells are hexagons, not squares")
            .Add("sub", &BuildTerrain::sub, "It is placed on another terrain")
            .Add("angle", &BuildTerrain::angle, "Degrees that a sub-terrain is turned by")
            .Add("offset", &BuildTerrain::offset, "The cell that a sub-terrain lies on")
            .Add("subList", &BuildTerrain::subList, "The sub-terrains that it begins with")
            .Add("areaList", &BuildTerrain::areaList, "The areas that it begins with")
            .Add("EmptyBlock", &BuildTerrain::EmptyBlock, "The placeholder block")
            .Add("Area", &BuildTerrain::Area, "A new area")
            .Add("assetsList", &BuildTerrain::assetsList, "What the repair tools look up by name")
            .Add("randoms", &BuildTerrain::randoms, "What Random places; of several the last is never drawn")
            .Add("randomValue", &BuildTerrain::randomValue, "Its seed")
            .Add("randomTotal", &BuildTerrain::randomTotal, "It tries once more than this")
            .Add("clickTime", &BuildTerrain::clickTime, "A shorter press, in seconds, is a click");
    return table;
}

void BuildTerrain::OnCreate()
{
    for (size_t i = 0; i < Object().ChildCount(); i++)
        if (BuildBlock* block = Object().Child(i)->Find<BuildBlock>())
        {
            block->SetTerrain(*this);
            block->Object().SetLocalPosition(FormatPosition(block->localOffset));
            block->Make(BlockType::Center);
            blockList.push_back(block);
        }
    if (!sub)
        return;
    // A second pass, because a piece depends on neighbours that must all be in the list. It runs
    // over a copy, since a block whose piece has no model removes itself from the list.
    for (const Ref<BuildBlock>& block : std::vector(blockList))
        block->Refresh();
}

void BuildTerrain::Init()
{
    if (std::exchange(init, true))
        return;
    UpdateSize();
    // The map must have its size before blocks are registered, because Register skips cells
    // outside it.
    blockMap = {GridSize().x, GridSize().y};
    for (const Ref<BuildBlock>& block : blockList)
        Register(block->localOffset, *block);
    for (const Ref<BuildTerrain>& terrain : subList)
    {
        RegisterSub(*terrain);
        for (const Ref<BuildBlock>& block : terrain->blockList)
            block->UpdatePostion(FormatPosition(block->offset()));
    }
}

void BuildTerrain::UpdateSize() const
{
    if (notice)
        notice->TerrainInit(x, y);
}

Vec2i BuildTerrain::GridSize() const
{
    const Vec2i corner = HexCube::FromPosition({float(x), 0, float(y)}).ToOffset();
    // Two more than the corner cell, and never negative: a corner at column 10 gives 12 columns,
    // one at -5 gives 0.
    return {std::max(corner.x + 2, 0), std::max(corner.y + 2, 0)};
}

Vec3f BuildTerrain::FormatPosition(Vec2i p) const
{
    return hex ? HexCube::FromOffset(p).ToPosition() : Vec3f{float(p.x), 0, float(p.y)};
}

BuildTerrain& BuildTerrain::Main()
{
    BuildTerrain* below = sub && Object().Parent() ? Object().Parent()->Find<BuildTerrain>() : nullptr;
    return below ? *below : *this;
}

void BuildTerrain::Adopt(Component& part) const
{
    if (part.Object().Parent() != &Object())
        part.Object().SetParent(&Object(), SceneObject::Keep::World);
}

BuildBlock* BuildTerrain::GetBlock(Vec2i p) const
{
    if (sub)
    {
        const auto found =
            std::ranges::find(blockList, p, [](const auto& block) { return block->localOffset; });
        return found == blockList.end() ? nullptr : found->Get();
    }
    const Ref<BuildBlock>* found = AllowBlock(p) ? blockMap.Find(p, true) : nullptr;
    return found ? found->Get() : nullptr;
}

bool BuildTerrain::IsSameBlock(Vec2i p, const BuildBlock& b) const
{
    const BuildBlock* other = GetBlock(p);
    return other && other->key == b.key;
}

bool BuildTerrain::IsCenterBlock(Vec2i p, const BuildBlock& b) const
{
    // IsSameBlock has already found a block at p, so the second lookup can't be null.
    return IsSameBlock(p, b) && GetBlock(p)->IsCenter();
}

void BuildTerrain::ForEach(const std::function<void(Vec2i, BuildBlock&)>& cb) const
{
    blockMap.ForEach([&](Vec2i cell, const Ref<BuildBlock>& block) { cb(cell, *block); }, true);
}

const std::vector<NavSource>& BuildTerrain::GetNavMeshSources()
{
    if (sources)
        return *sources;
    sources.emplace();
    for (size_t i = 0; i < Object().ChildCount(); i++)
        if (BuildBlock* block = Object().Child(i)->Find<BuildBlock>())
            sources->push_back(block->GetNavMesh());
    return *sources;
}

void BuildTerrain::SetAddAssets(Ref<const SceneObject> value)
{
    assets = value;
    for (const Ref<BuildTerrain>& terrain : subList)
        terrain->SetAddAssets(value);
}

void BuildTerrain::WithPlaceholder(const std::function<void()>& edit)
{
    // Without a placeholder template, the current one is empty during the edit, and MakeBlock
    // makes nothing.
    const auto chosen = std::exchange(assets, EmptyBlock ? &EmptyBlock->Root() : nullptr);
    edit();
    assets = chosen;
}

void BuildTerrain::Register(Vec2i p, BuildBlock& block)
{
    if (AllowBlock(p))
        blockMap.Set(p, &block, true);
}

void BuildTerrain::Unregister(const BuildBlock& block)
{
    // A sub-terrain's block stands in the main map at the cell where it was last confirmed, not at
    // its local one.
    const Vec2i p = block.GetTerrain()->sub ? block.lastOffset : block.localOffset;
    // The cell may already belong to a successor. When MakeBlock moves an item off a replaced
    // placeholder, that placeholder removes itself again, and this check keeps the new block in
    // the map.
    if (AllowBlock(p) && GetBlock(p) == &block)
        blockMap.Set(p, nullptr, true);
}

void BuildTerrain::AddBlock(BuildBlock& block)
{
    blockList.push_back(&block);
    Register(block.localOffset, block);
}

void BuildTerrain::RemoveBlock(BuildBlock& block)
{
    // The map belongs to the main terrain, the list to the block's own. The object stays alive;
    // destroying it is up to the caller.
    Main().Unregister(block);
    std::erase(block.GetTerrain()->blockList, Ref<BuildBlock>(&block));
}

void BuildTerrain::AddBlock(Vec2i p)
{
    BuildBlock* block = GetBlock(p);
    // A block already made from the current template is kept, yet its surroundings are still
    // refreshed below.
    if (!block || !IsOfAssets(*block))
        block = MakeBlock(p);
    if (block)
        AutoRefreshBlock(*block, true);
}

BuildBlock* BuildTerrain::MakeBlock(Vec2i p)
{
    if (!assets || !AllowBlock(p))
        return nullptr;
    BuildBlock* old = GetBlock(p);
    if (old && IsOfAssets(*old) && !old->empty)
        return old;
    if (old)
    {
        RemoveBlock(*old);
        // ClearSelf and not Clear, which would destroy the cover and item that the new block takes
        // over below. The old block is still read there as well.
        old->ClearSelf();
    }
    auto* block = MakeInfo<BuildBlock>(p);
    // Terrain and cell come first: Make may need the terrain to remove the block, and AddBlock
    // registers it by its cell.
    block->SetTerrain(*this);
    block->localOffset = p;
    block->Make(BlockType::Center);
    AddBlock(*block);

    // The item keeps its cells, whichever of them is painted.
    if (BuildItem* item = old ? old->GetItem() : nullptr)
    {
        BuildItem::Blocks blocks = item->GetBlocks();
        std::ranges::replace(blocks, Ref<BuildBlock>(old), Ref<BuildBlock>(block));
        // Move makes the old block drop the item, and Confirm makes the new one hold it. The cover
        // does the same below with Reset, Cover and Confirm.
        item->Move(std::move(blocks));
        item->Confirm();
    }
    if (BuildCover* cover = old ? old->GetCover() : nullptr)
    {
        cover->Reset();
        cover->Cover(block);
        cover->Confirm();
    }
    return block;
}

BuildBlock* BuildTerrain::MakeEmptyBlock(Vec2i p)
{
    if (!HasBlock(p))
        ClearBlock(p);
    return GetBlock(p);
}

void BuildTerrain::ClearBlock(Vec2i p)
{
    WithPlaceholder([&] { AddBlock(p); });
}

void BuildTerrain::RemoveBlock(Vec2i p)
{
    BuildBlock* block = GetBlock(p);
    if (!block)
        return;
    // Out of the map before the refresh, so that the neighbours no longer count it. A placeholder
    // goes without refreshing them.
    RemoveBlock(*block);
    if (!block->empty)
        AutoRefreshBlock(*block, false);
    block->Clear();
}

void BuildTerrain::RefreshBlock(Vec2i p) const
{
    if (BuildBlock* block = GetBlock(p))
        block->Refresh();
}

void BuildTerrain::AutoRefreshBlock(BuildBlock& block, bool added)
{
    if (block.simple)
        return;
    const Vec2i p = block.offset();
    // The fills come before the refreshes, so that the new blocks are counted. The current
    // template goes first, and the road's placeholders take only cells that are still free.
    if (added && block.automatic)
        AutoAddBlock(p);
    if (added && block.road)
        WithPlaceholder([&] { AutoAddBlock(p); });
    // On hexagons these are the rings at distance 1 and 2. On squares both calls visit the same
    // eight neighbours; the second lets those visited early react to pieces that changed later in
    // the first.
    AutoRefreshBlock(p, 1);
    AutoRefreshBlock(p, 2);
    block.Refresh();
}

void BuildTerrain::AutoRefreshBlock(Vec2i p, int32_t d) const
{
    for (const Vec2i cell : BuildBlock::GetRange(hex, p, d))
        RefreshBlock(cell);
}

void BuildTerrain::AutoAddBlock(Vec2i p)
{
    for (const Vec2i cell : BuildBlock::GetRange(hex, p, 1))
        if (!HasBlock(cell))
            MakeBlock(cell);
}

void BuildTerrain::AutoRemoveBlock(Vec2i p)
{
    for (const Vec2i cell : BuildBlock::GetRange(false, p, 1))
    {
        BuildBlock* block = GetBlock(cell);
        if (!block || block->IsCenter())
            continue;
        // No flag set means that no equal centre is left beside it. Otherwise the wall stays and
        // only chooses its piece again.
        if (block->NeedClear(block->localOffset))
        {
            RemoveBlock(*block);
            block->Clear();
        }
        else
            block->Refresh();
    }
}

}
