/*
 * Lays the states of a grid out in one vector and checks the cells that S and Update look up.
 */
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
        // Column after column, as Index expects: with 4 cells to a column, (2, 1) lies at 2 * 4 +
        // 1 = 9.
        states.insert(states.end(), column.begin(), column.end());
    }
}

size_t JPSGrid::CheckedIndex(Vec2i cell) const
{
    if (!InBounds(cell.x, cell.y))
        throw std::out_of_range("The cell lies outside the grid");
    return Index(cell);
}

}
