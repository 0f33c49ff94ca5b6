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
        if (IsConnected())
            listener.OnConnect(true);
        else
            lumbrel.Connect();
    });
}

void LumbrelProxy::Leave()
{
    lumbrel.OnMain([this] {
        join = false;
        lumbrel.Disconnect(Lumbrel::Force::No);
    });
}

void LumbrelProxy::Auth(std::string newToken)
{
    lumbrel.OnMain([this, newToken = std::move(newToken)] {
        token = newToken;
        WaitForAuth();
        lumbrel.SetAuth(newToken, no);
    });
}

void LumbrelProxy::WaitForAuth()
{
    if (plugin)
        plugin->OnAuthWait();
}

void LumbrelProxy::Send(uint8_t event, std::string data)
{
    outQueue.Push({event, std::move(data)});
}

void LumbrelProxy::SendObject(uint8_t event, const Value& data)
{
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
    for (const auto& event : outQueue.PopAll())
        lumbrel.SendEvent(*this, event.code, event.data, compress);
    for (const auto& event : outCompressQueue.PopAll())
        lumbrel.SendEvent(*this, event.code, event.data, CompressType::Snappy);
    for (const auto& event : outPacketQueue.PopAll())
        lumbrel.SendEvent(*this, event.code, event.data, compress);
}

void LumbrelProxy::OnAccept(uint8_t event, MessageReader& message)
{
    RunGuarded("service event", [&] {
        if (!listener.OnAcceptAsync(event, message))
            inQueue.Push({event, message.ReadObject()});
    });
}

void LumbrelProxy::InQueue()
{
    for (const auto& event : inQueue.PopAll())
        RunGuarded("service event", [&] { listener.OnAcceptSync(event.code, event.data); });
}

}
