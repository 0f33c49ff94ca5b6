/*
 * Puts covers, items and areas on the terrain, moves them and takes them away. Covers and items
 * rest on blocks, which are made where needed when something is really placed, while the temporary
 * variants use just the blocks already there and wait to be confirmed or cancelled. An area is
 * worked on as tmpArea and enters areaList once ConfirmArea finds it valid.
 */
#include "game/terrain/areas/BuildArea.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildCover.h"
#include "game/terrain/blocks/BuildItem.h"
#include "game/terrain/blocks/BuildTerrain.h"

#include <algorithm>
#include <utility>

namespace Qel {

BuildCover* BuildTerrain::GetCover(Vec2i p) const
{
    const BuildBlock* block = GetBlock(p);
    return block ? block->GetCover() : nullptr;
}

bool BuildTerrain::HasSamePlane(Vec2i p) const
{
    const BuildCover* cover = GetCover(p);
    return cover && IsOfAssets(*cover);
}

// The block takes the new cover first: a placeholder without one would remove itself.
static void ReplaceCover(BuildCover& cover)
{
    // Read before Confirm, after which the block would give the new cover.
    BuildCover* previous = cover.GetBlock()->GetCover();
    cover.Confirm();
    if (previous)
        previous->Clear();
}

void BuildTerrain::AddCover(Vec2i p)
{
    // Assets are checked first, so that no block is made when there is nothing to lay on it.
    // HasSamePlane below makes a repeated call on the same cell harmless to the cover there.
    BuildBlock* block = assets ? MakeEmptyBlock(p) : nullptr;
    if (!block || !block->allow() || HasSamePlane(p))
        return;
    auto* cover = MakeInfo<BuildCover>(p);
    cover->Cover(block);
    ReplaceCover(*cover);
    if (cover->road)
    {
        cover->Refresh(p);
        AutoAddCover(p);
    }
    cover->Refresh();
    if (cover->isArea)
    {
        // The first area cover of a drag becomes the parent of the group, itself included. After
        // three covers its list holds three, and Up ends the group by emptying tmpCover.
        if (!tmpCover)
            tmpCover = cover;
        cover->parent = tmpCover;
        tmpCover->list.push_back(cover);
    }
    // Tells Up that this press laid something, so that it does not count as a click on an old
    // cover.
    add = true;
}

void BuildTerrain::AutoAddCover(Vec2i p) const
{
    // Side cells without a cover are skipped.
    for (const auto& side : std::span(BlockPieces::squareSides).first(4))
        if (BuildCover* cover = GetCover(p + side.step))
            cover->Refresh(p + side.step);
}

void BuildTerrain::RemoveCover(Vec2i p) const
{
    if (BuildCover* cover = GetCover(p))
        cover->Clear();
}

void BuildTerrain::AddTmpPlane(Vec2i p)
{
    BuildBlock* block = GetBlock(p);
    // Keeps a second preview off the same block while the pointer rests on it.
    const auto liesThere = [&](const Ref<BuildCover>& cover) { return cover->GetBlock() == block; };
    if (!assets || !block || std::ranges::any_of(tmpCoverList, liesThere))
        return;
    tmpCoverList.push_back(MakeInfo<BuildCover>(p));
    tmpCoverList.back()->Cover(block);
}

void BuildTerrain::ConfirmCover()
{
    // The list is emptied before the walk. A preview that has lost its block cannot go through
    // ReplaceCover, which needs one, and is cancelled.
    for (const Ref<BuildCover>& cover : std::exchange(tmpCoverList, {}))
        if (cover->GetBlock())
            ReplaceCover(*cover);
        else
            cover->Cancel();
}

void BuildTerrain::CancelCover()
{
    for (const Ref<BuildCover>& cover : std::exchange(tmpCoverList, {}))
        cover->Cancel();
}

BuildItem* BuildTerrain::GetItem(Vec2i p) const
{
    const BuildBlock* block = GetBlock(p);
    return block ? block->GetItem() : nullptr;
}

bool BuildTerrain::IsRoomFor(const BuildItem* item, std::span<const Vec2i> cells) const
{
    return std::ranges::all_of(cells, [&](Vec2i cell) {
        const BuildBlock* block = GetBlock(cell);
        const BuildItem* there = GetItem(cell);
        // A missing block counts as water just like an empty one, and water keeps out sites alone.
        // The item's own cells count as free, so a move may overlap its old place; a kind from a
        // template matches no placed item, so there any item is in the way.
        const bool isWater = !block || block->empty;
        return AllowBlock(cell) && (!there || there == item) && !(isWater && item && item->IsSite());
    });
}

BuildItem::Blocks BuildTerrain::MakeEmptyBlocks(std::span<const Vec2i> cells)
{
    BuildItem::Blocks blocks;
    // Cells where no block can be made are left out, so the result may be shorter than cells.
    for (const Vec2i cell : cells)
        if (BuildBlock* block = MakeEmptyBlock(cell))
            blocks.push_back(block);
    return blocks;
}

void BuildTerrain::AddItem(Vec2i p)
{
    if (!assets)
        return;
    // The template's item gives the range, so room is checked before any block or object is made.
    // Assets without a BuildItem take up the one cell p.
    const BuildItem* kind = assets->Find<BuildItem>();
    const std::vector<Vec2i> cells = kind ? kind->GetCoverRange(hex, p) : std::vector{p};
    BuildBlock* anchor = IsRoomFor(kind, cells) ? MakeEmptyBlock(p) : nullptr;
    if (!anchor || !anchor->allow())
        return;
    tmpItem = MakeInfo<BuildItem>(p);
    tmpItem->id = ++itemIndex;
    tmpItem->Cover(MakeEmptyBlocks(cells));
    tmpItem->Confirm();
}

void BuildTerrain::AddTmpItem(Vec2i p)
{
    if (!assets || !HasBlock(p))
        return;
    tmpItem = MakeInfo<BuildItem>(p);
    BuildItem::Blocks blocks;
    // Parts of the range that lie beyond the blocks are dropped, and room is not checked.
    for (const Vec2i cell : tmpItem->GetCoverRange(hex, p))
        if (BuildBlock* block = GetBlock(cell))
            blocks.push_back(block);
    tmpItem->Cover(std::move(blocks));
}

void BuildTerrain::SelectItem(Vec2i p)
{
    // Sets null where there is no item, unlike SelectSub and SelectArea, which then keep the
    // former choice.
    tmpItem = GetItem(p);
}

void BuildTerrain::MoveItem(Vec2i p)
{
    // A cell without a block passes, since MakeEmptyBlocks can make one. When a check fails the
    // item stays at the last cell that had room.
    if (!tmpItem || (HasBlock(p) && !GetBlock(p)->allow()))
        return;
    const std::vector<Vec2i> cells = tmpItem->GetCoverRange(hex, p);
    if (!IsRoomFor(tmpItem.Get(), cells))
        return;
    tmpItem->Move(MakeEmptyBlocks(cells));
    tmpItem->Object().SetPosition(FormatPosition(p));
}

void BuildTerrain::RemoveItem(Vec2i p) const
{
    if (BuildItem* item = GetItem(p))
        item->Clear();
}

void BuildTerrain::ConfirmItem() const
{
    if (tmpItem)
        tmpItem->Confirm();
}

void BuildTerrain::CancelItem() const
{
    if (tmpItem)
        tmpItem->Clear();
}

void BuildTerrain::SelectArea(Vec2i p)
{
    // Where areas overlap, the first in the list is taken.
    const auto found =
        std::ranges::find_if(areaList, [&](const auto& area) { return area->IsIn(FormatPosition(p)); });
    if (found == areaList.end())
        return;
    tmpArea = *found;
    tmpArea->Select();
}

void BuildTerrain::AddArea()
{
    if (!assets)
        return;
    // Not in areaList yet; ConfirmArea puts it there.
    tmpArea = MakeInfo<BuildArea>({});
    tmpArea->Init();
    tmpArea->Select();
}

void BuildTerrain::RemoveArea()
{
    if (!tmpArea)
        return;
    // Does nothing for an area that was not confirmed before.
    std::erase(areaList, tmpArea);
    tmpArea->Object().Destroy();
}

void BuildTerrain::AddArea(Vec2i p) const
{
    if (tmpArea)
        tmpArea->Add(p, FormatPosition(p));
}

void BuildTerrain::RemoveArea(Vec2i p) const
{
    if (tmpArea)
        tmpArea->Remove(p);
}

void BuildTerrain::MoveArea(Vec2i p) const
{
    if (tmpArea)
        tmpArea->Move(p, FormatPosition(p));
}

bool BuildTerrain::CheckArea() const
{
    return tmpArea && tmpArea->Check();
}

void BuildTerrain::ConfirmArea()
{
    if (!CheckArea())
        return;
    // An area that was selected again is in the list already and must not be added twice.
    if (std::ranges::count(areaList, tmpArea) == 0)
        areaList.push_back(tmpArea);
    std::exchange(tmpArea, nullptr)->UnSelect();
}

// An area that fails its check is dropped, even if it was in the list before being edited.
void BuildTerrain::FinishArea()
{
    if (CheckArea())
        ConfirmArea();
    else
        RemoveArea();
}

void BuildTerrain::UpdateArea()
{
    for (const Ref<BuildArea>& area : areaList)
        area->RefreshAll();
}

void BuildTerrain::FixAreaPosition()
{
    for (const Ref<BuildArea>& area : areaList)
        area->FixPosition();
}

}
