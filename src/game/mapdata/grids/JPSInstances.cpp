/*
 * Gives a jump point search its rules for moving on square and hex grids: where a step leads, how
 * far apart two cells are, and which directions to follow after a step. Sets of directions are bit
 * masks, with bit n for direction n. Both classes build them with the shared templates and differ
 * in the turn they pass.
 */
#include "game/mapdata/grids/JPSInstances.h"

#include "framework/core/hex/HexCube.h"

#include <algorithm>
#include <cmath>

namespace Qel::Pathfinding {

// The direction so many steps further clockwise; negative turns go the other way.
template <class Rules>
static uint8_t TurnedBy(const Rules& rules, uint8_t dir, int32_t turn)
{
    // Adding the count first keeps a left turn from going negative: with 8 directions, 0 turned by
    // -2 gives 6.
    return static_cast<uint8_t>((dir + turn + rules.DirectionCount()) % rules.DirectionCount());
}

// Straight on, and the same turn to either side.
template <class Rules>
static uint8_t DirectionFan(const Rules& rules, uint8_t dir, int32_t turn)
{
    if (dir == JPSInterface::anyDirection)
        return dir;
    return static_cast<uint8_t>(1 << dir | 1 << TurnedBy(rules, dir, turn) |
                                1 << TurnedBy(rules, dir, -turn));
}

// On each side: the neighbour at this turn is forced when it is open and the next one behind it is not.
template <class Rules>
static uint8_t ForcedAtTurn(const Rules& rules, const JPSGrid& grid, Vec2i cell, uint8_t dir, int32_t mask,
                            int32_t turn)
{
    if (dir == JPSInterface::anyDirection)
        return 0;
    const auto enterable = [&](int32_t by) {
        return grid.N(grid.Neighbour(rules, cell, TurnedBy(rules, dir, by)), mask);
    };
    uint8_t dirs = 0;
    // With direction 0 and turn 1 on squares, a blocked cell at 2 and an open one at 1 force
    // direction 1; the other side tests 6 and 7 likewise.
    for (const int32_t side : {-1, 1})
        if (!enterable(side * (turn + 1)) && enterable(side * turn))
            dirs |= 1 << TurnedBy(rules, dir, side * turn);
    return dirs;
}

Vec2i SquareJPSInstance::GetDirection(Vec2i, uint8_t dir) const
{
    static constexpr Vec2i steps[8] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
    return steps[dir % 8];
}

double SquareJPSInstance::Distance(Vec2i current, Vec2i goal) const
{
    // The braces matter: this form of minmax returns values, while the one with two arguments
    // would return references to temporaries that are already gone.
    const auto [shorter, longer] = std::minmax({std::abs(current.x - goal.x), std::abs(current.y - goal.y)});
    // From (0, 0) to (3, 5): 3 diagonal steps and 2 straight ones, about 6.24.
    return shorter * double{SQRT2} + (longer - shorter);
}

uint8_t SquareJPSInstance::ForcedNeighbours(const JPSGrid& grid, Vec2i cell, uint8_t dir, int32_t mask) const
{
    return ForcedAtTurn(*this, grid, cell, dir, mask, IsDiagonal(dir) ? 2 : 1);
}

uint8_t SquareJPSInstance::NaturalNeighbours(uint8_t dir) const
{
    return DirectionFan(*this, dir, IsDiagonal(dir) ? 1 : 2);
}

Vec2i HexFPSInstance::GetDirection(Vec2i position, uint8_t dir) const
{
    // Unlike on squares, the position counts: in offset coordinates a direction's step depends on
    // the row or column it starts from.
    if (layout.mode == HexMode::Column)
        return HexCube::WithDirection(position, static_cast<HexDirectionColumn>(dir % 6));
    return HexCube::WithDirection(position, static_cast<HexDirectionRow>(dir % 6));
}

double HexFPSInstance::Distance(Vec2i current, Vec2i goal) const
{
    return HexCube::Distance(HexCube::FromOffset(current, layout), HexCube::FromOffset(goal, layout));
}

uint8_t HexFPSInstance::ForcedNeighbours(const JPSGrid& grid, Vec2i cell, uint8_t dir, int32_t mask) const
{
    return ForcedAtTurn(*this, grid, cell, dir, mask, 1);
}

uint8_t HexFPSInstance::NaturalNeighbours(uint8_t dir) const
{
    return IsDiagonal(dir) ? DirectionFan(*this, dir, 1) : 1 << dir;
}

}
