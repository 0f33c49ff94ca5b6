#pragma once

#include "engine/run/Task.h"

#include <functional>
#include <utility>

// The process's one pool of worker threads. Any thread may queue.
namespace Workers {

// A failing job is logged and never leaves its thread.
void Queue(std::function<void()> job);

// The job's result or failure, for the main thread to await.
template <class F>
auto Run(F job)
{
    using T = std::invoke_result_t<F&>;
    TaskSource<T> source;
    Queue([source, job = std::move(job)]() mutable {
        try
        {
            if constexpr (std::is_void_v<T>)
            {
                job();
                source.Finish();
            }
            else
                source.Finish(job());
        }
        catch (...)
        {
            source.Fail(std::current_exception());
        }
    });
    return source.GetTask();
}

// Waits for the running jobs and drops those that have not begun; the next job starts the threads again.
void Stop();

}
