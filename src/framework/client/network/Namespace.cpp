#include "framework/client/network/Namespace.h"

#include "engine/base/Log.h"
#include "engine/run/MainThread.h"
#include "framework/client/network/Quorrin.h"

#include <iterator>

namespace Qel::Corvane::Network {

bool Namespace::IsConnected() const
{
    return there == There::Session && client.IsConnected();
}

Namespace& Namespace::Of(uint8_t number)
{
    if (number == 0)
        return *this;
    std::lock_guard lock(client.tree);
    auto& child = nss[number];
    if (!child)
        child = std::make_unique<Namespace>(client, nsp + static_cast<char>(number));
    return *child;
}

Namespace& Namespace::With(std::span<const uint8_t> path)
{
    return path.empty() ? *this : Of(path[0]).With(path.subspan(1));
}

Namespace* Namespace::Find(std::span<const uint8_t> path)
{
    std::lock_guard lock(client.tree);
    Namespace* found = this;
    for (const uint8_t number : path)
    {
        const auto child = found->nss.find(number);
        if (number != 0 && child == found->nss.end())
            return nullptr;
        if (number != 0)
            found = child->second.get();
    }
    return found;
}

std::vector<Namespace*> Namespace::Children() const
{
    std::lock_guard lock(client.tree);
    std::vector<Namespace*> children;
    for (const auto& [number, child] : nss)
        children.push_back(child.get());
    return children;
}

std::vector<Namespace*> Namespace::Tree()
{
    std::vector<Namespace*> all = {this};
    for (size_t i = 0; i < all.size(); i++)
        std::ranges::copy(all[i]->Children(), std::back_inserter(all));
    return all;
}

bool Namespace::IsPending(int32_t id) const
{
    std::lock_guard lock(client.tree);
    return callbacks.contains(id);
}

Namespace::Callback Namespace::Take(int32_t id)
{
    std::lock_guard lock(client.tree);
    const auto request = callbacks.extract(id);
    return request ? std::move(request.mapped().callback) : nullptr;
}

template <class Test>
std::vector<Namespace::Callback> Namespace::TakeAll(Test test)
{
    std::vector<Callback> taken;
    std::lock_guard lock(client.tree);
    std::erase_if(callbacks, [&](auto& entry) {
        const bool isTaken = test(entry.second);
        if (isTaken)
            taken.push_back(std::move(entry.second.callback));
        return isTaken;
    });
    return taken;
}

bool Namespace::Connect(std::optional<std::string> query, bool force)
{
    const bool isWished = wish && !force;
    isMet = isWished && there == There::Session;
    if (isWished)
        return true;
    wish = Wish(std::move(query));
    if (force && asked == wish) // the same question, asked once more
        GiveUpAnswer();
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
        if (ns->there >= There::Lapsed)
            ns->there = There::Left;
        ns->Settle();
        ns->FailCalls();
        ns->TakeAll([](const Request&) { return true; });
    }
    // Who leaves knows of it. Those below hear of it also when they still wait for a session.
    for (const Namespace* ns : told)
        ns->Tell([](NamespaceListener& owner) { owner.OnSessionEnd(); });
}

void Namespace::Settle()
{
    if (asked || !client.IsConnected())
        return;
    if (there == There::Left)
    {
        there = There::Leaving;
        Queue(DataType::Disconnect, 0, {});
    }
    // Without the root's session nobody is signed in, so the server would refuse all others.
    const bool isEarly = this != &client.root && !client.root.IsConnected();
    if (!wish || there == There::Session || isEarly)
        return;
    asked = wish;
    Queue(DataType::Connect, 0, wish->query ? Value("/?" + *wish->query) : Value());
    if (!patience)
        patience.emplace();
    patience->OnAsked(client.LocalTimestamp(), client.Timeout);
}

