/*
 * Walks a unit over ground with walls and checks the way it takes, where it ends and which notice
 * it gives. Moves to a position or after a target are stepped by hand through Walk, while glides,
 * vehicles, amendments and turning run with the frames or with systems that a test adds first. The
 * length of a walk is compared with that of an independent grid search, so no expected route has
 * to be written down. Positions are checked with a tolerance that fits the kind of move.
 */
#include "game/objects/parts/MovePart.h"

#include "framework/ui/motion/AnimationSystem.h"
#include "game/objects/entities/CastColliderSystem.h"
#include "tests/game/objects/WalledGround.h"

#include <queue>

namespace Qel { namespace {

struct MoveNotes : Referable, MovePart::Notice
{
    void StopWithError() override { text += "error "; }
    void StopWithSuccess() override { text += "success "; }
    std::string text;
};

class MovePartTest : public WalledGround
{
protected:
    MovePartTest() { part.Set(&notes); }

    // Returns the length of the way.
    float Walk(int frames = 1000)
    {
        float length = 0;
        for (int i = 0; i < frames && part.moving; i++)
        {
            const Vec3f before = unit.GetPosition();
            part.Step();
            Frame::Run();
            length += Distance(before, unit.GetPosition());
            EXPECT_FALSE(IsInWall(unit.GetPosition(), unit.GetRadius()));
        }
        return length;
    }
    // The shortest way on a grid of quarter units, in sixteen directions.
    static float GridSearch(Vec2i from, Vec2i to)
    {
        std::unordered_map<Vec2i, float> done;
        std::multimap<float, Vec2i> open = {{0, {from.x * 4, from.y * 4}}};
        while (!open.empty())
        {
            // This has to be a copy, because the entry is erased on the next line.
            const auto [length, at] = *open.begin();
            open.erase(open.begin());
            const Vec3f point = Vec3f{float(at.x), 0, float(at.y)} / 4;
            // The limit of 38 quarters, 9.5 units, also keeps the search finite. Points already
            // done are dropped here, which covers the step of {0, 0} below.
            if (IsInWall(point, 0.5f) || std::max(std::abs(at.x), std::abs(at.y)) > 38 ||
                !done.emplace(at, length).second)
                continue;
            for (int x = -2; x <= 2; x++)
                for (int y = -2; y <= 2; y++)
                    open.emplace(length + std::hypot(float(x), float(y)) / 4, at + Vec2i{x, y});
        }
        return done.at({to.x * 4, to.y * 4});
    }

