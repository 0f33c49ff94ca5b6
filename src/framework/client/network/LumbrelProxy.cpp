/*
 * Carries a service's events between the network thread and the main thread, and tracks its
 * sign-in. Join, Leave and Auth go through lumbrel.OnMain, since join, token and waitAuth belong
 * to the main thread. Outgoing events wait in three queues until OutQueue finds that CanSend
 * holds. Incoming ones reach OnAccept; what the listener declines there is decoded, queued by
 * Deliver and run later by InQueue.
 */
#include "framework/client/network/LumbrelProxy.h"

#include "engine/base/Log.h"
#include "engine/base/values/MessagePack.h"
#include "framework/client/network/Lumbrel.h"

namespace Qel::Corvane::Network {

bool LumbrelProxy::IsConnected() const
{
    return lumbrel.IsConnected();
}

bool LumbrelProxy::IsRuning() const
{
    return lumbrel.IsRuning();
}

void LumbrelProxy::Join()
{
    lumbrel.OnMain([this] {
        join = true;
        // A lost link that has spent its attempts tries again only when it is asked to.
        if (lumbrel.Reconnect())
            return;
        if (!IsConnected())
            return lumbrel.Connect();
        // With join already set, this asks whether the token stands accepted. OnAuthSuccess would
        // then find waitAuth false and begin nothing, so the session begins here.
        if (HasSession())
            BeginSession();
        else
            lumbrel.SetAuth(*this);
        listener.OnConnect(true);
    });
}

void LumbrelProxy::Leave()
{
    lumbrel.OnMain([this] {
        join = false;
        // OutQueue does not look at join, so events queued before the leave may still go while the
        // line can send. Otherwise they are dropped, lest they leave on a later connection.
        if (!CanSend())
            DropQueues();
        lumbrel.Disconnect(Lumbrel::Force::No);
    });
}

void LumbrelProxy::Auth(std::string newToken)
{
    lumbrel.OnMain([this, newToken = std::move(newToken)] {
        // What stands on the last token goes on, unless the server refuses this one.
        waitAuth = !HasSession() && !newToken.empty();
        token = newToken;
        if (plugin)
            plugin->OnAuthWait();
        lumbrel.SetAuth(*this);
    });
}

void LumbrelProxy::BeginSession()
{
    listener.OnSessionBegin();
    if (plugin)
        plugin->OnAuthSuccess();
}

void LumbrelProxy::EndSession()
{
    if (token.empty())
        return;
    waitAuth = true;
    if (plugin)
        plugin->OnAuthWait();
}

// Each connection sends the token twice, and begins one session.
void LumbrelProxy::OnAuthSuccess()
{
    if (std::exchange(waitAuth, false) && join)
        BeginSession();
}

// Who brings no other token tries again with this one: the server may only have been in trouble.
void LumbrelProxy::OnAuthRefresh(const std::string& reason)
{
    waitAuth = !token.empty();
    if (plugin)
        plugin->OnAuthRefresh(reason);
}

void LumbrelProxy::Send(uint8_t event, std::string data)
{
    outQueue.Push({event, std::move(data)});
}

void LumbrelProxy::SendObject(uint8_t event, const Value& data)
{
    // 100 bytes still go plain, 101 go to the queue that is sent with Snappy whatever SetCompress
    // says.
    constexpr size_t packAbove = 100;
    std::string bytes = MessagePack::Write(data);
    (bytes.size() > packAbove ? outCompressQueue : outQueue).Push({event, std::move(bytes)});
}

void LumbrelProxy::SendObject(uint8_t event, DataPacket& packet)
{
    std::string bytes;
    packet.Packet(bytes);
    outPacketQueue.Push({event, std::move(bytes)});
}

void LumbrelProxy::OutQueue()
{
    if (!CanSend())
        return;
    for (const auto& event : outQueue.PopAll())
        lumbrel.SendEvent(*this, event.code, event.data, compress);
    for (const auto& event : outCompressQueue.PopAll())
        lumbrel.SendEvent(*this, event.code, event.data, CompressType::Snappy);
    for (const auto& event : outPacketQueue.PopAll())
        lumbrel.SendEvent(*this, event.code, event.data, compress);
}

void LumbrelProxy::DropQueues()
{
    inQueue.PopAll();
    outQueue.PopAll();
    outCompressQueue.PopAll();
    outPacketQueue.PopAll();
}

Value LumbrelProxy::Decode(std::string_view packed)
{
    if (!lumbrel.backlog.Add(Backlog::DecodedSize(packed)))
        return {}; // the connection is about to be closed
    return MessageReader(0, packed).ReadObject();
}

void LumbrelProxy::Deliver(std::function<void()> step, size_t bytes)
{
    // A flat charge, so that steps without data count too: 1000 bytes are booked as 1256.
    constexpr size_t stepSize = 256;
    if (!lumbrel.backlog.Add(stepSize + bytes))
        return;
    inQueue.Push([this, step = std::move(step)] {
        if (join)
            step();
    });
}

void LumbrelProxy::OnAccept(uint8_t event, MessageReader& message)
{
    RunGuarded("service event", [&] {
        if (listener.OnAcceptAsync(event, message))
            return;
        // A message without a body gives a nil Value. Decoding happens in the capture, still on
        // the network thread.
        const auto body = message.ReadBytes();
        Deliver([this, event, data = body ? Decode(*body) : Value()] { listener.OnAcceptSync(event, data); });
    });
}

bool LumbrelProxy::InQueue()
{
    const Stopwatch spent;
    while (const auto step = inQueue.Pop())
    {
        RunGuarded("service event", *step);
        // Checked after a step, so even a slow one makes progress in each frame.
        if (spent.Milliseconds() >= Client::patienceInFrame)
            return inQueue.IsEmpty();
    }
    return true;
}

}
