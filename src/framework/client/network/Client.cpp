/*
 * Keeps one session with a server over up to three transports and reports its changes to a
 * listener. Work for the main thread is queued by OnMain and Later and run by Refresh, which also
 * drives reconnecting. When a transport opens, OnOpen compares session ids, and Resume sets the
 * state and picks the notice to give. Ping and OnPong share the ping counters and times: they
 * detect a dead line and estimate the trip time and the offset of the server's clock.
 */
#include "framework/client/network/Client.h"

#include "engine/run/MainThread.h"
#include "framework/core/LogTools.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace Qel::Corvane::Network {

std::span<const EnumName> NamesOf(ConnectionState)
{
    static constexpr EnumName names[] = {{0, "Connecting"},   {1, "Connected"},    {2, "Disconnecting"},
                                         {3, "Disconnected"}, {4, "Reconnecting"}, {5, "WaitReconnect"}};
    return names;
}

bool Client::IsRuning() const
{
    // Read once, so that the three comparisons judge the same state.
    const ConnectionState now = state;
    return now == ConnectionState::Connected || now == ConnectionState::Reconnecting ||
           now == ConnectionState::WaitReconnect;
}

bool Client::IsSilent() const
{
    constexpr int64_t patience = 4000;
    // One available transport that owes an answer for too long is enough, even if the others still
    // reply.
    return IsConnected() && std::ranges::any_of(conns, [now = LocalTimestamp()](const auto& conn) {
               return conn && conn->Available && conn->Owing(now) > patience;
           });
}

void Client::SetApp(std::string appId, std::string version, std::string token)
{
    app = {std::move(appId), std::move(version), std::move(token)};
}

bool Client::StartConnect()
{
    if (!app)
        throw std::logic_error("Please set app info");
    // Just Disconnecting and Disconnected get past this, so a call during a reconnect changes
    // nothing.
    if (IsRuning() || state == ConnectionState::Connecting)
        return false;
    sid.clear();
    ResetReconnect();
    state = ConnectionState::Connecting;
    return true;
}

void Client::CloseConnect(std::string_view reason)
{
    // The goodbye has to go out before CloseTransports resets the connections.
    if (ProtocolConn* conn = AvailableConn(); conn && IsConnected())
        SendClose(*conn);
    LogTools::Process("[ SOCKET ] {0}", reason);
    state = ConnectionState::Disconnecting;
    CloseTransports();
    sid.clear();
    ForgetAddresses();
    state = ConnectionState::Disconnected;
    DropQueues();
}

// The next line, perhaps to another server, asks for the other transports anew.
void Client::ForgetAddresses()
{
    acceptConn = {};
    mTcp = mUdp = {};
}

void Client::Rest()
{
    if (!IsConnected())
        return;
    OnConnEnding();
    CloseConnect();
    // Set after CloseConnect, which ends in Disconnected. Resume then reports the next opening as
    // a reconnect, not as a first connect.
    state = ConnectionState::Reconnecting;
}

void Client::OnClose()
{
    CloseConnect("server is close");
    Tell([](ClientListener& told) { told.OnDisconnect(); });
}

void Client::CloseTransports()
{
    for (const auto type : {ProtocolType::Default, ProtocolType::Safe, ProtocolType::Speed})
        Drop(type);
}

void Client::Drop(ProtocolType type)
{
    // Makes the steps that Later has queued for the old connection void: one queued at attempt 4
    // finds 5 and does nothing.
    attempts[size_t(type)]++;
    conns[size_t(type)].reset();
}

void Client::OnMain(std::function<void()> step)
{
    // On the main thread the step runs at once, ahead of those still in the queue.
    if (MainThread::IsMainThread())
        step();
    else
        steps.Push(std::move(step));
}

// Queues even on the main thread, and compares the attempt when the step runs, so a Drop in
// between still cancels it.
void Client::Later(ProtocolType type, uint64_t attempt, std::function<void()> step)
{
    steps.Push([this, type, attempt, step = std::move(step)] {
        if (attempts[size_t(type)] == attempt)
            step();
    });
}

void Client::Refresh()
{
    CloseFloodingConns();
    // The steps come before the reconnect test, since they may change the state that it looks at.
    for (const auto& step : steps.PopAll())
        RunGuarded("connection", step);
    CloseUnopenedConns();
    if (state == ConnectionState::WaitReconnect)
        RunGuarded("reconnect", [this] { TryReconnect(); });
}

// The listener hears of it first, then the client's own handler.
void Client::Tell(const std::function<void(ClientListener&)>& notice)
{
    if (listener)
        RunGuarded("connection listener", notice, *listener);
    RunGuarded("connection", notice, *this);
}

