/*
 * Runs a timer as a routine of the root object and tells its runs apart by number.
 */
#include "framework/shell/LoopTimer.h"

#include "framework/shell/Game.h"

namespace Qel {

std::shared_ptr<LoopTimer> LoopTimer::New(float time, std::function<void()> CB)
{
    const std::shared_ptr<LoopTimer> timer(new LoopTimer(time));
    if (CB)
        timer->Restart(std::move(CB));
    return timer;
}

void LoopTimer::Restart(float first, std::function<void()> CB)
{
    const int32_t run = ++loop;
    if (CB)
        callback = std::move(CB);
    if (!callback || !Game::single)
        return;
    // A restart raises loop, so run 1 finds 2 and ends at its next check. Holding self keeps the
    // timer alive while its run lasts, even when nobody else has it.
    const auto isNeeded = [self = shared_from_this(), run] { return !self->stop && self->loop == run; };
    Game::single->LoopSeconds(first, isNeeded, callback);
}

void LoopTimer::Now() const
{
    if (callback)
        callback();
}

}
