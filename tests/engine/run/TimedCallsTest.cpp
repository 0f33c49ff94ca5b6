/*
 * Checks calls set for a later time and routines that pause between steps, both bound to an owner.
 * The tests move a clock in steps of an eighth of a second, and each frame runs the due calls
 * first, then one step of the routines, then clears routines whose owner has gone. Times add up
 * exactly, as 0.125 and its multiples have no rounding error in binary.
 */
#include "engine/run/TimedCalls.h"
#include "engine/run/Routines.h"
#include "engine/run/Tasks.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class TimedTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Clock::SetStep(0.125);
        // Begins a frame, so that the first calls are timed from a clock that already runs.
        Frames(1);
    }
    void TearDown() override
    {
        TimedCalls::EndAll();
        Routines::EndAll();
        Clock::SetStep(0);
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Clock::BeginFrame();
            TimedCalls::Run();
            Routines::StepAll();
            Routines::EndOrphans();
        }
    }

    Lifetime owner;
    std::vector<std::string> told;
};

}

TEST_F(TimedTest, CallsOfAName)
{
    int beats = 0;
    // First after 0.25 and then every 0.25. Eight frames make one second, so it beats at 0.25,
    // 0.5, 0.75 and 1.
    TimedCalls::Repeat(owner, "beat", 0.25, 0.25, [&] { beats++; });
    Frames(8);
    EXPECT_EQ(beats, 4);
    // One frame now lasts 8 * 0.125 = 1 second. Four beats fall due in it, but just one call is
    // made, and the next comes at 2.25, two normal frames later.
    Clock::SetTimeScale(8);
    Frames(1);
    Clock::SetTimeScale(1);
    EXPECT_EQ(beats, 5) << "the beats lost in a long frame are dropped";
    Frames(2);
    EXPECT_EQ(beats, 6) << "and the next one keeps its time";

    TimedCalls::Once(owner, "beat", 0.25, [&] { told.push_back("once"); });
    TimedCalls::Once(owner, "other", 0.25, [&] { told.push_back("other"); });
    EXPECT_TRUE(TimedCalls::IsPending(owner, "beat"));
    // The name stands for both the repeated call and the single one added above, so this cancels
    // the two together. The call named "other" stays.
    TimedCalls::Cancel(owner, "beat");
    EXPECT_FALSE(TimedCalls::IsPending(owner, "beat"));
    Frames(4);
    EXPECT_EQ(beats, 6);
    EXPECT_THAT(told, ElementsAre("other"));
}

TEST_F(TimedTest, ADelayOfNothingWaitsForTheNextPass)
{
    TimedCalls::Once(owner, "a", 0, [&] {
        // Added while the pass runs, so it waits for the next one even without a delay. Otherwise
        // calls that add calls could keep a pass going forever.
        TimedCalls::Once(owner, "b", 0, [&] { told.push_back("b"); });
        told.push_back("a");
    });
    EXPECT_TRUE(told.empty());
    Frames(1);
    EXPECT_THAT(told, ElementsAre("a"));
    Frames(1);
    EXPECT_THAT(told, ElementsAre("a", "b"));
}

TEST_F(TimedTest, ACallMayCancelItselfAndOthersOfThePass)
{
    TimedCalls::Repeat(owner, "self", 0, 0, [&] {
        told.push_back("self");
        // Cancels the very call that is running and the one named "other", due later in this pass.
        // The call made with After has no owner, so it still comes, and the exception below does
        // not stop it either.
        TimedCalls::CancelAll(owner);
        throw std::runtime_error("failed");
    });
    TimedCalls::Once(owner, "other", 0, [&] { told.push_back("other"); });
    TimedCalls::After(0, [&] { told.push_back("nobody's"); });
    Frames(3);
    EXPECT_THAT(told, ElementsAre("self", "nobody's"));
}

