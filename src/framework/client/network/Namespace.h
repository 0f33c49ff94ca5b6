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
// ask for an answer, and gives those that come to its owner. Any thread may send; the connection belongs to
// the main thread.
//
// One rule connects it: a question, which is a Connect to the server, is asked again until it is answered or
// the owner wishes otherwise. So it does little harm to take a word of the server for the wrong thing. This
// is what they mean:
//
//            | while a question is open              | while none is
// -----------+---------------------------------------+---------------------------------------------------
// Connect    | it is granted                         | the session ends and begins once more
// Error      | it is refused                         | an event has failed
// Disconnect | what was there before has ended;      | the session has ended, or the server confirms that
//            | if nothing was, it is asked again now | the owner has left
// silence    | it is asked again                     | nothing, but a vital one that was refused or ended
//            |                                       | is asked for again
//
// Only one question is open at a time. When the owner wishes something else meanwhile, he hears of a grant
// only by OnOvertaken: it is left again, and his present wish goes out.
//
// When a channel ends, so do those below it. They are asked for again when it begins, and those of the root
// when the player has signed in.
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
    // What the game cannot do without: while its owner wants it, it is asked for again also when the server
    // has refused or ended it. Any other one stays ended.
    std::atomic<bool> isVital = false;

    // Whether it has a session: from the moment in which its owner hears that it begins.
    bool IsConnected() const;
    // Whether its owner wants it connected.
    bool NeedConnect() const { return wish.has_value(); }

    // The channel of that number below this one, made at first use; 0 is this one.
    Namespace& Of(uint8_t number);
    // Of, for each number of the path in turn.
    Namespace& With(std::span<const uint8_t> path);
    // None when a part of the path was never asked for.
    Namespace* Find(std::span<const uint8_t> path);

    // True when it is wished already. Force connects again.
    bool Connect(std::optional<std::string> query = {}, bool force = false);
    // Also all below it. Waiting requests are dropped, and so are the events that are still under way.
    void Disconnect();

    // Leaves with the next pump, or waits when a session has ended and begins again. Otherwise an event on a
    // channel that is not connected is dropped, with its callback.
    void Emit(uint8_t event, ValueArray parameters = {}, Callback callback = {},
              NeedSync sync = NeedSync::No);
    // Like Emit, but the callback runs exactly once, on the main thread. It gets the error "no connect" when
    // there is no session, or when that ends before the answer.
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

    // To be connected.
    struct Wish
    {
        std::optional<std::string> query;
        bool operator==(const Wish&) const = default;
    };
    // What is there, the most last.
    enum class State : uint8_t
    {
        None,
        LeaveDue,       // its owner has left, and the server has yet to hear of it
        LeaveTold,      // the server has been told, and may confirm it
        Lapsed,         // a session has ended, or its begin was perhaps missed: the server is to confirm it
        LapsedWithNews, // meanwhile events have come, on which its owner may have put things up again
        Session
    };
    struct Request
    {
        int64_t timeout;
        NeedSync sync;
        Callback callback;
        bool isCall;
    };

    // How it is connected.

    // Tells the server what has been left, and asks it for what is wished.
    void Settle();
    // Once a second, for a server that is silent.
    void AskAgain(int64_t now);
    // The question is open no more, though its answer may still come.
    void GiveUp();
    void OnGranted();
    void OnRefused();
    void OnEnded();
    // The server has refused or ended what its owner wishes.
    void Fail();
    // Here and below. The calls that left in the session fail now, other requests wait for their time limit.
    void EndSession();
    // The line is gone, or what is above.
    void Lapse();
    bool IsLapsed() const { return state == State::Lapsed || state == State::LapsedWithNews; }
    std::vector<Namespace*> Children() const;
    // This one and all below it.
    std::vector<Namespace*> Tree();

    // What it sends, and who waits for an answer.

    void Queue(DataType type, int32_t id, Value data);
    // None when the channel is not connected.
    std::optional<NsData> Event(uint8_t event, ValueArray parameters, Callback callback, NeedSync sync,
                                bool isCall = false);
    bool IsPending(int32_t id) const;
    bool IsForMain(int32_t id) const;
    // None unless the request still waits: who takes it answers it.
    Callback Take(int32_t id);
    std::vector<Callback> TakeAll(const std::function<bool(const Request&)>& test);
    void FailCalls();
    void FailUnconnected(Callback callback, NeedSync sync);
    void Expire(int64_t now);

    // What comes: on the network thread, where false leaves the rest to DispatchSync on the main thread.

    bool DispatchAsync(const NsData& packet);
    void DispatchSync(const NsData& packet);
    void OnEvent(const NsData& packet);
    void OnAck(const NsData& packet);
    void OnError(const NsData& packet);
    template <class Notice>
    void Tell(Notice notice) const
    {
        if (listener)
            notice(*listener);
    }

    Quorrin& client;
    const std::string nsp;
    std::atomic<CompressType> compress = CompressType::None;

    std::optional<Wish> wish;
    std::optional<Wish> question; // the wish that the server is asked for
    std::atomic<State> state = State::None;
    int late = 0;                     // answers that were given up, and may still come
    bool isMet = false;               // its owner has heard that his wish is fulfilled
    std::optional<Patience> patience; // none before it is first asked for or granted on a line

    // Guarded by the client's lock of the tree.
    std::map<uint8_t, std::unique_ptr<Namespace>> nss;
    int32_t ackId = 0;
    std::map<int32_t, Request> callbacks;
};

}
