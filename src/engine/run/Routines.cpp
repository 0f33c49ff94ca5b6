#include "engine/run/Routines.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

RoutineRun::RoutineRun(Routine routine, Handle owner) : owner(owner)
{
    stack.push_back(std::move(routine));
}

void RoutineRun::Stop()
{
    stopped = true;
    // A coroutine can't be destroyed while it runs: then the step does it.
    if (running)
        return;
    // The innermost first: it may refer to what its parent holds.
    for (auto ending = std::exchange(stack, {}); !ending.empty();)
        ending.pop_back();
}

void RoutineRun::Step()
{
    if (IsDone() || running || lastFrame == Clock::FrameNumber())
        return;
    running = true;
    if (!RunGuarded("routine", [this] { Advance(); }))
        stopped = true;
    running = false;
    if (stopped)
        Stop();
}

void RoutineRun::Advance()
{
    if (lastFrame >= 0)
        if (const auto& condition = stack.back().Current().condition; condition && !condition())
            return;
    lastFrame = Clock::FrameNumber();
    while (!stack.empty() && !stopped)
    {
        if (!stack.back().Step())
        {
            stack.pop_back();
            continue;
        }
        const Wait& wait = stack.back().Current();
        if (!wait.isRoutine)
            return;
        stack.push_back(std::move(wait.nested));
    }
}

namespace {

std::vector<std::shared_ptr<RoutineRun>>& Runs()
{
    static std::vector<std::shared_ptr<RoutineRun>> runs;
    return runs;
}

std::shared_ptr<RoutineRun> Begin(Routine routine, Handle owner)
{
    const auto run = std::make_shared<RoutineRun>(std::move(routine), owner);
    // Listed before its first step, which may already end all of the owner.
    Runs().push_back(run);
    run->Step();
    return run;
}

// Stopping one may start or stop others: the list is asked afresh each time.
template <class Condition>
void StopWhere(Condition condition)
{
    for (size_t i = 0; i < Runs().size(); i++)
        if (const auto run = Runs()[i]; condition(*run))
            run->Stop();
}

}

std::shared_ptr<RoutineRun> Routines::Start(Routine routine)
{
    return Begin(std::move(routine), {});
}

std::shared_ptr<RoutineRun> Routines::Start(const Lifetime& owner, Routine routine)
{
    return Begin(std::move(routine), owner.GetHandle());
}

void Routines::StopAll(const Lifetime& owner)
{
    StopWhere([&owner](const RoutineRun& run) { return run.BelongsTo(owner); });
}

void Routines::StepAll()
{
    for (size_t i = 0; i < Runs().size(); i++)
        if (const auto run = Runs()[i]; !run->IsOrphan())
            run->Step();
    std::erase_if(Runs(), [](const auto& run) { return run->IsDone(); });
}

void Routines::EndOrphans()
{
    StopWhere([](const RoutineRun& run) { return run.IsOrphan(); });
}

void Routines::EndAll()
{
    StopWhere([](const RoutineRun&) { return true; });
    Runs().clear();
}
