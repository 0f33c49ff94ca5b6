/*
 * Runs the loop that asks the map server for batches of tasks, computes each task on a worker and
 * reports how the saved ones ended. Dispatch sets up the one TaskWorker, and Start hands its
 * shared instance to the container. From then on Pre sends the collected outcomes with the next
 * batch size, OnTask turns the answer into one instance per task, and Process runs the callback
 * and files the outcome for the next Pre. Workers fill the outcome lists, so a mutex guards them.
 */
#include "game/session/executors/TaskExecutor.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Rounding.h"
#include "engine/run/Workers.h"
#include "framework/client/logic/map/CooperateConnect.h"
#include "game/mapdata/builders/TaskContainer.h"
#include "game/rules/things/Account.h"
#include "game/session/feed/Kinds.h"

namespace Qel::MapData::Strategy {

namespace CooperateConnect = Corvane::Logic::CooperateConnect;

namespace {

struct TaskWorker
{
    // Main thread.
    TaskExecutor shared;
    std::unique_ptr<TaskContainer> container;
    // Shared with the tasks, so that those already made keep their callback when a later Dispatch
    // sets another.
    std::shared_ptr<const TaskExecutor::Callback> callback;
    int32_t minNumber = 0;
    int32_t maxNumber = 0;

    std::atomic<int32_t> lastNumber = 1;
    std::atomic<bool> forgotten = false; // the loop cannot end its own container

    // The saved tasks that have ended since the last report.
    std::mutex mutex;
    std::vector<int32_t> finishList;
    std::vector<int32_t> failList;

    TaskContainer* Container() const { return forgotten ? nullptr : container.get(); }

