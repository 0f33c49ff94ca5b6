/*
 * Lets any thread drive a connection whose work happens on the network thread. Open, Send and
 * Close post their jobs there, and each job holds its own shared pointer to the link, so the link
 * outlives the Socket until the job has run. The events are stored before Open is posted, so the
 * network thread finds them complete.
 */
#include "engine/net/Socket.h"

#include "engine/net/NetworkThread.h"
#include "engine/net/SocketLink.h"

#include <stdexcept>
#include <utility>

Socket Socket::WebSocket(Uri uri, Endpoint instead)
{
    if (uri.scheme != "ws" && uri.scheme != "wss")
        throw std::logic_error("Unsupported protocol: " + uri.scheme);
    return Socket(SocketLink::WebSocket(std::move(uri), std::move(instead)));
}

Socket Socket::Tcp(Endpoint server)
{
    return Socket(SocketLink::Tcp(std::move(server)));
}

Socket Socket::Udp(Endpoint server)
{
    return Socket(SocketLink::Udp(std::move(server)));
}

Socket Socket::Kcp(Endpoint server)
{
    return Socket(SocketLink::Kcp(std::move(server)));
}

Task<Result<std::string>> Socket::FindAddress(const std::string& host)
{
    return NetworkThread::FindAddress(host);
}

Socket::Socket(std::shared_ptr<SocketLink> link) : link(std::move(link))
{
}

Socket::~Socket()
{
    Close();
    // On the network thread the destructor may be running inside the very callback that it would
    // wait for.
    if (!NetworkThread::IsCurrent())
        link->gate.WaitUntilIdle();
}

void Socket::Open(SocketEvents events)
{
    link->events = std::move(events);
    NetworkThread::Post([link = link] { link->Open(); });
}

bool Socket::IsOpen() const
{
    return link->isOpen && !link->gate.IsShut();
}

bool Socket::Send(std::string bytes, std::function<void()> sent)
{
    if (!IsOpen())
        return false;
    // Setting and testing in one step lets just one of two threads through. Sent() clears the flag
    // before it calls back, so the callback may send again.
    if (link->isSending.exchange(true))
        throw std::logic_error("a socket sends one message at a time");
    NetworkThread::Post([link = link, bytes = std::move(bytes), sent = std::move(sent)]() mutable {
        link->sent = std::move(sent);
        link->Write(std::move(bytes));
    });
    return true;
}

void Socket::Close(std::deque<std::string> lastWords)
{
    // The destructor closes once more after an explicit Close, but End must run once, so it is
    // posted just when Shut returns true.
    if (link->gate.Shut())
        NetworkThread::Post(
            [link = link, lastWords = std::move(lastWords)]() mutable { link->End(std::move(lastWords)); });
}
