#pragma once

#include "engine/run/Task.h"

#include <functional>
#include <vector>

class TimedOut : public std::runtime_error
{
public:
    TimedOut() : std::runtime_error("no answer in time") {}
};

// Tasks made of others.
namespace Tasks {

template <class T>
Task<std::decay_t<T>> Done(T&& value)
{
    co_return std::forward<T>(value);
}
inline Task<> Done()
{
    co_return;
}
template <class T = void>
Task<T> Failed(std::exception_ptr error)
{
    TaskSource<T> source;
    source.Fail(std::move(error));
    return source.GetTask();
}

// Unscaled seconds; the shortest delay is one frame.
Task<> Delay(double seconds);
inline Task<> NextFrame()
{
    return Delay(0);
}
// Any thread; unscaled seconds, called on the main thread.
void After(double seconds, std::function<void()> call);
// Ends the delays that are over; the frame loop calls it once a frame.
void EndDelays();

// Done when all are; the first failure in the list is passed on.
template <class T>
Task<std::vector<T>> All(std::vector<Task<T>> tasks)
{
    std::vector<T> results;
    for (const Task<T>& task : tasks)
        results.push_back(co_await task);
    co_return results;
}
inline Task<> All(std::vector<Task<>> tasks)
{
    for (const Task<>& task : tasks)
        co_await task;
}

// The task's result, or the given one when it fails.
template <class T>
Task<T> ResultOr(Task<T> task, T failed)
{
    try
    {
        co_return co_await task;
    }
    catch (const std::exception&)
    {
    }
    co_return failed;
}

// The task's own outcome, or TimedOut: every await of a server, a device or an SDK has a limit.
template <class T>
Task<T> WithLimit(Task<T> task, double seconds)
{
    constexpr auto finishAfter = [](auto awaited, TaskSource<> either) -> Task<> {
        co_await awaited.Ended();
        either.Finish();
    };
    const TaskSource<> either;
    finishAfter(task, either).Detach();
    finishAfter(Delay(seconds), either).Detach();
    co_await either.GetTask();
    if (!task.IsDone())
        throw TimedOut();
    co_return co_await task;
}

}
