#pragma once

#include "engine/base/Clock.h"
#include "engine/base/FifoQueue.h"
#include "framework/client/network/Backlog.h"
#include "framework/client/network/ClientListener.h"
#include "framework/client/network/frames/MessageWriter.h"
#include "framework/client/network/frames/ProtocolConn.h"

#include <array>
#include <atomic>
#include <limits>
#include <memory>
#include <optional>

namespace Qel::Corvane::Network {

// The connection to one of the two servers: a session that up to three transports carry. It comes back by
// itself when the line is cut, keeps the line alive and knows the server's clock.
//
// It lives on the main thread, which calls Refresh once a frame. The network thread only reads frames: what a
// subclass can handle there is done at once, all else waits for Refresh.
class Client : public virtual ClientListener
{
public:
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    // Any thread.
    ConnectionState State() const { return state; }
    bool IsConnected() const { return state == ConnectionState::Connected; }
    bool IsRuning() const;
    int64_t ServerTimestamp() const { return LocalTimestamp() + DiffTimestamp; }
    // Bytes so far, each frame with its code.
    int64_t InData() const { return inData; }
    int64_t OutData() const { return outData; }

    // To be set before the first connection.
    void SetApp(std::string appId, std::string version, std::string token);
    ClientListener* listener = nullptr;
    ClientIpCustom* Custom = nullptr;
    // Milliseconds since 1970; asked on any thread.
    std::function<int64_t()> LocalTimestamp = Clock::UnixMilliseconds;
    int ReconnectTimes = 10;
    int ReconnectTimeout = 1; // seconds between attempts
    // A server that exceeds its limit loses the connection.
    Backlog backlog;

    // The server's clock less the local one, in milliseconds.
    std::atomic<int64_t> DiffTimestamp = 0;
    std::atomic<int64_t> PingTime = 0; // one way
    int64_t LastPingTimestamp = 0;
    int64_t LastTimestamp = 0; // of the last frame sent

    // Milliseconds a frame for what one source has sent. The rest waits for the next frame, in order.
    static constexpr int64_t patienceInFrame = 5;

    enum class Force : bool
    {
        No,
        Yes
    };

    void Refresh();
    // On one of the transports an answer is some seconds overdue, and nothing else has come either.
    bool IsSilent() const;
    // Tries all known transports at once with a fresh budget; only while reconnecting.
    bool Reconnect();
    // Looks at the transports of a running client anew: those that are missing are opened again.
    void UpdateReconnectState();
    // Ends the session until Reconnect opens a new one. Only while it is connected.
    void Rest();
    // For who learns that the server has ended the session: it ends here too, and is not tried again.
    void OnClose();
    // Unless it is forced, closes the line when nothing came for several pings, and sooner a transport that
    // is silent beside others.
    void Ping(Force force);

protected:
    explicit Client(std::string webSocketPath) : webSocketPath(std::move(webSocketPath)) {}

    // Whether a frame of this code carries a length. Network thread.
    virtual bool NeedReadContinue(ProtocolType type, uint8_t code) const = 0;
    // Network thread. False leaves the message to OnAccept, which must not have been read then.
    virtual bool OnAcceptAsync(ProtocolType type, MessageReader& message) = 0;
    virtual void OnAccept(ProtocolConn& conn, uint8_t code, const std::string& body, int64_t time) = 0;
    // A transport has connected: time to open the session on it.
    virtual void OnConnConnect(ProtocolConn& conn) = 0;
    // The session stands, on this transport: first of all, or again.
    virtual void OnSession(ProtocolConn& conn) = 0;
    virtual void OnPingHandle() = 0;
    virtual void SendClose(ProtocolConn& conn) = 0;
    // A transport has ended. What arrived before its end can still be delivered.
    virtual void OnConnEnding() {}
    // Forgets what waits to be delivered or sent.
    virtual void DropQueues() = 0;

    // False when there is nothing to do: it is connected, or about to be. Else the transport is to be opened.
    bool StartConnect();
    // Ends the session, and tells the server if it can.
    void CloseConnect(std::string_view reason = "forced client close");
    // Each subclass calls it first in its destructor: until then the network thread may call it.
    void CloseTransports();

    void WebSocket(const std::string& url);
    // In place of the transport that there may be, unless that is about to connect.
    void Tcp(const std::string& host, uint16_t port);
    void Udp(const std::string& host, uint16_t port);
    // Where a transport goes; empty while that is not known.
    std::string AddressOf(ProtocolType type) const;
    // Reopens one transport unless it is well. Answers whether it was started.
    bool Reconnect(ProtocolType type);
    void Drop(ProtocolType type);

    // The server's answer to Open and Reopen.
    void OnOpen(ProtocolConn& conn, const std::string& id);
    // The body of a pong: the server's time in milliseconds, little-endian.
    void OnPong(std::string_view body, int64_t arrival);

    // None when there is no transport of the kind.
    ProtocolConn* Conn(ProtocolType type) const { return conns[size_t(type)].get(); }
    // Any transport that the session runs on.
    ProtocolConn* AvailableConn() const;
    // Sends the application with this code, once on each transport.
    void Introduce(ProtocolConn& conn, uint8_t code);
    void Send(ProtocolConn& conn, uint8_t code, std::string_view body = {},
              CompressType compress = CompressType::None);
    // The server answers it.
    void SendPing(ProtocolConn& conn, uint8_t code);

    // Runs the step now on the main thread, else within the next Refresh.
    void OnMain(std::function<void()> step);

    std::string sid;
    std::atomic<ConnectionState> state = ConnectionState::Disconnected;
    std::array<bool, 3> acceptConn{}; // asked of the server, not yet open

private:
    ProtocolConn::Events EventsFor(ProtocolType type);
    // For the next Refresh, unless the current transport of the kind has been replaced by then.
    void Later(ProtocolType type, uint64_t attempt, std::function<void()> step);
    void Accept(std::unique_ptr<ProtocolConn> conn);
    Endpoint ServerAt(const std::string& host, uint16_t port) const;
    const Endpoint& ServerOf(ProtocolType type) const { return type == ProtocolType::Speed ? mUdp : mTcp; }
    void Open(ProtocolType type);
    void OnConnClose(ProtocolType type, const std::string& error);
    void OnLineLost();
    void CloseUnopenedConns();
    void CloseSilentConns();
    void CloseFloodingConns();
    void Resume(ProtocolConn& conn);

    void TryReconnect();
    bool StartTransports();
    void ForgetAddresses();
    void ResetReconnect();
    bool ResumeOnOther();

    // Tells the listener, then the client itself.
    void Tell(const std::function<void(ClientListener&)>& notice);

    const std::string webSocketPath;
    std::string mWebSocket;
    Endpoint mTcp;
    Endpoint mUdp;
    std::optional<AppPacket> app;
    std::array<std::unique_ptr<ProtocolConn>, 3> conns;
    std::array<uint64_t, 3> attempts{}; // how often a transport of the kind was replaced
    FifoQueue<std::function<void()>> steps;

    int nowReconnectTimes = 0;
    int64_t ReconnectLast = 0;
    int PP = 0;             // pings since the last pong
    int64_t oldestPing = 0; // of those; 0 for none
    int64_t shortestTrip = std::numeric_limits<int64_t>::max();
    std::atomic<int64_t> inData = 0;
    int64_t inDataAtPing = 0;
    int64_t outData = 0;
};

}