    // Doubles the size after a full batch and halves it when at most a tenth arrived: 20 asked and
    // 2 received gives 10. The limits are tested before the change, so 8 with a maximum of 10
    // still grows to 16.
    void AdaptBatchSize(int64_t received)
    {
        const int32_t asked = lastNumber;
        if (received == asked && asked < maxNumber)
            lastNumber = 2 * asked;
        else if (received <= asked / 10 && asked > minNumber)
            lastNumber = std::max(asked / 2, 1);
    }
};

TaskWorker& TheTaskWorker()
{
    // Never deleted, so a worker that still runs while the program ends finds the mutex and the
    // lists intact.
    static TaskWorker& worker = *new TaskWorker;
    return worker;
}

int64_t MomentAfter(int64_t moment, int64_t milliseconds)
{
    if (__builtin_add_overflow(moment, milliseconds, &moment))
        throw DataError("the time of the task is out of range");
    return moment;
}

template <class T>
Task<std::shared_ptr<T>> FetchMapObject(const std::string& mapNoId, uint8_t kind, Value id)
{
    // After an error the channel drops the callback, and the task fails with its last source.
    const TaskSource<std::shared_ptr<T>> source;
    CooperateConnect::Get(mapNoId, kind, std::move(id), [source](const Value& record) {
        try
        {
            // The constructor may throw DataError, which has to become the task's failure here
            // instead of escaping into the channel.
            source.Finish(std::make_shared<T>(record));
        }
        catch (const DataError&)
        {
            source.Fail(std::current_exception());
        }
    });
    return source.GetTask();
}

}

// The container's Stop and Abort are the same: both end the loop before its next request.
TaskExecutor& TaskExecutor::Dispatch(int32_t gap, int32_t min, int32_t max, bool /*abort*/, Callback callback)
{
    TaskWorker& worker = TheTaskWorker();
    Stop();
    // A container that was merely stopped is used again; one whose loop has called OnStop is
    // replaced, and so destroyed, here.
    if (!worker.Container())
        worker.container = std::make_unique<TaskContainer>();
    worker.forgotten = false;
    worker.container->Gap = gap;
    worker.callback = std::make_shared<const Callback>(std::move(callback));
    worker.minNumber = min;
    worker.maxNumber = max;
    worker.lastNumber = std::max(min, 1);
    return worker.shared;
}

void TaskExecutor::Start()
{
    if (TaskContainer* container = TheTaskWorker().Container())
        container->Dispatch(TheTaskWorker().shared);
}

void TaskExecutor::Stop()
{
    // Takes the field and not Container(), so that a forgotten container is stopped too.
    if (const auto& container = TheTaskWorker().container)
        container->Stop();
}

void TaskExecutor::Finish()
{
    if (!TheTaskWorker().container)
        return;
    TheTaskWorker().container.reset();
    Workers::Stop();
}

int32_t TaskExecutor::BatchSize()
{
    return TheTaskWorker().lastNumber;
}

void TaskExecutor::Pre()
{
    TaskWorker& worker = TheTaskWorker();
    std::vector<int32_t> finished, failed;
    {
        // Swapped out under the lock and sent after it, so that each outcome is reported once and
        // no worker waits for the request.
        const std::lock_guard lock(worker.mutex);
        finished.swap(worker.finishList);
        failed.swap(worker.failList);
    }
    CooperateConnect::TaskDisp(worker.lastNumber, finished, failed);
}

void TaskExecutor::OnStop()
{
    TheTaskWorker().forgotten = true;
}

void TaskExecutor::OnTask(std::vector<std::optional<Corvane::Logic::TaskItem>> tasks)
{
    TaskWorker& worker = TheTaskWorker();
    TaskContainer* container = worker.Container();
    if (!container)
        return;
    // The size includes the empty entries that the loop below skips.
    worker.AdaptBatchSize(std::ssize(tasks));
    for (std::optional<Corvane::Logic::TaskItem>& item : tasks)
    {
        if (!item)
            continue;
        auto task = std::make_shared<TaskExecutor>();
        task->SetCurrentMapNoId(item->MapNoId);
        task->Item = std::move(*item);
        task->compute = worker.callback;
        container->PreResult(std::move(task));
    }
    container->OnDone();
}

void TaskExecutor::Process(std::function<void(bool)> finish)
{
    const bool success = RunGuarded("map task", [this] { (*compute)(*this); });
    // Tasks that are not saved go unreported. The lock ends with this block, before finish runs.
    if (Item.Save)
    {
        TaskWorker& worker = TheTaskWorker();
        const std::lock_guard lock(worker.mutex);
        (success ? worker.finishList : worker.failList).push_back(Item.Index);
    }
    finish(success);
}

int64_t TaskExecutor::Delay(float delaySecond) const
{
    return MomentAfter(Item.Time, RulesExecutor::Delay(delaySecond));
}

int32_t TaskExecutor::DelaySecond(float delaySecond) const
{
    return WrapInt32(Delay(delaySecond) / 1000);
}

void TaskExecutor::ForceDelay(int64_t time)
{
    // Adds a span in milliseconds, not a moment. Repeated calls add up, and later results of Delay
    // move with them.
    Item.Time = MomentAfter(Item.Time, time);
}

Task<std::shared_ptr<Account>> TaskExecutor::AsyncAccount(int32_t id) const
{
    return FetchMapObject<Account>(CurrentMapNoId(), DefineType::AccountByte, id);
}

Task<std::shared_ptr<Unit>> TaskExecutor::AsyncUnits(int32_t id) const
{
    return FetchMapObject<Unit>(CurrentMapNoId(), DefineType::UnitByte, id);
}

Task<std::shared_ptr<Build>> TaskExecutor::AsyncBuild(int32_t id) const
{
    return FetchMapObject<Build>(CurrentMapNoId(), DefineType::BuildByte, id);
}

Task<std::shared_ptr<Node>> TaskExecutor::AsyncNode(Vec2i position) const
{
    return FetchMapObject<Node>(CurrentMapNoId(), DefineType::NodeByte, NodeId(position));
}

}
