#pragma once

#include "engine/run/BackgroundThread.h"
#include "game/mapdata/wire/TaskFlow.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>

namespace Qel::MapData {

// The loop, on a thread of its own, that decides when to ask the server for tasks. It asks sooner while the
// workers keep up and later while they do not. Any thread may call it; times are milliseconds.
class TaskContainer
{
public:
    ~TaskContainer();

    // Starts the loop, unless it runs. The flow must live until the loop has stopped.
    void Dispatch(TaskFlow& instance);
    // Wakes the loop and waits for its end; called from the loop itself, it ends after the current step.
    void Abort();
    void Stop() { Abort(); }
    bool IsRun() const { return isRun; }

    // Hands one received task to a worker.
    void PreResult(std::shared_ptr<TaskBlock> task);
    // The whole batch has been handed over.
    void OnDone() { canNext = true; }

    // One turn of the loop, without its sleep.
    void Step(TaskFlow& instance);
    int32_t CurrentDelay() const { return currentDelay; }
    // Tasks that were handed over and have not finished.
    int32_t Unfinished() const { return *queue; }

    // Stops every loop at its next turn. Dispatch clears it.
    static inline std::atomic<bool> GlobalStop = true;

    // A turn lasts Gap + 1; the delay between requests changes by Gap at a time.
    std::atomic<int32_t> Gap = 100;
    std::atomic<int32_t> minDelay = 100;
    std::atomic<int32_t> maxDelay = 1000;

private:
    void Begin(TaskFlow& instance);
    void Loop(const BackgroundThread::Stop& stop);
    int32_t NextDelay(bool gotTasks) const;

    std::atomic<bool> isRun = false;
    std::atomic<bool> canNext = false;
    std::atomic<int32_t> currentDelay = 0;
    std::atomic<int32_t> target = 0; // tasks received since the last request
    // Shared with the tasks, which may finish after the container has gone.
    const std::shared_ptr<std::atomic<int32_t>> queue = std::make_shared<std::atomic<int32_t>>(0);

    // Only the loop touches these while it runs.
    TaskFlow* flow = nullptr;
    int32_t delay = 0; // since the last request

    std::mutex threadMutex;
    std::optional<BackgroundThread> thread;
};

}
