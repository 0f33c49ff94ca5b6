/*
 * Checks the queue through which work and log lines reach the main thread, and how background
 * threads end. Other threads only add to the queue; a call of RunPosted on the main thread does
 * the work, in the order it came in.
 */
#include "engine/run/MainThread.h"

#include "engine/run/BackgroundThread.h"

#include <gmock/gmock.h>

#include <thread>

using testing::ElementsAre;

TEST(MainThread, APassTakesWhatWasThereAndAFailureEndsOnlyItself)
{
    std::vector<int> ran;
    MainThread::Post([&] {
        ran.push_back(1);
        // Posted during the pass, so it waits for the next one. Otherwise a job that posts itself
        // again would keep a pass from ending.
        MainThread::Post([&] { ran.push_back(3); });
        throw std::runtime_error("broken job");
    });
    MainThread::Post([&] { ran.push_back(2); });
    Log::Capture log;
    MainThread::RunPosted();
    EXPECT_THAT(ran, ElementsAre(1, 2));
    EXPECT_EQ(log.Count("broken job"), 1u);
    MainThread::RunPosted();
    EXPECT_THAT(ran, ElementsAre(1, 2, 3));
}

TEST(MainThread, GetsWorkAndLogLinesOfOtherThreadsInOrder)
{
    std::vector<std::string> lines;
    const Connection subscription =
        MainThread::LogWritten().Add([&](const Log::Line& line) { lines.push_back(line.text); });
    bool wasMain = true;
    std::thread([&] {
        wasMain = MainThread::IsMainThread();
        Log::Info("first");
        MainThread::Post([&] { lines.push_back("job"); });
        Log::Info("second");
    }).join();
    // The join above makes reading these variables sound. The lines are still empty because log
    // lines of another thread wait in the same queue as jobs, which also keeps "job" between
    // "first" and "second".
    EXPECT_FALSE(wasMain);
    EXPECT_TRUE(lines.empty());
    MainThread::RunPosted();
    EXPECT_THAT(lines, ElementsAre("first", "job", "second"));
}

TEST(BackgroundThread, SleepEndsAtOnceOnStopAndItMayDestroyItself)
{
    std::atomic<bool> ended = false;
    {
        BackgroundThread sleeper([&](const BackgroundThread::Stop& stop) {
            // Sleep gives false once a stop is asked. The hour must be cut short, and the
            // destructor must wait for the thread, as ended is read right after the block.
            while (stop.Sleep(3'600'000))
                ;
            ended = true;
        });
    }
    EXPECT_TRUE(ended);

    std::atomic<bool> done = false;
    static std::atomic<BackgroundThread*> itself = nullptr;
    itself = new BackgroundThread([&done](const BackgroundThread::Stop& stop) {
        // The thread may get here before the assignment above has stored the pointer.
        while (!itself)
            std::this_thread::yield();
        delete itself.load();
        // The stop token must outlive the object just deleted, and it tells that the deletion
        // asked for a stop.
        done = stop.IsAsked();
    });
    while (!done)
        std::this_thread::yield();
}
