/*
 * Files a component's timed calls, routines and tasks under its `life`, so that they can be found
 * and ended together. Timed calls are wrapped first, so an exception in one is logged against the
 * component.
 */
#include "engine/tree/Component.h"

#include "engine/run/Routines.h"
#include "engine/run/TaskState.h"
#include "engine/run/TimedCalls.h"
#include "engine/tree/CallGuarded.h"
#include "engine/tree/SceneObject.h"

namespace {

std::function<void()> Guarded(Component& owner, std::string_view name, std::function<void()> call)
{
    // The owner is held by reference: ending a component cancels these calls before its memory is
    // freed.
    return [&owner, name = std::string(name), call = std::move(call)] {
        CallGuarded(name, owner, [&](Component&) { call(); });
    };
}

}

uint64_t Component::CallOrder() const
{
    // The top bit puts objects that are not kept behind all kept ones. For first activation 5, a
    // kept one answers 5 and another 2^63 + 5.
    return object->IsKept() ? order : order | uint64_t(1) << 63;
}

void Component::CallLater(std::string_view name, float seconds, std::function<void()> call)
{
    TimedCalls::Once(life, name, seconds, Guarded(*this, name, std::move(call)));
}

void Component::CallRepeating(std::string_view name, float firstSeconds, float period,
                              std::function<void()> call)
{
    TimedCalls::Repeat(life, name, firstSeconds, period, Guarded(*this, name, std::move(call)));
}

void Component::CancelCalls(std::string_view name)
{
    TimedCalls::Cancel(life, name);
}

void Component::CancelAllCalls()
{
    TimedCalls::CancelAll(life);
}

bool Component::HasCalls(std::string_view name) const
{
    return TimedCalls::IsPending(life, name);
}

std::shared_ptr<RoutineRun> Component::StartRoutine(Routine routine)
{
    return Routines::Start(life, std::move(routine));
}

void Component::EndPendingWork()
{
    TimedCalls::CancelAll(life);
    Routines::StopAll(life);
    TaskState::EndOf(life.GetHandle());
    // Comes last, since the calls above find the pending work by the old life.
    life.Renew();
}
