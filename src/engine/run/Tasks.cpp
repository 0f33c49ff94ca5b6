#include "engine/run/Tasks.h"

#include "engine/base/Clock.h"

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

}

Task<> Tasks::Delay(double seconds)
{
    Delays().push_back({Clock::RealTime() + seconds, Clock::FrameNumber(), {}});
    return Delays().back().source.GetTask();
}

void Tasks::EndDelays()
{
    std::erase_if(Delays(),
                  [now = Clock::RealTime(), frame = Clock::FrameNumber()](const PendingDelay& delay) {
                      if (delay.due > now || delay.frame == frame)
                          return false;
                      delay.source.Finish();
                      return true;
                  });
}