void Client::OnOpen(ProtocolConn& conn, const std::string& id)
{
    // A further opening of a connection that is already available does no more than ping.
    if (std::exchange(conn.Available, true))
        return Ping(Force::Yes);
    acceptConn[size_t(conn.type)] = false;
    ResetReconnect();
    const bool isNew = std::exchange(sid, id) != id;
    // Another transport may be asking for a session that the server has forgotten.
    if (isNew)
        for (const auto type : {ProtocolType::Default, ProtocolType::Safe, ProtocolType::Speed})
            if (const ProtocolConn* other = Conn(type); other && other->Connected() && !other->Available)
                Open(type);
    // Must be taken before Resume sets the state to Connected, or each first connect would count
    // as a return that nobody noticed.
    const bool isUnnoticed = isNew && IsConnected();
    Resume(conn);
    // A server that says goodbye and is back at once interrupts no battle, but has forgotten its clients.
    if (isUnnoticed)
    {
        OnReconnecting();
        OnReconnect(true);
    }
    Ping(Force::Yes);
}

// A session that was already Connected gets no notice, as when a second transport joins. During
// WaitReconnect an opening changes nothing here.
void Client::Resume(ProtocolConn& conn)
{
    const ConnectionState before = state;
    if (before == ConnectionState::WaitReconnect)
        return;
    state = ConnectionState::Connected;
    OnSession(conn);
    if (before == ConnectionState::Reconnecting)
        Tell([](ClientListener& told) { told.OnReconnect(true); });
    else if (before == ConnectionState::Connecting)
        Tell([](ClientListener& told) { told.OnConnect(true); });
}

void Client::Introduce(ProtocolConn& conn, uint8_t code)
{
    if (!std::exchange(conn.isIntroduced, true))
        Send(conn, code, app->Packet());
}

void Client::Send(ProtocolConn& conn, uint8_t code, std::string_view body, CompressType compress)
{
    // An empty frame is dropped before the send time and the byte count change.
    std::string frame = MessageWriter::Frame(code, compress, body);
    if (frame.empty())
        return;
    LastTimestamp = LocalTimestamp();
    outData += int64_t(frame.size());
    conn.Write(std::move(frame));
}

void Client::SendPing(ProtocolConn& conn, uint8_t code)
{
    conn.Expect(LocalTimestamp());
    Send(conn, code);
}

ProtocolConn* Client::AvailableConn() const
{
    // The order is the preference: Safe, then Speed, then Default.
    for (const auto type : {ProtocolType::Safe, ProtocolType::Speed, ProtocolType::Default})
        if (ProtocolConn* conn = Conn(type); conn && conn->Available && conn->Connected())
            return conn;
    return nullptr;
}

void Client::Ping(Force force)
{
    constexpr int mostUnanswered = 6;
    const bool isAlive = inData != inDataAtPing;
    // Incoming data since the last ping counts as life, not just a pong. After a forced ping, six
    // unforced ones bring PP to 6, and the seventh call gives the line up if nothing has come in.
    // A forced ping skips this test and starts the count anew.
    if (force == Force::No && PP >= mostUnanswered && !isAlive)
    {
        LogTools::Process("[ SOCKET ] send ping reconnect");
        OnConnEnding();
        // Unlike CloseConnect this keeps sid, so a line that returns with the same id is not taken
        // for a new session.
        CloseTransports();
        return UpdateReconnectState();
    }
    if (force == Force::No)
        CloseSilentConns();
    LastPingTimestamp = LocalTimestamp();
    // Holds the first ping still unanswered, while LastPingTimestamp moves on with each ping.
    if (oldestPing == 0)
        oldestPing = LastPingTimestamp;
    inDataAtPing = inData;
    PP = force == Force::Yes ? 0 : PP + 1;
    OnPingHandle();
}

void Client::OnPong(std::string_view body, int64_t arrival)
{
    PP = 0;
    const int64_t asked = std::exchange(oldestPing, 0);
    int64_t serverTime = 0;
    // An answer without a time of the right size has still reset the count above.
    if (LastPingTimestamp <= 0 || body.size() != sizeof serverTime)
        return;
    PingTime = (arrival - LastPingTimestamp) / 2;
    std::memcpy(&serverTime, body.data(), sizeof serverTime);
    // A server may tell no time, or seconds. And sums of such times must not overflow.
    constexpr int64_t earliest = int64_t(1) << 33, latest = int64_t(1) << 53;
    if (serverTime < earliest || serverTime > latest)
        return;
    // The server has read its clock at any moment of the trip, and a server that stood still answers several
    // pings at once. What a shorter trip has told holds as long as it fits.
    const int64_t trip = arrival - asked, least = serverTime - arrival;
    // The true offset lies between least and least + trip. With least 5000 and trip 100 the
    // middle, 5050, is at most 50 off. A later trip of 300 with least 4900 still allows 5050 and
    // changes nothing; with least 5200 it does not, so its own middle, 5350, takes over.
    if (asked == 0 || (trip > shortestTrip && DiffTimestamp >= least && DiffTimestamp <= least + trip))
        return;
    shortestTrip = trip;
    DiffTimestamp = least + trip / 2;
}

}
