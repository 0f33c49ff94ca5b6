/*
 * Repeats a question by timers until it is answered. An answer needs no call to end the chain:
 * when ask does not call again, no new timer is set and the shared Question goes with its last
 * holder.
 */
#include "framework/startup/link/Insist.h"

#include "engine/base/Clock.h"
#include "engine/run/Tasks.h"
#include "framework/client/Client.h"
#include "framework/client/logic/channels/Channel.h"
#include "framework/client/network/Patience.h"

#include <memory>

namespace Qel::Project {

namespace {

struct Question
{
    Handle owner;
    const Corvane::Logic::Channel& channel;
    std::function<void(const NoAnswer& again)> ask;
    Refusals refusals;
    int untold = 5;
    Corvane::Network::Patience patience;
};

void Ask(const std::shared_ptr<Question>& question)
{
    constexpr double secondsToLook = 0.5;
    const auto askIn = [question](double seconds) { Tasks::After(seconds, [question] { Ask(question); }); };
    // Tested before channel is touched, which is held only by reference.
    if (!question->owner.IsAlive())
        return;
    if (!Corvane::Client::OfflineMode() && !question->channel.IsConnected())
        return askIn(secondsToLook);
    question->ask([question, askIn](const std::string& error) {
        // Lost with its session, it was not refused.
        if (error == "no connect")
            return askIn(secondsToLook);
        // From 5, five refusals count down to 0 and the sixth raises the error; below 0 later ones
        // stay silent. Lost sessions returned above and do not count.
        if (question->refusals == Refusals::Told && question->untold-- == 0 && question->owner.IsAlive())
            Corvane::Logic::ConnectManager::OnError().Raise(error);
        askIn(question->patience.OnFailed(Clock::RealMilliseconds()));
    });
}

}

void Insist(const Lifetime& owner, const Corvane::Logic::Channel& channel,
            std::function<void(const NoAnswer& again)> ask, Refusals refusals)
{
    Ask(std::make_shared<Question>(owner.GetHandle(), channel, std::move(ask), refusals));
}

}
