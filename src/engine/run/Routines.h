#pragma once

#include "engine/base/Lifetime.h"
#include "engine/run/Routine.h"

#include <memory>
#include <vector>

// One started routine with those it waits for. Kept by who wants to stop it or ask whether it has ended.
class RoutineRun
{
public:
    RoutineRun(Routine routine, Handle owner);

    bool IsDone() const { return stopped || stack.empty(); }
    // Takes effect at once, also from within its own step.
    void Stop();

    bool BelongsTo(const Lifetime& life) const { return owner == life.GetHandle(); }
    bool IsOrphan() const { return owner != Handle() && !owner.IsAlive(); }
    // One step, unless it still waits or has had its step of this frame.
    void Step();

private:
    void Advance();

    std::vector<Routine> stack; // the innermost last
    Handle owner;               // none: nobody
    bool running = false;
    bool stopped = false;
    int64_t lastFrame = -1;
};

// The routines that run by themselves: the first step inside Start, then one a frame, until their end or that
// of their owner. A failing one is logged and ends alone.
namespace Routines {

std::shared_ptr<RoutineRun> Start(Routine routine);
std::shared_ptr<RoutineRun> Start(const Lifetime& owner, Routine routine);
void StopAll(const Lifetime& owner);

// For the frame loop.
void StepAll();
void EndOrphans();
void EndAll();

}
