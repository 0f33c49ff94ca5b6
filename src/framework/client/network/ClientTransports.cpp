/*
 * Opens the transports of a client, carries their events over to the main thread and replaces
 * transports that have ended. Each opening passes through EventsFor, which drops the predecessor
 * and ties the new callbacks to the current attempt number, so that late steps of an old transport
 * do not touch its successor. An end runs through OnConnClose and OnLineLost into WaitReconnect;
 * TryReconnect then starts what is missing and resumes the session on a transport that is
 * available. The addresses kept by WebSocket, Tcp and Udp are what a reopening uses.
 */
#include "engine/base/Log.h"
#include "framework/client/network/Client.h"
#include "framework/core/LogTools.h"

#include <algorithm>

// How a client opens its transports, and opens them again.
namespace Qel::Corvane::Network {

ProtocolConn::Events Client::EventsFor(ProtocolType type)
{
    Drop(type);
    // Read only after Drop, so that it is the number of the transport about to be made and not
    // that of the one just replaced.
    const uint64_t attempt = attempts[size_t(type)];
    return {.opened =
                [this, type, attempt] {
                    Later(type, attempt, [this, type] {
                        LogTools::Info("[ SOCKET ] {0}: Connect success", type);
                        PP = 0;
                        if (type == ProtocolType::Safe)
                            oldestPing = 0; // its pong went with the last line
                        // Starts the time that CloseUnopenedConns allows the server for opening
                        // the session.
                        Conn(type)->since = LocalTimestamp();
                        OnConnConnect(*Conn(type));
                    });
                },
            .hasLength = [this, type](uint8_t code) { return NeedReadContinue(type, code); },
            .accepted =
                [this, type, attempt](MessageReader& message, size_t size) {
                    // Counted before anything can discard the frame, so that frames refused for
                    // the backlog still show up as traffic.
                    inData += int64_t(size);
                    // Once the limit is exceeded, frames are no longer handled at all;
                    // CloseFloodingConns then ends the line on the main thread. A false from
                    // OnAcceptAsync means that the body is still unread, which ReadBytes below
                    // relies on.
                    if (backlog.IsExceeded() || OnAcceptAsync(type, message))
                        return;
                    // A flat charge for each queued step, so that a stream of empty frames fills
                    // the backlog too: an empty body costs 256, one of 1000 bytes costs 1256.
                    constexpr size_t stepSize = 256;
                    const std::string_view body = message.ReadBytes().value_or("");
                    if (!backlog.Add(stepSize + body.size()))
                        return;
                    // The body is copied because the view does not outlast this callback. The time
                    // is taken now, on arrival, so that the wait for the next Refresh does not
                    // distort what OnPong computes.
                    Later(type, attempt,
                          [this, type, code = message.Code(), body = std::string(body),
                           time = LocalTimestamp()] { OnAccept(*Conn(type), code, body, time); });
                },
            .closed =
                [this, type, attempt](const std::string& error) {
                    // Two steps in this order: OnConnEnding delivers what has arrived while the
                    // transport is still in its slot, and only then does OnConnClose drop it.
                    Later(type, attempt, [this] { OnConnEnding(); });
                    Later(type, attempt, [this, type, error] { OnConnClose(type, error); });
                }};
}

void Client::Accept(std::unique_ptr<ProtocolConn> conn)
{
    LogTools::Info("[ SOCKET ] accept conn: {0}", conn->type);
    // The slot is filled before Connect, because the steps that the callbacks queue look the
    // transport up through Conn.
    auto& slot = conns[size_t(conn->type)];
    slot = std::move(conn);
    slot->Connect();
}

void Client::OnConnClose(ProtocolType type, const std::string& error)
{
    if (error.empty())
        LogTools::Info("[ SOCKET ] {0}: Connect close", type);
    else
        LogTools::Error("[ SOCKET ] {0}: Connect error {1}", type, error);
    // Asked before Drop empties the slot. If UDP fails to connect while the WebSocket serves, this
    // is false and the loss ends with the drop.
    const bool hasServed = Conn(type) && Conn(type)->Available;
    Drop(type);
    // A transport that can't be had beside others has lost nothing. It is tried again at the next reconnect.
    if (hasServed || (type == ProtocolType::Safe && !(IsConnected() && AvailableConn())))
        OnLineLost();
}

void Client::OnLineLost()
{
    UpdateReconnectState();
    if (state == ConnectionState::Connecting)
    {
        // Told once, and only when the next attempt may begin.
        state = ConnectionState::Disconnected;
        Tell([](ClientListener& told) { told.OnConnect(false); });
    }
}

// A server that takes the connection but never opens the session would hold the client up for good.
void Client::CloseUnopenedConns()
{
    // In milliseconds, from the moment the transport connected. While it is still connecting,
    // since is empty and no limit applies here.
    constexpr int64_t timeToAnswer = 10000;
    for (const auto type : {ProtocolType::Default, ProtocolType::Speed, ProtocolType::Safe})
        if (const ProtocolConn* conn = Conn(type); conn && !conn->Available && conn->since)
            if (LocalTimestamp() - *conn->since > timeToAnswer)
                OnConnClose(type, "the server does not answer");
}

// One that has died without a word ends like one that was cut. Where nothing at all comes, the server may
// only be slow.
void Client::CloseSilentConns()
{
    constexpr int mostUnanswered = 3;
    // A single unanswered ping is enough not to count as alive. With 3 unanswered on one transport
    // and 0 on another, the first is closed; with 3 and 1, both stay.
    const auto isAlive = [](const auto& conn) { return conn && conn->Available && !conn->Unanswered(); };
    if (std::ranges::none_of(conns, isAlive))
        return;
    for (const auto type : {ProtocolType::Default, ProtocolType::Speed, ProtocolType::Safe})
        if (const ProtocolConn* conn = Conn(type);
            conn && conn->Available && conn->Unanswered() >= mostUnanswered)
        {
            OnConnEnding();
            OnConnClose(type, "the server does not answer");
        }
}

void Client::CloseFloodingConns()
{
    // What waits to be sent is summed over the transports and held against the same limit, but
    // separately from what was received.
    size_t unsent = 0;
    for (const auto& conn : conns)
        unsent += conn ? conn->WaitingBytes() : 0;
    if (!backlog.IsExceeded() && unsent <= backlog.limit)
        return;
    // The transports go first, so that the network thread adds nothing while the queues and the
    // count are being cleared.
    CloseTransports();
    DropQueues();
    backlog.Reset();
    LogTools::Error("[ SOCKET ] the server makes the client hold too much");
    OnLineLost();
}

void Client::WebSocket(const std::string& url)
{
    mWebSocket = url;
    ::Log::Info("[ SOCKET ] Safe: {0}", url);
    LogTools::Process("[ SOCKET ] Safe: {0}", url + webSocketPath);
    const auto address = Uri::Parse(url + webSocketPath);
    // Made before the address is checked, so that a bad address is reported through closed like
    // any failed connection. That only queues steps: OnConnClose runs after this method has
    // returned.
    const auto events = EventsFor(ProtocolType::Safe);
    if (!address)
        return events.closed(address.ErrorText());
    if (address->scheme != "ws" && address->scheme != "wss")
        return events.closed("Unsupported protocol: " + address->scheme);
    // The replacement is passed beside the URL, which keeps its original host.
    Endpoint instead;
    if (const auto given = Custom ? Custom->GetAddress(address->host) : std::nullopt)
        instead = {given->host, given->port};
    Accept(std::make_unique<ProtocolConn>(*address, std::move(instead), events));
}

Endpoint Client::ServerAt(const std::string& host, uint16_t port) const
{
    // An empty host or "default" stands for the host of the WebSocket: with that at host alpha,
    // "default" and port 9000 give alpha:9000. Custom is asked about the resulting host, and the
    // port stays as given.
    Endpoint server{host, port};
    if (host.empty() || host == "default")
        if (const auto address = Uri::Parse(mWebSocket))
            server.host = address->host;
    if (const auto given = Custom ? Custom->GetAddress(server.host) : std::nullopt)
        server.host = given->host;
    return server;
}

void Client::Tcp(const std::string& host, uint16_t port)
{
    mTcp = ServerAt(host, port);
    Open(ProtocolType::Default);
}

void Client::Udp(const std::string& host, uint16_t port)
{
    mUdp = ServerAt(host, port);
    Open(ProtocolType::Speed);
}

std::string Client::AddressOf(ProtocolType type) const
{
    if (type == ProtocolType::Safe)
        return mWebSocket;
    const Endpoint& server = ServerOf(type);
    return server.host.empty() ? "" : server.host + ":" + std::to_string(server.port);
}

void Client::Open(ProtocolType type)
{
    if (type == ProtocolType::Safe)
        return WebSocket(mWebSocket);
    // One that is still connecting is left alone. The address from Tcp or Udp is stored by then
    // and serves at the next opening.
    const bool isConnecting = Conn(type) && !Conn(type)->Connected();
    if (!isConnecting)
        Accept(std::make_unique<ProtocolConn>(type, ServerOf(type), EventsFor(type)));
}

bool Client::Reconnect(ProtocolType type)
{
    // One that is on its way has its time.
    if (Conn(type))
        return false;
    const std::string address = AddressOf(type);
    LogTools::Info("[ SOCKET ] {0}:{1}", type, address);
    // Not counted as started, so that TryReconnect spends no attempt on a transport without an
    // address.
    if (address.empty())
        return false;
    LogTools::Warn("[ SOCKET ] Reconnect:{0}", address);
    Open(type);
    return true;
}

bool Client::Reconnect()
{
    if (state != ConnectionState::Reconnecting)
        return false;
    ResetReconnect();
    StartTransports();
    Tell([](ClientListener& told) { told.OnReconnecting(); });
    return true;
}

void Client::UpdateReconnectState()
{
    if (IsRuning())
        state = ConnectionState::WaitReconnect;
}

bool Client::StartTransports()
{
    bool isStarted = false;
    // The operator does not short-circuit: every kind is tried, even after one has started.
    for (const auto type : {ProtocolType::Default, ProtocolType::Safe, ProtocolType::Speed})
        isStarted |= Reconnect(type);
    return isStarted;
}

void Client::ResetReconnect()
{
    nowReconnectTimes = 0;
    // Zero lets the next TryReconnect pass its interval test at once.
    ReconnectLast = 0;
}

void Client::TryReconnect()
{
    const int64_t now = LocalTimestamp();
    if (now - ReconnectLast < ReconnectTimeout * 1000)
        return;
    state = ConnectionState::Reconnecting;
    // Only rounds that started a transport count. With ReconnectTimes at 10, the counts 0 to 10
    // pass, which makes eleven such rounds; at 11 it stops.
    if (nowReconnectTimes > ReconnectTimes)
    {
        const auto connected =
            std::ranges::count_if(conns, [](const auto& conn) { return conn && conn->Connected(); });
        LogTools::Warn("[ SOCKET ] Reconnect Times:{0} is max, stop reconnect, {1}", nowReconnectTimes,
                       connected);
        // Running out of attempts is a failure only when no transport is left to carry the
        // session.
        if (!ResumeOnOther())
        {
            ForgetAddresses();
            Tell([](ClientListener& told) { told.OnReconnect(false); });
        }
        return;
    }
    LogTools::Warn("[ SOCKET ] Reconnect start");
    const bool isStarted = StartTransports();
    if (isStarted)
    {
        ReconnectLast = now;
        nowReconnectTimes++;
        Tell([](ClientListener& told) { told.OnReconnecting(); });
    }
    // One that comes late, or never, holds nobody up while another stands.
    ResumeOnOther();
}

// The session runs on without the transport that can't be had.
bool Client::ResumeOnOther()
{
    ProtocolConn* conn = AvailableConn();
    if (!conn)
        return false;
    // The next loss starts with a full budget again.
    ResetReconnect();
    Resume(*conn);
    return true;
}

}
