#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

// Threads that share one queue of jobs; with a single one, the jobs run one after the other. Any thread may
// add one. The destructor waits until all are done.
class JobPool
{
public:
    explicit JobPool(unsigned threadCount);
    ~JobPool();

    // A failing job is logged and never leaves its thread.
    void Add(std::function<void()> job);
    // Forgets the jobs that have not begun.
    void Clear();

private:
    void Work(const std::stop_token& stop);

    std::mutex mutex;
    std::condition_variable_any changed;
    std::deque<std::function<void()>> jobs;
    // Last: they end before what they use.
    std::vector<std::jthread> threads;
};
