/*
 * Runs the one line to the center server that the registered services share. When a transport
 * connects, a session is opened or reopened on it; once it stands, each joined service sends its
 * token, and AskAgain repeats tokens that are not accepted. ReadQueue and WriteQueue move the
 * services' queued messages while the line is connected. Outgoing events take the transport their
 * service prefers or, while that is missing, any available one. When the line reconnects or is
 * ended, the listeners are told first and the services' sessions end after that.
 */
#include "framework/client/network/Lumbrel.h"

#include "engine/base/Log.h"
#include "framework/client/network/LumbrelType.h"
#include "framework/core/LogTools.h"

#include <stdexcept>

namespace Qel::Corvane::Network {

LumbrelProxy& Lumbrel::Register(uint8_t number, ServiceListener& service)
{
    // Slot 0 has to stay empty: ProxyOf turns an answer without a body into number 0 and relies on
    // finding nobody there.
    if (number == 0 || number >= services.size())
        throw std::logic_error("no number of a service: " + std::to_string(number));
    // Registering a number twice destroys the first proxy, and references to it become invalid.
    services[number] = std::make_unique<LumbrelProxy>(*this, number, service);
    return *services[number];
}

template <class Step>
void Lumbrel::EachJoined(Step step)
{
    for (const auto& proxy : services)
        if (proxy && proxy->join)
            RunGuarded("service", [&] { step(*proxy); });
}

void Lumbrel::SwitchConnect(const std::string& address)
{
    if (!IsRuning())
    {
        url = address;
        return;
    }
    // Forced, since joined services would otherwise keep the old line. They hear OnDisconnect
    // before the new connection begins.
    Disconnect(Force::Yes);
    if (StartConnect())
        WebSocket(address);
}

void Lumbrel::Connect()
{
    LogTools::Process("[ LUMBREL ] connect");
    // Cleared so that AskAgain does not start another connection while this one is under way;
    // OnConnect sets it again on failure.
    isMissed = false;
    if (StartConnect())
        WebSocket(url);
}

void Lumbrel::Disconnect(Force force)
{
    LogTools::Process("[ LUMBREL ] disconnect");
    bool isJoined = false;
    EachJoined([&](LumbrelProxy&) { isJoined = true; });
    if (isJoined && force == Force::No)
        return;
    CloseConnect();
    if (listener)
        RunGuarded("connection listener", [this] { listener->OnDisconnect(); });
    OnDisconnect();
}

void Lumbrel::DropQueues()
{
    for (const auto& proxy : services)
        if (proxy)
            proxy->DropQueues();
}

void Lumbrel::ReadQueue()
{
    if (IsConnected())
        Deliver();
}

// The services drop what they hold when they hear of the cut, so what came before it goes first.
void Lumbrel::OnConnEnding()
{
    // Loops until nothing waits, unlike ReadQueue, which makes one pass and leaves the rest for
    // the next frame.
    if (IsConnected() || state == ConnectionState::WaitReconnect)
        while (!Deliver())
        {
        }
}

bool Lumbrel::Deliver()
{
    bool isDone = true;
    // Each service gets its turn even when one before it has more waiting. The backlog is shared,
    // so it counts as drained only when all queues are empty.
    for (const auto& proxy : services)
        isDone &= !proxy || proxy->InQueue();
    if (isDone)
        backlog.Drained();
    return isDone;
}

void Lumbrel::WriteQueue()
{
    // SendEvent sends nothing without a transport, so the queues are not touched until one is
    // available.
    if (IsConnected() && AvailableConn())
        for (const auto& proxy : services)
            if (proxy)
                proxy->OutQueue();
}

bool Lumbrel::NeedReadContinue(ProtocolType type, uint8_t code) const
{
    // The reader must know this before the body comes: a wrong answer would shift the start of the
    // next frame. A pong carries the server's time only on the WebSocket.
    return code != LumbrelType::Close && (code != LumbrelType::Pong || type == ProtocolType::Safe);
}

void Lumbrel::OnConnConnect(ProtocolConn& conn)
{
    // Only the first transport of a session finds sid empty. Those that connect later send it to
    // join the same session.
    const bool isNew = sid.empty();
    LogTools::Info(isNew ? "[ LUMBREL ] send open" : "[ LUMBREL ] send reopen");
    Send(conn, isNew ? LumbrelType::Open : LumbrelType::Reopen, sid);
}

void Lumbrel::OnSession(ProtocolConn& conn)
{
    Introduce(conn, LumbrelType::Application);
    EachJoined([&](LumbrelProxy& proxy) {
        if (!proxy.waitAuth)
            return;
        LogTools::Info("onAuth send auth:{0}", proxy.no);
        SendToken(conn, proxy);
    });
}

void Lumbrel::OnPingHandle()
{
    if (!IsConnected())
        return;
    LogTools::Process("[ LUMBREL ] send ping");
    // Connected is enough here: a transport whose session is not open yet is pinged too.
    for (const auto type : {ProtocolType::Default, ProtocolType::Speed, ProtocolType::Safe})
        if (ProtocolConn* conn = Conn(type); conn && conn->Connected())
            SendPing(*conn, LumbrelType::Ping);
}

void Lumbrel::SendClose(ProtocolConn& conn)
{
    Send(conn, LumbrelType::Close);
    conn.Finish();
}

void Lumbrel::AskAgain()
{
    const int64_t now = LocalTimestamp();
    if (isMissed && patience.IsOver(now))
        Connect();
    EachJoined([&](LumbrelProxy& proxy) {
        if (!IsConnected() || proxy.CanSend() || !proxy.patience.IsOver(now))
            return;
        // Comes before SetAuth, because SendToken begins a new wait through OnAsked.
        proxy.patience.OnFailed(now);
        // The session may run on without the one transport that its token takes.
        Reconnect(proxy.protocolType);
        SetAuth(proxy);
    });
}

void Lumbrel::OnConnect(bool success)
{
    LogTools::Process("lumbrel connect {0}", success);
    // The assignment is intended: a failed first connection is remembered for AskAgain. In that
    // case SetAuth below does nothing, since the client is not connected.
    if (isMissed = !success; isMissed)
        patience.OnFailed(LocalTimestamp());
    EachJoined([&](LumbrelProxy& proxy) {
        proxy.listener.OnConnect(success);
        // The server takes a token twice as well as once.
        SetAuth(proxy);
    });
}

void Lumbrel::OnReconnecting()
{
    EachJoined([](LumbrelProxy& proxy) { proxy.listener.OnReconnecting(); });
    EndSessions();
    // A line that has opened into a new session stands already, and no other moment comes to send them.
    EachJoined([this](LumbrelProxy& proxy) { SetAuth(proxy); });
}

void Lumbrel::EndSessions()
{
    // Covers all registered services, not just the joined ones.
    for (const auto& proxy : services)
        if (proxy)
            proxy->EndSession();
}

void Lumbrel::OnReconnect(bool success)
{
    EachJoined([&](LumbrelProxy& proxy) { proxy.listener.OnReconnect(success); });
}

void Lumbrel::OnDisconnect()
{
    // Without this, AskAgain could reconnect a line that was closed on purpose.
    isMissed = false;
    EachJoined([](LumbrelProxy& proxy) { proxy.listener.OnDisconnect(); });
    EndSessions();
}

void Lumbrel::SetAuth(LumbrelProxy& proxy)
{
    if (proxy.token.empty() || !IsConnected())
        return;
    LogTools::Info("setAuth send auth:{0}=>{1}", proxy.no, "");
    if (ProtocolConn* conn = SelectConn(proxy.protocolType))
        SendToken(*conn, proxy);
}

void Lumbrel::SendToken(ProtocolConn& conn, LumbrelProxy& proxy)
{
    constexpr int64_t timeToAnswer = 4000;
    // Noted even when the token is held back below, so that AskAgain looks at the service again
    // later.
    proxy.patience.OnAsked(LocalTimestamp(), timeToAnswer);
    // That transport gets the time to come.
    if (proxy.protocolType == ProtocolType::Safe && conn.type != ProtocolType::Safe)
        return;
    // The number goes in front as one raw byte: service 3 with the token "abc" sends four bytes, 3
    // and then the letters.
    Send(conn, LumbrelType::Auth, static_cast<char>(proxy.no) + proxy.token);
}

void Lumbrel::SendEvent(const LumbrelProxy& proxy, uint8_t event, std::string_view body,
                        CompressType compress)
{
    // The service's number takes the upper four bits and the event the lower four: event 5 of
    // service 3 gives 5 | 48 = 53. An event must therefore stay below 16.
    if (ProtocolConn* conn = SelectConn(proxy.protocolType))
        Send(*conn, static_cast<uint8_t>(event | proxy.no << 4), body, compress);
}

ProtocolConn* Lumbrel::SelectConn(ProtocolType type)
{
    if (ProtocolConn* wanted = Conn(type); wanted && wanted->Available && wanted->Connected())
        return wanted;
    // The message does not wait for the wanted transport: it goes over another, which also carries
    // the request for the missing one. The result is null when none is available.
    ProtocolConn* other = AvailableConn();
    if (other)
        Protocol(*other, type);
    return other;
}

// Setting acceptConn in the same step as testing it keeps a run of events from repeating the
// request.
void Lumbrel::Protocol(ProtocolConn& over, ProtocolType type)
{
    // Where the server has named the address, the client opens the transport by itself.
    if (!AddressOf(type).empty() || std::exchange(acceptConn[size_t(type)], true))
        return;
    const std::string_view name = Extensions::Protocol(type);
    LogTools::Info("[ LUMBREL ] send protocol:{0}", name);
    Send(over, LumbrelType::Protocol, name);
}

}
