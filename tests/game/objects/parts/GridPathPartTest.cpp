/*
 * Drives a unit along paths of hex cells that arrive as messages, and compares the notices it
 * sends with an expected text. A path is one plan out of several: the unit waits at the end of a
 * plan that has a successor and arrives at the end of the last one. Tests send a path, step the
 * part together with the frame, then take the collected text, which also empties it for the next
 * check. The final test replaces fixed cases with random paths and random pauses between messages.
 */
#include "game/objects/parts/GridPathPart.h"

#include "framework/core/hex/HexCube.h"
#include "tests/game/objects/ObjectScene.h"

#include <random>

namespace Qel { namespace {

using Cells = std::vector<Vec2i>;
using PathStatus = GridPathPart::PathStatus;

// Writes both kinds of notice into one string, so that a single comparison covers their order as
// well as their number. A new path is noted with its index, a refreshed one with the length of the
// joined path.
struct WalkNotes : Referable, GridPathPart::Notice, GridPathPart::PathNotice
{
    using Span = GridPathPart::Cells;

    void OnReach(Vec2i cell) override
    {
        text += Format("reach{0},{1} ", cell.x, cell.y);
        if (onReach)
            std::exchange(onReach, nullptr)();
    }
    void OnDestination(Vec3f) override {}
    void OnThrough(Vec2i cell) override { text += Format("through{0},{1} ", cell.x, cell.y); }
    void OnStartUp() override { text += "up "; }
    void StartPath(Span, int32_t index, Span, int32_t) override { text += Format("start{0} ", index); }
    void UpdatePath(Span, int32_t index, Span, int32_t) override { text += Format("update{0} ", index); }
    void RefreshPath(Span path, int32_t, Span, int32_t) override
    {
        text += Format("refresh{0} ", path.size());
    }
    void Change(int32_t, int32_t) override {}
    void Arrive() override { text += "arrive "; }
    void Stop(Vec2i) override { text += "stop "; }

    std::string text;
    std::function<void()> onReach;
};

Vec3f CentreOf(Vec2i cell)
{
    return HexCube::FromOffset(cell).ToPosition();
}

// Up one column.
Cells Column(int from, int to)
{
    Cells cells;
    for (int y = from; y <= to; y++)
        cells.push_back({0, y});
    return cells;
}

class GridPathPartTest : public ObjectScene
{
protected:
    GridPathPartTest()
    {
        part.SetNotice(&notes);
        part.SetPathNotice(&notes);
    }
    void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            part.Step();
            Frame::Run();
            // A failed assertion leaves this function but not the test that called it. The speed
            // has to stay above zero even while the part is stopped, since that test steps through
            // here too.
            ASSERT_GT(part.GetSpeed(), 0);
        }
    }
    // Returns the frames that it took.
    int WalkToTheEnd()
    {
        int frames = 0;
        // The limit of 2000 frames ends the loop for a unit that never leaves Move; the checks
        // after it then fail instead of hanging.
        for (; part.Status() == PathStatus::Move && frames < 2000; frames++)
            Step();
        return frames;
    }
    // The plans are given as blank cells, because just their number matters here. By default the
    // path is plan 1 of 0 and 1, the last, so the unit arrives; plan 1 of 4 leaves it waiting.
    void Send(const Cells& path, int32_t at = 0, int32_t plan = 1, size_t plans = 2)
    {
        part.MoveHexPosition(path, at, Cells(plans), plan);
    }
    std::string Take() { return std::exchange(notes.text, ""); }

    WalkNotes notes;
    TestControl& unit = TestControl::Make();
    GridPathPart& part = AddPart<GridPathPart>(unit);
};

TEST_F(GridPathPartTest, ReportsCellsAndCurves)
{
    Send({{0, 0}, {0, 1}, {0, 2}, {1, 3}, {2, 3}});
    bool stopped = false;
    Step();
    part.WaitStopDoing([&] { stopped = true; });
    EXPECT_TRUE(unit.isWalking);
    WalkToTheEnd();
    EXPECT_EQ(Take(), "start0 up reach0,1 reach0,2 through1,3 reach1,3 reach2,3 arrive ");
    EXPECT_TRUE(stopped);
    EXPECT_FALSE(unit.isWalking);

    part.StopHexPosition({2, 3});
    // Index 2 is past the end of a path of two cells and -1 is before its start; both messages are
    // dropped without a notice.
    Send(Column(0, 1), 2);
    Send(Column(0, 1), -1);
    EXPECT_EQ(Take(), "");
    part.StopHexPosition({2, 2});
    WalkToTheEnd();
    // Starting at the last index still walks the unit to that cell, but the log has no reach for
    // it.
    Send({{2, 2}, {2, 1}}, 1);
    WalkToTheEnd();
    EXPECT_EQ(Take(), "reach2,2 stop arrive start1 up arrive ");
    EXPECT_THAT(unit.GetPosition(), IsWithin(1e-4f, CentreOf({2, 1})));
}

