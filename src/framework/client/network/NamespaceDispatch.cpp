#include "engine/base/Log.h"
#include "framework/client/network/Quorrin.h"

// What a namespace does with the packets that the server sends.
namespace Qel::Corvane::Network {

namespace {

Result<Value> AnswerOf(const NsData& packet)
{
    return packet.data.IsArray() ? packet.data : Value();
}

}

Namespace::Callback Namespace::Take(int32_t id)
{
    std::lock_guard lock(client.tree);
    const auto request = callbacks.extract(id);
    return request ? std::move(request.mapped().callback) : nullptr;
}

bool Namespace::DispatchAsync(const NsData& packet)
{
    switch (packet.type)
    {
    case DataType::Connect:
    {
        std::lock_guard lock(client.tree);
        state = ConnectionState::Connected;
        isLeaving = false;
        return false;
    }
    case DataType::Disconnect:
    {
        std::lock_guard lock(client.tree);
        // The owner left and has asked to come back since: this only ends what was before.
        if (std::exchange(isLeaving, false) && needConnect)
            return true;
        End();
        return false;
    }
    case DataType::Event:
    {
        // At once: no answer may overtake that of an earlier packet.
        if (packet.data.IsNil() || (packet.data.IsArray() && packet.data.Size() == 0))
        {
            Error("event is miss");
            return true;
        }
        if (eventSync == NeedSync::No)
            return RunGuarded("namespace event", [&] { OnEvent(packet); });
        // Until the server confirms a leave, its events belong to what was left.
        std::lock_guard lock(client.tree);
        return isLeaving;
    }
    case DataType::Ack:
        if (IsForMain(packet.id))
            return false;
        OnAck(packet);
        return true;
    case DataType::Protocol: // all goes over the one WebSocket
        return true;
    default:
        return false;
    }
}

void Namespace::OnEvent(const NsData& packet)
{
    const std::span<const Value> items = packet.data.Items();
    if (!listener || items.empty() || !items[0].IsByte())
        throw DataError("the event has no number or nobody takes it");
    Value answer = listener->OnEvent(items[0].ToByte(), items.subspan(1));
    if (packet.id > 0)
        Queue(DataType::Ack, packet.id, std::move(answer));
}

bool Namespace::IsForMain(int32_t id) const
{
    std::lock_guard lock(client.tree);
    const auto request = callbacks.find(id);
    return request != callbacks.end() && request->second.sync == NeedSync::Yes;
}

void Namespace::OnAck(const NsData& packet)
{
    if (const Callback callback = Take(packet.id))
        RunGuarded("answer", callback, AnswerOf(packet));
    else
        Error(Format("Ack is error, id is miss,{0}", packet.id));
}

void Namespace::OnConnected(Arrival arrival)
{
    {
        std::lock_guard lock(client.tree);
        line = arrival.line;
    }
    // When it is being connected anew since, its owner would send into nothing: that answer counts.
    if (const auto now = State(); now == ConnectionState::Connecting || now == ConnectionState::Reconnecting)
        return;
    if (IsConnected() && !IsAwaited())
    {
        if (isEndOwed.exchange(true))
            Tell([](NamespaceListener& owner) { owner.OnSessionEnd(); });
        hasSession = true;
        Tell([](NamespaceListener& owner) { owner.OnSessionBegin(); });
    }
    const bool isBack = arrival.state == ConnectionState::Reconnecting;
    Tell([&](NamespaceListener& owner) { isBack ? owner.OnReconnect(true) : owner.OnConnect(true); });
    // Those below the root wait until the player is signed in again.
    if (isBack && !nsp.empty())
        InlineReconnect();
}

void Namespace::DispatchSync(const NsData& packet, Arrival arrival)
{
    switch (packet.type)
    {
    case DataType::Connect:
        return OnConnected(arrival);
    case DataType::Disconnect:
        if (!IsConnected())
            EndSession();
        return Tell([](NamespaceListener& owner) { owner.OnDisconnect(); });
    case DataType::Ack:
        return OnAck(packet);
    case DataType::Error:
        return OnError(packet);
    case DataType::Event:
        if (eventSync == NeedSync::No)
            break;
        if (arrival.leaves != leaves)
            return;
        isEndOwed = true; // the owner may put things up again on what he hears
        return OnEvent(packet);
    default:
        break;
    }
    ::Log::Error("Namespace accept error type:{0}", packet.type);
}

void Namespace::OnRefused(ConnectionState during)
{
    // Closed, so that the next Connect is sent. The root stays as it is: every new line asks for it again.
    if (!nsp.empty())
    {
        std::lock_guard lock(client.tree);
        End();
    }
    const bool isBack = during == ConnectionState::Reconnecting;
    Tell([&](NamespaceListener& owner) { isBack ? owner.OnReconnect(false) : owner.OnConnect(false); });
}

void Namespace::OnError(const NsData& packet)
{
    const std::string text = packet.data.ToText();
    if (const Callback callback = Take(packet.id))
        return callback(::Error{text});
    const ConnectionState now = State();
    if (packet.id == 0 && (now == ConnectionState::Connecting || now == ConnectionState::Reconnecting))
        return OnRefused(now);
    ::Log::Error("Namespace accept error :{0}", text);
    Tell([&](NamespaceListener& owner) { owner.OnError(text); });
}

void Namespace::Expire(int64_t now)
{
    std::vector<Callback> expired;
    {
        std::lock_guard lock(client.tree);
        for (auto request = callbacks.begin(); request != callbacks.end();)
            if (request->second.timeout < now)
            {
                expired.push_back(std::move(request->second.callback));
                request = callbacks.erase(request);
            }
            else
                ++request;
    }
    for (const Callback& callback : expired)
        RunGuarded("expired request", callback, ::Error{"timeout"});
}

}
