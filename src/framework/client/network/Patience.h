#pragma once

#include "engine/base/maths/Random.h"

#include <algorithm>
#include <cstdint>

namespace Qel::Corvane::Network {

// When to ask a server again that has refused or ended something, or left it unanswered: ever more seldom,
// until it has gone well for a minute. A player who waits for it must not take it for lost, so even with the
// time for an answer no pause is much above ten seconds. Chance makes them up to half as long again, or all
// clients would come back to a server in the same moment. All times are milliseconds.
class Patience
{
public:
    void OnAsked(int64_t now, int64_t timeout)
    {
        CalmDown(now);
        quiet = now + timeout;
        end = quiet + Pause();
    }
    // Gives the pause in seconds, for a timer.
    double OnFailed(int64_t now)
    {
        CalmDown(now);
        quiet = end = now + Pause();
        failures++;
        return double(end - now) / 1000;
    }
    // Nothing at all comes from the server. Once it speaks again, its answer may take two more seconds.
    void OnSilence(int64_t now) { end = std::max(end, now + 2000); }
    bool IsOver(int64_t now) const { return now >= end; }

private:
    void CalmDown(int64_t now)
    {
        constexpr int64_t longEnough = 60000;
        if (now - quiet > longEnough)
            failures = 0;
    }
    int64_t Pause() const
    {
        constexpr int32_t firstPause = 1000;
        constexpr int mostDoublings = 2;
        const int32_t pause = firstPause << std::min(failures, mostDoublings);
        return pause + Random::Range(0, pause / 2);
    }

    int64_t quiet = 0; // from then on no news is good news
    int64_t end = 0;
    int failures = 0;
};

}
