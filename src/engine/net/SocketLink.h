#pragma once

#include "engine/net/CallbackGate.h"
#include "engine/net/Socket.h"

#include <atomic>
#include <deque>
#include <utility>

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
    // Called once, by the owner or after the line told Closed. Only a WebSocket can still send its last
    // words.
    virtual void End(std::deque<std::string> lastWords) = 0;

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
            End({});
    }

private:
    CallbackGate gate;
    SocketEvents events;
    std::function<void()> sent;
    std::atomic<bool> isOpen = false;
    std::atomic<bool> isSending = false;
};
