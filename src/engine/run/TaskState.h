#pragma once

#include "engine/base/Ref.h"

#include <atomic>
#include <coroutine>
#include <exception>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <vector>

// What the awaiter of a coroutine gets whose owner ended before it was done.
class OwnerGone : public std::runtime_error
{
public:
    OwnerGone() : std::runtime_error("the owner of the task is gone") {}
};

// What a task, its coroutine and those who await it share. It may be completed on any thread; coroutines run
// on the main thread only.
class TaskState : public std::enable_shared_from_this<TaskState>
{
public:
    virtual ~TaskState() = default;

    bool IsDone() const { return done.load(std::memory_order_acquire); }
    // None unless it is done and failed.
    std::exception_ptr Failure() const { return IsDone() ? failure : nullptr; }

    // The first to claim may set the outcome, then publishes it.
    bool Claim() { return !claimed.exchange(true); }
    void SetFailure(std::exception_ptr error) { failure = std::move(error); }
    void Publish();
    // From now on, or at once, a failure is logged: nobody awaits it.
    void LogFailure();

    // The coroutine of this state waits for another one. False when that is done already: it simply goes on.
    bool WaitFor(TaskState& other, std::coroutine_handle<> self);

    // A coroutine that waits when its owner ends is destroyed. None belongs to nobody.
    Handle owner;

    // Goes on with the coroutines whose tasks are done, and with those that become ready by that.
    static void ResumeReady();
    // The coroutines of an owner that lives on end as if it were gone.
    static void EndOf(Handle owner);
    // Destroys the waiting coroutines whose owners ended; at the end of a frame, before memory goes.
    static void EndOrphans();
    // Destroys all that wait: before the process ends.
    static void EndAll();

private:
    bool IsOrphan() const { return isEnding || (owner != Handle() && !owner.IsAlive()); }
    void Resume();
    void Destroy();
    template <class Condition>
    static void EndWhere(Condition condition);

    std::mutex mutex;
    std::vector<std::shared_ptr<TaskState>> waiters;
    std::exception_ptr failure;
    std::atomic<bool> claimed = false;
    std::atomic<bool> done = false;
    bool logsFailure = false;

    // Set while the coroutine waits. Main thread only.
    std::coroutine_handle<> waiting;
    bool listed = false;
    bool isEnding = false;
};

template <class T>
class TaskResult : public TaskState
{
public:
    std::optional<T> value;
};

template <>
class TaskResult<void> : public TaskState
{
};
