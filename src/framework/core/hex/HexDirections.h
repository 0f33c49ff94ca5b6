#pragma once

#include "engine/base/maths/Vectors.h"

#include <cstdint>

namespace Qel {

// The six neighbours, by the grid's mode. North is towards -z, the lower rows.
enum class HexDirectionRow : uint8_t
{
    NE,
    SE,
    S,
    SW,
    NW,
    N
};
enum class HexDirectionColumn : uint8_t
{
    NE,
    E,
    SE,
    SW,
    W,
    NW
};

// The six diagonal cells, each between two neighbours: of a Row grid, and of a Column grid.
enum class HexDirectionRowColumn : uint8_t
{
    NE,
    E,
    SE,
    SW,
    W,
    NW
};
enum class HexDirectionColumnRow : uint8_t
{
    NE,
    SE,
    S,
    SW,
    NW,
    N
};

// The neighbours and the diagonal cells of a Row grid.
enum class HexDirectionRowDouble : uint8_t
{
    NE,
    SE,
    S,
    SW,
    NW,
    N,
    NNE,
    E,
    SSE,
    SSW,
    W,
    NNW
};

namespace HexDirectionExtensions {

// Steps in the offset grid when even lines are shifted: to the neighbours from an even line, from an odd one,
// then the same to the diagonal cells. A line is a column of a Row grid and a row of a Column grid.
inline constexpr Vec2i EVENQ[4][6] = {{{1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {0, -1}},
                                      {{1, -1}, {1, 0}, {0, 1}, {-1, 0}, {-1, -1}, {0, -1}},
                                      {{1, -1}, {2, 0}, {1, 2}, {-1, 2}, {-2, 0}, {-1, -1}},
                                      {{1, -2}, {2, 0}, {1, 1}, {-1, 1}, {-2, 0}, {-1, -2}}};
inline constexpr Vec2i EVENR[4][6] = {{{1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 0}, {0, -1}},
                                      {{0, -1}, {1, 0}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}},
                                      {{2, -1}, {2, 1}, {0, 2}, {-1, 1}, {-1, -1}, {0, -2}},
                                      {{1, -1}, {1, 1}, {0, 2}, {-2, 1}, {-2, -1}, {0, -2}}};

// The corners of a flat-topped cell before scaling, drawn a little narrower than the cell is. Corner k lies
// between the neighbours k and k + 1.
inline constexpr Vec2f VERTEX[6] = {{0.66f, 0},  {0.33f, 0.5f},   {-0.33f, 0.5f},
                                    {-0.66f, 0}, {-0.33f, -0.5f}, {0.33f, -0.5f}};

// The turn from the direction of entry to that of exit in sixths, or in twelfths; 0 is straight on.
constexpr uint8_t Offset(uint8_t enter, uint8_t exit)
{
    return static_cast<uint8_t>((exit - enter + 6) % 6);
}
constexpr uint8_t OffsetDouble(uint8_t enter, uint8_t exit)
{
    return static_cast<uint8_t>((exit - enter + 12) % 12);
}

}

}