TEST_F(GridPathPartTest, WaitsSplicesAndChanges)
{
    Send(Column(0, 1), 0, 1, 4);
    WalkToTheEnd();
    Send(Column(0, 1), 1, 1, 4);
    EXPECT_EQ(part.Status(), PathStatus::Wait);
    EXPECT_EQ(Take(), "start0 up reach0,1 ");
    Send(Column(1, 4), 0, 2, 4);
    Step(2);
    // This plan overlaps the one being walked: cells 1 to 4 and 3 to 6 join into 1 to 6, hence
    // refresh6. The older plan sent after it changes nothing.
    Send(Column(3, 6), 0, 3, 4);
    Send(Column(1, 4), 0, 2, 4);
    EXPECT_EQ(Take(), "update0 refresh6 ");
    Send({{0, 1}, {1, 1}});
    WalkToTheEnd();
    EXPECT_EQ(Take(), "start0 reach1,1 arrive ");
}

TEST_F(GridPathPartTest, ANoticeMayReplaceOrClearThePath)
{
    Send(Column(0, 4));
    // The path is replaced from inside a notice about that same path, so the part must not go on
    // with the old cells once the call returns.
    notes.onReach = [this] { Send({{0, 1}, {1, 1}}); };
    WalkToTheEnd();
    EXPECT_THAT(unit.GetPosition(), IsWithin(1e-4f, CentreOf({1, 1})));
    Take();
    Send({{1, 1}, {1, 2}, {1, 3}});
    notes.onReach = [this] { part.Clear(); };
    Step(40);
    EXPECT_EQ(Take(), "start0 up reach1,2 ");
    EXPECT_FALSE(part.IsMoving());
}

TEST_F(GridPathPartTest, StandsAndTurnsWhileItIsStopped)
{
    const TestControl& other = TestControl::Make({-5, 0, 0});
    Send(Column(0, 4));
    Step(10);
    part.Stop();
    const Vec3f stopped = unit.GetPosition();
    part.LookTarget(&other);
    Step(16);
    EXPECT_THAT(unit.GetPosition(), IsWithin(0, stopped));
    EXPECT_THAT(FacingOf(unit.GetEntity()), IsWithin(0.01f, Normalised(other.GetPosition() - stopped)));
    part.Resume();
    WalkToTheEnd();
    EXPECT_THAT(unit.GetPosition(), IsWithin(1e-4f, CentreOf({0, 4})));
}

TEST_F(GridPathPartTest, ArrivesSoonerWhenItsSpeedDoubles)
{
    const auto walk = [this](float laterSpeed) {
        unit.SetPosition({});
        Send(Column(0, 20));
        Step(20);
        unit.detail.baseInfo.speed = laterSpeed;
        return WalkToTheEnd();
    };
    const int plain = walk(2);
    // Frames are counted from the change of speed, after 20 steps. The second walk makes those
    // steps at the 2 left by the first, so its remainder takes about half as long, and 0.7 leaves
    // room for rounding.
    EXPECT_LT(walk(4), plain * 0.7);
}

TEST_F(GridPathPartTest, EndsOnTheLastCellWhateverTheTimingOfTheMessages)
{
    // A fixed seed keeps a failing round repeatable.
    std::mt19937 random(3);
    Vec2i cell;
    for (int round = 0; round < 100; round++)
    {
        SCOPED_TRACE(round);
        const int32_t plans = 1 + random() % 3;
        for (int32_t plan = 1; plan <= plans; plan++)
        {
            Cells path = {cell};
            // The cell outlives the loop, so a path begins where the one before ended, across
            // plans and rounds alike.
            for (auto length = 1 + random() % 6; length > 0; length--)
                path.push_back(cell = HexCube::BaseRange(cell)[random() % 3]);
            // The server's pace: from much faster than the unit to much slower.
            const int pace = random() % 14;
            for (size_t at = 0; at + 1 < path.size(); at++)
            {
                Send(path, int32_t(at), plan, plans + 1);
                // A pace of 0 sends the next message before the unit has moved at all.
                Step(pace);
            }
        }
        WalkToTheEnd();
        ASSERT_EQ(part.Status(), PathStatus::Stay);
        ASSERT_THAT(unit.GetPosition(), IsWithin(1e-4f, CentreOf(cell)));
    }
}

}}
