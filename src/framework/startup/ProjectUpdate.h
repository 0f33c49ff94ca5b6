#pragma once

#include "engine/base/FifoQueue.h"
#include "engine/base/calls/Payload.h"
#include "engine/run/Task.h"
#include "framework/core/interfaces/GameServices.h"
#include "framework/core/messages/SystemValue.h"

#include <functional>
#include <memory>

namespace Qel {

class LoopTimer;

// The shell's own queue of work for the main thread, and the first manager of the root object. Each frame it
// is drained in order, one piece after the other; what takes longer than a frame holds back the rest only
// until the next one. A failing piece ends that frame's drain.
class ProjectUpdate final : public GameManager
{
public:
    using Action = std::function<Task<>()>;

    // The one that the root object runs.
    static ProjectUpdate& Get();

    // Any thread, as all below.
    void Enqueue(Action action) { Queue.Push(std::move(action)); }
    void Call(std::function<void()> call);

    // To the page that is current then; without one the message is dropped.
    void Send(SystemValue key, Payload payload = {});
    // Counted from the drain that takes it.
    void WaitSeconds(float time, std::function<void()> CB);
    std::shared_ptr<LoopTimer> GlobalLoop(float time, std::function<void()> CB);

    void OnInit() override {}
    Task<> OnUpdate() override;
    void OnDestroy() override {}
    void OnPage(BasePage* /*page*/) override {}

private:
    FifoQueue<Action> Queue;
};

}
