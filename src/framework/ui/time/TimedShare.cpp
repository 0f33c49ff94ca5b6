/*
 * Measures how far game time has come between two moments, and steps a run along that share.
 */
#include "framework/ui/time/TimedShare.h"

#include "engine/base/Clock.h"
#include "framework/core/geometry/MathTools.h"

namespace Qel {

float TimeShare(double start, double end)
{
    // A span that is empty or reversed counts as over, which also avoids dividing by zero.
    return end > start ? Clamp01(float((Clock::GameTime() - start) / (end - start))) : 1;
}

void TimedShare::Start(double endTime)
{
    start = Clock::GameTime();
    end = endTime;
    running = true;
    arrived = false;
}

std::optional<float> TimedShare::Step(EaseType ease)
{
    running = !arrived;
    if (!running)
        return {};
    const float share = TimeShare(start, end);
    // The last value skips the curve to be exactly 1; the next Step then ends the run.
    arrived = share == 1;
    return arrived ? 1 : MathTools::Compute(ease, 0, 1, share);
}

}
