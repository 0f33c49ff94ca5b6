/*
 * Checks which blocks the managers add and remove as a centre moves or the block size changes. The
 * listeners turn the five signals into a list of events, which the tests compare as text. The
 * synchronous manager finishes an update within the call, while the other one runs as a routine
 * that waits for its handlers, so its test has to drive frames. With a first size of 10, blocks
 * are 20 wide and grid positions count in tens, which puts neighbouring blocks 2 apart.
 */
#include "game/mapdata/blocks/BlockManager.h"

#include "engine/run/Routines.h"
#include "engine/tree/Frame.h"

#include <gmock/gmock.h>

#include <random>
#include <unordered_set>

using namespace Qel;
using testing::ElementsAre;

namespace {

// Calls note(name, block) for every event of the manager.
template <class Manager, class Note>
void Listen(Manager& manager, Note note)
{
    // The five signals must share one type to fit in this array. The handler returns whatever the
    // note returns, which is how a routine from the note reaches a manager that waits for it.
    const std::pair<std::string, decltype(&manager.OnKeepEvent)> signals[] = {
        {"keep", &manager.OnKeepEvent},
        {"before", &manager.OnUpdateBeforeEvent},
        {"add", &manager.OnAddBlockEvent},
        {"remove", &manager.OnRemoveBlockEvent},
        {"after", &manager.OnUpdateAfterEvent}};
    for (const auto& [name, signal] : signals)
        signal->Add([note, name](Block block) { return note(name, block); }).KeepForever();
}

class BlockSyncManagerTest : public testing::Test
{
protected:
    BlockSyncManagerTest()
    {
        manager.Init(10, 5);
        Listen(manager, [this](const std::string& name, Block block) {
            const RectI area = block.ToRectInt();
            // A zero GapWrap marks a strip left by a change of size. It has no useful grid
            // position, so it is written as its rectangle, such as "add -60..-30 -60..30".
            const bool isStrip = block.GapWrap == Vec2i();
            events.push_back(isStrip ? Format("{0} {1}..{2} {3}..{4}", name, area.MinX(), area.MaxX(),
                                              area.MinY(), area.MaxY())
                                     : Format("{0} {1}", name, block.Position));
        });
    }
    std::vector<std::string> Move(float x, float z = 0)
    {
        // Events from earlier direct calls are dropped here, so the result belongs to this move
        // alone.
        events.clear();
        manager.UpdateCenter({x, 0, z});
        return std::exchange(events, {});
    }

    BlockSyncManager manager;
    std::vector<std::string> events;
};

Routine OneFrame()
{
    co_yield Wait::Frame();
}

}

TEST_F(BlockSyncManagerTest, MovesItsCentreOnlyPastTheMargin)
{
    // The first update has nothing to keep: one "before", nine adds and one "after" make 11.
    EXPECT_EQ(Move(0).size(), 11u);
    EXPECT_THAT(Move(14), ElementsAre("keep (0, 0)"));
    EXPECT_THAT(Move(15), ElementsAre("before (2, 0)", "add (4, 0)", "add (4, 2)", "add (4, -2)",
                                      "remove (-2, 0)", "remove (-2, 2)", "remove (-2, -2)", "after (2, 0)"));
    // The range that keeps a centre includes its lower end but not its upper one. Block 0 reaches
    // 10 plus the margin of 5, so 15 leaves it, while 5 is exactly 15 below the new centre at 20
    // and stays.
    EXPECT_THAT(Move(5), ElementsAre("keep (2, 0)"));
    // Three blocks round x = 20 span -10 to 50, and round z = 0 they span -30 to 30. Again the
    // lower edge counts as inside and the upper one does not.
    EXPECT_TRUE(manager.Contains({49, 0, -30}, 3));
    EXPECT_FALSE(manager.Contains({50, 0, 0}, 3));
}

TEST_F(BlockSyncManagerTest, TheLiveBlocksAreAlwaysThoseRoundTheCentre)
{
    std::unordered_set<Vec2i> live;
    manager.OnAddBlockEvent.Add([&](Block block) { EXPECT_TRUE(live.insert(block.Position).second); })
        .KeepForever();
    manager.OnRemoveBlockEvent.Add([&](Block block) { EXPECT_EQ(live.erase(block.Position), 1u); })
        .KeepForever();
    std::mt19937 random(5);
    Vec3f at;
    for (int step = 0; step < 2000; ++step)
    {
        // Every fiftieth step may jump clear of the whole 3 by 3 window, so that all blocks can
        // change at once. The others are small and exercise the margin.
        const float reach = step % 50 == 0 ? 200 : 12;
        std::uniform_real_distribution<float> stride(-reach, reach);
        at += {stride(random), 0, stride(random)};
        Move(at.x, at.z);
        std::unordered_set<Vec2i> around;
        // Dividing i by 3 gives one axis and the remainder the other: i = 5 gives 1 * 2 - 2 = 0
        // and 2 * 2 - 2 = 2.
        for (int i = 0; i < 9; ++i)
            around.insert(manager.center.Position + Vec2i{i / 3 * 2 - 2, i % 3 * 2 - 2});
        ASSERT_EQ(live, around);
        ASSERT_TRUE(manager.Contains({static_cast<int32_t>(at.x), 0, static_cast<int32_t>(at.z)}, 3));
    }
}

