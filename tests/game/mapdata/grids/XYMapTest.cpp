/*
 * Tests maps whose cells are addressed from a corner or, with true as the last argument, from the
 * middle.
 */
#include "game/mapdata/grids/XYMap.h"

#include <gmock/gmock.h>

using namespace Framework::Scripts::MapData;
using testing::ElementsAre;
using testing::Pair;

TEST(XYMap, AddressesCellsFromTheMiddle)
{
    XYMap<int> map(5, 4);
    EXPECT_FALSE(map.Has(2, 0));
    // The middle of 5 x 4 is (2, 2), so x runs from -2 to 2 and y from -2 to 1.
    map.Set({0, 0}, 7, true);
    EXPECT_EQ(map.Get(2, 2), 7);
    EXPECT_TRUE(map.Has(2, 0)) << "its column exists";
    EXPECT_TRUE(map.In({2, -2}, true));
    EXPECT_FALSE(map.In({0, 2}, true));
    EXPECT_THROW(map.Get({3, 0}, true), std::out_of_range);
    // Halves go up: 0.5 becomes 1 and -0.5 becomes 0, each plus the middle 2.
    EXPECT_EQ(map.GetY(0.5f), 3);
    EXPECT_EQ(map.GetY(-0.5f), 2);
}

TEST(XYMap, BothGridsReportCellsWhereTheyWereSet)
{
    const auto fill = [](auto map) {
        for (const Vec2i cell : {Vec2i{7, -9}, Vec2i{-10, 3}, Vec2i{7, 6}})
            map.Set(cell, std::make_shared<int>(cell.y), true);
        // Reading an unset cell must not make ForEach report it, as the callback dereferences the
        // value.
        map.Get({0, 0}, true);
        std::vector<std::pair<Vec2i, int>> seen;
        map.ForEach([&](Vec2i cell, const auto& value) { seen.emplace_back(cell, *value); }, true);
        return seen;
    };
    // The order is by x and then y, not the order of setting.
    const auto expected = ElementsAre(Pair(Vec2i{-10, 3}, 3), Pair(Vec2i{7, -9}, -9), Pair(Vec2i{7, 6}, 6));
    EXPECT_THAT(fill(XYMap<std::shared_ptr<int>>(20, 20)), expected);
    EXPECT_THAT(fill(XYBigMap<std::shared_ptr<int>>(20, 20, 3)), expected);
}
