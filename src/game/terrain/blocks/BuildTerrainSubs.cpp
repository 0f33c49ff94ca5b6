/*
 * Handles subs, smaller terrains with blocks and an object of their own that lie on a main terrain
 * until they are merged into it. Moving or turning a sub changes its offset or angle at once,
 * while its blocks keep their old registration until ConfirmSub accepts the new place. Merge hands
 * the blocks over to this terrain, and Clear destroys them with their terrain.
 */
#include "framework/core/geometry/MathTools.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildTerrain.h"

#include <algorithm>
#include <utility>

namespace Qel {

void BuildTerrain::AddSub(Vec2i p)
{
    if (!assets)
        return;
    tmpTerrain = MakeInfo<BuildTerrain>(p);
    tmpTerrain->sub = true;
    tmpTerrain->offset = p;
    tmpTerrain->index = ++index;
    tmpTerrain->assets = assets;
    subList.push_back(tmpTerrain);
}

void BuildTerrain::SelectSub(Vec2i p)
{
    // Without a sub at p, tmpTerrain keeps its former value, so callers must have let go of the
    // last one.
    if (const BuildBlock* block = GetBlock(p); block && block->GetTerrain()->sub)
        tmpTerrain = block->GetTerrain();
}

void BuildTerrain::MoveSub(Vec2i p) const
{
    if (!tmpTerrain || tmpTerrain->offset == p)
        return;
    tmpTerrain->offset = p;
    tmpTerrain->Object().SetLocalPosition(FormatPosition(p));
}

void BuildTerrain::Refresh()
{
    if (!sub)
        return;
    angle = MathTools::FormatAngle(angle + GetStepAngle());
    Object().SetRotation(FromEuler({0, float(angle), 0}));
}

bool BuildTerrain::AllowSub(Vec2i cell, const BuildTerrain* terrain) const
{
    const BuildBlock* there = GetBlock(cell);
    // Its own blocks do not stand in a sub's way, so it can move by one cell and overlap its
    // former place.
    return AllowBlock(cell) && (!there || there->GetTerrain() == terrain);
}

bool BuildTerrain::AllowSub(const BuildTerrain& terrain) const
{
    return std::ranges::all_of(
        terrain.blockList, [&](const Ref<BuildBlock>& block) { return AllowSub(block->offset(), &terrain); });
}

void BuildTerrain::RegisterSub(const BuildTerrain& terrain)
{
    for (const Ref<BuildBlock>& block : terrain.blockList)
    {
        Unregister(*block);
        // Keeps the cell under which the block is registered, which may differ from offset() while
        // the sub is dragged.
        block->lastOffset = block->offset();
        Register(block->lastOffset, *block);
    }
}

void BuildTerrain::ConfirmSub()
{
    // A sub that does not fit is removed, not put back where it was.
    if (tmpTerrain && AllowSub(*tmpTerrain))
        RegisterSub(*tmpTerrain);
    else
        RemoveSub();
}

void BuildTerrain::RemoveSub()
{
    if (!tmpTerrain)
        return;
    std::erase(subList, tmpTerrain);
    std::exchange(tmpTerrain, nullptr)->Clear();
}

void BuildTerrain::Merge()
{
    // Comes before the list is taken, since ending a drag may still remove a sub from it.
    EndDrag();
    tmpTerrain = nullptr;
    for (const Ref<BuildTerrain>& terrain : std::exchange(subList, {}))
    {
        MergeSub(*terrain);
        terrain->Object().Destroy();
    }
}

void BuildTerrain::MergeSub(BuildTerrain& terrain)
{
    for (const Ref<BuildBlock>& block : std::exchange(terrain.blockList, {}))
    {
        // Read while the block still belongs to the sub; in this terrain the same cell is the
        // local offset.
        const Vec2i cell = block->offset();
        Unregister(*block);
        block->SetTerrain(*this);
        block->localOffset = cell;
        AddBlock(*block);
    }
}

void BuildTerrain::Clear()
{
    // The list is emptied first, so the walk does not depend on what clearing a block does to
    // blockList.
    for (const Ref<BuildBlock>& block : std::exchange(blockList, {}))
    {
        Main().Unregister(*block);
        block->Clear();
    }
    Object().Destroy();
}

void BuildTerrain::ClearAll()
{
    for (const Ref<BuildTerrain>& terrain : std::exchange(subList, {}))
        terrain->Clear();
    Clear();
}

}
