#pragma once

#include "engine/base/Result.h"
#include "engine/base/text/Uri.h"
#include "engine/run/Task.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

// A host by name or address, and its port.
struct Endpoint
{
    std::string host;
    uint16_t port = 0;
};

// What a socket tells. All calls come from the one network thread, one after the other.
struct SocketEvents
{
    std::function<void()> opened = {};
    // The bytes are gone after the call. WebSocket and UDP give whole messages; TCP and KCP give a stream in
    // pieces of any size.
    std::function<void(std::string_view bytes)> received = {};
    // The last call: the line ended, or never opened. The text is empty when the peer closed in good order.
    std::function<void(const std::string& error)> closed = {};
};

class SocketLink;

// One connection to a server. It serves one attempt: for the next, make another. Any thread may call it.
class Socket
{
public:
    // The URL names host, path and certificate; the endpoint, when it has a host, says where to connect to
    // instead. Port 0 is the port of the URL. Throws std::logic_error for other schemes than ws and wss.
    static Socket WebSocket(Uri uri, Endpoint instead = {});
    static Socket Tcp(Endpoint server);
    static Socket Udp(Endpoint server);
    static Socket Kcp(Endpoint server);

    // The address that a host name stands for.
    static Task<Result<std::string>> FindAddress(const std::string& host);

    explicit Socket(std::shared_ptr<SocketLink> link);
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;
    // Closes. Waits for a callback that is running, unless called from it.
    ~Socket();

    void Open(SocketEvents events);
    bool IsOpen() const;
    // One message at a time: the next may follow once `sent` was called, also from within it. False when the
    // socket is not open; `sent` does not come either when the line ends first.
    bool Send(std::string bytes, std::function<void()> sent = {});
    // No callback starts after it returned. On a WebSocket the last words still go out, after what is being
    // sent.
    void Close(std::deque<std::string> lastWords = {});

private:
    std::shared_ptr<SocketLink> link;
};
