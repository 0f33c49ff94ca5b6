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

bool Namespace::DispatchAsync(const NsData& packet)
{
    switch (packet.type)
    {
    case DataType::Event:
        // At once: no answer may overtake that of an earlier packet.
        if (packet.data.IsNil() || (packet.data.IsArray() && packet.data.Size() == 0))
        {
            Error("event is miss");
            return true;
        }
        return eventSync == NeedSync::No && RunGuarded("namespace event", [&] { OnEvent(packet); });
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

void Namespace::DispatchSync(const NsData& packet)
{
    switch (packet.type)
    {
    case DataType::Connect:
        return OnGranted();
    case DataType::Disconnect:
        return OnEnded();
    case DataType::Ack:
        return OnAck(packet);
    case DataType::Error:
        return OnError(packet);
    case DataType::Event:
        if (eventSync == NeedSync::No)
            break;
        // What was left may still speak, and what its owner wished before this.
        if (!wish || state == State::LeaveDue || state == State::LeaveTold || (question && question != wish))
            return packet.id > 0 ? Queue(DataType::Ack, packet.id, {}) : void();
        if (state != State::Session)
            state = State::LapsedWithNews;
        return OnEvent(packet);
    default:
        break;
    }
    ::Log::Error("Namespace accept error type:{0}", packet.type);
}

void Namespace::OnError(const NsData& packet)
{
    const std::string text = packet.data.ToText();
    if (const Callback callback = Take(packet.id))
        return callback(::Error{text});
    // An error about an event may have no id either. Until the server confirms a leave, it speaks of what was
    // left.
    if (packet.id == 0 && question && state != State::LeaveTold)
        return OnRefused();
    ::Log::Error("Namespace accept error :{0}", text);
    if (state == State::Session) // else it speaks of what was before
        Tell([&](NamespaceListener& owner) { owner.OnError(text); });
}

}
