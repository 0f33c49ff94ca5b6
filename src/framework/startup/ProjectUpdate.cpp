#include "framework/startup/ProjectUpdate.h"

#include "engine/run/Tasks.h"
#include "framework/shell/Game.h"
#include "framework/shell/LoopTimer.h"
#include "framework/ui/BasePage.h"

namespace Qel {

ProjectUpdate& ProjectUpdate::Get()
{
    // Never destroyed: other threads may bring work until the end of the process.
    static auto& instance = *new ProjectUpdate;
    return instance;
}

Task<> ProjectUpdate::OnUpdate()
{
    // The action stays here while its task is awaited: that may be a coroutine of the closure itself.
    while (const auto action = Queue.Pop())
        co_await (*action)();
}

void ProjectUpdate::Call(std::function<void()> call)
{
    Enqueue([call = std::move(call)] {
        call();
        return Tasks::Done();
    });
}

void ProjectUpdate::Send(SystemValue key, Payload payload)
{
    Call([key, payload = std::move(payload)] {
        if (BasePage* page = Game::single->CurrentPage())
            page->Send(key, payload);
    });
}

void ProjectUpdate::WaitSeconds(float time, std::function<void()> CB)
{
    Call([time, CB = std::move(CB)] { Game::single->WaitSeconds(time, CB); });
}

std::shared_ptr<LoopTimer> ProjectUpdate::GlobalLoop(float time, std::function<void()> CB)
{
    auto timer = LoopTimer::New(time, nullptr);
    Call([timer, CB = std::move(CB)] { timer->Restart(CB); });
    return timer;
}

}
