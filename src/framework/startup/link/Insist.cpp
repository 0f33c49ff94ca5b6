#include "framework/startup/link/Insist.h"

#include "engine/run/Tasks.h"
#include "framework/client/logic/ConnectManager.h"

#include <algorithm>
#include <memory>

namespace Qel::Project {

namespace {

struct Question
{
    Handle owner;
    std::function<void(const NoAnswer& again)> ask;
    int refusals = 0;
};

void Ask(const std::shared_ptr<Question>& question)
{
    if (!question->owner.IsAlive())
        return;
    question->ask([question](const std::string& error) {
        constexpr int mostUntold = 9;
        // Lost with its line, it was not refused.
        const bool isLost = error == "no connect";
        if (!isLost && question->refusals++ == mostUntold && question->owner.IsAlive())
            Corvane::Logic::ConnectManager::OnError().Raise(error);
        Tasks::After(std::max(question->refusals, 1), [question] { Ask(question); });
    });
}

}

void Insist(const Lifetime& owner, std::function<void(const NoAnswer& again)> ask)
{
    Ask(std::make_shared<Question>(owner.GetHandle(), std::move(ask)));
}

}
