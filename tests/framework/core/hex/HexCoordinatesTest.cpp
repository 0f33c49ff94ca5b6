/*
 * Checks that a cell survives the trip through offset and world coordinates in both hex modes, and
 * that distances shorten on a wrapping map.
 */
#include "framework/core/hex/HexCoordinates.h"

#include <gtest/gtest.h>

namespace {

using namespace Qel;

TEST(HexCoordinates, OffsetAndWorldNameTheSameCell)
{
    for (const HexMode mode : {HexMode::Row, HexMode::Column})
    {
        const HexMetrics layout(2, 2, mode, HexOffset::EVEN);
        // Negative cells are included because odd and even are easily mixed up below zero.
        for (int32_t x = -9; x < 9; x++)
            for (int32_t y = -9; y < 9; y++)
            {
                const HexCoordinates cell = HexCoordinates::FromOffset({x, y}, layout);
                EXPECT_EQ(cell.ToOffset(), (Vec3i{x, 0, y}));
                const HexCoordinates found = HexCoordinates::FromPosition(cell.ToPosition(), layout);
                EXPECT_EQ(found.ToOffset(), (Vec3i{x, 0, y}));
            }
    }
}

TEST(HexCoordinates, DistanceGoesRoundAWrappingMap)
{
    HexMetrics layout(1, 1, HexMode::Row, HexOffset::EVEN);
    const auto cell = [&](int32_t x) { return HexCoordinates(x, 0, layout, HexCoordinates::Wrap::Yes); };
    EXPECT_EQ(cell(1).DistanceTo(cell(9)), 8);
    layout.wrapSize = 10;
    // From 1 down past 0 to 9 is two steps. Cells are built afresh on each call, so they see the
    // new wrap size.
    EXPECT_EQ(cell(1).DistanceTo(cell(9)), 2);
    EXPECT_EQ(cell(-1).x, 9);
    EXPECT_EQ(cell(1).DistanceTo(HexCoordinates()), 0);
}

}
