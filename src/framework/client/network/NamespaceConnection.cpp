#include "engine/base/Log.h"
#include "framework/client/network/Quorrin.h"

#include <algorithm>

// How a namespace is connected, by the rule and the table in Namespace.h.
namespace Qel::Corvane::Network {

bool Namespace::Connect(std::optional<std::string> query, bool force)
{
    const bool isWished = wish && !force;
    isMet = isWished && state == State::Session;
    if (isWished)
        return true;
    wish = Wish(std::move(query));
    if (force && question == wish) // the same question, asked once more
        GiveUp();
    EndSession();
    Settle();
    return false;
}

void Namespace::Disconnect()
{
    std::vector<Namespace*> told;
    for (Namespace* ns : Tree())
    {
        if (std::exchange(ns->wish, std::nullopt) && ns != this)
            told.push_back(ns);
        if (ns->state >= State::Lapsed)
            ns->state = State::LeaveDue;
        ns->Settle();
        ns->FailCalls();
        ns->TakeAll([](const Request&) { return true; });
    }
    // Who leaves knows of it. Those below hear of it also when they still wait for a session.
    for (const Namespace* ns : told)
        ns->Tell([](NamespaceListener& owner) { owner.OnSessionEnd(); });
}

void Namespace::OnAuthSuccess()
{
    for (Namespace* child : client.root.Children())
        child->Settle();
}

void Namespace::Settle()
{
    if (question || !client.IsConnected())
        return;
    if (state == State::LeaveDue)
    {
        state = State::LeaveTold;
        Queue(DataType::Disconnect, 0, {});
    }
    // Without the root's session nobody is signed in, so the server would refuse all others.
    const bool isEarly = this != &client.root && !client.root.IsConnected();
    if (!wish || state == State::Session || isEarly)
        return;
    question = wish;
    Queue(DataType::Connect, 0, wish->query ? Value("/?" + *wish->query) : Value());
    if (!patience)
        patience.emplace();
    // To ask for a channel twice does no harm, so the player need not wait as long as for other answers.
    constexpr int64_t timeToAnswer = 5000;
    patience->OnAsked(client.LocalTimestamp(), std::min(client.Timeout, timeToAnswer));
}

void Namespace::AskAgain(int64_t now)
{
    const bool isSettled = state == State::Session || (!question && !wish);
    if (isSettled || !patience)
        return;
    // A server from which nothing at all comes has forgotten nothing.
    if (question && client.IsSilent())
        return patience->OnSilence(now);
    if (!patience->IsOver(now))
        return;
    if (question)
        patience->OnFailed(now);
    GiveUp();
    ::Log::Warning("Namespace {0} is asked for again", nsp.empty() ? 0 : uint8_t(nsp[0]));
    Settle();
}

void Namespace::GiveUp()
{
    if (!question)
        return;
    // The server may have granted it.
    if (state < State::Lapsed)
        state = question == wish ? State::Lapsed : State::LeaveDue;
    question.reset();
    late++;
}

void Namespace::EndSession()
{
    if (state >= State::LapsedWithNews)
    {
        state = State::Lapsed;
        FailCalls();
        Tell([](NamespaceListener& owner) { owner.OnSessionEnd(); });
    }
    for (Namespace* child : Children())
        child->Lapse();
}

void Namespace::Lapse()
{
    EndSession();
    GiveUp();
    if (state == State::LeaveTold)
        state = State::LeaveDue;
    late = 0;
    patience.reset();
}

void Namespace::OnGranted()
{
    // A late one speaks of what was left since, or once more of the session that an earlier one has begun.
    if (late > 0 && (state == State::LeaveTold || state == State::Session))
        return void(late--);
    EndSession();
    const std::optional<Wish> granted = std::exchange(question, std::nullopt);
    if (!wish || (granted && granted != wish))
    {
        state = State::LeaveDue;
        if (wish)
            Tell([&](NamespaceListener& owner) { owner.OnOvertaken(granted->query.value_or("")); });
        return Settle();
    }
    state = State::Session;
    if (!patience)
        patience.emplace();
    const bool isBack = std::exchange(isMet, true);
    Tell([](NamespaceListener& owner) { owner.OnSessionBegin(); });
    Tell([&](NamespaceListener& owner) { isBack ? owner.OnReconnect(true) : owner.OnConnect(true); });
    // Those below the root wait until the player is signed in.
    if (!nsp.empty())
        for (Namespace* child : Children())
            child->Settle();
}

void Namespace::OnRefused()
{
    if (std::exchange(question, std::nullopt) != wish)
        return Settle();
    Fail();
    Tell([&](NamespaceListener& owner) { isMet ? owner.OnReconnect(false) : owner.OnConnect(false); });
}

void Namespace::OnEnded()
{
    const State before = state;
    EndSession();
    // The answer tells what there is now. Back at None, each second such word would bring one more question.
    if (question && before >= State::Lapsed)
        return;
    state = State::None;
    if (question && before == State::None)
    {
        GiveUp();
        return Settle();
    }
    if (question || (wish && before < State::Lapsed))
        return;
    if (wish)
        Fail();
    Tell([](NamespaceListener& owner) { owner.OnDisconnect(); });
}

void Namespace::Fail()
{
    if (!isVital)
    {
        wish.reset();
        state = State::None;
    }
    else if (patience)
        patience->OnFailed(client.LocalTimestamp());
}

}
