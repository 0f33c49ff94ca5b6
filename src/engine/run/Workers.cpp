#include "engine/run/Workers.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace {

class Pool
{
public:
    Pool()
    {
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1;
        for (unsigned i = 0; i < count; i++)
            threads.emplace_back([this](std::stop_token stop) { Work(stop); });
    }
    ~Pool()
    {
        for (auto& thread : threads)
            thread.request_stop();
    }

    void Add(std::function<void()> job)
    {
        {
            std::lock_guard lock(mutex);
            jobs.push_back(std::move(job));
        }
        changed.notify_one();
    }

private:
    void Work(const std::stop_token& stop)
    {
        while (true)
        {
            std::unique_lock lock(mutex);
            changed.wait(lock, stop, [this] { return !jobs.empty(); });
            if (stop.stop_requested())
                return;
            const auto job = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            RunGuarded("worker job", job);
        }
    }

    std::mutex mutex;
    std::condition_variable_any changed;
    std::deque<std::function<void()>> jobs;
    // Last: they end before what they use.
    std::vector<std::jthread> threads;
};

std::mutex poolMutex;
std::unique_ptr<Pool> pool;

}

void Workers::Queue(std::function<void()> job)
{
    std::lock_guard lock(poolMutex);
    if (!pool)
        pool = std::make_unique<Pool>();
    pool->Add(std::move(job));
}

void Workers::Stop()
{
    // Destroyed after the lock: a running job may still queue another one.
    std::unique_ptr<Pool> ending;
    std::lock_guard lock(poolMutex);
    ending = std::move(pool);
}
