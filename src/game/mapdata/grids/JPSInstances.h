/*
 * Movement rules that a search calls through JPSInterface, for square cells and for hexes. The
 * methods change no state. A direction number has a meaning only within one class, and for hexes
 * within one layout mode.
 */
#pragma once

#include "framework/core/hex/HexMetrics.h"
#include "game/mapdata/grids/JPSGrid.h"

namespace Qel::Pathfinding {

// Eight directions, clockwise from (0, 1). A diagonal step may pass between two obstacles.
class SquareJPSInstance final : public JPSInterface
{
public:
    static constexpr float SQRT2 = 1.4142135f;

    Vec2i GetDirection(Vec2i position, uint8_t dir) const override;
    double Distance(Vec2i current, Vec2i goal) const override;
    int32_t DirectionCount() const override { return 8; }
    uint8_t ForcedNeighbours(const JPSGrid& grid, Vec2i cell, uint8_t dir, int32_t mask) const override;
    uint8_t NaturalNeighbours(uint8_t dir) const override;
};

// Six directions in offset coordinates, numbered as the layout numbers them.
class HexFPSInstance final : public JPSInterface
{
public:
    // Takes just the mode from the metrics; the offset is EVEN whatever they hold, so cell
    // coordinates must follow that convention.
    explicit HexFPSInstance(const HexMetrics& metrics = HexMetrics::Default)
        : layout(1, 1, metrics.mode, HexOffset::EVEN)
    {
    }

    Vec2i GetDirection(Vec2i position, uint8_t dir) const override;
    double Distance(Vec2i current, Vec2i goal) const override;
    int32_t DirectionCount() const override { return 6; }
    uint8_t ForcedNeighbours(const JPSGrid& grid, Vec2i cell, uint8_t dir, int32_t mask) const override;
    uint8_t NaturalNeighbours(uint8_t dir) const override;

private:
    // Its mode picks the direction numbering, and Distance converts offset coordinates with it.
    HexMetrics layout;
};

}