TEST_F(BlockSyncManagerTest, AChangeOfSizeReportsStrips)
{
    Move(0);
    manager.Update(20, 10);
    // The area grows from -30..30 to -60..60. Four strips of 30 by 90 surround the old square
    // without overlapping: 4 * 2700 = 10800 = 120 * 120 - 60 * 60.
    EXPECT_THAT(std::exchange(events, {}),
                ElementsAre("before (0, 0)", "add -60..-30 -60..30", "add -60..30 30..60",
                            "add 30..60 -30..60", "add -30..60 -60..-30", "after (0, 0)", "keep (0, 0)"));
    // A size of zero takes the nine blocks away, and later moves then raise no events.
    manager.Update(0, 0);
    EXPECT_EQ(events.size(), 11u);
    EXPECT_EQ(events.at(2), "remove (0, 2)");
    EXPECT_THAT(Move(100), ElementsAre());
}

TEST_F(BlockSyncManagerTest, WhatAHandlerAsksForWaitsForTheEndOfTheUpdate)
{
    Connection once = manager.OnAddBlockEvent.Add([&](Block) {
        // Disconnecting first limits the requests to the first added block; otherwise the adds
        // that follow would ask again.
        once.Disconnect();
        manager.Update(20, 10);
        manager.UpdateCenter({100, 0, 0});
    });
    const std::vector<std::string> all = Move(0);
    EXPECT_EQ(all.at(10), "after (0, 0)");
    EXPECT_EQ(all.at(12), "add -60..-30 -60..30");
    // With size 20, x = 100 is the border between the blocks centred on 80 and 120. It goes to the
    // upper one, and 120 / 20 = 6.
    EXPECT_EQ(all.back(), "after (6, 0)");
}

TEST_F(BlockSyncManagerTest, TheSimpleStyleKeepsTheFourNearestBlocks)
{
    manager.UpdateSimple({4, 0, 4});
    // Crossing zero by 4 stays within the margin and keeps the four blocks, while crossing by 6
    // swaps the two on the right for two on the left.
    manager.UpdateSimple({-4, 0, 6});
    manager.UpdateSimple({-6, 0, 6});
    EXPECT_THAT(events, ElementsAre("before (0, 0)", "add (0, 0)", "add (2, 0)", "add (0, 2)", "add (2, 2)",
                                    "after (0, 0)", "keep (0, 0)", "before (0, 0)", "add (-2, 0)",
                                    "add (-2, 2)", "remove (2, 0)", "remove (2, 2)", "after (0, 0)"));
}

TEST_F(BlockSyncManagerTest, PointsHaveEvenCentresAndCellsOddOnes)
{
    EXPECT_EQ(manager.Center(Vec3f{5, 0, -12}).Position, (Vec2i{0, -2}));
    EXPECT_EQ(manager.Center(Vec3f{15, 0, 12}).Center, (Vec3i{20, 0, 20}));
    // Cells count from a block's corner: 5 lies in 0..20 with centre 10, and -25 in -40..-20 with
    // centre -30, hence 1 and -3.
    EXPECT_EQ(manager.Center(Vec2i{5, -25}).Position, (Vec2i{1, -3}));
    EXPECT_EQ(manager.Location(0, 1).Position, (Vec2i{1, 1}));
    // The results agree with floor((p - 1) / 2) modulo 3 on both axes, the second one times 3: 7
    // gives 0 and -3 gives 1, so the index is 3.
    EXPECT_EQ(BlockTools::PositionIndex({7, -3}), 3);
    EXPECT_EQ(BlockTools::PositionIndex({-1, 5}), 8);
    EXPECT_EQ(BlockTools::PositionIndex({2, 1}), 0);
    manager.Init(10, 0, 0);
    EXPECT_EQ(manager.Center(Vec3f{15, 0, 12}).Gap, Vec2i());
}

TEST(BlockManager, TakesAFrameForEachEventAndEnds)
{
    Frame::Start();
    BlockManager& manager = BlockTools::Manager();
    std::vector<std::string> events;
    Listen(manager, [&](const std::string& name, Block) {
        events.push_back(name);
        return OneFrame();
    });
    const auto play = [&](Routine routine) {
        events.clear();
        Routines::Start(std::move(routine));
        // Starting the routine runs it up to its first wait. Since a handler takes a frame, at
        // most one event can have been noted by then.
        EXPECT_LE(events.size(), 1u);
        for (int frame = 0; frame < 40; ++frame)
            Frame::Run();
    };

    manager.Init(10, 0);
    play(manager.UpdateCenter({6, 0, 0}));
    EXPECT_EQ(events.size(), 11u) << "the point lies outside its own centre block";
    play(manager.UpdateCenter({40, 0, 0}));
    EXPECT_THAT(events,
                ElementsAre("before", "add", "add", "add", "remove", "remove", "remove", "after", "keep"));
    Frame::Finish();
}
