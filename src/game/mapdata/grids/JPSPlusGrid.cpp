/*
 * Works out in advance how far one can run from the passable cells of a square grid in eight
 * directions. Cells at obstacle corners are marked first, then distances to jump points are cast
 * outward from the marked cells, and last the walls fill the slots that are still unset. The
 * passes share the nodes and must run in this order.
 */
#include "game/mapdata/grids/JPSPlusGrid.h"

#include <algorithm>

namespace Qel::Pathfinding {

static constexpr int32_t passableState = 1;
static constexpr size_t firstDiagonal = 4;

JPSPlusGrid::JPSPlusGrid(const States& navigable) : JPSGrid(navigable), nodes(CellCount())
{
    for (int32_t x = 0; x <= BoundsMaxX; ++x)
        for (int32_t y = 0; y <= BoundsMaxY; ++y)
            nodes[Index({x, y})].Location = {x, y};
    // The walls come last because keepNearest would not replace a wall value, which is zero or
    // less, by a jump distance.
    CalculatePrimaryJumpPoint();
    CalculateJumpPointDist();
    CaluclateDist_Wall();
}

template <class Visit>
void JPSPlusGrid::Cast(Vec2i source, size_t direction, Visit visit)
{
    const Vec2i step = Directions[direction];
    int32_t steps = 1;
    // The source itself is not tested, so a wall or a cell of the ring outside can cast too.
    for (Vec2i cell = source + step; N(cell, passableState); cell = cell + step)
    {
        JPSPlusNode& node = nodes[Index(cell)];
        // The slot is the one that looks back: a cast along (1, 0), index 1, fills slot 3, for
        // (-1, 0).
        visit(node, node.Dist[OppositeDirIdx[direction]], steps++);
    }
}

std::vector<Vec2i> JPSPlusGrid::GetJumpPoints() const
{
    std::vector<Vec2i> blocked;
    for (const JPSPlusNode& node : nodes)
        if (!N(node.Location, passableState))
            blocked.push_back(node.Location);
    return blocked;
}

std::vector<Vec2i> JPSPlusGrid::MarkedCells() const
{
    std::vector<Vec2i> marked;
    for (const JPSPlusNode& node : nodes)
        if (node.IsJumpPoint)
            marked.push_back(node.Location);
    return marked;
}

void JPSPlusGrid::CalculatePrimaryJumpPoint()
{
    for (JPSPlusNode& node : nodes)
    {
        const auto open = [&](Vec2i step) { return N(node.Location + step, passableState); };
        const auto isCorner = [&](Vec2i step) {
            return !open(step) && open({step.x, 0}) && open({0, step.y});
        };
        node.IsJumpPoint =
            open({}) && std::any_of(Directions.begin() + firstDiagonal, Directions.end(), isCorner);
    }
}

void JPSPlusGrid::CalculateJumpPointDist()
{
    // The unset value is the smallest integer, so it is never greater than the steps and needs its
    // own test.
    const auto keepNearest = [](JPSPlusNode&, int32_t& slot, int32_t steps) {
        if (slot == JPSPlusNode::unset || slot > steps)
            slot = steps;
    };
    // Whatever sees a primary jump point in a straight line becomes a jump point for the diagonals.
    for (const Vec2i primary : MarkedCells())
        for (size_t direction = 0; direction < firstDiagonal; ++direction)
            Cast(primary, direction, [&](JPSPlusNode& node, int32_t& slot, int32_t steps) {
                keepNearest(node, slot, steps);
                // The list of primary points was made before the loop, so cells marked here cast
                // no straight lines themselves.
                node.IsJumpPoint = true;
            });
    for (const Vec2i point : MarkedCells())
        for (size_t direction = firstDiagonal; direction < Directions.size(); ++direction)
            Cast(point, direction, keepNearest);
}

void JPSPlusGrid::CaluclateDist_Wall()
{
    // The ring round the grid is a wall too.
    for (int32_t x = -1; x <= BoundsMaxX + 1; ++x)
        for (int32_t y = -1; y <= BoundsMaxY + 1; ++y)
            if (!N(x, y, passableState))
                SpreadCalculateObstacle(x, y);
}

// A cell next to the wall gets 1 - 1 = 0, one with three free cells between gets -3. The maximum
// keeps the nearest wall, and also a jump distance, since those start at 1.
void JPSPlusGrid::SpreadCalculateObstacle(int32_t x, int32_t y)
{
    for (size_t direction = 0; direction < Directions.size(); ++direction)
        Cast({x, y}, direction,
             [](JPSPlusNode&, int32_t& slot, int32_t steps) { slot = std::max(slot, 1 - steps); });
}

}
