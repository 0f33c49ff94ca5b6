/*
 * Drives the shared task worker by handing batches to OnTask directly, and reads its results from
 * the server's log of received frames. Dispatch sets up the worker and its work function, Start
 * and Stop switch the processing, and Finish ends it, which the fixture also does after each test.
 * The later tests use a task by itself, for its clock and its requests to a map, and run the
 * demonstration.
 */
#include "game/session/executors/TaskExecutor.h"

#include "game/rules/things/Account.h"
#include "game/session/executors/Demo.h"
#include "tests/game/session/executors/MapServerTest.h"

namespace Qel::MapData::Strategy {

namespace {

using Corvane::Logic::TaskItem;
using testing::ElementsAre;

// Batch(50, 100, true) gives the indexes 100 to 149, all to be saved. Each slot holds a task, so a
// test that wants an empty slot appends it.
std::vector<std::optional<TaskItem>> Batch(int32_t size, int32_t firstIndex = 0, bool save = false)
{
    std::vector<std::optional<TaskItem>> batch(size_t(size), std::optional{TaskItem()});
    for (std::optional<TaskItem>& item : batch)
        item->Index = firstIndex++, item->Save = save;
    return batch;
}

class TaskWorker : public MapServerTest
{
protected:
    ~TaskWorker() override { TaskExecutor::Finish(); }

    // All indexes that the server has got in that slot of a report.
    std::multiset<int32_t> Reported(size_t slot) const
    {
        // A multiset keeps repeated indexes, so a task that is reported twice makes the comparison
        // fail.
        std::multiset<int32_t> indexes;
        for (const Json& frame : server.Log("kind=frame&server=game"))
            for (size_t p = 0; p < frame["details"]["packets"].Count(); p++)
                if (const Json data = frame["details"]["packets"][p]["data"]; data[0].ToInt() == 10)
                    for (size_t i = 0; i < data[slot].Count(); i++)
                        indexes.insert(data[slot][i].ToInt());
        return indexes;
    }
};

}

TEST_F(TaskWorker, TheBatchSizeFollowsTheLoad)
{
    TaskExecutor& worker = TaskExecutor::Dispatch(10, 10, 100, true, [](TaskExecutor&) {});
    std::vector<int32_t> sizes;
    for (int i = 0; i < 6; i++)
    {
        sizes.push_back(TaskExecutor::BatchSize());
        worker.OnTask(Batch(sizes.back()));
    }
    // A full batch doubles the size up to 160, and a tenth of it or less halves it down to 10. At
    // 160, 17 tasks keep the size and 16 halve it; at 20, 3 keep it and 2 halve it.
    for (const int32_t received : {17, 16, 0, 0, 3, 2, 0})
    {
        worker.OnTask(Batch(received));
        sizes.push_back(TaskExecutor::BatchSize());
    }
    EXPECT_THAT(sizes, ElementsAre(10, 20, 40, 80, 160, 160, 160, 80, 40, 20, 20, 10, 10));

    // This full batch would raise the size to 20, so the 10 below shows that a second Dispatch
    // returns the same worker but starts the size afresh.
    worker.OnTask(Batch(10));
    EXPECT_EQ(&TaskExecutor::Dispatch(10, 10, 100, true, [](TaskExecutor&) {}), &worker);
    EXPECT_EQ(TaskExecutor::BatchSize(), 10);
}

TEST_F(TaskWorker, EachSavedTaskIsReportedOnceAlsoAcrossAStop)
{
    Log::SetConsole(false);
    TaskExecutor& worker = TaskExecutor::Dispatch(10, 10, 100, true, [](TaskExecutor& task) {
        if (task.Item.Index % 10 == 3)
            throw DataError("broken");
    });
    Corvane::Logic::CooperateConnect::BindTask(&worker);
    std::multiset<int32_t> finished, failed;
    for (int32_t round = 0; round < 4; round++)
    {
        auto batch = Batch(50, round * 50, true);
        // The empty slot must be passed over, and the unsaved tasks from 1000 on must not turn up
        // in either report.
        batch.emplace_back();
        worker.OnTask(std::move(batch));
        worker.OnTask(Batch(20, 1000));
        round % 2 ? TaskExecutor::Start() : TaskExecutor::Stop();
    }
    for (int32_t index = 0; index < 200; index++)
        (index % 10 == 3 ? failed : finished).insert(index);
    EXPECT_TRUE(
        Until([&] { return Reported(2).size() >= finished.size() && Reported(3).size() >= failed.size(); }));

    // The wait above ends as soon as enough indexes have come. The answered request leaves time
    // for a surplus report to reach the log before the exact comparison.
    TaskExecutor::Finish();
    worker.Pre();
    Answer<bool>([&](auto done) { player.Query().FlyUnit("a", {}, done); });
    EXPECT_EQ(Reported(2), finished);
    EXPECT_EQ(Reported(3), failed);
    Log::SetConsole(true);
}

TEST_F(TaskWorker, TheEndWaitsForRunningTasks)
{
    std::atomic<int> begun = 0, ended = 0;
    TaskExecutor& worker = TaskExecutor::Dispatch(10, 10, 100, true, [&](TaskExecutor&) {
        begun++;
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        ended++;
    });
    TaskExecutor::Start();
    worker.OnTask(Batch(100));
    // Without a task under way, Finish would have nothing to wait for and the comparison would
    // prove nothing.
    ASSERT_TRUE(Until([&] { return begun > 0; }));
    TaskExecutor::Finish();
    worker.OnTask(Batch(100));
    EXPECT_EQ(begun, ended);
}

TEST_F(TaskWorker, ATaskCountsFromItsOwnTimeAndFetchesFromItsOwnMap)
{
    TaskExecutor task;
    task.Item.Time = 5'000'900;
    task.ForceDelay(0.25f);
    task.ForceDelay(int64_t{50});
    // 5'000'900 plus the forced 250 and 50 milliseconds plus 1500 gives 5'002'700; in seconds the
    // rest is cut off.
    EXPECT_EQ(task.Delay(1.5f), 5'002'700);
    EXPECT_EQ(task.DelaySecond(1.5f), 5'002);

    task.SetCurrentMapNoId("home");
    Make(DefineType::Unit, "a", {1, 2});
    const auto account = task.AsyncAccount(1);
    const auto node = task.AsyncNode({1, 2});
    const auto missing = task.AsyncUnits(5);
    ASSERT_TRUE(Until([&] { return missing.IsDone(); }));
    EXPECT_THAT(account.Result()->Units, ElementsAre("a"));
    EXPECT_EQ(node.Result()->GetPosition(), (Vec2i{1, 2}));
    EXPECT_TRUE(missing.Failure());

    // Without a connection a request must still end, as a failure, or whoever awaits it would wait
    // forever.
    Corvane::Logic::CooperateConnect::Disconnect();
    const auto unsent = task.AsyncBuild(5);
    ASSERT_TRUE(Until([&] { return unsent.IsDone(); }));
    EXPECT_TRUE(unsent.Failure());
}

TEST_F(TaskWorker, TheDemonstrationRunsToItsEnd)
{
    testing::internal::CaptureStdout();
    Demo::Print();
    const Task<> run = Demo::Run("home");
    EXPECT_TRUE(Until([&] { return run.IsDone(); }));
    EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::StartsWith("146 6 161 49 \ntrue\n60\n"));
    EXPECT_NO_THROW(run.Result());
    Answer<bool>([&](auto done) { player.Query().FlyUnit("a", {}, done); });
}

}
