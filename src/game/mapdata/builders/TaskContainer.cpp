/*
 * Runs the request loop on its own thread and adapts its pace to the workers. Each turn adds to
 * the time since the last request, and once the flow may go on and the delay has passed, it asks
 * again. PreResult counts the tasks that arrive, and these counts set the next delay.
 */
#include "game/mapdata/builders/TaskContainer.h"

#include "engine/base/Log.h"
#include "engine/run/Workers.h"
#include "framework/core/LogTools.h"

#include <algorithm>

namespace Qel::MapData {

// The container whose loop runs on this thread. A loop must not wait for itself, nor for the lock of
// somebody who waits for it.
static thread_local const TaskContainer* loopOfThisThread = nullptr;

TaskContainer::~TaskContainer()
{
    thread.reset();
}

void TaskContainer::Dispatch(TaskFlow& instance)
{
    LogTools::NotAnError("[ Executor ] Task Dispatch:{0}", IsRun());
    if (loopOfThisThread == this)
    {
        // Reached when a flow dispatches from within its own step, for instance from OnStop.
        // Setting isRun again is enough, because Loop checks it after the turn and goes on with
        // the new flow on the same thread.
        if (!isRun)
            Begin(instance);
        return;
    }

    const std::lock_guard lock(threadMutex);
    if (isRun)
        return;
    // An ended loop may still have its thread object here. It is cleared before Begin writes the
    // fields that belong to the loop.
    thread.reset();
    Begin(instance);
    thread.emplace([this](const BackgroundThread::Stop& stop) { Loop(stop); });
}

void TaskContainer::Begin(TaskFlow& instance)
{
    flow = &instance;
    GlobalStop = false;
    canNext = true;
    isRun = true;
}

void TaskContainer::Abort()
{
    if (isRun.exchange(false))
        LogTools::NotAnError("[ Executor ] Task Abort");
    if (loopOfThisThread == this)
        return;
    const std::lock_guard lock(threadMutex);
    thread.reset();
    isRun = false;
}

void TaskContainer::PreResult(std::shared_ptr<TaskBlock> task)
{
    // Counted before queueing, since a fast worker could otherwise finish first and take the count
    // to -1. The result passed to the callback is ignored, so a failed task counts as finished
    // too.
    ++*queue;
    ++target;
    Workers::Queue([task = std::move(task), queue = queue] { task->Process([queue](bool) { --*queue; }); });
}

void TaskContainer::Loop(const BackgroundThread::Stop& stop)
{
    loopOfThisThread = this;
    const auto turn = [this] {
        if (!GlobalStop)
            return Step(*flow);
        // Cleared before OnStop, so that a Dispatch made there sees a stopped loop and can restart
        // it.
        isRun = false;
        flow->OnStop();
    };
    while (isRun && RunGuarded("task loop", turn) && isRun && stop.Sleep(Gap + 1))
    {
    }
    isRun = false;
}

void TaskContainer::Step(TaskFlow& instance)
{
    const int32_t step = Gap + 1;
    // Capped so that a long wait cannot overflow. With a Gap of 100 each turn adds 101.
    delay = std::min(delay, INT32_MAX - step) + step;
    if ((!canNext && !instance.Gap(delay)) || delay < currentDelay)
        return;

    currentDelay = NextDelay(target.exchange(0) > 0);
    // Cleared before Pre, because an OnDone that arrives during the request would otherwise be
    // lost.
    canNext = false;
    instance.Pre();
    delay = step;
}

int32_t TaskContainer::NextDelay(bool gotTasks) const
{
    const int32_t shorter = currentDelay - Gap;
    const int32_t longer = currentDelay + Gap;
    const int32_t unfinished = Unfinished();
    if (gotTasks && unfinished == 0)
        return std::max<int32_t>(shorter, minDelay);
    if (gotTasks && unfinished > 0)
        return std::min<int32_t>(longer, maxDelay);
    // Without new tasks the delay drifts to the middle. With the default limits the threshold is
    // 450, so it climbs from 100 to 500 and then swings between 400 and 500.
    return currentDelay < (maxDelay - minDelay) / 2 ? longer : shorter;
}

}
