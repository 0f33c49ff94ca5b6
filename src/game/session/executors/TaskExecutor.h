#pragma once

#include "engine/run/Task.h"
#include "framework/client/logic/map/CooperateListeners.h"
#include "game/mapdata/wire/TaskFlow.h"
#include "game/rules/orders/RulesExecutor.h"

namespace Qel::MapData::Strategy {

class Account;
class Build;
class Node;
class Unit;

// Computes the tasks that the map server hands out. One shared instance asks for batches, whose size follows
// the load, and reports how the saved tasks ended. Each task runs on a worker with an instance of its own,
// through which the rules send their results to the task's map.
class TaskExecutor final : public RulesExecutor,
                           public TaskFlow,
                           public TaskBlock,
                           public Corvane::Logic::CooperateTaskListener
{
public:
    using Callback = std::function<void(TaskExecutor& task)>;

    // The static calls belong to the main thread. Dispatch ends a running loop and returns the shared
    // instance. The callback computes one task, and throws when it fails.
    static TaskExecutor& Dispatch(int32_t gap, int32_t min, int32_t max, bool abort, Callback callback);
    static void Start();
    static void Stop();
    // For the end of the program: also waits for the running tasks, and drops the others.
    static void Finish();
    // The size of the next batch.
    static int32_t BatchSize();

    void Pre() override;
    bool Gap(int32_t gapTime) override { return gapTime > 1000; }
    // Start then does nothing until the next Dispatch.
    void OnStop() override;
    void OnTask(std::vector<std::optional<Corvane::Logic::TaskItem>> tasks) override;
    void Process(std::function<void(bool success)> finish) override;

    uint8_t Type() const { return Item.Task; }
    const Value& Params() const { return Item.Params; }
    void Parse(DuplexData& data) const { DefineBaseType::Parse(data, Item.Content); }

    // Counted from the task's own time, so these are moments: Unix milliseconds and seconds.
    int64_t Delay(float delaySecond) const override;
    int32_t DelaySecond(float delaySecond) const override;
    // Move the task's time on.
    void ForceDelay(float delaySecond) { Item.Time = Delay(delaySecond); }
    void ForceDelay(int64_t time);

    // Fetch one object of the executor's map. They fail after an error, and for an absent or broken record.
    ::Task<std::shared_ptr<Account>> AsyncAccount(int32_t id) const;
    ::Task<std::shared_ptr<Unit>> AsyncUnits(int32_t id) const;
    ::Task<std::shared_ptr<Build>> AsyncBuild(int32_t id) const;
    ::Task<std::shared_ptr<Node>> AsyncNode(Vec2i position) const;

    Corvane::Logic::TaskItem Item;

private:
    std::shared_ptr<const Callback> compute;
};

}
