#pragma once

#include "framework/client/network/Client.h"
#include "framework/client/network/Namespace.h"

#include <mutex>

namespace Qel::Corvane::Network {

// The connection to the game server: one WebSocket with a tree of namespaces.
class Quorrin final : public Client
{
public:
    Quorrin() : Client("/quorrin.socket") { root.isVital = true; }
    ~Quorrin() override { CloseTransports(); }

    void Connect(const std::string& url);
    // What is queued goes with the session.
    void Close();

    // Any thread; the root is number 0.
    Namespace& Of(uint8_t number) { return root.Of(number); }

    // The pump's steps, for up to so many packets. True while more wait.
    bool ReadQueue(int times);
    bool WriteQueue(int times);
    // Ends the requests that have waited too long.
    void OnTimeout();
    // Once a second, for what the server has not answered.
    void AskAgain();

    int64_t Timeout = 5000; // milliseconds that an answer may take

private:
    friend class Namespace;

    struct QueueData
    {
        Namespace* ns;
        NsData data;
    };

    bool NeedReadContinue(ProtocolType type, uint8_t code) const override;
    bool OnAcceptAsync(ProtocolType type, MessageReader& message) override;
    void OnAccept(ProtocolConn& conn, uint8_t code, const std::string& body, int64_t time) override;
    void OnConnConnect(ProtocolConn& conn) override;
    void OnSession(ProtocolConn& conn) override;
    void OnPingHandle() override;
    void SendClose(ProtocolConn& conn) override;
    void OnConnEnding() override;
    void DropQueues() override;
    void OnReconnecting() override;
    void OnReconnect(bool success) override;
    void OnDisconnect() override { root.Lapse(); }

    Namespace* FindReceiver(std::span<const uint8_t> path);
    void OnNamespace(std::string_view body);
    void SendPackets(const Namespace& ns, const std::vector<NsData>& packets);
    std::optional<QueueData> NextToSend();

    std::mutex tree; // guards all namespaces
    Namespace root{*this, ""};
    FifoQueue<QueueData> inQueue;
    FifoQueue<QueueData> outQueue;
    std::vector<QueueData> early; // events that wait for a session
    std::string body;             // of the frame that is being sent

    // Network thread.
    std::vector<NsData> received; // of one frame
    Namespace* lastReceiver = nullptr;
};

}