    MoveNotes notes;
    TestControl& unit = TestControl::Make({-5, 0, -5});
    MovePart& part = AddPart<MovePart>(unit);
};

TEST_F(MovePartTest, WalksRoundAWallAboutAsShortAsAGridSearch)
{
    Vec2i from = {-5, -5};
    // The last goal is repeated to check a walk of no length: the best is 0, just the 0.2 of
    // tolerance remains, and success is still reported.
    for (const Vec2i to : {Vec2i{5, -5}, {-2, 3}, {8, 8}, {8, 8}})
    {
        const Vec3f goal = {float(to.x), 0, float(to.y)};
        part.MovePosition(goal);
        const float best = GridSearch(std::exchange(from, to), to);
        EXPECT_NEAR(Walk(), best, best * 0.06f + 0.2f);
        EXPECT_THAT(unit.GetPosition(), IsWithin(0.11f, goal));
        EXPECT_EQ(std::exchange(notes.text, ""), "success ");
    }
    EXPECT_GT(FacingOf(unit.GetEntity()).x, 0.5f) << "it has turned to where it went";
}

TEST_F(MovePartTest, AGoalOffTheMeshReportsOneError)
{
    part.MovePosition({15, 0, 0});
    Walk();
    EXPECT_EQ(notes.text, "error ");
    EXPECT_EQ(log.Count("move position error"), 1u);
    EXPECT_FALSE(unit.isWalking);

    part.MovePosition({-10.3f, 0, 0});
    Walk();
    // The text was not cleared, so it also proves that the first move gave its error once.
    EXPECT_EQ(notes.text, "error success ") << "within 1 of the mesh is near enough";
}

TEST_F(MovePartTest, ChasesATargetUntilItIsReachedOrGone)
{
    TestControl& target = TestControl::Make({-5, 0, 5});
    part.MoveTarget(&target);
    Walk(10);
    // The target moves while it is being chased, so a way planned once to its old place would end
    // wrong.
    target.SetPosition({5, 0, 0});
    Walk();
    EXPECT_THAT(unit.GetPosition(), IsWithin(0.5f, target.GetPosition()));
    EXPECT_EQ(std::exchange(notes.text, ""), "success ");

    target.SetPosition({5, 0, -8});
    part.MoveTarget(&target);
    Walk(5);
    target.Recovery();
    Walk();
    EXPECT_EQ(notes.text, "error ");
}

TEST_F(MovePartTest, RidesAVehicleAndIsAmended)
{
    TestControl& vehicle = TestControl::Make(unit.GetPosition());
    part.SetVehicle(&vehicle);
    Frame::Run();
    vehicle.SetPosition({-4.875, 0, -5});
    Frame::Run();
    EXPECT_THAT(unit.GetPosition(), IsAt(-4.875, 0, -5));
    part.SetVehicle(nullptr);

    part.Amend({}, {});
    Frame::Run();
    // The unit is shifted by 2 along z, from -5 to -3, while the empty amendment before it moves
    // nothing.
    part.Amend({}, {0, 0, 2});
    RunSeconds(2);
    EXPECT_THAT(unit.GetPosition(), IsWithin(0.1f, Vec3f{-4.875, 0, -3}));
}

TEST_F(MovePartTest, StopsUntilItIsToldToGoOn)
{
    part.MovePosition({-5, 0, 5});
    Walk(5);
    part.Stop();
    const Vec3f stopped = unit.GetPosition();
    Walk(5);
    EXPECT_THAT(unit.GetPosition(), IsWithin(0, stopped));
    part.Resume();
    unit.detail.baseInfo.speed = 4;
    part.ChangeSpeed();
    Walk(16);
    // Sixteen frames at speed 4 cover 4 units, so a frame counts as a sixteenth of a second.
    EXPECT_THAT(unit.GetPosition(), IsWithin(0.01f, stopped + Vec3f{0, 0, 4}));
    part.Cancel();
    EXPECT_FALSE(part.IsMoving() || unit.isWalking);
    part.MovePosition(stopped);
    Walk();
    // The cancelled move has left no notice; this success belongs to the move after it.
    EXPECT_EQ(notes.text, "success ");
}

TEST_F(MovePartTest, GlidesAndThenWalksAgain)
{
    EntitySystems::Add<AnimationSystem>();
    EntitySystems::Add<MoveSystemLater>();
    part.MoveTo({-5, 0, 5}, EaseType::linear, 2);
    RunSeconds(1);
    EXPECT_TRUE(part.IsMoving());
    // Half of the 2 seconds covers half of the 10 units, from z -5 to 0. The glide makes about
    // 0.31 a frame, so 0.7 allows for two frames.
    EXPECT_THAT(unit.GetPosition(), IsWithin(0.7f, Vec3f{-5, 0, 0}));
    RunSeconds(2);
    EXPECT_FALSE(part.IsMoving());
    part.MovePosition({-5, 0, 0});
    EXPECT_TRUE(part.IsMoving());
    Walk();
    EXPECT_THAT(unit.GetPosition(), IsWithin(0.11f, Vec3f{-5, 0, 0}));
}

TEST_F(MovePartTest, GoesStraightToATargetUnlessABlockHoldsIt)
{
    EntitySystems::Add<MoveSystemLater>();
    EntitySystems::Add<CastColliderSystem>();
    TestControl& target = TestControl::Make({-5, 0, 5});
    part.AddStaticBlocks({-5, 0, 0}, ColliderType::Sphere, 1, true);
    part.SetTarget(&target);
    // The order of the arguments matters: z 0 is nearer to the unit at -5 than z 1 is.
    EXPECT_TRUE(part.IsNear({-5, 0, 0}, {-5, 0, 1}));
    EXPECT_FALSE(part.IsNear({-5, 0, 1}, {-5, 0, 0}));
    RunSeconds(6);
    EXPECT_THAT(unit.GetPosition(), IsWithin(0.5f, Vec3f{-5, 0, -1}));
    // The same centre with false as the last argument lets the unit pass, despite the larger
    // radius. It halts 0.5 short of the target at z 5.
    part.AddStaticBlocks({-5, 0, 0}, ColliderType::Sphere, 2, false);
    RunSeconds(6);
    EXPECT_THAT(unit.GetPosition(), IsAt(-5, 0, 4.5f));
}

TEST_F(MovePartTest, LooksWhereItIsToldUnlessItWatchesAPoint)
{
    // The comma runs a second of game time before the facing is read, which gives the turn time to
    // finish.
    const auto facing = [&] { return RunSeconds(1), FacingOf(unit.GetEntity()); };
    part.LookDirection({1, 0, 0});
    EXPECT_THAT(facing(), IsAt(1, 0, 0));
    part.LookAngle(180);
    EXPECT_THAT(facing(), IsAt(0, 0, -1));
    part.LookPosition(unit.GetPosition() + Vec3f{-1, 0, 0});
    part.LookLock();
    part.CancelLook();
    // While the look is locked, neither the cancel nor this direction takes effect, and the unit
    // keeps facing the point.
    part.LookDirection({1, 0, 0});
    EXPECT_THAT(facing(), IsAt(-1, 0, 0));
    part.LookUnLock();
    // The angle is in radians: a quarter turn takes the facing from +x to +z.
    part.Rotate({1, 0, 0}, std::numbers::pi_v<float> / 2);
    EXPECT_THAT(facing(), IsAt(0, 0, 1));
}

}}
