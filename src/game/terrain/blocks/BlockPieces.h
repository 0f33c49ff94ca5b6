#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/core/hex/HexDirections.h"

#include <array>
#include <optional>

namespace Qel {

// The pieces that a block can show. Each member of a numbered family is the one before it, turned by a sixth.
// clang-format off
enum class BlockType : int32_t
{
    None, All, Center,
    WallTop, WallBottom, WallLeft, WallRight,
    OutTopLeft, OutTopRight, OutBottomLeft, OutBottomRight,
    InTopLeft, InTopRight, InBottomLeft, InBottomRight,
    One1, One2, One3, One4, One5, One6,
    Two1, Two2, Two3, Two4, Two5, Two6,
    Three1, Three2, Three3, Three4, Three5, Three6,
    Four1, Four2, Four3, Four4, Four5, Four6,
    Five1, Five2, Five3, Five4, Five5, Five6,
    Between1, Between2, Between3, Between4, Between5, Between6,
    BetweenTwo1, BetweenTwo2, BetweenTwo3,
    BetweenThree1, BetweenThree2,
    BetweenFour1, BetweenFour2, BetweenFour3, BetweenFour4, BetweenFour5, BetweenFour6,
    BetweenLeft1, BetweenLeft2, BetweenLeft3, BetweenLeft4, BetweenLeft5, BetweenLeft6,
    BetweenRight1, BetweenRight2, BetweenRight3, BetweenRight4, BetweenRight5, BetweenRight6,
    BetweenCenter1, BetweenCenter2, BetweenCenter3
};
// clang-format on

// The neighbours that count for a block's piece. Top is towards +z. Hexagons have no Left and Right.
struct BlockRange
{
    bool Bottom = false;
    bool BottomLeft = false;
    bool BottomRight = false;
    bool Left = false;
    bool Right = false;
    bool Top = false;
    bool TopLeft = false;
    bool TopRight = false;

    friend bool operator==(BlockRange, BlockRange) = default;
};

// Which piece fits which neighbours. An empty answer leaves the piece that is shown.
namespace BlockPieces {

struct HexSide
{
    bool BlockRange::* flag;
    HexDirectionRow direction;
};
// Clockwise, as the families count.
inline constexpr std::array<HexSide, 6> hexSides = {{{&BlockRange::Bottom, HexDirectionRow::N},
                                                     {&BlockRange::BottomLeft, HexDirectionRow::NW},
                                                     {&BlockRange::TopLeft, HexDirectionRow::SW},
                                                     {&BlockRange::Top, HexDirectionRow::S},
                                                     {&BlockRange::TopRight, HexDirectionRow::SE},
                                                     {&BlockRange::BottomRight, HexDirectionRow::NE}}};
inline constexpr size_t topSide = 3;

struct SquareSide
{
    bool BlockRange::* flag;
    Vec2i step;
};
// The four straight ones first.
inline constexpr std::array<SquareSide, 8> squareSides = {{{&BlockRange::Top, {0, 1}},
                                                           {&BlockRange::Bottom, {0, -1}},
                                                           {&BlockRange::Left, {-1, 0}},
                                                           {&BlockRange::Right, {1, 0}},
                                                           {&BlockRange::TopLeft, {-1, 1}},
                                                           {&BlockRange::TopRight, {1, 1}},
                                                           {&BlockRange::BottomLeft, {-1, -1}},
                                                           {&BlockRange::BottomRight, {1, -1}}}};

enum class Variant
{
    Road,
    Plain,
    Edge
};

std::optional<BlockType> ForHex(BlockRange range, Variant variant);
std::optional<BlockType> ForSquare(BlockRange range);

}

}
