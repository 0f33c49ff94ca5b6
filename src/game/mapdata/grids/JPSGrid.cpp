#include "game/mapdata/grids/JPSGrid.h"

namespace Qel::Pathfinding {

JPSGrid::JPSGrid(const States& navigable)
    : BoundsMaxX(static_cast<int32_t>(navigable.size()) - 1),
      BoundsMaxY(navigable.empty() ? -1 : static_cast<int32_t>(navigable[0].size()) - 1)
{
    for (const std::vector<int32_t>& column : navigable)
    {
        if (column.size() != navigable[0].size())
            throw std::logic_error("The columns of a grid must be equally long");
        states.insert(states.end(), column.begin(), column.end());
    }
}

size_t JPSGrid::CheckedIndex(Vec2i cell) const
{
    if (!InBounds(cell.x, cell.y))
        throw std::out_of_range("The cell lies outside the grid");
    return Index(cell);
}

std::optional<Vec2i> JPSGrid::GetJumpPoint(const JPSInterface& rules, Vec2i from, Vec2i goal, uint8_t dir,
                                           int32_t mask) const
{
    for (Vec2i cell = Neighbour(rules, from, dir); N(cell, mask); cell = Neighbour(rules, cell, dir))
        if (cell == goal || rules.ForcedNeighbours(*this, cell, dir, mask) != 0)
            return cell;
    return std::nullopt;
}

}
