/*
 * Checks how entities walk, turn, ride, freeze and get blocked, in frames of an eighth of a
 * second. A status component chooses the kind of movement or look, and the data component beside
 * it supplies goal and speed. The tests set these components, run a number of frames and compare
 * places and facings with values worked out by hand. Some effects need a second system as well,
 * which the tests concerned add themselves, partly in the middle of a run to show the difference.
 */
#include "game/objects/entities/MoveSystem.h"

#include "game/objects/entities/ActionData.h"
#include "game/objects/entities/CastColliderSystem.h"
#include "game/objects/entities/EntityData.h"
#include "tests/support/EntityScene.h"

#include <numbers>

namespace Qel {

class MoveSystemTest : public EntityScene
{
protected:
    MoveSystemTest() { EntitySystems::Add<MoveSystem>(); }

    static Entity Mover(MoveStatus status, MoveData move) { return Make({}, MoveStatusData{status}, move); }
    static Entity Looker(LookStatus status, LookData look) { return Make({}, LookStatusData{status}, look); }

    // Look speeds are in radians per second, so this one turns 90 degrees in eight frames.
    static constexpr float quarterTurn = std::numbers::pi_v<float> / 2;
};

// `soon` is the place after 8 frames, `end` the one after 40, which is 5 s. The first goal is 5
// away, so speed 2.5 is halfway there after 1 s. A negative speed walks away from the goal without
// end. The limit 3.1 is no multiple of the 0.25 walked in a frame, so the last step must be cut
// short. The turn is a quadratic curve: after 1 of 2 units it is half of `middle` plus a quarter
// of `end`.
TEST_F(MoveSystemTest, EachStatusAfterOneSecondAndInTheEnd)
{
    const struct
    {
        MoveStatus status;
        MoveData move;
        Vec3f soon, end;
    } cases[] = {
        {MoveStatus::Position, {.position = {3, 0, 4}, .speed = 2.5f}, {1.5f, 0, 2}, {3, 0, 4}},
        {MoveStatus::Position, {.position = {3, 0, 4}}, {}, {}},
        {MoveStatus::Position, {.position = {1, 0, 0}, .speed = -1}, {-1, 0, 0}, {-5, 0, 0}},
        {MoveStatus::Stop, {.position = {3, 0, 4}, .speed = 1}, {}, {}},
        {MoveStatus::Teleport, {.position = {3, 0, 4}}, {3, 0, 4}, {3, 0, 4}},
        {MoveStatus::Direction,
         {.direction = {1, 0, 0}, .speed = 2, .limitPosition = {3.1f, 0, 0}},
         {2, 0, 0},
         {3.1f, 0, 0}},
        {MoveStatus::Turn,
         {.speed = 1, .distance = 2, .end = {2, 0, 2}, .middle = {2, 0, 0}},
         {1.5f, 0, 0.5f},
         {2, 0, 2}},
        {MoveStatus::Turn, {.end = {2, 0, 2}}, {2, 0, 2}, {2, 0, 2}},
    };
    for (const auto& one : cases)
    {
        SCOPED_TRACE(&one - cases);
        const Entity entity = Mover(one.status, one.move);
        RunFrames(8);
        EXPECT_THAT(PlaceOf(entity), IsWithin(1e-4f, one.soon));
        RunFrames(32);
        // No tolerance here: a mover has to land on its goal itself, not close to it.
        EXPECT_THAT(PlaceOf(entity), IsWithin(0.0f, one.end));
    }
}

TEST_F(MoveSystemTest, AChaserStopsAtTheBodyOfItsTargetAndGivesUpWhenThatIsGone)
{
    const Entity target = Make({4, 0, 0}, EntityData{.radius = 1});
    const Entity chaser = Mover(MoveStatus::Target, {.target = target, .speed = 8});
    World().Set(chaser, LookData{.target = target, .speed = 10});
    World().Set(chaser, LookStatusData{LookStatus::Target});
    RunFrames(8);
    // The target's radius 1 is kept free, so the chaser halts at 4 - 1 = 3.
    EXPECT_THAT(PlaceOf(chaser), IsAt(3, 0, 0));
    EXPECT_THAT(FacingOf(chaser), IsAt(1, 0, 0));
    World().Set(chaser, EntityData{.radius = 0.5f});
    RunFrames(1);
    // With a radius of its own the distance to keep grows to 1.5, and the chaser backs off to 2.5.
    EXPECT_THAT(PlaceOf(chaser), IsAt(2.5f, 0, 0));

    World().Destroy(target);
    RunFrames(1);
    // The loss shows one frame late: the first frame after the target is gone still leaves the
    // status alone.
    EXPECT_EQ(World().Get<MoveStatusData>(chaser).status, MoveStatus::Target);
    RunFrames(1);
    EXPECT_EQ(World().Get<MoveStatusData>(chaser).status, MoveStatus::None);
    EXPECT_EQ(World().Get<LookStatusData>(chaser).status, LookStatus::None);
    EXPECT_THAT(PlaceOf(chaser), IsAt(2.5f, 0, 0));
}

TEST_F(MoveSystemTest, EachLookTurnsAtItsSpeedInRadians)
{
    const Entity model = Make({});
    World().Get<LocalTransform>(model).rotation = FromEuler({0, 90, 0});
    const Entity walker = Looker(LookStatus::ForWard, {.speed = quarterTurn});
    World().Set(walker, MoveData{.position = {99, 0, 0}, .speed = 1});
    World().Set(walker, MoveStatusData{MoveStatus::Position});
    const Entity spinner = Looker(LookStatus::Rotate, {.direction = {1, 0, 0}, .speed = quarterTurn});
    const Entity turners[] = {Looker(LookStatus::Position, {.position = {5, 0, 0}, .speed = quarterTurn}),
                              Looker(LookStatus::Angle, {.angle = 90, .speed = quarterTurn}),
                              Looker(LookStatus::Direction, {.direction = {2, 0, 0}, .speed = quarterTurn}),
                              Looker(LookStatus::Sync, {.target = model, .speed = quarterTurn}), walker};
    // None of these may turn: the first has no speed, the second no goal away from its own place,
    // the third does not walk and so has no heading, and the last is stopped.
    const Entity still[] = {
        Looker(LookStatus::Angle, {.angle = 90}), Looker(LookStatus::Position, {.speed = 1}),
        Looker(LookStatus::ForWard, {.speed = 1}), Looker(LookStatus::Stop, {.angle = 90, .speed = 1})};
    RunFrames(4);
    // Half a second at a quarter turn per second is 45 degrees, for each kind of look alike.
    for (const Entity entity : turners)
        EXPECT_THAT(FacingOf(entity), IsAt(0.7071f, 0, 0.7071f));
    RunFrames(12);
    for (const Entity entity : turners)
        EXPECT_THAT(FacingOf(entity), IsAt(1, 0, 0));
    for (const Entity entity : still)
        EXPECT_THAT(FacingOf(entity), IsAt(0, 0, 1));
    // The others stop at their goal after 1 s, while the spinner goes on and has made half a turn
    // after 2 s.
    EXPECT_THAT(FacingOf(spinner), IsAt(0, 0, -1));
}

TEST_F(MoveSystemTest, SpeedChangesAmendsAndVehiclesReachTheWalk)
{
    const Entity hastened = Mover(MoveStatus::Position, {.position = {99, 0, 0}, .speed = 1});
    World().Set(hastened, MoveSpeedControlData{.origin = 1, .target = 3});
    const Entity eased = Mover(MoveStatus::None, {});
    World().Set(eased, MoveSpeedControlData{.time = 2, .origin = 1, .target = 3});
    World().Set(eased, MoveAmendData{{0, 0, 1}, 0.3f, 0.3f});
    const Entity near = Mover(MoveStatus::None, {}), far = Make({0, 0, 9}, MoveData(), MoveStatusData());
    for (const Entity passenger : {near, far})
        World().Set(passenger, MoveVehicleData{hastened, 2});
    RunFrames(8);
    // A speed change without a time holds from the first frame on: 8 frames at 3 make exactly 3
    // units. It is then removed.
    EXPECT_THAT(PlaceOf(hastened), IsAt(3, 0, 0));
    EXPECT_FALSE(World().Has<MoveSpeedControlData>(hastened));
    // After 1 of its 2 seconds the speed is halfway from 1 to 3.
    EXPECT_FLOAT_EQ(World().Get<MoveData>(eased).speed, 2);
    // The amend shifts its entity by the whole vector even though the status is None.
    EXPECT_THAT(PlaceOf(eased), IsAt(0, 0, 1));
    // Both name the same vehicle, but the one that stands 9 away from it is not taken along.
    EXPECT_THAT(PlaceOf(near), IsAt(3, 0, 0));
    EXPECT_THAT(PlaceOf(far), IsAt(0, 0, 9));
}

TEST_F(MoveSystemTest, AFreezeEndsOnlyWithTheLateSystem)
{
    const Entity entity = Mover(MoveStatus::Position, {.position = {99, 0, 0}, .speed = 1});
    World().Set(entity, ActionFrozenData{0.5});
    World().Set(entity, ActionHoldData{true});
    // A full second, twice the freeze, and still no step without the late system.
    RunFrames(8);
    EXPECT_THAT(PlaceOf(entity), IsAt(0, 0, 0));
    EntitySystems::Add<MoveSystemLater>();
    // One frame goes by before the entity is free again; the other eight make 1 unit at speed 1.
    RunFrames(9);
    EXPECT_THAT(PlaceOf(entity), IsAt(1, 0, 0));
}

TEST_F(MoveSystemTest, AClosedBlockHoldsWhatWalksIntoItUntilItOpens)
{
    EntitySystems::Add<MoveSystemLater>();
    EntitySystems::Add<CastColliderSystem>();
    const Entity block = Make({4, 0, 0}, MoveHoldData{true, ColliderType::Sphere, 1});
    const Entity unit =
        Make({}, MoveStatusData{MoveStatus::Position}, MoveData{.position = {8, 0, 0}, .speed = 1},
             EntityData(), EntityCollider::Sphere({}, 0.5f));
    RunFrames(80);
    // The radii 1 and 0.5 touch when the unit is at 2.5. Ten seconds would have been enough for
    // the whole way of 8.
    EXPECT_THAT(PlaceOf(unit), IsWithin(0.25f, Vec3f{2.7f, 0, 0}));
    World().Get<MoveHoldData>(block).close = false;
    RunFrames(80);
    EXPECT_THAT(PlaceOf(unit), IsAt(8, 0, 0));
}

}
