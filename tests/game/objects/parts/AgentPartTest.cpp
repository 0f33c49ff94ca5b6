/*
 * Checks how units walk on the walled ground: round obstacles, past each other, after targets and
 * on vehicles. A part takes the order and moves its unit as frames run, so a check comes after a
 * stretch of frames and not right after the order. Two tests use the underlying agent without a
 * unit. Hiding the terrain takes the mesh away, after which walkers go in a straight line.
 */
#include "game/objects/parts/AgentPart.h"

#include "engine/world/navigation/NavAgent.h"
#include "tests/game/objects/WalledGround.h"

namespace Qel { namespace {

using AgentPartTest = WalledGround;

TEST_F(AgentPartTest, WalksRoundAWallAndWithoutAMeshStraightThrough)
{
    // The pass with the mesh has to come first, because the terrain is hidden at the end of it.
    for (const bool hasMesh : {true, false})
    {
        TestControl& unit = TestControl::Make({-3, 0, 0});
        unit.detail.baseInfo.rotate = 360;
        AgentPart& part = AddPart<AgentPart>(unit);
        part.MovePosition({3, 0, 0});
        bool crossed = false;
        for (int i = 0; i < 400 && part.IsMoving(); i++)
        {
            Frame::Run();
            // Looked at in each frame, since the end position is the same whether the unit went
            // round or through.
            crossed |= IsInWall(unit.GetPosition());
        }
        EXPECT_NE(crossed, hasMesh);
        EXPECT_FALSE(part.IsMoving());
        EXPECT_THAT(unit.GetPosition(), IsWithin(0.11f, Vec3f{3, 0, 0}));
        EXPECT_GT(FacingOf(unit.GetEntity()).x, 0.2f);
        terrain.Hide();
    }
}

TEST_F(AgentPartTest, TwoThatMeetPassEachOther)
{
    TestControl& first = TestControl::Make({-5, 0, -4});
    TestControl& second = TestControl::Make({-5, 0, 4});
    AddPart<AgentPart>(first).MovePosition(second.GetPosition());
    // No frame has run since the first order, so `first` still stands at its start.
    AddPart<AgentPart>(second).MovePosition(first.GetPosition());
    for (int i = 0; i < 200; i++)
    {
        Frame::Run();
        // Both walk the same line towards each other, so one of them has to give way. The
        // assertion ends the test at the first frame in which they come too close.
        ASSERT_GT(Distance(first.GetPosition(), second.GetPosition()), 0.4f);
    }
    EXPECT_THAT(first.GetPosition(), IsWithin(0.11f, Vec3f{-5, 0, 4}));
    EXPECT_THAT(second.GetPosition(), IsWithin(0.11f, Vec3f{-5, 0, -4}));
}

TEST_F(AgentPartTest, ThoseWhoAreSentToOnePlaceComeToRestAroundIt)
{
    std::vector<NavAgent*> agents;
    for (int i = 0; i < 4; i++)
    {
        agents.push_back(SceneObject::New("Agent")->Add<NavAgent>());
        agents.back()->Warp({-8, 0, float(3 * i)});
        agents.back()->SetDestination({-4, 0, 0});
    }
    RunSeconds(20);
    for (const NavAgent* agent : agents)
    {
        // They cannot all stand on the goal itself; those kept off it must settle too instead of
        // pushing on.
        EXPECT_TRUE(agent->IsAtRest());
        EXPECT_THAT(agent->Object().Position(), IsWithin(1.5f, Vec3f{-4, 0, 0}));
    }
}

TEST_F(AgentPartTest, FollowsATargetADirectionAndAVehicle)
{
    TestControl& unit = TestControl::Make({-8, 0, 0});
    TestControl& other = TestControl::Make({-8, 0, 4});
    AgentPart& part = AddPart<AgentPart>(unit);
    part.MoveTarget(other);
    RunSeconds(1);
    other.SetPosition({-4, 0, 4});
    RunSeconds(5);
    // The follower takes up the target's new place and halts about half a unit short of it.
    EXPECT_NEAR(Distance(unit.GetPosition(), other.GetPosition()), 0.5f, 0.1f);

    part.MoveDirection({0, 0, -1});
    RunSeconds(2);
    EXPECT_LT(unit.GetPosition().z, 1);
    part.Stop();
    const Vec3f start = unit.GetPosition();
    // The vehicle starts exactly where the unit stands, so the two places can be compared directly
    // at the end.
    other.SetPosition(start);
    part.SetVehicle(&other);
    for (int i = 1; i <= 10; i++)
    {
        other.SetPosition(start - Vec3f{0.1f * i, 0, 0});
        Frame::Run();
    }
    part.SetVehicle(nullptr);
    // After getting off, the unit must stay there and not return to an earlier goal.
    RunSeconds(1);
    EXPECT_THAT(unit.GetPosition(), IsWithin(0.02f, other.GetPosition()));
}

TEST_F(AgentPartTest, GoesOnAfterEveryKindOfStop)
{
    TestControl& unit = TestControl::Make({-8, 0, -8});
    AgentPart& part = AddPart<AgentPart>(unit);
    // Asking takes half a second of walking, so each call also moves the scene on.
    const auto walks = [&] {
        const Vec3f start = unit.GetPosition();
        RunSeconds(0.5f);
        return Distance(start, unit.GetPosition()) > 0.1f;
    };
    part.MovePosition({-8, 0, 8});
    EXPECT_TRUE(walks());
    part.Stop();
    EXPECT_FALSE(walks());
    // Takes up the interrupted order without being told the goal again.
    part.Resume();
    EXPECT_TRUE(walks());
    part.UpdatePosition({-4, 0, -8});
    EXPECT_TRUE(walks());
    EXPECT_GT(unit.GetPosition().x, -5);
    part.Cancel();
    EXPECT_FALSE(walks());
    part.MovePosition({-8, 0, 8});
    EXPECT_TRUE(walks());
    part.Stop();
    // A new order needs no Resume after a Stop.
    part.MoveDirection({0, 0, 1});
    EXPECT_TRUE(walks());
    part.Clear();
    EXPECT_FALSE(walks());
}

TEST_F(AgentPartTest, AnAgentIsNotCarriedByItsParent)
{
    terrain.Hide();
    SceneObject* squad = SceneObject::New("Squad");
    NavAgent& agent = *SceneObject::New("Member", squad)->Add<NavAgent>();
    agent.Warp({1, 0, 0});
    squad->SetPosition({0, 0, 5});
    Frame::Run();
    // The parent moved by 5 along z, but the agent keeps its place in the world.
    EXPECT_THAT(agent.Object().Position(), IsAt(1, 0, 0));
    agent.SetDestination({-1, 0, 0});
    // The agent counts as under way at once, before a frame has run.
    EXPECT_FALSE(agent.IsAtRest());
    RunSeconds(2);
    EXPECT_TRUE(agent.IsAtRest());
    EXPECT_THAT(agent.Object().Position(), IsAt(-1, 0, 0));
}

}}
