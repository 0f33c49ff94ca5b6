#pragma once

#include "engine/base/FifoQueue.h"
#include "framework/client/network/ClientListener.h"
#include "framework/client/network/Patience.h"
#include "framework/client/network/frames/MessageReader.h"
#include "framework/client/network/frames/MessageWriter.h"
#include "framework/client/network/frames/ProtocolType.h"

#include <atomic>
#include <functional>

namespace Qel::Corvane::Network {

class Lumbrel;

// A service of the center server, on this side.
class ServiceListener : public virtual ClientListener
{
public:
    // An event, on the network thread. True when it is dealt with; else the message must not have been read.
    virtual bool OnAcceptAsync(uint8_t /*event*/, MessageReader& /*message*/) { return false; }
    // An event that was not dealt with, on the main thread.
    virtual void OnAcceptSync(uint8_t /*event*/, const Value& /*data*/) {}
};

// Follows the sign-in of a service, on the main thread.
class ServicePlugin
{
public:
    virtual ~ServicePlugin() = default;

    virtual void OnAuthRefresh(const std::string& reason) = 0; // the server asks for another token
    virtual void OnAuthSuccess() = 0;                          // the service's session has begun
    virtual void OnAuthWait() {}                               // a token is on its way
};

// What a service has of the center client. Any thread.
class LumbrelProxy
{
public:
    LumbrelProxy(Lumbrel& lumbrel, uint8_t number, ServiceListener& listener)
        : lumbrel(lumbrel), no(number), listener(listener)
    {
    }

    bool IsConnected() const;
    bool IsRuning() const;
    // Connected, and not waiting for its token to be accepted. Main thread.
    bool CanSend() const { return IsConnected() && !waitAuth; }
    // Joined, and the server has accepted the token on this line. Main thread.
    bool HasSession() const { return join && CanSend() && !token.empty(); }

    // Set by the service at its start.
    ServicePlugin* plugin = nullptr;
    void SetCompress(CompressType value) { compress = value; }
    // The transport that the service's events should take. The token of a Safe service takes no other.
    void SetProtocolType(ProtocolType value) { protocolType = value; }

    // The connection stands while any service has joined.
    void Join();
    void Leave();
    void Auth(std::string token);

    // Events leave with the next pump that can send: plain ones first, then packed ones, then packets.
    void Send(uint8_t event, std::string data);
    void SendObject(uint8_t event, const Value& data);
    void SendObject(uint8_t event, DataPacket& packet);

    // For OnAcceptAsync. Queues a step for the main thread, in order with the service's other events.
    // `bytes` is what it holds beside the results of Decode.
    void Deliver(std::function<void()> step, size_t bytes = 0);
    // For OnAcceptAsync. Decodes MessagePack that is then held for the main thread. Throws DataError.
    Value Decode(std::string_view packed);

private:
    friend class Lumbrel;

    struct LumbrelByteData
    {
        uint8_t code;
        std::string data;
    };

    void OnAccept(uint8_t event, MessageReader& message);
    // False when the rest has to wait for the next frame.
    bool InQueue();
    void OutQueue();
    void DropQueues();
    void BeginSession();
    void EndSession();
    void OnAuthSuccess();
    void OnAuthRefresh(const std::string& reason);

    Lumbrel& lumbrel;
    const uint8_t no;
    ServiceListener& listener;
    std::atomic<CompressType> compress = CompressType::None;
    std::atomic<ProtocolType> protocolType = ProtocolType::Default;
    FifoQueue<std::function<void()>> inQueue;
    FifoQueue<LumbrelByteData> outQueue;
    FifoQueue<LumbrelByteData> outCompressQueue;
    FifoQueue<LumbrelByteData> outPacketQueue;

    // Main thread.
    bool join = false;
    std::string token;     // empty while the service needs none
    bool waitAuth = false; // the server has not accepted it yet
    Patience patience;     // with a token that is not accepted
};

}
