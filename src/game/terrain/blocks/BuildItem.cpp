/*
 * Places an item on a set of blocks and keeps both sides in agreement. Cover and Move only change
 * the item's own list, and the new blocks learn of it at Confirm. Blocks that are left drop it at
 * once, which may remove bare placeholders.
 */
#include "game/terrain/blocks/BuildItem.h"

#include "framework/core/hex/HexCube.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildTerrain.h"

#include <algorithm>
#include <utility>

namespace Qel {

const FieldTable& BuildItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BuildItem>("BuildItem")
            .Base<TerrainMesh>()
            .Add("type", &BuildItem::type, "\"Build\" for a site, \"Unit\", \"Area\", or else it is scenery")
            .Add("fixedItem", &BuildItem::fixedItem, "It cannot be turned")
            .Add("range", &BuildItem::range, "How many rings of hexagons it covers round its own")
            .Add("angle", &BuildItem::angle, "Degrees of one turn")
            .Add("identity", &BuildItem::identity, "Its side: 0 none, 1 red, 2 green, 3 blue");
    return table;
}

std::vector<Vec2i> BuildItem::GetCoverRange(bool hex, Vec2i p) const
{
    return hex && range > 0 ? HexCube::DistanceRange(p, range) : std::vector{p};
}

float BuildItem::GetAngle() const
{
    return ToEuler(Object().Rotation()).y;
}

const std::string& BuildItem::GetName() const
{
    return Object().Name();
}

void BuildItem::Refresh()
{
    if (!fixedItem)
        Object().SetRotation(FromEuler({0, float(angle), 0}) * Object().Rotation());
}

void BuildItem::Move(Blocks to)
{
    // The new list is in place before the old blocks are visited, so shared ones can be skipped.
    // Going from A and B to B and C, only A drops the item. A block that holds another item is
    // left alone.
    for (const Ref<BuildBlock>& left : std::exchange(blocks, std::move(to)))
    {
        if (!left || std::ranges::count(blocks, left) > 0)
            continue;
        // While it is dragged, its blocks have not taken it.
        if (left->GetItem() == this || !left->GetItem())
            left->SetItem(nullptr);
    }
}

void BuildItem::Confirm()
{
    // Blocks destroyed in the meantime are dropped first, since the loop and the adoption below
    // use each entry.
    std::erase_if(blocks, [](const Ref<BuildBlock>& block) { return !block; });
    for (const Ref<BuildBlock>& block : blocks)
        block->SetItem(this);
    if (!blocks.empty())
        blocks.front()->GetTerrain()->Adopt(*this);
}

void BuildItem::Clear()
{
    Reset();
    Cancel();
}

void BuildItem::Cancel()
{
    Object().Destroy();
}

}
