/*
 * Checks coroutine tasks: when they run, how results and failures travel along a chain of awaits,
 * and what ends them early. A task runs at once up to its first unfinished await and goes on later
 * in the main thread's posted work. Tests move time themselves through Frame, with a clock that
 * steps a tenth of a second.
 */
#include "engine/run/MainThread.h"
#include "engine/run/Tasks.h"
#include "engine/run/Workers.h"

#include "engine/base/Clock.h"

#include <gmock/gmock.h>

#include <thread>

using testing::ElementsAre;

namespace {

class TaskTest : public testing::Test
{
protected:
    void SetUp() override { Clock::SetStep(0.1); }
    void TearDown() override
    {
        // Workers stop first, so that none hands over a result while the remaining tasks are being
        // ended.
        Workers::Stop();
        TaskState::EndAll();
        Clock::SetStep(0);
    }

    // The order matters: ended delays make coroutines ready, and the posted work right after
    // continues them in the same frame. Orphans come last, so whoever awaited one learns of it a
    // frame later.
    static void Frame()
    {
        Clock::BeginFrame();
        Tasks::EndDelays();
        MainThread::RunPosted();
        TaskState::EndOrphans();
    }

    std::vector<std::string> told;
};

Task<int> Plus(Task<int> task, int more)
{
    co_return co_await task + more;
}

struct Owner
{
    explicit Owner(std::vector<std::string>& told) : told(told) {}

    // Ends the coroutines started by this object's methods when the object goes.
    Lifetime life;
    std::vector<std::string>& told;

    Task<int> Wait(Task<int> task)
    {
        // Lives in the coroutine's frame, so its destructor tells when that frame is destroyed,
        // even if the code after the await never runs.
        struct Note
        {
            std::vector<std::string>& told;
            ~Note() { told.push_back("destroyed"); }
        } note{told};
        const int result = co_await task;
        told.push_back("went on");
        co_return result;
    }
};

}

TEST_F(TaskTest, RunsAtOnceUpToTheFirstUnfinishedAwait)
{
    // Nothing here is unfinished, so the sum 1 + 1 + 1 is there without a pass.
    EXPECT_EQ(Plus(Plus(Tasks::Done(1), 1), 1).Result(), 3);

    TaskSource<int> source;
    Task<int> sum = Plus(source.GetTask(), 1);
    source.Finish(4);
    EXPECT_FALSE(sum.IsDone()) << "it goes on in the pass of posted work only";
    MainThread::RunPosted();
    EXPECT_EQ(sum.Result(), 5);
}

TEST_F(TaskTest, AChainEndsInOnePass)
{
    TaskSource<int> source;
    Task<int> sum = source.GetTask();
    // Builds 1000 coroutines, each waiting for the one before. Finishing the source inside a pass
    // must carry the result through them all in that pass, not one link per pass.
    for (int i = 0; i < 1000; i++)
        sum = Plus(sum, 1);
    MainThread::Post([source] { source.Finish(0); });
    MainThread::RunPosted();
    EXPECT_EQ(sum.Result(), 1000);
}

TEST_F(TaskTest, AFailureReachesTheAwaiterOrTheLog)
{
    const auto fail = [](Task<> first) -> Task<int> {
        co_await first;
        throw std::runtime_error("no such map");
    };
    Log::Capture log;
    const Task<int> sum = Plus(fail(Tasks::NextFrame()), 1);
    Frame();
    EXPECT_THROW(sum.Result(), std::runtime_error);
    EXPECT_EQ(log.Count("no such map"), 0u) << "the awaiter was told";
    // The failure is held for whoever asks for the result. Detaching says nobody will, so it goes
    // to the log now.
    sum.Detach();
    EXPECT_EQ(log.Count("no such map"), 1u);
}

TEST_F(TaskTest, EndsWithItsOwner)
{
    TaskSource<int> source;
    auto owner = std::make_unique<Owner>(told);
    const Task<int> outer = Plus(owner->Wait(source.GetTask()), 1);
    // Destroys the waiting coroutine with its owner, so finishing the source afterwards continues
    // nobody.
    owner.reset();
    source.Finish(1);
    Frame();
    EXPECT_THAT(told, ElementsAre("destroyed"));
    // The outer coroutine has no such owner. It is told by an exception, which needs this second
    // frame.
    Frame();
    EXPECT_THROW(outer.Result(), OwnerGone);
}

TEST_F(TaskTest, ADelayTakesAtLeastOneFrame)
{
    Clock::BeginFrame();
    const Task<> next = Tasks::NextFrame();
    const Task<> later = Tasks::Delay(0.25);
    // Still the frame in which the delays began, so even the shortest must not end yet.
    Tasks::EndDelays();
    EXPECT_FALSE(next.IsDone());
    Frame();
    EXPECT_TRUE(next.IsDone());
    EXPECT_FALSE(later.IsDone());
    // The delay of 0.25 is longer than two steps of 0.1 and shorter than three, so it is over
    // after the third frame.
    Frame();
    Frame();
    EXPECT_TRUE(later.IsDone());
}

TEST_F(TaskTest, ALimitEndsTheWait)
{
    TaskSource<int> never;
    // A pointer that can only be moved shows that the limit passes results on without copying.
    TaskSource<std::unique_ptr<int>> answered;
    const Task<int> late = Tasks::WithLimit(never.GetTask(), 0.15);
    const auto inTime = Tasks::WithLimit(answered.GetTask(), 0.15);
    answered.Finish(std::make_unique<int>(7));
    // The limit of 0.15 is passed in the second frame. The third leaves room for the waiting task
    // to go on.
    for (int i = 0; i < 3; i++)
        Frame();
    EXPECT_THROW(late.Result(), TimedOut);
    EXPECT_EQ(*inTime.Result(), 7);
}

TEST_F(TaskTest, WhatNobodyCanAnswerAnyMoreFails)
{
    auto source = std::make_unique<TaskSource<int>>();
    const Task<int> task = source->GetTask();
    // No source is left to finish the task, so it fails instead of staying undone forever.
    source.reset();
    EXPECT_THROW(task.Result(), std::runtime_error);
}

TEST_F(TaskTest, WorkersHandTheirResultsToTheMainThread)
{
    std::vector<Task<int>> tasks;
    for (int i = 0; i < 100; i++)
        tasks.push_back(Workers::Run([i] { return i; }));
    const auto onMain = [](Task<std::vector<int>> all) -> Task<bool> {
        // The results stand in the order of the tasks, whichever worker was done first, so the
        // last one is 99.
        const std::vector<int> results = co_await all;
        co_return MainThread::IsMainThread() && results.size() == 100 && results[99] == 99;
    };
    const Task<bool> done = onMain(Tasks::All(std::move(tasks)));
    // Results arrive through frames of this thread, so it must keep running them while the workers
    // are busy.
    while (!done.IsDone())
    {
        Frame();
        std::this_thread::yield();
    }
    EXPECT_TRUE(done.Result());
}
