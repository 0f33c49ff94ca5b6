#pragma once

#include "game/mapdata/grids/JPSGrid.h"

namespace Qel::Pathfinding {

// A grid that answers straight jumps from lists of where the open runs of each row and column begin and end.
// Open means the state 0, whatever a search's mask. The last row and column are not in the lists, and Update
// does not change them.
class BLJPSGrid : public JPSGrid
{
public:
    explicit BLJPSGrid(const States& navigable);

    void preProcessGrid();
    // Builds the lists that are empty.
    void flushReProcess();
    // The index i with v[i] <= val < v[i + 1].
    static int32_t binarySearch(const std::vector<int32_t>& v, int32_t val);

    // x is the last open cell in the direction, y the first of the next open run; from a blocked cell both
    // are the next open one. Where there is none, east and south give the line's length, west and north -1.
    Vec2i getEastEndPoshortReOpen(int32_t x, int32_t y) const { return RunAhead(rows, y, x, BoundsMaxX); }
    Vec2i getWestEndPoshortReOpen(int32_t x, int32_t y) const { return RunBehind(rows, y, x); }
    Vec2i getSouthEndPoshortReOpen(int32_t x, int32_t y) const { return RunAhead(columns, x, y, BoundsMaxY); }
    Vec2i getNorthEndPointReOpen(int32_t x, int32_t y) const { return RunBehind(columns, x, y); }

    // The jump that begins on the rules' neighbour of the cell. It runs north (falling y) for the direction
    // 1, east for 3, south for 5 and west for 7; the others give none.
    std::optional<Vec2i> GetJumpPoint(const JPSInterface& rules, Vec2i from, Vec2i goal, uint8_t dir,
                                      int32_t mask) const;

private:
    // For each line, the places where open and blocked change, beginning with an open run; then its length.
    using Lines = std::vector<std::vector<int32_t>>;

    static Vec2i RunAhead(const Lines& lines, int32_t line, int32_t place, int32_t length);
    static Vec2i RunBehind(const Lines& lines, int32_t line, int32_t place);
    // The place on the line at which a jump ends. `goal` is the goal's place, when it lies on this line.
    static std::optional<int32_t> JumpAhead(const Lines& lines, int32_t line, int32_t place, int32_t length,
                                            std::optional<int32_t> goal);
    static std::optional<int32_t> JumpBehind(const Lines& lines, int32_t line, int32_t place,
                                             std::optional<int32_t> goal);

    Lines rows;
    Lines columns;
};

}
