/*
 * Checks the markers laid over the battlefield: the sprites around a chosen cell, the size and
 * state of the selection range, the looks for an identity or a relation, and the gate that turns
 * to a free neighbour. The fixture loads them from one JSON scene, and the tests set a state on a
 * marker and read back its sprites, scale, colour or rotation.
 */
#include "engine/view/effects/ParticlePlayer.h"
#include "game/battlefield/markers/AutoSelectNode.h"
#include "game/battlefield/markers/CellMarkers.h"
#include "game/battlefield/markers/ElementMarkers.h"
#include "game/battlefield/markers/SelectRange.h"
#include "tests/game/battlefield/OverlaysTest.h"

using Qel::HexCube;

namespace {

class MarkersTest : public OverlaysTest
{
protected:
    MarkersTest() : OverlaysTest("markers/Markers.json") {}
};

}

TEST_F(MarkersTest, MarkersOfCellsAreReused)
{
    auto& cells = The<ShowNode>();
    // Hidden sprites must not count here: later one is shown while eight children remain.
    const auto shown = [&] { return cells.Object().FindBelow<SpriteRenderer>().size(); };
    EXPECT_FALSE(cells.In({}));
    cells.Refresh({-3, 1}, 1);
    The<SelectNode>().Select(HexCube::FromOffset({2, -2}));
    Keep("cells");
    EXPECT_THAT(The<SelectNode>().Object().Position(), IsAt(HexShape::Centre({2, -2}) + Vec3f{0, 0.03f, 0}));
    EXPECT_EQ(shown(), 7u);
    EXPECT_TRUE(cells.In({-3, 2}));
    cells.Refresh({-3, 1}, 0);
    EXPECT_EQ(shown(), 1u);
    // The seven markers made for radius 1 stay as children to be used again; the eighth child is
    // none of them.
    EXPECT_EQ(cells.Object().ChildCount(), 1u + 7);
    EXPECT_FALSE(cells.In({-3, 2}));
    cells.Cancel();
    EXPECT_EQ(shown(), 0u);
}

TEST_F(MarkersTest, ARangeCoversTheCellsBelowItsSize)
{
    auto& range = The<SelectRange>();
    range.SetOffset({1, 1});
    // A size n above 0 covers 1 + 3n(n - 1) cells, so 3 gives 19. The cells tried reach 6 from the
    // origin, beyond the edge of the largest range even with its offset.
    for (const auto& [size, covered] : {std::pair{0, 0}, {1, 1}, {2, 7}, {3, 19}})
    {
        range.SetSize(size);
        EXPECT_EQ(std::ranges::count_if(HexCube::DistanceRange({}, 6),
                                        [&](Vec2i cell) { return range.IsTouch(cell); }),
                  covered);
    }
    The<ShowRange>().SetSize(3);
    EXPECT_EQ(range.Object().LocalScale().x, 5);
    EXPECT_EQ(The<ShowRange>().Object().LocalScale().x, 6);
    range.Ok();
    range.Fail();
    EXPECT_FALSE(range.IsOk());
    EXPECT_EQ(range.particle->startColor, range.fail);
}

TEST_F(MarkersTest, WhatHasNoLookKeepsTheLastOne)
{
    const auto& ring = The<SelectTool>();
    ring.Set(Identity::Red);
    ring.Set(Relation::None);
    EXPECT_EQ(ring.renderer->color, ring.enemy);
    ring.Set(Relation::Partner);
    ring.Set(Identity::None);
    EXPECT_EQ(ring.renderer->color, ring.partner);

    const auto& sign = The<SignTool>();
    sign.SetRelation(Relation::Enemy);
    // Self has no look on this sign, so the one for Enemy has to stay.
    sign.SetRelation(Relation::Self);
    EXPECT_TRUE(sign.second->IsActive() && !sign.three->IsActive());
}

TEST_F(MarkersTest, AGateTurnsToTheFirstFreeCell)
{
    auto& gate = The<AutoSelectNode>();
    const std::vector<Vec2i> ring = HexCube::DistanceRing({}, 1);
    // The first cell of the ring is a road and the second gets a tower, so the third is the first
    // free one.
    for (const Vec2i cell : ring)
        scene.Get(cell)->road = cell == ring[0];
    Place(1, "tower", ring[1]);
    gate.Init();
    EXPECT_NEAR(ToEuler(gate.Object().Rotation()).y, 150, 0.01);
    // No free cell is found this far out, so the gate has to keep its angle.
    gate.Object().SetPosition({500, 0, 500});
    gate.Init();
    EXPECT_NEAR(ToEuler(gate.Object().Rotation()).y, 150, 0.01);
}
