/*
 * Checks the loop that asks a flow for tasks, adapts its delay to the load and can be stopped and
 * started again. The delay tests drive it by calling Step themselves, while the last two use
 * Dispatch, after which the loop runs beside the test. The counters are therefore atomic, and the
 * tests wait on conditions instead of fixed times.
 */
#include "game/mapdata/builders/TaskContainer.h"

#include <gmock/gmock.h>

#include <future>
#include <thread>

using namespace Qel::MapData;
using testing::ElementsAre;

namespace {

struct Flow : TaskFlow
{
    void Pre() override
    {
        ++requests;
        onPre();
    }
    // The default patience is the largest 32-bit integer, which no gap can exceed, so an
    // unanswered request is not repeated until a test lowers it.
    bool Gap(int32_t gapTime) override { return gapTime > patience; }
    void OnStop() override { ++stops; }

    std::atomic<int> requests = 0;
    std::atomic<int> stops = 0;
    int32_t patience = INT32_MAX;
    std::function<void()> onPre = [] {};
};

// Hands its `finish` to the test, which decides when the task is over.
struct OpenTask : TaskBlock
{
    // The promise can be set once, so an instance must be processed no more than once.
    void Process(std::function<void(bool)> finish) override { started.set_value(std::move(finish)); }
    std::promise<std::function<void(bool)>> started;
};

void WaitUntil(const std::function<bool()>& condition)
{
    // There is no time limit: a condition that stays false hangs the test.
    while (!condition())
        std::this_thread::yield();
}

class TaskContainerTest : public testing::Test
{
protected:
    // Steps the loop to its next request, and returns the delay it then has.
    int32_t NextRequest()
    {
        // This counts as the answer to the previous request; without it, the loop would keep
        // waiting and the counter would not move.
        container.OnDone();
        for (const int before = flow.requests; flow.requests == before;)
            container.Step(flow);
        return container.CurrentDelay();
    }
    std::function<void(bool)> Receive()
    {
        const auto task = std::make_shared<OpenTask>();
        auto finish = task->started.get_future();
        container.PreResult(task);
        // Blocks until the container has begun the task, so a caller that ignores the result
        // leaves a task that is running, not queued.
        return finish.get();
    }

    Flow flow;
    TaskContainer container;
};

}

TEST_F(TaskContainerTest, TheDelayFollowsTheLoad)
{
    std::vector<int32_t> delays;
    for (int i = 0; i < 7; ++i)
        delays.push_back(NextRequest());
    // Idle requests raise the delay by 100 up to 500, after which it swings between 400 and 500.
    EXPECT_THAT(std::exchange(delays, {}), ElementsAre(100, 200, 300, 400, 500, 400, 500)) << "no tasks";

    for (int i = 0; i < 5; ++i)
    {
        // Success and failure alternate, yet the delay falls by 100 each time down to 100: what
        // counts is that the task has ended.
        Receive()(i % 2 == 0);
        delays.push_back(NextRequest());
    }
    EXPECT_THAT(std::exchange(delays, {}), ElementsAre(400, 300, 200, 100, 100))
        << "tasks that finish in time";

    for (int i = 0; i < 10; ++i)
    {
        // The discarded callback leaves the task open, and the growing number of open tasks drives
        // the delay up to its limit of 1000.
        Receive();
        delays.push_back(NextRequest());
    }
    EXPECT_THAT(delays, ElementsAre(200, 300, 400, 500, 600, 700, 800, 900, 1000, 1000))
        << "tasks that run on";
}

TEST_F(TaskContainerTest, WithoutAnAnswerItAsksAgainOnlyWhenTheFlowAllowsIt)
{
    NextRequest();
    for (int i = 0; i < 50; ++i)
        container.Step(flow);
    EXPECT_EQ(flow.requests, 1);
    flow.patience = 5000;
    container.Step(flow);
    EXPECT_EQ(flow.requests, 2);
}

TEST_F(TaskContainerTest, StopWakesTheLoopAndDispatchWorksAgain)
{
    // With a gap this long, the test ends soon only if Stop wakes the waiting loop.
    container.Gap = 3'600'000;
    container.Stop();
    for (int run = 1; run <= 2; ++run)
    {
        container.Dispatch(flow);
        // A second Dispatch during a run must not start another loop, which the exact request
        // count below would reveal.
        container.Dispatch(flow);
        WaitUntil([&] { return flow.requests >= run; });
        container.Stop();
        EXPECT_FALSE(container.IsRun());
        EXPECT_EQ(flow.requests, run);
    }
}

TEST_F(TaskContainerTest, EveryEndOfTheLoopLeavesItReadyForAnother)
{
    container.Gap = 1;
    // These run inside Pre, so the loop is ended from within its own request: by an error, a stop,
    // the global flag and an abort. The global flag is shared by all containers, and the abort
    // after it still needs a working loop.
    const std::function<void()> ends[] = {[] { throw std::runtime_error("no line"); },
                                          [&] { container.Stop(); }, [] { TaskContainer::GlobalStop = true; },
                                          [&] { container.Abort(); }};
    int runs = 0;
    for (const auto& end : ends)
    {
        flow.onPre = [&, end] { end(); };
        container.Dispatch(flow);
        WaitUntil([&] { return !container.IsRun(); });
        EXPECT_EQ(flow.requests, ++runs);
        // After the error, Dispatch alone must do.
        if (runs > 1)
            container.Stop();
    }
    // Of the four endings, exactly one reports to OnStop.
    EXPECT_EQ(flow.stops, 1);
}