void Namespace::AskAgain(int64_t now)
{
    // A refusal may have been taken for a word on what was left.
    const bool isInDoubt = wish && (isVital || there == There::Leaving);
    const bool isSettled = there == There::Session || (asked == wish && !isInDoubt);
    if (isSettled || !patience)
        return;
    // A server from which nothing at all comes has forgotten nothing. Once it speaks, it has its time to
    // answer.
    if (asked && client.IsSilent())
        return patience->OnAsked(now, client.Timeout);
    if (!patience->IsOver(now))
        return;
    if (asked)
        patience->OnFailed(now);
    const bool wasLeft = IsLeft();
    GiveUpAnswer();
    ::Log::Warning("Namespace {0} is asked for again", nsp.empty() ? 0 : uint8_t(nsp[0]));
    Settle();
    // That the former one is left may still be confirmed, which is no answer to the question.
    if (wasLeft && there == There::Lapsed)
        there = There::Left;
}

void Namespace::GiveUpAnswer()
{
    late += asked.has_value();
    if (there < There::Lapsed && (asked || there == There::Leaving))
        there = asked && asked == wish ? There::Lapsed : There::Left;
    asked.reset();
}

void Namespace::EndSession()
{
    if (there >= There::Heard)
    {
        there = There::Lapsed;
        FailCalls();
        Tell([](NamespaceListener& owner) { owner.OnSessionEnd(); });
    }
    for (Namespace* child : Children())
        child->Lapse();
}

void Namespace::Lapse()
{
    EndSession();
    GiveUpAnswer();
    late = 0;
    patience.reset();
}

void Namespace::OnAuthSuccess()
{
    for (Namespace* child : client.root.Children())
        child->Settle();
}

void Namespace::FailCalls()
{
    for (Callback& call : TakeAll([](const Request& request) { return request.isCall; }))
        FailUnconnected(std::move(call), NeedSync::Yes);
}

void Namespace::Expire(int64_t now)
{
    for (const Callback& callback : TakeAll([&](const Request& request) { return request.timeout < now; }))
        RunGuarded("expired request", callback, ::Error{"timeout"});
}

void Namespace::FailUnconnected(Callback callback, NeedSync sync)
{
    if (!callback)
        return;
    auto fail = [callback = std::move(callback)] { RunGuarded("answer", callback, ::Error{"no connect"}); };
    if (sync == NeedSync::No || MainThread::IsMainThread())
        fail();
    else
        MainThread::Post(std::move(fail));
}

void Namespace::Queue(DataType type, int32_t id, Value data)
{
    client.outQueue.Push({this, {type, id, Value::Bytes(nsp), std::move(data)}});
}

void Namespace::Error(const std::string& message, int32_t id)
{
    Queue(DataType::Error, id, message);
}

std::optional<NsData> Namespace::Event(uint8_t event, ValueArray parameters, Callback callback, NeedSync sync,
                                       bool isCall)
{
    Value data = Value::Array(1 + parameters.size());
    data.EditItems()[0] = event;
    std::ranges::move(parameters, data.EditItems().begin() + 1);
    NsData packet{DataType::Event, 0, Value::Bytes(nsp), std::move(data)};
    const int64_t timeout = client.LocalTimestamp() + client.Timeout;
    std::lock_guard lock(client.tree);
    if (isCall ? IsConnected() : there >= There::Lapsed)
    {
        if (callback)
            callbacks[packet.id = ++ackId] = {timeout, sync, std::move(callback), isCall};
        return packet;
    }
    ::Log::Error("Namespace {0} not connect", nsp.empty() ? 0 : uint8_t(nsp[0]));
    return std::nullopt;
}

void Namespace::Emit(uint8_t event, ValueArray parameters, Callback callback, NeedSync sync)
{
    if (auto packet = Event(event, std::move(parameters), std::move(callback), sync))
        client.outQueue.Push({this, *std::move(packet)});
}

void Namespace::Call(uint8_t event, ValueArray parameters, Callback callback)
{
    if (auto packet = Event(event, std::move(parameters), callback, NeedSync::Yes, true))
        client.outQueue.Push({this, *std::move(packet)});
    else
        FailUnconnected(std::move(callback), NeedSync::Yes);
}

void Namespace::EmitImmediate(uint8_t event, ValueArray parameters, Callback callback, NeedSync sync)
{
    if (auto packet = Event(event, std::move(parameters), callback, sync))
        client.OnMain([this, packet = *std::move(packet)] {
            if (IsLapsed())
                client.outQueue.Push({this, packet});
            else
                client.SendPackets(*this, {packet});
        });
    else
        FailUnconnected(std::move(callback), sync);
}

}
