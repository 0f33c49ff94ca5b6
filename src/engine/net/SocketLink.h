#pragma once

#include "engine/base/Log.h"
#include "engine/net/Socket.h"

#include <atomic>
#include <utility>

// Lets callbacks through until it is shut. Only the network thread passes.
class CallbackGate
{
public:
    template <class Callback, class... Args>
    void Pass(const Callback& callback, Args&&... arguments)
    {
        uint32_t idle = 0;
        if (!callback || !state.compare_exchange_strong(idle, running))
            return;
        RunGuarded("socket", callback, std::forward<Args>(arguments)...);
        if (state.fetch_and(~running) & shut)
            state.notify_all();
    }
    // Answers whether it was open before.
    bool Shut() { return !(state.fetch_or(shut) & shut); }
    bool IsShut() const { return state & shut; }
    void WaitUntilIdle() const
    {
        for (uint32_t now = state; now & running; now = state)
            state.wait(now);
    }

private:
    static constexpr uint32_t running = 1;
    static constexpr uint32_t shut = 2;
    std::atomic<uint32_t> state = 0;
};

// The side of a socket that lives on the network thread. Each kind of line derives from it and knows nothing
// of other threads.
class SocketLink : public std::enable_shared_from_this<SocketLink>
{
public:
    virtual ~SocketLink() = default;

    static std::shared_ptr<SocketLink> WebSocket(Uri uri, Endpoint instead);
    static std::shared_ptr<SocketLink> Tcp(Endpoint server);
    static std::shared_ptr<SocketLink> Udp(Endpoint server);
    static std::shared_ptr<SocketLink> Kcp(Endpoint server);

    // Nobody listens any more.
    bool HasEnded() const { return gate.IsShut(); }

protected:
    friend class Socket;

    virtual void Open() = 0;
    // Tells Sent() when it is done; the next message comes only then.
    virtual void Write(std::string bytes) = 0;
    // Called once, by the owner or after the line told Closed.
    virtual void End() = 0;

    void Opened()
    {
        isOpen = true;
        gate.Pass(events.opened);
    }
    void Received(std::string_view bytes) { gate.Pass(events.received, bytes); }
    void Sent()
    {
        isSending = false;
        gate.Pass(std::exchange(sent, {}));
    }
    void Closed(const std::string& error)
    {
        isOpen = false;
        gate.Pass(events.closed, error);
        if (gate.Shut())
            End();
    }

private:
    CallbackGate gate;
    SocketEvents events;
    std::function<void()> sent;
    std::atomic<bool> isOpen = false;
    std::atomic<bool> isSending = false;
};
