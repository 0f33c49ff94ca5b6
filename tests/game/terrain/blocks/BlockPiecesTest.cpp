/*
 * Compares the piece that BlockPieces::ForHex picks for each of the 64 patterns of occupied hex
 * neighbours with a fixed table. A row holds the pattern as six characters and the piece expected
 * for a road, a plain block and an edge. The loop turns the characters into a BlockRange, asks for
 * the three variants and prints the pattern when one of them differs.
 */
#include "game/terrain/blocks/BlockPieces.h"

#include <gtest/gtest.h>

using namespace Qel;
using enum BlockType;

TEST(BlockPieces, EverySetOfHexNeighboursHasItsPiece)
{
    struct Case
    {
        // Index 0 is the top, 1 the top right, 2 the bottom right, 3 the bottom, 4 the bottom left
        // and 5 the top left. The characters form a ring, so "x....x" is one run of two.
        std::string_view neighbours; // clockwise from the top
        // For a single run of one to five neighbours, plain swaps the family of n with that of 6 -
        // n and keeps the number: "xx...." is Two4 as a road and Four4 as plain. Edge takes the
        // piece of the longest run, so "xx.x.." gives Two4 just like "xx....", and a tie such as
        // "xx.xx." gives None.
        BlockType road, plain, edge; // None for no change
    };
    // Sorted by the number of neighbours, then as binary numbers whose lowest bit is the first
    // character, which makes a gap in the table easy to find.
    const Case cases[] = {
        {"......", All, All, None},
        {"x.....", One4, Five4, One4},
        {".x....", One5, Five5, One5},
        {"..x...", One6, Five6, One6},
        {"...x..", One1, Five1, One1},
        {"....x.", One2, Five2, One2},
        {".....x", One3, Five3, One3},
        {"xx....", Two4, Four4, Two4},
        {"x.x...", BetweenFour2, BetweenFour2, None},
        {".xx...", Two5, Four5, Two5},
        {"x..x..", BetweenCenter1, BetweenCenter1, None},
        {".x.x..", BetweenFour3, BetweenFour3, None},
        {"..xx..", Two6, Four6, Two6},
        {"x...x.", BetweenFour6, BetweenFour6, None},
        {".x..x.", BetweenCenter2, BetweenCenter2, None},
        {"..x.x.", BetweenFour4, BetweenFour4, None},
        {"...xx.", Two1, Four1, Two1},
        {"x....x", Two3, Four3, Two3},
        {".x...x", BetweenFour1, BetweenFour1, None},
        {"..x..x", BetweenCenter3, BetweenCenter3, None},
        {"...x.x", BetweenFour5, BetweenFour5, None},
        {"....xx", Two2, Four2, Two2},
        {"xxx...", Three5, Three5, Three5},
        {"xx.x..", BetweenRight3, BetweenRight3, Two4},
        {"x.xx..", BetweenLeft2, BetweenLeft2, Two6},
        {".xxx..", Three6, Three6, Three6},
        {"xx..x.", BetweenLeft6, BetweenLeft6, Two4},
        {"x.x.x.", BetweenThree2, BetweenThree2, None},
        {".xx.x.", BetweenRight4, BetweenRight4, Two5},
        {"x..xx.", BetweenRight6, BetweenRight6, Two1},
        {".x.xx.", BetweenLeft3, BetweenLeft3, Two1},
        {"..xxx.", Three1, Three1, Three1},
        {"xx...x", Three4, Three4, Three4},
        {"x.x..x", BetweenRight2, BetweenRight2, Two3},
        {".xx..x", BetweenLeft1, BetweenLeft1, Two5},
        {"x..x.x", BetweenLeft5, BetweenLeft5, Two3},
        {".x.x.x", BetweenThree1, BetweenThree1, None},
        {"..xx.x", BetweenRight5, BetweenRight5, Two6},
        {"x...xx", Three3, Three3, Three3},
        {".x..xx", BetweenRight1, BetweenRight1, Two2},
        {"..x.xx", BetweenLeft4, BetweenLeft4, Two2},
        {"...xxx", Three2, Three2, Three2},
        {"xxxx..", Four5, Two5, Four5},
        {"xxx.x.", Between5, Between5, Three5},
        {"xx.xx.", BetweenTwo3, BetweenTwo3, None},
        {"x.xxx.", Between1, Between1, Three1},
        {".xxxx.", Four6, Two6, Four6},
        {"xxx..x", Four4, Two4, Four4},
        {"xx.x.x", Between4, Between4, Three4},
        {"x.xx.x", BetweenTwo2, BetweenTwo2, None},
        {".xxx.x", Between6, Between6, Three6},
        {"xx..xx", Four3, Two3, Four3},
        {"x.x.xx", Between3, Between3, Three3},
        {".xx.xx", BetweenTwo1, BetweenTwo1, None},
        {"x..xxx", Four2, Two2, Four2},
        {".x.xxx", Between2, Between2, Three2},
        {"..xxxx", Four1, Two1, Four1},
        {"xxxxx.", Five6, One6, Five6},
        {"xxxx.x", Five5, One5, Five5},
        {"xxx.xx", Five4, One4, Five4},
        {"xx.xxx", Five3, One3, Five3},
        {"x.xxxx", Five2, One2, Five2},
        {".xxxxx", Five1, One1, Five1},
        {"xxxxxx", Center, Center, Center},
    };
    for (const auto& [n, road, plain, edge] : cases)
    {
        const BlockRange range = {.Bottom = n[3] == 'x',
                                  .BottomLeft = n[4] == 'x',
                                  .BottomRight = n[2] == 'x',
                                  .Top = n[0] == 'x',
                                  .TopLeft = n[5] == 'x',
                                  .TopRight = n[1] == 'x'};
        EXPECT_EQ(BlockPieces::ForHex(range, BlockPieces::Variant::Road), road) << n;
        EXPECT_EQ(BlockPieces::ForHex(range, BlockPieces::Variant::Plain), plain) << n;
        // An edge may have no piece, which value_or turns into the None of the table. Road and
        // plain are compared as they come, so a missing piece fails there.
        EXPECT_EQ(BlockPieces::ForHex(range, BlockPieces::Variant::Edge).value_or(None), edge) << n;
    }
}
