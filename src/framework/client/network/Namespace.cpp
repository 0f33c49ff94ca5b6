/*
 * Keeps the tree of channels and the requests that wait for an answer. Event builds a packet and
 * files its callback under a new id; Emit and Call then queue the packet, while EmitImmediate
 * sends it from the main thread. An answer, a time limit or a lost session takes the callback out
 * again through Take or TakeAll. The lock client.tree guards children and requests, and is
 * released before a callback runs.
 */
#include "framework/client/network/Namespace.h"

#include "engine/base/Log.h"
#include "engine/run/MainThread.h"
#include "framework/client/network/Quorrin.h"

#include <iterator>

namespace Qel::Corvane::Network {

bool Namespace::IsConnected() const
{
    return state == State::Session && client.IsConnected();
}

Namespace& Namespace::Of(uint8_t number)
{
    if (number == 0)
        return *this;
    std::lock_guard lock(client.tree);
    // The first use leaves an empty slot, filled below. A child's nsp is its parent's plus one
    // byte, so Of(3).Of(5) from the root holds the bytes 3 and 5.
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
        // A 0 stays where it is, as in Of, so {0, 3} finds the same channel as {3}.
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
    // The list grows while it is walked, hence the index instead of an iterator. Parents come
    // before their children.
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
    // Looked up and removed under one lock, so an answer and a time limit can't both get the
    // callback; the later one gets an empty one.
    const auto request = callbacks.extract(id);
    return request ? std::move(request.mapped().callback) : nullptr;
}

std::vector<Namespace::Callback> Namespace::TakeAll(const std::function<bool(const Request&)>& test)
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

void Namespace::FailCalls()
{
    for (Callback& call : TakeAll([](const Request& request) { return request.isCall; }))
        FailUnconnected(std::move(call), NeedSync::Yes);
}

void Namespace::Expire(int64_t now)
{
    // A request whose limit is 5000 still waits at 5000 and fails at 5001. The callback runs on
    // the calling thread, whatever its sync says.
    for (const Callback& callback : TakeAll([&](const Request& request) { return request.timeout < now; }))
        RunGuarded("expired request", callback, ::Error{"timeout"});
}

void Namespace::FailUnconnected(Callback callback, NeedSync sync)
{
    if (!callback)
        return;
    auto fail = [callback = std::move(callback)] { RunGuarded("answer", callback, ::Error{"no connect"}); };
    // With NeedSync::No the callback runs before the caller gets control back, on whichever thread
    // that is.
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
    // The number goes first, as OnEvent expects it: event 7 with two parameters becomes an array
    // of three.
    data.EditItems()[0] = event;
    std::ranges::move(parameters, data.EditItems().begin() + 1);
    NsData packet{DataType::Event, 0, Value::Bytes(nsp), std::move(data)};
    const int64_t timeout = client.LocalTimestamp() + client.Timeout;
    std::lock_guard lock(client.tree);
    // Checked under the same lock that files the request. EndSession changes the state before
    // FailCalls takes this lock, so a call is either refused here or found there. Other events are
    // also accepted while lapsed.
    if (isCall ? IsConnected() : state >= State::Lapsed)
    {
        // Ids start at 1 in each channel; 0 remains for events that expect no answer.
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
    // The callback is copied, not moved, because Event drops its own when it refuses and the
    // branch below still needs one.
    if (auto packet = Event(event, std::move(parameters), callback, NeedSync::Yes, true))
        client.outQueue.Push({this, *std::move(packet)});
    else
        FailUnconnected(std::move(callback), NeedSync::Yes);
}

void Namespace::EmitImmediate(uint8_t event, ValueArray parameters, Callback callback, NeedSync sync)
{
    if (auto packet = Event(event, std::move(parameters), callback, sync))
        client.OnMain([this, packet = *std::move(packet)] {
            // The session may have ended since Event accepted the packet. It then waits in the
            // queue for the next one.
            if (IsLapsed())
                client.outQueue.Push({this, packet});
            else
                client.SendPackets(*this, {packet});
        });
    else
        FailUnconnected(std::move(callback), sync);
}

}
