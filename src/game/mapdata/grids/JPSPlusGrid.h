#pragma once

#include "game/mapdata/grids/JPS.h"

#include <array>

namespace Qel::Pathfinding {

struct JPSPlusNode : JPSNode
{
    static constexpr int32_t unset = INT32_MIN;

    // For each direction: the steps to the nearest jump point, or else minus the free steps before a wall.
    // A blocked cell has none set.
    std::array<int32_t, 8> Dist = {unset, unset, unset, unset, unset, unset, unset, unset};
    bool IsJumpPoint = false;
};

// A square grid whose jump points and distances are worked out when it is made; the state 1 is passable.
// Update does not work them out again.
class JPSPlusGrid : public JPSGrid
{
public:
    // The straight directions, then the diagonal ones.
    static constexpr std::array<Vec2i, 8> Directions = {
        {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {1, 1}, {1, -1}, {-1, -1}, {-1, 1}}};
    static constexpr std::array<int32_t, 8> OppositeDirIdx = {2, 3, 0, 1, 6, 7, 4, 5};

    explicit JPSPlusGrid(const States& navigable);

    // Throws std::out_of_range outside the grid.
    const JPSPlusNode& operator[](Vec2i cell) const { return nodes[CheckedIndex(cell)]; }
    // The blocked cells, in spite of the name.
    std::vector<Vec2i> GetJumpPoints() const;
    // Enters a blocked cell into the wall distances of the cells that look at it.
    void SpreadCalculateObstacle(int32_t x, int32_t y);

private:
    void CalculatePrimaryJumpPoint();
    void CalculateJumpPointDist();
    void CaluclateDist_Wall();

    std::vector<Vec2i> MarkedCells() const;
    // Calls visit(node, its distance slot towards the source, steps) for the passable cells beyond the
    // source.
    template <class Visit>
    void Cast(Vec2i source, size_t direction, Visit visit);

    std::vector<JPSPlusNode> nodes;
};

}
