#pragma once

#include "engine/base/maths/Vectors.h"

#include <optional>
#include <vector>

namespace Qel::Pathfinding {

class JPSGrid;

// The neighbour rules of a kind of grid. In a set of directions, bit d stands for direction d.
class JPSInterface
{
public:
    // The direction of a search's start, and the set of all directions.
    static constexpr uint8_t anyDirection = 255;

    virtual ~JPSInterface() = default;
    // On a hex grid, which has no diagonals, every second direction plays their part in the search.
    static constexpr bool IsDiagonal(uint8_t dir) { return (dir & 1) != 0; }
    // The step from a cell to its neighbour.
    virtual Vec2i GetDirection(Vec2i position, uint8_t dir) const = 0;
    // The length of the shortest way on an open grid.
    virtual double Distance(Vec2i current, Vec2i goal) const = 0;
    virtual int32_t DirectionCount() const = 0;
    // The directions that open up only because an obstacle lies beside a cell entered in this direction.
    virtual uint8_t ForcedNeighbours(const JPSGrid& grid, Vec2i cell, uint8_t dir, int32_t mask) const = 0;
    // The directions in which to go on after arriving in this one.
    virtual uint8_t NaturalNeighbours(uint8_t dir) const = 0;
};

// A state for each cell. A search passes the cells whose state equals its mask, so one grid serves movers of
// several kinds.
class JPSGrid
{
public:
    using States = std::vector<std::vector<int32_t>>; // [x][y]; all columns are equally long

    explicit JPSGrid(const States& navigable);

    bool InBounds(int32_t x, int32_t y) const
    {
        return x >= 0 && x <= BoundsMaxX && y >= 0 && y <= BoundsMaxY;
    }
    // Whether the cell is passable; none outside the grid is.
    bool N(int32_t x, int32_t y, int32_t mask) const
    {
        return InBounds(x, y) && states[Index({x, y})] == mask;
    }
    bool N(Vec2i cell, int32_t mask) const { return N(cell.x, cell.y, mask); }
    // The state. These two throw std::out_of_range outside the grid.
    int32_t S(int32_t x, int32_t y) const { return states[CheckedIndex({x, y})]; }
    void Update(Vec2i point, int32_t status) { states[CheckedIndex(point)] = status; }

    size_t CellCount() const { return states.size(); }
    size_t Index(Vec2i cell) const { return static_cast<size_t>(cell.x) * (BoundsMaxY + 1) + cell.y; }

    template <class Rules>
    Vec2i Neighbour(const Rules& rules, Vec2i cell, uint8_t dir) const
    {
        return cell + rules.GetDirection(cell + Origin, dir);
    }
    double Distance(const JPSInterface& rules, Vec2i current, Vec2i goal) const
    {
        return rules.Distance(current + Origin, goal + Origin);
    }

    static constexpr int32_t BoundsMinX = 0;
    static constexpr int32_t BoundsMinY = 0;
    const int32_t BoundsMaxX;
    const int32_t BoundsMaxY;
    // Where the cell (0, 0) lies on the map. A hex cell's steps depend on whether its line there is even.
    Vec2i Origin;

protected:
    size_t CheckedIndex(Vec2i cell) const;

private:
    std::vector<int32_t> states;
};

}
