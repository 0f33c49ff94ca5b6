#pragma once

#include "engine/base/Log.h"

#include <atomic>
#include <cstdint>
#include <utility>

// Lets callbacks through until it is shut. Only the network thread passes.
class CallbackGate
{
public:
    template <class Callback, class... Args>
    void Pass(const Callback& callback, Args&&... arguments)
    {
        uint32_t idle = 0;
        if (!callback || !state.compare_exchange_strong(idle, running))
            return;
        RunGuarded("socket", callback, std::forward<Args>(arguments)...);
        if (state.fetch_and(~running) & shut)
            state.notify_all();
    }
    // Answers whether it was open before.
    bool Shut() { return !(state.fetch_or(shut) & shut); }
    bool IsShut() const { return state & shut; }
    void WaitUntilIdle() const
    {
        for (uint32_t now = state; now & running; now = state)
            state.wait(now);
    }

private:
    static constexpr uint32_t running = 1;
    static constexpr uint32_t shut = 2;
    std::atomic<uint32_t> state = 0;
};
