/*
 * Tools that change the terrain in bulk. Random starts a seeded run that OnUpdate carries on with
 * one sub at a time, through the same AddSub, Refresh and ConfirmSub as editing by hand. The two
 * Auto routines add missing blocks and yield after each one, so the caller can act in between. The
 * Fix methods put fresh instances of the listed templates in place of old objects, or rebuild
 * links and numbers from what stands in the scene.
 */
#include "framework/core/hex/HexCube.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildItem.h"
#include "game/terrain/blocks/BuildTerrain.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

namespace Qel {

void BuildTerrain::Random()
{
    if (randoms.empty())
        return;
    // Starts again from the seed, so a second run draws the same numbers.
    random.emplace(randomValue);
    randomNum = 0;
}

void BuildTerrain::OnUpdate()
{
    if (init && random)
        PlaceAtRandom();
}

// The order of the draws is part of what a seed means.
void BuildTerrain::PlaceAtRandom()
{
    const auto a = float(random->Next(-500, 500));
    const auto b = float(random->Next(-500, 500));
    SetAddAssets(randoms[size_t(random->Next(0, int32_t(randoms.size()) - 1))]);
    AddSub(HexCube::FromPosition({a, 0, b}).ToOffset());
    // The number of turns is drawn even if AddSub made nothing, which keeps the later draws in
    // step.
    for (int32_t turns = random->Next(0, 5); turns > 0 && tmpTerrain; turns--)
        tmpTerrain->Refresh();
    // A sub that does not fit is removed but still counts as a try, so fewer subs may remain than
    // were tried.
    ConfirmSub();
    // Or else the next press would pick it up, wherever the pointer is.
    CancelSub();
    if (++randomNum > randomTotal)
        random.reset();
}

// The first free neighbour, going round from the top, that has a taken one after it.
static std::optional<Vec2i> FindEdgeOfBlock(const BuildBlock& block, size_t step)
{
    using BlockPieces::hexSides;
    const BlockRange range = block.GetRange();
    for (size_t i = 0; i < hexSides.size(); i++)
    {
        // With six sides a step of 5 goes one back: from side 2 to (2 + 5) % 6 = 1. Both steps in
        // use, 1 and 5, visit each side once. A block with no neighbours, or with all of them, has
        // no such edge and gives nothing.
        const size_t side = (BlockPieces::topSide + i * step) % hexSides.size();
        if (!(range.*hexSides[side].flag) && range.*hexSides[(side + step) % hexSides.size()].flag)
            return block.GetHexDirection(hexSides[side].direction);
    }
    return {};
}

std::optional<Vec2i> BuildTerrain::FindNextEdge(const BuildBlock& block)
{
    return FindEdgeOfBlock(block, 1);
}

std::optional<Vec2i> BuildTerrain::FindPrevEdge(const BuildBlock& block)
{
    return FindEdgeOfBlock(block, 5);
}

Routine BuildTerrain::AutoEdgeBlock(Ref<BuildBlock> startBlock)
{
    if (!startBlock)
        co_return;
    // Found before any block is made, since new blocks change the edge.
    const std::optional<Vec2i> end = FindPrevEdge(*startBlock);
    // Over blocks that are there already, the walk may go round without meeting its end.
    std::unordered_set<Vec2i> passed;
    for (std::optional<Vec2i> next = FindNextEdge(*startBlock); next && passed.insert(*next).second;)
    {
        if (BuildBlock* made = HasBlock(*next) ? nullptr : MakeBlock(*next))
        {
            co_yield Payload(Ref<SceneObject>(&made->Object()));
            // A new block changes the edge, so cells passed before may rightly come up again.
            passed.clear();
        }
        // Looked up afresh, because the caller ran during the yield and MakeBlock may have made
        // nothing; without a block the walk ends. The end cell is compared after it was filled, so
        // it gets its block too.
        const BuildBlock* block = GetBlock(*next);
        next = block && next != end ? FindNextEdge(*block) : std::nullopt;
    }
}

Routine BuildTerrain::AutoFullBlock()
{
    // Gives x columns around 0: from -2 to 2 for x = 5, and from -2 to 1 for x = 4. Rows go
    // likewise by y.
    for (int32_t i = -(x / 2); i < x - x / 2; i++)
        for (int32_t j = -(y / 2); j < y - y / 2; j++)
            if (BuildBlock* made = HasBlock({i, j}) ? nullptr : MakeBlock({i, j}))
                co_yield Payload(Ref<SceneObject>(&made->Object()));
}

SceneObject* BuildTerrain::Renew(SceneObject& old) const
{
    // Templates are matched by object name. Without a match the old object stays and the result is
    // null.
    const auto found = std::ranges::find_if(assetsList, [&](const Ref<Template>& listed) {
        return listed && listed->Root().Name() == old.Name();
    });
    if (found == assetsList.end())
        return nullptr;
    SceneObject* made = Instantiate((*found)->Root(), old.Position(), old.Rotation(), &Object());
    made->SetLocalScale(old.LocalScale());
    // The old object is gone on return, so callers must copy what they need from it beforehand.
    old.DestroyNow();
    return made;
}

void BuildTerrain::FixItem()
{
    // Holds the new items. One that covers three blocks is renewed at the first, and the other two
    // then find the new item and skip it.
    std::unordered_set<const BuildItem*> renewed;
    for (const Ref<BuildBlock>& block : blockList)
    {
        const BuildItem* old = block->GetItem();
        if (!old || renewed.contains(old))
            continue;
        BuildItem::Blocks blocks = old->GetBlocks();
        if (SceneObject* made = Renew(old->Object()))
        {
            auto* item = made->FindOrAdd<BuildItem>();
            item->Cover(std::move(blocks));
            item->Confirm();
            renewed.insert(item);
        }
    }
}

void BuildTerrain::FixItemCover()
{
    // Each item's list is built from the blocks that name it, and handed over after the walk so
    // that Cover cannot disturb it.
    std::unordered_map<BuildItem*, BuildItem::Blocks> holders;
    for (const Ref<BuildBlock>& block : blockList)
        if (BuildItem* item = block->GetItem())
            holders[item].push_back(block);
    for (auto& [item, blocks] : holders)
        item->Cover(std::move(blocks));
}

void BuildTerrain::FixSub()
{
    for (Ref<BuildTerrain>& terrain : subList)
    {
        // Copied out, as Renew destroys the old terrain. The new one takes the same place in
        // subList.
        const auto [cell, number, turn] = std::tuple(terrain->offset, terrain->index, terrain->angle);
        SceneObject* made = Renew(terrain->Object());
        if (!made)
            continue;
        terrain = made->FindOrAdd<BuildTerrain>();
        terrain->offset = cell;
        terrain->index = number;
        terrain->angle = turn;
    }
    // A new one may be larger, and no longer fit.
    for (const Ref<BuildTerrain>& terrain : std::vector(subList))
    {
        // ConfirmSub works on tmpTerrain and may erase it from subList, hence the walk over a
        // copy.
        tmpTerrain = terrain;
        ConfirmSub();
    }
    CancelSub();
}

void BuildTerrain::CheckSub()
{
    // Goes backwards, since destroying a child shifts those after it.
    for (size_t i = Object().ChildCount(); i > 0; i--)
        if (auto* child = Object().Child(i - 1)->Find<BuildTerrain>();
            child && std::ranges::count(subList, Ref<BuildTerrain>(child)) == 0)
            child->Object().DestroyNow();
    for (int32_t number = 0; const Ref<BuildTerrain>& terrain : subList)
    {
        // Numbers follow the list from 0, and the offset is taken from where the object really
        // stands.
        terrain->index = number++;
        terrain->offset = HexCube::FromPosition(terrain->Object().Position()).ToOffset();
    }
}

}
