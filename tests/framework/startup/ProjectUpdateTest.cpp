/*
 * Queues work, messages and timers in a ProjectUpdate from several threads and checks in which
 * frame they take effect. Everything queued runs on the thread that calls Frame::Run, so the
 * results need no lock. A piece that waits for later frames doesn't hold up those behind it, but
 * one that throws leaves the rest of the queue to the next frame.
 */
#include "framework/startup/ProjectUpdate.h"

#include "engine/run/Tasks.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/LoopTimer.h"
#include "framework/ui/BasePage.h"
#include "tests/framework/shell/ShellTest.h"

#include <array>
#include <numeric>

using namespace Qel;
using testing::ElementsAre;

namespace {

class ProjectUpdateTest : public ShellTest
{
protected:
    ProjectUpdateTest() { game().RegisterManager(queue); }
    // The root object tells its managers when it goes.
    ~ProjectUpdateTest() override { Frame::Finish(); }

    ProjectUpdate queue;
};

}

TEST_F(ProjectUpdateTest, WorkOfManyThreadsComesInTheOrderOfEachWhileOnePieceWaits)
{
    constexpr int threadCount = 4;
    constexpr int pieces = 2500;
    std::array<std::vector<int>, threadCount> done;
    int waits = 0;
    // Sets 1 in the first frame and 2 only after two more. The frames in between show that the
    // other pieces are not kept waiting.
    queue.Enqueue([&]() -> Task<> {
        waits = 1;
        co_await Tasks::NextFrame();
        co_await Tasks::NextFrame();
        waits = 2;
    });
    std::vector<std::thread> threads;
    for (int t = 0; t < threadCount; t++)
        threads.emplace_back([&, t] {
            // Each thread fills a vector of its own, so the comparison asks only for the order
            // within a thread; how the threads mix is left open. `t` and `i` are copied because
            // the piece runs after the loop has moved on.
            for (int i = 0; i < pieces; i++)
                queue.Call([&done, t, i] { done[size_t(t)].push_back(i); });
        });
    // This frame runs while the threads may still be adding work. The one after the joins takes
    // what is left, so nothing may get lost or change places between the two.
    Frame::Run();
    for (std::thread& thread : threads)
        thread.join();
    Frame::Run();
    EXPECT_EQ(waits, 1);
    std::vector<int> inOrder(pieces);
    std::iota(inOrder.begin(), inOrder.end(), 0);
    for (const std::vector<int>& one : done)
        EXPECT_EQ(one, inOrder);
    RunFrames(3);
    EXPECT_EQ(waits, 2);
}

TEST_F(ProjectUpdateTest, AFailingPieceEndsTheDrainOfItsFrame)
{
    BasePage page;
    std::vector<std::string> told;
    page.Receive(SystemMessage::Ids().InitAppKey, [&](std::string text) {
        told.push_back(text);
        if (text == "broken")
            throw std::runtime_error("broken page");
    });
    // There is no current page yet, so the message is dropped; it doesn't turn up in `told` once a
    // page is set.
    queue.Send(SystemMessage::Ids().InitAppKey, "nobody is there");
    Frame::Run();
    game().SetCurrentPage(&page);
    // Runs first but queues its message behind the four sent below. "first" arrives, 7 is passed
    // over because the receiver takes text, and "broken" throws. The next frame brings "after" and
    // then "queued meanwhile".
    queue.Call([&] { queue.Send(SystemMessage::Ids().InitAppKey, "queued meanwhile"); });
    queue.Send(SystemMessage::Ids().InitAppKey, "first");
    queue.Send(SystemMessage::Ids().InitAppKey, 7);
    queue.Send(SystemMessage::Ids().InitAppKey, "broken");
    queue.Send(SystemMessage::Ids().InitAppKey, "after");
    Frame::Run();
    EXPECT_THAT(told, ElementsAre("first", "broken"));
    Frame::Run();
    EXPECT_THAT(told, ElementsAre("first", "broken", "after", "queued meanwhile"));
}

TEST_F(ProjectUpdateTest, ALoopOfAnotherThreadStartsWithTheNextDrain)
{
    int ticks = 0;
    std::shared_ptr<LoopTimer> timer;
    // The thread is joined at once, so `timer` is set before this thread reads it. The loop's
    // ticks still come in the frames run here.
    std::thread([&] { timer = queue.GlobalLoop(0.15f, [&] { ticks++; }); }).join();
    RunFrames(5);
    EXPECT_EQ(ticks, 2);
    timer->Stop();
    RunFrames(5);
    EXPECT_EQ(ticks, 2);
}
