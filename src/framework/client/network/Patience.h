#pragma once

#include <algorithm>
#include <cstdint>

namespace Qel::Corvane::Network {

// When to ask a server again that has refused or ended something, or left it unanswered: ever more seldom,
// until it has gone well for a while. All times are milliseconds.
class Patience
{
public:
    void OnAsked(int64_t now, int64_t timeout) { end = now + timeout + Wait(); }
    void OnFailed(int64_t now)
    {
        constexpr int64_t longEnough = 60000;
        if (now - end > longEnough)
            failures = 0;
        end = now + Wait();
        failures++;
    }
    bool IsOver(int64_t now) const { return now >= end; }

private:
    int64_t Wait() const
    {
        constexpr int64_t firstWait = 1000;
        constexpr int mostDoublings = 5;
        return firstWait << std::min(failures, mostDoublings);
    }

    int64_t end = 0;
    int failures = 0;
};

}
