/*
 * Ends delays on real time: each waits in one list with its due time, starting frame and source
 * until a pass finds it over.
 */
#include "engine/run/Tasks.h"

#include "engine/base/Clock.h"
#include "engine/run/MainThread.h"

#include <algorithm>

namespace {

struct PendingDelay
{
    double due;
    int64_t frame; // it began in
    TaskSource<> source;
};

std::vector<PendingDelay>& Delays()
{
    static std::vector<PendingDelay> delays;
    return delays;
}

Task<> CallAfter(double seconds, std::function<void()> call)
{
    co_await Tasks::Delay(seconds);
    call();
}

}

Task<> Tasks::Delay(double seconds)
{
    Delays().push_back({Clock::RealTime() + seconds, Clock::FrameNumber(), {}});
    return Delays().back().source.GetTask();
}

void Tasks::After(double seconds, std::function<void()> call)
{
    // The list has no lock, so the delay begins on the main thread, its seconds counted from
    // there.
    MainThread::Post([seconds, call = std::move(call)] { CallAfter(seconds, call).Detach(); });
}

void Tasks::EndDelays()
{
    std::erase_if(Delays(),
                  [now = Clock::RealTime(), frame = Clock::FrameNumber()](const PendingDelay& delay) {
                      if (delay.due > now || delay.frame == frame)
                          return false;
                      // Only queues the awaiters, so none can add a delay while the list is being
                      // erased.
                      delay.source.Finish();
                      return true;
                  });
}
