/*
 * Chooses the piece that fits a block's neighbours. For hexagons the six flags become a bit
 * pattern, which is compared with each shape in each of six turns; the turn then picks the member
 * of the shape's family. This relies on the members standing next to each other in BlockType.
 * Squares go through a fixed order of tests instead.
 */
#include "game/terrain/blocks/BlockPieces.h"

namespace Qel::BlockPieces {

namespace {

using enum BlockType;

// One shape of neighbours, with a bit for each of hexSides, as it lies for the first member of its families.
struct NeighbourShape
{
    // Bit 0 is Bottom, so 0b100011 stands for BottomRight, Bottom and BottomLeft.
    uint32_t sides;
    BlockType road;
    // Differs from road only for a single run of one, two, four or five sides, where the family is
    // that of the sides left over: One1 becomes Five1.
    BlockType plain;
    BlockType edge; // None for no change
    // An edge block shows one run of a broken ring, which begins so many sides further on.
    int32_t edgeTurns = 0;
};

// With their turns these shapes cover all 64 patterns, and no pattern fits two of them.
constexpr NeighbourShape neighbourShapes[] = {{0b000000, All, All, None},
                                              {0b000001, One1, Five1, One1},
                                              {0b000011, Two1, Four1, Two1},
                                              {0b100011, Three1, Three1, Three1},
                                              {0b100111, Four1, Two1, Four1},
                                              {0b110111, Five1, One1, Five1},
                                              {0b111111, Center, Center, Center},
                                              {0b101011, Between1, Between1, Three1},
                                              {0b110110, BetweenTwo1, BetweenTwo1, None},
                                              {0b010101, BetweenThree1, BetweenThree1, None},
                                              {0b010100, BetweenFour1, BetweenFour1, None},
                                              {0b110100, BetweenLeft1, BetweenLeft1, Two1, 4},
                                              {0b010110, BetweenRight1, BetweenRight1, Two1, 1},
                                              {0b001001, BetweenCenter1, BetweenCenter1, None}};

std::optional<BlockType> PieceOfShape(const NeighbourShape& shape, int32_t turns, Variant variant)
{
    if (variant != Variant::Edge)
        return BlockType(int32_t(variant == Variant::Road ? shape.road : shape.plain) + turns);
    if (shape.edge == None)
        return {};
    // The extra turns can pass the sixth member, so they wrap: BetweenLeft with 3 turns gives (3 +
    // 4) % 6 = 1, which is Two2.
    return BlockType(int32_t(shape.edge) + (turns + shape.edgeTurns) % 6);
}

}

std::optional<BlockType> ForHex(BlockRange range, Variant variant)
{
    uint32_t sides = 0;
    for (size_t k = 0; k < hexSides.size(); k++)
        sides |= uint32_t(range.*hexSides[k].flag) << k;
    // The smallest turn has to win, as a symmetric shape has fewer members: 0b110110 repeats after
    // three turns, and BetweenTwo ends at 3.
    for (int32_t turns = 0; turns < 6; turns++)
        for (const NeighbourShape& shape : neighbourShapes)
            if (((shape.sides << turns | shape.sides >> (6 - turns)) & 0b111111) == sides)
                return PieceOfShape(shape, turns, variant);
    return {};
}

std::optional<BlockType> ForSquare(BlockRange range)
{
    // From here on at most one of each opposite pair is set, so two straight sides form a corner.
    if ((range.Top && range.Bottom) || (range.Left && range.Right))
        return Center;
    if (range.Right)
        return range.Top ? InBottomLeft : range.Bottom ? InTopLeft : WallLeft;
    if (range.Left)
        return range.Top ? InBottomRight : range.Bottom ? InTopRight : WallRight;
    if (range.Top || range.Bottom)
        return range.Top ? WallBottom : WallTop;
    // Diagonals count only when no straight side is set. The top ones go before the bottom ones,
    // and TopRight before TopLeft.
    if (range.TopRight || range.TopLeft)
        return range.TopRight ? OutBottomLeft : OutBottomRight;
    if (range.BottomLeft || range.BottomRight)
        return range.BottomLeft ? OutTopRight : OutTopLeft;
    return {};
}

}
