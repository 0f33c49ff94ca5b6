/*
 * Passes time limits to the one timer function set for the process; while none is set, expired is
 * not called and an error is logged.
 */
#include "engine/base/calls/AnswerOnce.h"

namespace {

std::atomic<TimeLimits::Timer> current = nullptr;

}

void TimeLimits::SetTimer(Timer timer)
{
    current = timer;
}

void TimeLimits::Start(double seconds, std::function<void()> expired)
{
    if (const Timer timer = current)
        timer(seconds, std::move(expired));
    else
        Log::Error("A time limit of {0} s was set while no timer runs", seconds);
}
