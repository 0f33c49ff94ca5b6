/*
 * Checks the line and end marker that a MoveNode draws for a marching unit, mostly by counting its
 * points. The fixture hangs a line and a marker below a new unit, the tests feed in cell paths,
 * plans and indices, and Drawn lets one frame pass before it hands out the points.
 */
#include "game/battlefield/ground/MoveNode.h"

#include "tests/game/battlefield/LandTest.h"

using Cells = std::vector<Vec2i>;
using HexShape::Centre;

namespace {

class MoveNodeTest : public LandTest
{
protected:
    MoveNodeTest()
    {
        node->line = SceneObject::New("line", &node->Object())->Add<LineRenderer>();
        node->end = SceneObject::New("end", &node->Object());
        // With no offset, drawn points can be compared with cell centres directly.
        node->offset = {};
    }
    const std::vector<Vec3f>& Drawn()
    {
        Run(1);
        return node->line->points;
    }

    MoveNode* node = SceneObject::New("unit")->Add<MoveNode>();
    const Cells straight = {{0, 0}, {0, 1}, {0, 2}, {0, 3}, {0, 4}};
};

}

TEST_F(MoveNodeTest, ATurnTakesFourPoints)
{
    // This path turns once, at {0, 2}, where four points replace one: 8 + 3 = 11.
    const Cells bent = {{0, 0}, {0, 1}, {0, 2}, {1, 3}, {2, 3}};
    for (const auto& [path, count] : {std::pair(straight, 8), std::pair(bent, 11)})
    {
        node->ShowPath(path);
        EXPECT_EQ(std::ssize(Drawn()), count);
        EXPECT_EQ(MoveNode::ComputeLine(path, 0), count);
    }
}

TEST_F(MoveNodeTest, TheLineShrinksBehindTheUnitAndGrowsByLegs)
{
    const Cells plan = {{0, 0}, {0, 4}, {3, 6}};
    node->StartPath(straight, 0, plan, 1);
    // The unit, the borders of cells 0 to 2, the corner of the plan and its end.
    EXPECT_EQ(Drawn().size(), 1u + 3 + 3 + 1);
    EXPECT_TRUE(Same(node->end->Position(), Centre({3, 6})));
    node->Change(2, 1);
    EXPECT_TRUE(Same(Drawn()[1], (Centre({0, 2}) + Centre({0, 3})) / 2));
    // With the cells of the second leg known, the turn at {0, 4} takes four points, not the three
    // of a plan's corner.
    node->AddPath(Cells{{0, 4}, {1, 5}, {2, 5}, {3, 6}}, 2);
    EXPECT_EQ(Drawn().size(), 1u + 2 + 4 + 1 + 1);

    node->Stop({0, 3});
    ASSERT_EQ(Drawn().size(), 2u);
    EXPECT_TRUE(Same(Drawn()[1], Centre({0, 3})));
    node->Clear();
    EXPECT_TRUE(Drawn().empty());
    EXPECT_FALSE(node->end->IsActive());

    const Ref<SceneObject> marker = node->end;
    node->Object().Destroy();
    Run(2);
    EXPECT_FALSE(marker);
}

TEST_F(MoveNodeTest, APlanThatDoublesBackLoopsAside)
{
    node->StartPath(straight, 0, Cells{{0, 0}, {0, 4}, {1, 0}}, 1);
    EXPECT_EQ(Drawn().size(), 1u + 3 + 4 + 1);
}

TEST_F(MoveNodeTest, TheRevealedLineReachesTheMarker)
{
    node->StartPath(straight, 0, Cells{{0, 0}, {0, 4}}, 1);
    // Switched off by hand, so that finding it active later proves that the growing line turned it
    // on.
    node->end->SetActive(false);
    for (int frame = 0; frame < 200 && !node->end->IsActive(); frame++)
    {
        Run(1);
        node->UpdateTo();
    }
    EXPECT_TRUE(node->end->IsActive());
}

TEST_F(MoveNodeTest, IndicesOutsideThePathAreHarmless)
{
    // The path has cells 0 to 4, so -1 and 9 miss it, as -1 and 5 miss the two cells of the plan.
    for (const int32_t i : {-1, 0, 4, 9})
        for (const int32_t pi : {-1, 0, 1, 5})
        {
            node->StartPath(straight, i, Cells{{0, 0}, {0, 4}}, pi);
            node->AddPath(Cells{{0, 4}}, pi + 1);
            node->AddPath(straight, pi + 1);
            node->Change(i, pi + 1);
            for (const Vec3f point : Drawn())
                EXPECT_LT(Length(point), 10);
        }
}
