/*
 * Checks the places that flying entities reach along straight, aimed, thrown and curved trails, in
 * frames of half a second. A trail moves an entity that also holds a NextTranslation, which
 * receives the place `nextTime` seconds ahead. Expected values follow from the elapsed time alone,
 * so the number of frames run before a check matters.
 */
#include "game/objects/entities/CastTrailSystem.h"

#include "game/objects/entities/TrailData.h"
#include "tests/support/EntityScene.h"

namespace Qel {

class CastTrailSystemTest : public EntityScene
{
protected:
    CastTrailSystemTest() : EntityScene(0.5) { EntitySystems::Add<CastTrailSystem>(); }

    static Entity Fly(auto trail) { return Make({}, NextTranslation(), trail); }
    static Vec3f AheadOf(Entity entity) { return World().Get<NextTranslation>(entity).Value; }
};

TEST_F(CastTrailSystemTest, Straight)
{
    const CastShootTrailData trail = {.direction = {1, 0, 0}, .speed = 10, .nextTime = 0.1f};
    // `incomplete` has no NextTranslation and therefore stays where it is.
    const Entity shot = Fly(trail), incomplete = Make({}, trail);
    RunFrames(1);
    EXPECT_THAT(PlaceOf(shot), IsAt(5, 0, 0));
    // After 0.5 s at speed 10 the shot is at 5; 0.1 s further on it will be at 6.
    EXPECT_THAT(AheadOf(shot), IsAt(6, 0, 0));
    EXPECT_THAT(FacingOf(shot), IsAt(1, 0, 0));
    EXPECT_EQ(World().Get<CastShootTrailData>(shot).time, 0.5f);
    EXPECT_THAT(PlaceOf(incomplete), IsAt(0, 0, 0));
}

TEST_F(CastTrailSystemTest, PointToPoint)
{
    const CastTargetTrailData trail = {.target = {10, 0, 0}, .nextTime = 0.1f, .totalTime = 2};
    const Entity shot = Fly(trail), homing = Fly(trail),
                 instant = Fly(CastTargetTrailData{.target = {1, 2, 3}});
    RunFrames(2);
    EXPECT_THAT(PlaceOf(shot), IsAt(5, 0, 0));
    EXPECT_THAT(AheadOf(shot), IsAt(5.5f, 0, 0));
    EXPECT_THAT(PlaceOf(instant), IsAt(1, 2, 3));
    World().Get<CastTargetTrailData>(homing).target = {0, 0, 8};
    RunFrames(1);
    // The way is measured from the start to the present target, not from the last place: 1.5 s of
    // 2 give three quarters of 8.
    EXPECT_THAT(PlaceOf(homing), IsAt(0, 0, 6));
    RunFrames(2);
    EXPECT_THAT(PlaceOf(shot), IsAt(10, 0, 0));
    // At 2.5 s the time is over, and both the place and the look ahead stop at the target.
    EXPECT_THAT(AheadOf(shot), IsAt(10, 0, 0));
    EXPECT_THAT(FacingOf(shot), IsAt(0, 0, 1));
}

TEST_F(CastTrailSystemTest, ThrownAndCurved)
{
    const Entity high =
        Fly(CastThrowTrailData{.direction = {1, 0, 0}, .speed = 10, .angle = 45, .gravity = -9.8f});
    const Entity flat = Fly(CastThrowTrailData{.direction = {1, 0, 0}, .speed = 10, .gravity = -9.8f});
    const Entity curved = Fly(CastAutoTrailData{.launch = {0, 10, 0}, .target = {10, 0, 0}, .totalTime = 2});
    RunFrames(2);
    // After 1 s each axis has gained 7.0711, and gravity takes 9.8 / 2 = 4.9 off the height.
    EXPECT_THAT(PlaceOf(high), IsAt(7.0711f, 2.1711f, 0));
    EXPECT_THAT(PlaceOf(flat), IsAt(10, -4.9f, 0));
    // A quadratic curve with `launch` as its middle point: at half time it is half of (0, 10, 0)
    // plus a quarter of (10, 0, 0).
    EXPECT_THAT(PlaceOf(curved), IsAt(2.5f, 5, 0));
    RunFrames(2);
    EXPECT_THAT(PlaceOf(curved), IsAt(10, 0, 0));
    RunFrames(2);
    // Unlike the aimed trail, the curve goes on past its target: at 1.5 times the total time the
    // weights are -1.5 for `launch` and 2.25 for `target`.
    EXPECT_THAT(PlaceOf(curved), IsAt(22.5f, -15, 0));
}

}
