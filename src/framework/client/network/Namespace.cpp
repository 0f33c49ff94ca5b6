#include "framework/client/network/Namespace.h"

#include "engine/base/Log.h"
#include "engine/run/MainThread.h"
#include "framework/client/network/Quorrin.h"

#include <iterator>

namespace Qel::Corvane::Network {

bool Namespace::NeedConnect() const
{
    std::lock_guard lock(client.tree);
    return needConnect;
}

bool Namespace::HasSession() const
{
    return hasSession && IsConnected() && client.IsConnected();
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

bool Namespace::Connect(std::optional<std::string> newQuery, bool force)
{
    Value data = newQuery ? Value("/?" + *newQuery) : Value();
    {
        std::lock_guard lock(client.tree);
        const bool isEnded = state == ConnectionState::Disconnected;
        if (needConnect && !isEnded && !force)
            return true;
        needConnect = true;
        query = std::move(newQuery);
        patience.OnAsked(client.LocalTimestamp(), client.Timeout);
        if (state != ConnectionState::Reconnecting)
            state = ConnectionState::Connecting;
    }
    Queue(DataType::Connect, 0, std::move(data));
    EndSession();
    return false;
}

void Namespace::Reconnect()
{
    std::optional<std::string> same;
    {
        std::lock_guard lock(client.tree);
        // The word that it was left may have gone with the line.
        if (!needConnect && isLeaving)
            Queue(DataType::Disconnect, 0, {});
        if (!needConnect)
            return;
        state = ConnectionState::Reconnecting;
        patience = {};
        same = query;
    }
    Connect(std::move(same), true);
}

void Namespace::End()
{
    state = ConnectionState::Disconnected;
    needConnect = needConnect && isVital;
    if (needConnect) // else its owner has left
        patience.OnFailed(client.LocalTimestamp());
}

void Namespace::AskAgain(int64_t now)
{
    std::optional<std::string> same;
    {
        std::lock_guard lock(client.tree);
        if (!needConnect || !isVital || IsConnected() || !patience.IsOver(now))
            return;
        if (state != ConnectionState::Disconnected)
            patience.OnFailed(now); // it was not answered
        else if (nsp.empty())
            state = ConnectionState::Reconnecting; // the owner asked for the first connection only
        same = query;
    }
    ::Log::Warning("Namespace {0} is asked for again", nsp.empty() ? 0 : uint8_t(nsp[0]));
    Connect(std::move(same), true);
}

bool Namespace::IsAwaited() const
{
    std::lock_guard lock(client.tree);
    return needConnect && line != client.line;
}

bool Namespace::IsPending(int32_t id) const
{
    std::lock_guard lock(client.tree);
    return callbacks.contains(id);
}

void Namespace::InlineReconnect()
{
    for (Namespace* child : Children())
        child->Reconnect();
}

void Namespace::OnAuthSuccess()
{
    client.root.InlineReconnect();
}

void Namespace::Disconnect()
{
    Leave();
    isEndOwed = false; // its owner knows, those below it do not
    EndSession();
    for (Namespace* ns : Tree())
    {
        std::map<int32_t, Request> dropped; // their callbacks may hold anything: they go without the lock
        std::lock_guard lock(client.tree);
        dropped.swap(ns->callbacks);
    }
}

void Namespace::Leave()
{
    {
        std::lock_guard lock(client.tree);
        state = ConnectionState::Disconnecting;
        isEndOwed = std::exchange(needConnect, false) || isEndOwed; // who waits for one hears of it too
        isLeaving = true;
        leaves++;
    }
    Queue(DataType::Disconnect, 0, {});
    for (Namespace* child : Children())
        child->Leave();
}

void Namespace::EndSession()
{
    hasSession = false;
    std::vector<int32_t> calls;
    {
        std::lock_guard lock(client.tree);
        for (const auto& [id, request] : callbacks)
            if (request.isCall)
                calls.push_back(id);
    }
    for (const int32_t id : calls)
        FailUnconnected(Take(id), NeedSync::Yes);
    if (isEndOwed.exchange(false))
        Tell([](NamespaceListener& owner) { owner.OnSessionEnd(); });
    for (Namespace* child : Children())
        child->EndSession();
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
    if (state == ConnectionState::Connected && (!isCall || client.IsConnected()))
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
            if (IsAwaited())
                client.outQueue.Push({this, packet});
            else
                client.SendPackets(*this, {packet});
        });
    else
        FailUnconnected(std::move(callback), sync);
}

}
