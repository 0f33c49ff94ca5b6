#include "engine/run/TaskState.h"

#include "engine/base/FifoQueue.h"
#include "engine/base/Log.h"
#include "engine/run/MainThread.h"

namespace {

// The lists are never destroyed: other threads may complete tasks until the end of the process.

// Coroutines whose task is done; any thread adds.
FifoQueue<std::shared_ptr<TaskState>>& Ready()
{
    static auto& ready = *new FifoQueue<std::shared_ptr<TaskState>>;
    return ready;
}

// All that ever waited and are not done yet.
std::vector<std::shared_ptr<TaskState>>& Waiting()
{
    static auto& waiting = *new std::vector<std::shared_ptr<TaskState>>;
    return waiting;
}

void LogUnlessOwnerGone(const std::exception_ptr& failure)
{
    try
    {
        std::rethrow_exception(failure);
    }
    catch (const OwnerGone&)
    {
        // Ending with the owner is the normal end of what belongs to it.
    }
    catch (...)
    {
        Log::CaughtException("task");
    }
}

}

void TaskState::Publish()
{
    std::vector<std::shared_ptr<TaskState>> ready;
    bool logs = false;
    {
        std::lock_guard lock(mutex);
        done.store(true, std::memory_order_release);
        ready.swap(waiters);
        logs = logsFailure && failure;
    }
    for (auto& waiter : ready)
        Ready().Push(std::move(waiter));
    if (logs)
        LogUnlessOwnerGone(failure);
}

void TaskState::LogFailure()
{
    bool logs = false;
    {
        std::lock_guard lock(mutex);
        logsFailure = true;
        logs = IsDone() && failure;
    }
    if (logs)
        LogUnlessOwnerGone(failure);
}

bool TaskState::WaitFor(TaskState& other, std::coroutine_handle<> self)
{
    if (!MainThread::IsMainThread())
        throw std::logic_error("a task can wait on the main thread only");
    {
        std::lock_guard lock(other.mutex);
        if (other.IsDone())
            return false;
        other.waiters.push_back(shared_from_this());
    }
    waiting = self;
    if (!std::exchange(listed, true))
        Waiting().push_back(shared_from_this());
    return true;
}

void TaskState::Resume()
{
    if (!waiting)
        return;
    if (IsOrphan())
        return Destroy();
    std::exchange(waiting, nullptr).resume();
}

void TaskState::Destroy()
{
    std::exchange(waiting, nullptr).destroy();
    if (!Claim())
        return;
    SetFailure(std::make_exception_ptr(OwnerGone()));
    Publish();
}

void TaskState::ResumeReady()
{
    while (auto state = Ready().Pop())
        (*state)->Resume();
}

template <class Condition>
void TaskState::EndWhere(Condition condition)
{
    auto& all = Waiting();
    // Destroying one may start, end or destroy others: the list is asked afresh each time.
    for (size_t i = 0; i < all.size(); i++)
        if (const auto state = all[i]; state->waiting && condition(*state))
            state->Destroy();
    std::erase_if(all, [](const auto& state) { return state->IsDone(); });
}

void TaskState::EndOf(Handle owner)
{
    for (const auto& state : Waiting())
        if (state->owner == owner)
            state->isEnding = true;
}

void TaskState::EndOrphans()
{
    EndWhere([](const TaskState& state) { return state.IsOrphan(); });
}

void TaskState::EndAll()
{
    EndWhere([](const TaskState&) { return true; });
}
