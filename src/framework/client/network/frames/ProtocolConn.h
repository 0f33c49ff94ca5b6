#pragma once

#include "engine/net/Socket.h"
#include "framework/client/network/frames/FrameReader.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <optional>

namespace Qel::Corvane::Network {

// One transport of a client, for one attempt to connect. Its owner is the main thread.
class ProtocolConn
{
public:
    // All come from the network thread, one after the other.
    struct Events
    {
        std::function<void()> opened = {};
        FrameReader::HasLength hasLength = {};
        FrameReader::Accept accepted = {};
        // The last call. The text is empty when the server closed in good order.
        std::function<void(const std::string& error)> closed = {};
    };

    // A WebSocket; the endpoint, when it has a host, is where to connect to instead.
    ProtocolConn(Uri uri, Endpoint instead, Events events);
    // TCP or KCP.
    ProtocolConn(ProtocolType type, Endpoint server, Events events);

    const ProtocolType type;
    // The server has taken this transport into the session.
    bool Available = false;
    // The server has been told on it which application this is.
    bool isIntroduced = false;
    // When it connected, by the client's clock.
    std::optional<int64_t> since;

    // An answer is due from now on. Whatever comes settles all that are.
    void Expect(int64_t now);
    int Unanswered() const { return unanswered; }
    // Milliseconds since the first of them fell due.
    int64_t Owing(int64_t now) const { return unanswered ? now - owingSince : 0; }

    bool Connected() const { return socket.IsOpen(); }
    void Connect();
    // Frames leave in order. Those that wait when the transport breaks are lost with it.
    void Write(std::string frame);
    // Closes. Over a WebSocket what waits still goes out, such as the word that the session ends.
    void Finish();
    size_t WaitingBytes() const { return waitingBytes; }

private:
    void Send(std::string frame); // with the lock
    void SendNext();

    Events events;
    FrameReader reader;
    std::mutex mutex;
    std::deque<std::string> waiting;
    std::atomic<size_t> waitingBytes = 0;
    bool isWriting = false;
    std::atomic<int> unanswered = 0;
    int64_t owingSince = 0;
    Socket socket; // the first to go: its destructor waits for a running callback
};

}