TEST_F(TimedTest, CallsAndRoutinesEndWithTheirOwner)
{
    TimedCalls::Once(owner, "late", 0, [&] { told.push_back("late"); });
    // The list is handed over as a parameter, which the coroutine keeps in its frame. A capture
    // would live in the lambda, which is gone by the end of the statement while the routine still
    // waits.
    const auto run = Routines::Start(owner, [](std::vector<std::string>& told) -> Routine {
        co_yield Wait::Frame();
        told.push_back("late");
    }(told));
    owner.End();
    Frames(2);
    EXPECT_TRUE(told.empty());
    // The handle outlives the owner and reports the ended routine as done.
    EXPECT_TRUE(run->IsDone());
}

namespace {

Routine Inner(std::vector<std::string>& told)
{
    told.push_back("inner 1");
    co_yield Wait::Frame();
    told.push_back("inner 2");
}

Routine Outer(std::vector<std::string>& told, Task<> task, bool& open)
{
    told.push_back("outer 1");
    // A routine given to co_yield runs to its end before this one goes on.
    co_yield Inner(told);
    told.push_back("outer 2");
    co_yield Wait::Seconds(0.25);
    told.push_back("outer 3");
    co_yield task;
    told.push_back("outer 4");
    co_yield Wait::Until([&] { return open; });
    // Ends the routine like a normal return, except that the failure is logged.
    throw std::runtime_error("the end");
}

// Gives out the numbers from 0 up to but not including the bound, one for each step.
Routine Count(int to)
{
    for (int32_t i = 0; i < to; i++)
        co_yield Payload(i);
}

}

TEST_F(TimedTest, ARoutineWaitsForEachKindOfThing)
{
    TaskSource<> source;
    bool open = false;
    Log::Capture log;
    const auto run = Routines::Start(owner, Outer(told, source.GetTask(), open));
    EXPECT_THAT(told, ElementsAre("outer 1", "inner 1")) << "the first step runs inside the call";
    // No new frame has begun since the first step, so this call changes nothing.
    Routines::StepAll();
    EXPECT_EQ(told.size(), 2u) << "one step a frame";
    // The inner routine ends here, and the outer one goes on at once and begins its wait of 0.25.
    Frames(1);
    EXPECT_EQ(told.back(), "outer 2") << "its end continues the parent in the same step";
    // Only 0.125 of the wait has passed. The three frames after it are more than the rest needs.
    Frames(1);
    EXPECT_EQ(told.back(), "outer 2");
    Frames(3);
    EXPECT_EQ(told.back(), "outer 3");
    source.Finish();
    Frames(3);
    EXPECT_EQ(told.back(), "outer 4");
    EXPECT_FALSE(run->IsDone());
    open = true;
    // The condition is asked again each frame. Now it holds, so the routine reaches its exception
    // and ends.
    Frames(1);
    EXPECT_TRUE(run->IsDone());
    EXPECT_EQ(log.Count("the end"), 1u);
}

TEST_F(TimedTest, ARoutineIsToldThatATaskFailed)
{
    const auto wait = [](std::vector<std::string>& told, Task<> task) -> Routine {
        try
        {
            // The failure of the task is thrown at this very place, so the routine can catch it
            // like one of its own.
            co_yield task;
        }
        catch (const std::runtime_error& failure)
        {
            told.push_back(failure.what());
        }
    };
    const auto run = Routines::Start(
        owner, wait(told, Tasks::Failed(std::make_exception_ptr(std::runtime_error("no server")))));
    Frames(1);
    EXPECT_THAT(told, ElementsAre("no server"));
    EXPECT_TRUE(run->IsDone());
}

TEST_F(TimedTest, ARoutineIsSteppedByHand)
{
    Routine count = Count(2);
    std::vector<int> items;
    // Step gives true while there is a new item, here 0 and 1. At the end it gives false, and
    // keeps doing so when called again.
    while (count.Step())
        items.push_back(count.Current().Item().Get<int32_t>());
    EXPECT_THAT(items, ElementsAre(0, 1));
    EXPECT_FALSE(count.Step());
}
