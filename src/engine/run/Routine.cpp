/*
 * Steps a coroutine and makes the conditions that it waits for. Exceptions cross both ways: out of
 * Step to its caller, and from a failed wait into the coroutine.
 */
#include "engine/run/Routine.h"

#include "engine/base/Clock.h"

Routine::~Routine()
{
    if (handle)
        handle.destroy();
}

void Routine::Pause::await_resume() const
{
    if (const std::exception_ptr thrown = wait.failure ? wait.failure() : nullptr)
        std::rethrow_exception(thrown);
}

bool Routine::Step()
{
    if (!handle || handle.done())
        return false;
    handle.resume();
    // The exchange clears the failure, so it is thrown only once.
    if (handle.promise().failure)
        std::rethrow_exception(std::exchange(handle.promise().failure, nullptr));
    return !handle.done();
}

Wait Wait::Seconds(double scaled)
{
    // The due time is fixed at the call: 2 seconds asked for at 10 are due at 12, and 0 seconds at
    // the first check.
    return Until([due = Clock::GameTime() + scaled] { return Clock::GameTime() >= due; });
}

Wait Wait::RealSeconds(double seconds)
{
    return Until([due = Clock::RealTime() + seconds] { return Clock::RealTime() >= due; });
}

Wait Wait::Until(std::function<bool()> condition)
{
    Wait wait{Payload()};
    wait.condition = std::move(condition);
    return wait;
}
