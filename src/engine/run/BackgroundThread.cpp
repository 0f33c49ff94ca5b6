/*
 * Runs one piece of work on its own thread, inside a guard, and gives it a Stop made from the
 * thread's stop token.
 */
#include "engine/run/BackgroundThread.h"

#include "engine/base/Log.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

bool BackgroundThread::Stop::Sleep(int milliseconds) const
{
    std::mutex mutex;
    std::condition_variable_any never;
    std::unique_lock lock(mutex);
    // Nobody notifies this condition; the wait ends by time or by the stop token.
    never.wait_for(lock, token, std::chrono::milliseconds(milliseconds), [] { return false; });
    return !IsAsked();
}

BackgroundThread::BackgroundThread(std::function<void(const Stop&)> work)
    : thread([work = std::move(work)](std::stop_token token) {
          RunGuarded("background thread", work, Stop(std::move(token)));
      })
{
}

BackgroundThread::~BackgroundThread()
{
    // Usually the jthread member asks for the stop and joins by itself. A thread can't join
    // itself, hence the detach below.
    if (thread.get_id() != std::this_thread::get_id())
        return;
    thread.request_stop();
    thread.detach();
}
