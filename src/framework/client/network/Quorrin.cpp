/*
 * Runs a session over a WebSocket and moves packets between it and a tree of namespaces. Once a
 * transport opens, it asks for a new session or, with a known sid, for the old one; when the
 * session stands, the application is introduced and the root settled. Frames of packets are
 * decoded in OnAcceptAsync, where each packet is either handled by its namespace at once or put
 * into inQueue for ReadQueue. WriteQueue takes from outQueue, holds back events of lapsed
 * namespaces in early, and joins neighbours of one namespace into a frame.
 */
#include "framework/client/network/Quorrin.h"

#include "engine/base/Log.h"
#include "framework/core/LogTools.h"

#include <algorithm>

namespace Qel::Corvane::Network {

namespace {

// A frame's code is its type times 8.
enum QuorrinType : uint8_t
{
    Open = 0 * 8,
    Reopen = 1 * 8,
    Close = 2 * 8,
    Ping = 3 * 8,
    Pong = 4 * 8,
    Application = 5 * 8,
    Packets = 6 * 8
};

constexpr uint8_t TypeOf(uint8_t code)
{
    // Clears the low three bits, so code 43 counts as 40, Application.
    return code & ~7;
}

}

void Quorrin::Connect(const std::string& url)
{
    LogTools::Process("[ QUORRIN ] connect");
    if (!StartConnect())
        return;
    // What an earlier session left in the queues must not reach the new one.
    DropQueues();
    WebSocket(url);
}

void Quorrin::Close()
{
    LogTools::Process("[ QUORRIN ] disconnect");
    CloseConnect();
    root.Lapse();
}

// The last words of a server often say why it closes, so they do not wait for the next line. A session that
// would begin now is over.
void Quorrin::OnConnEnding()
{
    while (const auto next = inQueue.Pop())
        if (next->data.type != DataType::Connect)
            RunGuarded("namespace", [&] { next->ns->DispatchSync(next->data); });
}

void Quorrin::DropQueues()
{
    inQueue.PopAll();
    outQueue.PopAll();
    early.clear();
}

bool Quorrin::NeedReadContinue(ProtocolType, uint8_t code) const
{
    return TypeOf(code) != QuorrinType::Close;
}

void Quorrin::OnConnConnect(ProtocolConn& conn)
{
    // Without a sid there is no session to resume.
    const bool isNew = sid.empty();
    LogTools::Info(isNew ? "[ QUORRIN ] send open" : "[ QUORRIN ] send reopen");
    if (!isNew)
        state = ConnectionState::Reconnecting;
    Send(conn, isNew ? QuorrinType::Open : QuorrinType::Reopen, sid);
}

void Quorrin::OnSession(ProtocolConn& conn)
{
    Introduce(conn, QuorrinType::Application);
    root.Settle();
}

void Quorrin::OnPingHandle()
{
    LogTools::Process("[ QUORRIN ] send ping");
    if (ProtocolConn* conn = AvailableConn())
        SendPing(*conn, QuorrinType::Ping);
}

void Quorrin::SendClose(ProtocolConn& conn)
{
    Send(conn, QuorrinType::Close);
    // Finish comes second, since it hands the socket the frames still waiting, and the close frame
    // may be among them.
    conn.Finish();
}

void Quorrin::OnReconnecting()
{
    LogTools::Info("quorrin reconnecting");
    // Each namespace says anew what is to be left and connected.
    outQueue.Drop([](const QueueData& out) {
        return out.data.type == DataType::Connect || out.data.type == DataType::Disconnect;
    });
    root.Lapse();
    for (Namespace* ns : root.Tree())
        if (ns == &root || ns->NeedConnect())
            ns->Tell([](NamespaceListener& owner) { owner.OnReconnecting(); });
}

void Quorrin::OnReconnect(bool success)
{
    LogTools::Info("quorrin reconnect {0}", success);
}

bool Quorrin::OnAcceptAsync(ProtocolType, MessageReader& message)
{
    if (TypeOf(message.Code()) != QuorrinType::Packets)
        return false;
    OnNamespace(message.ReadBytes().value_or(""));
    return true;
}

// Packets mostly follow others of the same namespace.
Namespace* Quorrin::FindReceiver(std::span<const uint8_t> path)
{
    // Chars may be signed, so both sides are compared as uint8_t; otherwise a path byte above 0x7f
    // would never match and each such packet would search the tree.
    if (!lastReceiver ||
        !std::ranges::equal(path, lastReceiver->nsp, {}, {}, [](char c) { return uint8_t(c); }))
        lastReceiver = root.Find(path);
    return lastReceiver;
}

void Quorrin::OnNamespace(std::string_view body)
{
    size_t size = Backlog::DecodedSize(body);
    // Checked before decoding: without room the whole frame is dropped, and no packet of it is
    // seen.
    if (!backlog.HasRoom(size))
        return;
    if (const auto read = NsDataArray::Read(body, received); !read)
        return ::Log::Error("[ SOCKET ] {0}: Accept Error -> {1}", ProtocolType::Safe, read.ErrorText());
    // With a decoded size of 1000 and three packets that wait, the first adds 1000 plus
    // sizeof(QueueData) to the backlog and the other two just sizeof(QueueData). A packet that Add
    // turns down is dropped.
    for (NsData& packet : received)
    {
        Namespace* ns = FindReceiver(packet.nsp.BytesView());
        if (!ns)
        {
            ::Log::Error("Namespace accept error type:{0}", packet.type);
            continue;
        }
        // The first packet that has to wait for the main thread counts for the whole frame.
        if (!ns->DispatchAsync(packet) && backlog.Add(sizeof(QueueData) + std::exchange(size, 0)))
            inQueue.Push({ns, std::move(packet)});
    }
    // What was handed over belongs to its receivers alone.
    received.clear();
}

void Quorrin::OnAccept(ProtocolConn& conn, uint8_t code, const std::string& body, int64_t time)
{
    switch (TypeOf(code))
    {
    case QuorrinType::Open:
    case QuorrinType::Reopen:
        LogTools::Process(TypeOf(code) == QuorrinType::Open ? "[ QUORRIN ] accept open"
                                                            : "[ QUORRIN ] accept reopen");
        return OnOpen(conn, body);
    case QuorrinType::Close:
        return LogTools::Process("[ QUORRIN ] accept close"); // the end of the socket follows
    case QuorrinType::Pong:
        LogTools::Process("[ QUORRIN ] accept pong");
        OnPong(body, time);
        return Send(conn, QuorrinType::Pong);
    default:
        LogTools::Error("Client accept error type:{0}", code);
    }
}

bool Quorrin::ReadQueue(int times)
{
    for (; times > 0; times--)
    {
        const auto next = inQueue.Pop();
        if (!next)
            break;
        RunGuarded("namespace", [&] { next->ns->DispatchSync(next->data); });
    }
    // Drained is told only with the queue empty. With an exceeded backlog the answer is false even
    // if packets are left.
    if (!inQueue.IsEmpty())
        return !backlog.IsExceeded();
    backlog.Drained();
    return false;
}

// Events held back earlier go first once their namespace is no longer lapsed, so they stay ahead
// of later ones from the same namespace. Packets other than events never wait here.
std::optional<Quorrin::QueueData> Quorrin::NextToSend()
{
    const auto isEarly = [](const QueueData& out) {
        return out.data.type == DataType::Event && out.ns->IsLapsed();
    };
    if (const auto ready = std::ranges::find_if_not(early, isEarly); ready != early.end())
    {
        // Moved out before erase destroys the element.
        std::optional<QueueData> next = std::move(*ready);
        early.erase(ready);
        return next;
    }
    while (auto next = outQueue.Pop())
    {
        if (!isEarly(*next))
            return next;
        early.push_back(*std::move(next));
    }
    return std::nullopt;
}

bool Quorrin::WriteQueue(int times)
{
    // What is queued waits for the next line.
    if (!AvailableConn())
        return false;
    const Namespace* ns = nullptr;
    std::vector<NsData> packets;
    for (; times > 0; times--)
    {
        auto next = NextToSend();
        if (!next)
            break;
        // A request that has failed must not be carried out.
        if (next->data.type == DataType::Event && next->data.id > 0 && !next->ns->IsPending(next->data.id))
            continue;
        // A frame holds packets of one namespace, since SendPackets asks that one whether to
        // compress. Packets for A, A, B, A leave as three frames, which keeps their order.
        if (ns && ns != next->ns)
        {
            SendPackets(*ns, packets);
            packets.clear();
        }
        ns = next->ns;
        packets.push_back(std::move(next->data));
    }
    if (ns)
        SendPackets(*ns, packets);
    return !outQueue.IsEmpty();
}

void Quorrin::SendPackets(const Namespace& ns, const std::vector<NsData>& packets)
{
    const auto asks = [](const NsData& packet) {
        return packet.type == DataType::Connect || (packet.type == DataType::Event && packet.id > 0);
    };
    ProtocolConn* conn = AvailableConn();
    if (!conn)
        return;
    // Connects and events with an id want an answer, so they start the connection's clock for
    // overdue answers; an Ack or an event with id 0 does not.
    if (std::ranges::any_of(packets, asks))
        conn->Expect(LocalTimestamp());
    body.clear();
    NsDataArray::Write(packets, body);
    Send(*conn, QuorrinType::Packets, body, ns.Compress());
}

void Quorrin::OnTimeout()
{
    const int64_t now = LocalTimestamp();
    for (Namespace* ns : root.Tree())
        ns->Expire(now);
}

void Quorrin::AskAgain()
{
    if (!IsConnected())
        return;
    // Until the root is connected, the others keep still.
    for (Namespace* ns : root.Tree())
        if (ns == &root || root.IsConnected())
            ns->AskAgain(LocalTimestamp());
}

}
