#include "engine/run/MainThread.h"

#include "engine/base/FifoQueue.h"
#include "engine/run/TaskState.h"

#include <mutex>
#include <thread>

namespace {

// Static objects are made on the main thread, before any other one starts.
const std::thread::id mainThread = std::this_thread::get_id();

FifoQueue<std::function<void()>>& Jobs()
{
    // Never destroyed: other threads may post until the end of the process.
    static auto& jobs = *new FifoQueue<std::function<void()>>;
    return jobs;
}

}

void MainThread::Post(std::function<void()> job)
{
    Jobs().Push(std::move(job));
}

bool MainThread::IsMainThread()
{
    return std::this_thread::get_id() == mainThread;
}

void MainThread::RunPosted()
{
    TaskState::ResumeReady();
    for (const auto& job : Jobs().PopAll())
    {
        RunGuarded("posted work", job);
        TaskState::ResumeReady();
    }
}

Signal<const Log::Line&>& MainThread::LogWritten()
{
    static auto& written = *new Signal<const Log::Line&>;
    static std::once_flag subscribed;
    std::call_once(subscribed, [] {
        Log::AddSink([](const Log::Line& line) {
            if (!written.IsEmpty())
                Post([line] { written.Raise(line); });
        });
    });
    return written;
}
