/*
 * Checks the maths of a throw against numbers worked out by hand and against itself. One test aims
 * at a point for a given flight time, then asks where that throw is at that time and which angles
 * reach the point with that force. Others look at the points written to a line and at which
 * colliders stop a flight.
 */
#include "game/skills/shots/Ballistics.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/LineRenderer.h"
#include "engine/world/Collider.h"
#include "tests/support/EntityScene.h"

namespace Qel::Ballistics {

using BallisticsTest = EntityScene;

TEST_F(BallisticsTest, WorkedNumbers)
{
    // Ten units in two seconds need 5 across and 9.8 * 2 / 2 = 9.8 upwards, so the angle is
    // atan(9.8 / 5) and the force is sqrt(25 + 96.04).
    const Aim aim = GetAngleAndForceWithTime({}, {10, 0, 0}, 2);
    EXPECT_NEAR(aim.angle, 62.97f, 0.01f);
    EXPECT_NEAR(aim.force, 11.0f, 0.01f);
    EXPECT_FALSE(EquationSolve(1, 0, 1));
    EXPECT_EQ(EquationSolve(1, -3, 2), (std::array{1.0f, 2.0f}));
    EXPECT_FALSE(GetAngle({}, {100, 0, 0}, 5));
    EXPECT_TRUE(std::isnan(GetAngleAndForceWithTime({}, {}, 0).force));
}

TEST_F(BallisticsTest, AnAimedThrowIsAtItsTargetAfterTheTime)
{
    SceneObject::New("moon")->Add<Gravity>()->vector = {0, -1.6f, 0};
    const Vec3f start = {1, 2, 3}, heading = {0.6f, 0, 0.8f};
    for (const float height : {-3.0f, 0.0f, 4.0f})
        for (const float time : {0.5f, 3.0f})
        {
            const Vec3f target = start + heading * 5 + Vec3f{0, height, 0};
            const Aim aim = GetAngleAndForceWithTime(start, target, time);
            EXPECT_THAT(GetPositionAtTime(start, heading, aim.force, aim.angle, time, -1.6f),
                        IsWithin(0.01f, target));
            // Two angles can reach one point with the same force, so it is enough that the aimed
            // one is among them.
            EXPECT_THAT(GetAngle(start, target, aim.force).value(),
                        testing::Contains(testing::FloatNear(aim.angle, 0.1f)));
        }
}

TEST_F(BallisticsTest, TheLineGetsPointsOfTheFlight)
{
    LineRenderer& line = *SceneObject::New("arc")->Add<LineRenderer>();
    TrajectoryProjection({}, {3, 7, 0}, 10, 0, 5, 0.1f, line);
    ASSERT_EQ(line.PointCount(), 5u);
    // Point 4 is at 0.4 s: 10 * 0.4 across and 4.9 * 0.16 down. The height of 7 in the direction
    // has no effect.
    EXPECT_THAT(line.points[4], IsAt(4, -0.784f, 0));
    TrajectoryProjection({}, {3, 7, 0}, 10, 0, -1, 0.1f, line);
    EXPECT_EQ(line.PointCount(), 0u);
}

TEST_F(BallisticsTest, OnlyAColliderOfTheLayersThatIsNotTheTargetStopsAThrow)
{
    const Vec3f target = {10, 0, 0};
    const Aim aim = GetAngleAndForceWithTime({}, target, 2);
    const auto canHit = [&](float points, int32_t layers) {
        return CanHitTarget({}, target, target, aim.angle, aim.force, points, 0.05f, 1, layers, false);
    };
    const auto box = [](Vec3f place) {
        SceneObject* object = SceneObject::New("box");
        object->SetPosition(place);
        object->Add<Collider>();
        return object;
    };
    box({});
    box(target);
    SceneObject* wall = box({5, 0, 0});
    // At x = 5 the throw is 4.9 high, so it passes over the wall until that is scaled up.
    EXPECT_TRUE(canHit(60, -1));
    wall->SetLocalScale({1, 9, 1});
    wall->SetLayer(3);
    EXPECT_FALSE(canHit(60, 1 << 3));
    EXPECT_TRUE(canHit(60, 1));
    EXPECT_TRUE(canHit(0, -1));
}

}
