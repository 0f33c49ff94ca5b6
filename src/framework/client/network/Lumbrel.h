#pragma once

#include "framework/client/network/Client.h"
#include "framework/client/network/LumbrelProxy.h"

namespace Qel::Corvane::Network {

// The connection to the center server, which hosts numbered services. It begins as a WebSocket; the server
// names the addresses of the further transports when a service wants one.
class Lumbrel final : public Client
{
public:
    Lumbrel() : Client("/lumbrel.socket") {}
    ~Lumbrel() override { CloseTransports(); }

    // At the start, before anything connects. Numbers are 1 to 7.
    LumbrelProxy& Register(uint8_t number, ServiceListener& service);
    // The proxy of a registered service.
    LumbrelProxy& Service(uint8_t number) const { return *services.at(number); }

    // The server's address, without the path. A running client goes there at once.
    void SwitchConnect(const std::string& address);
    bool HasUrl() const { return !url.empty(); }
    void Connect();
    // Unless it is forced, only when no service is joined any more.
    void Disconnect(Force force);

    // The pump's steps.
    void ReadQueue();
    void WriteQueue();
    // Once a second: tries again when the first connection has failed, or a token is not accepted.
    void AskAgain();

private:
    friend class LumbrelProxy;

    bool NeedReadContinue(ProtocolType type, uint8_t code) const override;
    bool OnAcceptAsync(ProtocolType type, MessageReader& message) override;
    void OnAccept(ProtocolConn& conn, uint8_t code, const std::string& body, int64_t time) override;
    void OnConnConnect(ProtocolConn& conn) override;
    void OnSession(ProtocolConn& conn) override;
    void OnPingHandle() override;
    void SendClose(ProtocolConn& conn) override;
    void OnConnEnding() override;
    void DropQueues() override;
    void OnConnect(bool success) override;
    void OnReconnecting() override;
    void OnReconnect(bool success) override;
    void OnDisconnect() override;

    // False when more waits.
    bool Deliver();
    // What the services hold at the server goes with the line. They begin again with their tokens.
    void EndSessions();
    void SetAuth(LumbrelProxy& proxy);
    void SendToken(ProtocolConn& conn, LumbrelProxy& proxy);
    void SendEvent(const LumbrelProxy& proxy, uint8_t event, std::string_view body, CompressType compress);
    // The transport for what should take the given one; asks the server for that if need be.
    ProtocolConn* SelectConn(ProtocolType type);
    void Protocol(ProtocolConn& over, ProtocolType type);
    void OnProtocol(const std::string& address);
    void OnAuthAnswer(ProtocolType type, uint8_t code, std::string_view body);
    LumbrelProxy* ProxyOf(std::string_view body) const;
    template <class Step>
    void EachJoined(Step step);

    std::array<std::unique_ptr<LumbrelProxy>, 8> services;
    std::string url;
    bool isMissed = false; // the first connection has failed
    Patience patience;
};

}
