/*
 * Checks that a squad's plate reaches out from its number to the side where the squad is going.
 * The tests send squads along made-up paths, let a frame or two pass and read the panel. Both run
 * once for each direction, so that a plate fixed to one side fails.
 */
#include "tests/game/battlefield/ElementsTest.h"

namespace {

struct UnitPanelTest : ElementsTest
{
    // How much farther the plate reaches to the right of its number than to the left.
    static float Side(const UnitPanel& panel)
    {
        // Measured about the origin, a box from -10 to 30 gives 20: positive means farther to the
        // right.
        const Extent box = panel.PlateBox({});
        return box.low.x + box.high.x;
    }
};

}

TEST_F(UnitPanelTest, ThePennantPointsWhereTheSquadGoesAndStaysOnAWayUp)
{
    for (const int32_t way : {-1, 1})
    {
        // The step aside comes last here, yet the plate has to point there from the start.
        const MadeUpBattle::Cells upFirst = {{0, 0}, {0, 1}, {0, 2}, {way, 2}};
        const UnitElement& later = *scene.FindUnit(battle.March(2, upFirst)->GetId());
        Run(1);
        EXPECT_GT(Side(*later.Panel) * float(way), 0);

        const MadeUpBattle::Cells path = {{0, 0}, {way, 0}, {way, 1}, {way, 2}, {way, 3}};
        const UnitElement& unit = *scene.FindUnit(battle.March(2, path)->GetId());
        Run(2);
        EXPECT_GT(Side(*unit.Panel) * float(way), 0);
        EXPECT_GT(unit.Panel->numText->Object().Scale().x, 0) << "the number is mirrored";
        // By now the step aside lies behind and the squad is going straight up.
        EXPECT_TRUE(PlayUntil([&] { return unit.Offset() == path[3]; }));
        EXPECT_GT(Side(*unit.Panel) * float(way), 0);
    }
}

TEST_F(UnitPanelTest, OfSquadsThatLeaveTogetherEachNumberIsOnTheSideWhereItsSquadGoes)
{
    for (const int32_t first : {-1, 1})
    {
        const auto place = [&](int32_t way) {
            // Both squads leave the same cell, one up the column and one down. The sign of first
            // also swaps which of them is made first.
            const MadeUpBattle::Cells path = {{first * 3, 0}, {first * 3, way}, {first * 3, 2 * way}};
            return &scene.FindUnit(battle.March(2, path)->GetId())->Panel->Object();
        };
        const SceneObject *one = place(first), *other = place(-first);
        Run(1);
        EXPECT_GT((one->Position().y - other->Position().y) * float(first), 20);
    }
}
