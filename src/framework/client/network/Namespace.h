#pragma once

#include "framework/client/network/ClientListener.h"
#include "framework/client/network/NsData.h"
#include "framework/client/network/Patience.h"
#include "framework/client/network/frames/MessageWriter.h"

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <optional>

namespace Qel::Corvane::Network {

class Quorrin;

// A channel of the game server, with channels below it. Each is connected on its own, sends events that may
// ask for an answer, and gives those that come to its owner. Any thread.
class Namespace
{
public:
    // An array, nil when the server answered with nothing, or what went wrong.
    using Callback = std::function<void(const Result<Value>& answer)>;
    enum class NeedSync : bool
    {
        No, // the callback runs on the network thread
        Yes // on the main thread
    };

    Namespace(Quorrin& client, std::string path) : client(client), nsp(std::move(path)) {}

    // Its owner, set once.
    NamespaceListener* listener = nullptr;
    // Yes: events take the main thread's queue, in order with everything else that arrives.
    std::atomic<NeedSync> eventSync = NeedSync::No;
    // What the game cannot do without: while its owner wants it, it is asked for again when the server has
    // refused or ended it, or does not answer. Any other one stays ended.
    std::atomic<bool> isVital = false;

    ConnectionState State() const { return state; }
    bool IsConnected() const { return State() == ConnectionState::Connected; }
    // From the moment in which its owner hears that it begins. After a cut IsConnected may still tell of the
    // old line.
    bool HasSession() const;
    // Whether its owner wants it connected.
    bool NeedConnect() const;

    // The channel of that number below this one, made at first use; 0 is this one.
    Namespace& Of(uint8_t number);
    // Of, for each number of the path in turn.
    Namespace& With(std::span<const uint8_t> path);
    // None when a part of the path was never asked for.
    Namespace* Find(std::span<const uint8_t> path);

    // True when there is nothing to do. Force connects again.
    bool Connect(std::optional<std::string> query = {}, bool force = false);
    // Also all below it. Waiting requests are dropped, and so are the events that are still under way.
    void Disconnect();

    // Leaves with the next pump, but on a new line not before the server has connected the channel there. An
    // event on a channel that is not connected is dropped, with its callback.
    void Emit(uint8_t event, ValueArray parameters = {}, Callback callback = {},
              NeedSync sync = NeedSync::No);
    // Like Emit, but the callback runs exactly once, on the main thread. It gets the error "no connect" when
    // the request cannot be sent, or when the namespace or the line is closed before the answer.
    void Call(uint8_t event, ValueArray parameters, Callback callback);
    // Leaves at once in a frame of its own. When it can't, the callback hears of it.
    void EmitImmediate(uint8_t event, ValueArray parameters = {}, Callback callback = {},
                       NeedSync sync = NeedSync::No);
    void Error(const std::string& message, int32_t id = 0);

    void SetCompress(CompressType value) { compress = value; }
    CompressType Compress() const { return compress; }

    // To be called by the owner of the root once the player is signed in: the others connect again.
    void OnAuthSuccess();

private:
    friend class Quorrin;

    // How a packet found the namespace.
    struct Arrival
    {
        ConnectionState state = ConnectionState::Disconnected;
        uint32_t leaves = 0;
        uint32_t line = 0;
    };
    struct Request
    {
        int64_t timeout;
        NeedSync sync;
        Callback callback;
        bool isCall;
    };

    void Reconnect();
    void InlineReconnect();
    // Here and below.
    void Leave();
    // With the lock.
    void End();
    // Here and below. The calls that left in the session fail now, other requests wait for their time limit.
    void EndSession();
    // Asks again for a vital one that is not there.
    void AskAgain(int64_t now);
    // Wanted, but not yet connected on the present line.
    bool IsAwaited() const;
    bool IsPending(int32_t id) const;
    std::vector<Namespace*> Children() const;
    // This one and all below it.
    std::vector<Namespace*> Tree();
    void Queue(DataType type, int32_t id, Value data);
    // None when the channel is not connected.
    std::optional<NsData> Event(uint8_t event, ValueArray parameters, Callback callback, NeedSync sync,
                                bool isCall = false);
    void FailUnconnected(Callback callback, NeedSync sync);
    // None unless the request still waits: who takes it answers it.
    Callback Take(int32_t id);
    bool IsForMain(int32_t id) const;
    template <class Notice>
    void Tell(Notice notice) const
    {
        if (listener)
            notice(*listener);
    }

    // On the network thread; false leaves the rest to DispatchSync.
    bool DispatchAsync(const NsData& packet);
    void OnEvent(const NsData& packet);
    void OnAck(const NsData& packet);
    // On the main thread.
    void DispatchSync(const NsData& packet, Arrival arrival);
    void OnConnected(Arrival arrival);
    void OnRefused(ConnectionState during);
    void OnError(const NsData& packet);
    void Expire(int64_t now);

    Quorrin& client;
    const std::string nsp;
    std::atomic<CompressType> compress = CompressType::None;
    std::atomic<ConnectionState> state = ConnectionState::Disconnected; // changed with the lock
    std::atomic<uint32_t> leaves = 0;                                   // how often Disconnect was called
    std::atomic<bool> hasSession = false;
    std::atomic<bool> isEndOwed = false; // its owner must hear of an end before the next session

    // Guarded by the client's lock of the tree.
    std::map<uint8_t, std::unique_ptr<Namespace>> nss;
    bool needConnect = false;
    bool isLeaving = false; // the server has not confirmed it yet
    std::optional<std::string> query;
    uint32_t line = 0; // on which the server has last connected it
    Patience patience;
    int32_t ackId = 0;
    std::map<int32_t, Request> callbacks;
};

}
