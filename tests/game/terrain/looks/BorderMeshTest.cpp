/*
 * Builds border meshes over small hex layouts and turns each corner of the mesh back into the hex
 * cell below it. A line that strays from its owner's land therefore shows up as a corner in a
 * wrong cell. One test compares the styles on a single round area, the other looks at a border
 * between two players and around a hole.
 */
#include "game/terrain/looks/BorderMesh.h"
#include "framework/core/hex/HexCube.h"
#include "game/terrain/looks/LandMesh.h"

#include <gtest/gtest.h>

namespace {

// Two players side by side, one of them with a hole in the middle of the land.
Land TwoNeighbours()
{
    Land land(6, 5);
    for (int32_t column = 0; column < 6; column++)
        for (int32_t row = 0; row < 5; row++)
            land.SetOwner({column, row}, column < 4 ? 1 : 2);
    land.SetOwner({2, 2}, 0);
    return land;
}

}

TEST(BorderMesh, EveryStyleStaysInside)
{
    const std::vector<Vec2i> cells = Qel::HexCube::DistanceRange({}, 1);
    const std::vector<BorderLoop> loops = TraceBorders(cells);
    ASSERT_EQ(loops.size(), 1u);
    // Holds the corner count of the simple line. Line must stay first in the list, because the
    // other styles are expected to need more corners than it.
    size_t plain = 0;
    for (const BorderStyle style :
         {BorderStyle::Line, BorderStyle::Double, BorderStyle::Beads, BorderStyle::Teeth})
    {
        MeshBuilder builder;
        AddBorderLine(builder, loops[0].Corners(), {}, style);
        const auto mesh = builder.Build();
        EXPECT_GT(mesh->vertices.size(), style == BorderStyle::Line ? 0 : plain);
        if (style == BorderStyle::Line)
            plain = mesh->vertices.size();
        for (const Vec3f corner : mesh->vertices)
            EXPECT_EQ(std::ranges::count(cells, Qel::HexCube::FromPosition(corner).ToOffset()), 1);
    }
}

TEST(BorderMesh, StaysOnItsOwnersLand)
{
    const Land land = TwoNeighbours();
    for (const uint8_t seat : {1, 2})
    {
        Color players[2] = {};
        MeshBuilder builder;
        // The span grows with the seat: the first round passes the colour of player 1 alone, the
        // second passes both. Other owners may therefore appear in the mesh, and the test asks for
        // at least one corner on the seat's own land.
        AddBorders(builder, land, std::span(players, seat));
        const auto mesh = builder.Build();
        ASSERT_FALSE(mesh->vertices.empty());
        size_t own = 0;
        for (const Vec3f corner : mesh->vertices)
        {
            const uint8_t owner = land.OwnerAt(Qel::HexCube::FromPosition(corner).ToOffset());
            EXPECT_NE(owner, 0) << corner.x << " " << corner.z;
            own += owner == seat;
        }
        EXPECT_GT(own, 0u);
    }
}
