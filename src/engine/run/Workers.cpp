/*
 * Keeps one pool behind a mutex: the first job builds it, Stop takes it away.
 */
#include "engine/run/Workers.h"

#include "engine/run/JobPool.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <thread>

namespace {

std::mutex poolMutex;
std::unique_ptr<JobPool> pool;

}

void Workers::Queue(std::function<void()> job)
{
    std::lock_guard lock(poolMutex);
    // One fewer than the cores, from 1 to 7: an unknown count of 0 gives 1, 16 gives 7.
    if (!pool)
        pool = std::make_unique<JobPool>(std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1);
    pool->Add(std::move(job));
}

void Workers::Stop()
{
    // Destroyed after the lock: a running job may still queue another one.
    std::unique_ptr<JobPool> ending;
    std::lock_guard lock(poolMutex);
    ending = std::move(pool);
    if (ending)
        ending->Clear();
}
