#pragma once

#include "framework/core/hex/HexMetrics.h"
#include "game/mapdata/grids/JPSGrid.h"

namespace Qel::Pathfinding {

// Eight directions, clockwise from (0, 1). A diagonal step may pass between two obstacles.
class SquareJPSInstance final : public JPSInterface
{
public:
    static constexpr float SQRT2 = 1.4142135f;
    static constexpr float DiagonalCost() { return SQRT2; }
    static constexpr bool IsDiagonal(uint8_t dir) { return (dir & 1) != 0; }
    // The length of the shortest way on an open grid.
    static float Heuristic(Vec2i current, Vec2i goal);

    Vec2i GetDirection(Vec2i position, uint8_t dir) const override;
    float Distance(Vec2i current, Vec2i goal) const override;
    std::vector<uint8_t> ExtendDir(uint8_t sourceDir, uint8_t currentDir) const override;
    int32_t DirectionCount() const override { return 8; }
    uint8_t ForcedNeighbours(const JPSGrid& grid, Vec2i cell, uint8_t dir, int32_t mask) const override;
    uint8_t NaturalNeighbours(uint8_t dir) const override;
};

// Six directions in offset coordinates, numbered as the layout numbers them.
class HexFPSInstance final : public JPSInterface
{
public:
    explicit HexFPSInstance(const HexMetrics& metrics = HexMetrics::Default) : mode(metrics.mode) {}
    static constexpr float DiagonalCost() { return 1; }

    Vec2i GetDirection(Vec2i position, uint8_t dir) const override;
    // Only orders the search: it is negative in some directions.
    float Distance(Vec2i current, Vec2i goal) const override;
    std::vector<uint8_t> ExtendDir(uint8_t sourceDir, uint8_t currentDir) const override;
    int32_t DirectionCount() const override { return 6; }
    uint8_t ForcedNeighbours(const JPSGrid& grid, Vec2i cell, uint8_t dir, int32_t mask) const override;
    uint8_t NaturalNeighbours(uint8_t dir) const override;

private:
    HexMode mode;
};

}
