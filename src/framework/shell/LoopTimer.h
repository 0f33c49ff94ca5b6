#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace Qel {

// A call that repeats on the root object. Its run looks at it once a period: there it ends when the timer is
// stopped or was started anew. Main thread, but for New without a callback.
class LoopTimer : public std::enable_shared_from_this<LoopTimer>
{
public:
    // Runs at once when there is something to call.
    static std::shared_ptr<LoopTimer> New(float time, std::function<void()> CB);

    // A new run, which calls CB from now on when one is given.
    void Restart(std::function<void()> CB = {}) { Restart(time, std::move(CB)); }
    // The same with another period for this run.
    void Restart(float first, std::function<void()> CB);
    void Stop() { stop = true; }
    // In time for the next tick the run goes on; later it has ended and only Restart helps.
    void Resume() { stop = false; }
    // Calls without waiting for the tick.
    void Now() const;

private:
    explicit LoopTimer(float time) : time(time) {}

    std::function<void()> callback;
    int32_t loop = 0; // of the current run
    bool stop = false;
    float time;
};

}
