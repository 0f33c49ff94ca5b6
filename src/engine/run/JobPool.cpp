/*
 * Runs queued jobs on a fixed set of threads, which sleep on one condition until Add brings a job
 * or the destructor asks them to stop.
 */
#include "engine/run/JobPool.h"

#include "engine/base/Log.h"

#include <utility>

JobPool::JobPool(unsigned threadCount)
{
    for (unsigned i = 0; i < threadCount; i++)
        threads.emplace_back([this](const std::stop_token& stop) { Work(stop); });
}

JobPool::~JobPool()
{
    for (auto& thread : threads)
        thread.request_stop();
}

void JobPool::Add(std::function<void()> job)
{
    {
        std::lock_guard lock(mutex);
        jobs.push_back(std::move(job));
    }
    changed.notify_one();
}

void JobPool::Clear()
{
    std::lock_guard lock(mutex);
    jobs.clear();
}

void JobPool::Work(const std::stop_token& stop)
{
    while (true)
    {
        std::unique_lock lock(mutex);
        // With jobs left this is true even after a stop request, so the queue is worked off before
        // the threads end.
        if (!changed.wait(lock, stop, [this] { return !jobs.empty(); }))
            return;
        const auto job = std::move(jobs.front());
        jobs.pop_front();
        // Unlocked first, so that other threads can take jobs meanwhile and the job itself may
        // call Add.
        lock.unlock();
        RunGuarded("worker job", job);
    }
}
