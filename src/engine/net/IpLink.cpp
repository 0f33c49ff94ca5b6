/*
 * Implements the socket links over TCP, UDP and KCP. Open dials the server; a connected link
 * reports itself open and starts a loop in which each receive begins the next, while Write sends
 * one message and then reports Sent. KcpLink replaces the steps in between: messages pass through
 * a Kcp object, whose datagrams use the UDP socket, and a silent address gives way to the next.
 * Handlers of pending operations hold a shared pointer, so the link outlives them. Its one alarm
 * serves both the time limits and the beat of KCP.
 */
#include "engine/base/maths/Random.h"
#include "engine/net/Alarm.h"
#include "engine/net/Dial.h"
#include "engine/net/Kcp.h"
#include "engine/net/NetworkThread.h"
#include "engine/net/SocketLink.h"

#include <array>
#include <bit>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ip/udp.hpp>
#include <boost/asio/write.hpp>
#include <chrono>
#include <iterator>
#include <optional>
#include <type_traits>
#include <utility>

namespace asio = boost::asio;
using asio::ip::tcp;
using asio::ip::udp;
using boost::system::error_code;
using namespace std::chrono_literals;

namespace {

constexpr std::chrono::milliseconds timeLimit = 5s;

// A TCP or UDP line.
template <class Protocol>
class IpLink : public SocketLink
{
public:
    explicit IpLink(Endpoint server) : server(std::move(server)) {}

protected:
    void Open() override
    {
        Dial(Self(), socket, alarm, server, [self = Self()] { self->LimitTime("open"); }, WhenConnected());
    }
    void Write(std::string bytes) override
    {
        LimitTime("send");
        // Must stay unchanged until the handler runs, so the next Write may come only after Sent.
        outgoing = std::move(bytes);
        const auto finish = [self = Self()](error_code error, size_t) {
            self->alarm.Stop();
            if (error)
                self->Fail(error);
            else
                self->Sent();
        };
        // A stream may take only part of the bytes at once, so async_write repeats until all are
        // gone. For UDP one send makes one datagram.
        if constexpr (std::is_same_v<Protocol, tcp>)
            asio::async_write(socket, asio::buffer(outgoing), finish);
        else
            socket.async_send(asio::buffer(outgoing), finish);
    }
    void End(std::deque<std::string>) override
    {
        alarm.Stop();
        error_code ignored;
        // Pending operations end with operation_aborted, at which the read loop stops.
        socket.close(ignored);
    }

    virtual void Connected() { Opened(); }
    virtual void Arrived(std::string_view bytes) { Received(bytes); }
    virtual void Fail(error_code error)
    {
        // An orderly end by the other side is reported with an empty text.
        Closed(error == asio::error::eof ? "" : server.host + ": " + error.message());
    }

    auto WhenConnected()
    {
        return [self = Self()](error_code error, Address found) {
            self->address = found;
            if (error)
                return self->Fail(error);
            self->alarm.Stop();
            if constexpr (std::is_same_v<Protocol, tcp>)
                Tune(self->socket);
            self->Connected();
            self->Read();
        };
    }

    Alarm alarm{NetworkThread::Context()};
    typename Protocol::socket socket{NetworkThread::Context()};
    // One of those that the server's name stands for; the end of their list when none was to be had.
    using Address = typename Protocol::resolver::results_type::iterator;
    Address address;

private:
    auto Self() { return std::static_pointer_cast<IpLink>(shared_from_this()); }

    // Each call starts the five seconds anew. Only the pointer to the text is kept, so it must be
    // a literal.
    void LimitTime(const char* what)
    {
        alarm.Set(timeLimit,
                  [self = Self(), what] { self->Closed(self->server.host + " took too long to " + what); });
    }
    void Read()
    {
        socket.async_receive(asio::buffer(incoming), [self = Self()](error_code error, size_t size) {
            if (error == asio::error::operation_aborted)
                return; // this side has closed the socket
            if (error)
                return self->Fail(error);
            // The view points into the buffer that the next receive overwrites.
            self->Arrived({self->incoming.data(), size});
            self->Read();
        });
    }

    const Endpoint server;
    std::string outgoing;
    // Room for the largest UDP datagram, so that none is cut off.
    std::array<char, 65536> incoming;
};

// KCP over UDP. It counts as open from the start: the protocol has no greeting. So whether somebody is at an
// address shows only later; until the first answer, a silent one gives way to the next of the same name.
class KcpLink final : public IpLink<udp>
{
public:
    using IpLink::IpLink;

private:
    static constexpr uint32_t longestSilence = 900;

    void Connected() override
    {
        // A datagram that the system has no room for is lost like any other.
        error_code ignored;
        socket.non_blocking(true, ignored);
        // At a later address the link has long been reported open, so it only sends on what waits.
        if (std::exchange(isTold, true))
            SendOn();
        else
            Opened();
    }
    // Over UDP a refused port shows as an error of a later receive, which also leads to the next
    // address.
    void Fail(error_code error) override
    {
        if (!TryNextAddress())
            IpLink::Fail(error);
    }
    bool TryNextAddress()
    {
        // After a failed connect the address is the end of the list, which has no next. Once
        // anybody has answered, the address is kept.
        if (HasEnded() || hasAnswer || address == Address() || std::next(address) == Address())
            return false;
        // The next address gets its own time of silence. The Kcp object is kept, and with it the
        // segments that must be sent again there.
        askedAt.reset();
        error_code ignored;
        socket.close(ignored);
        asio::async_connect(socket, std::next(address), Address(), WhenConnected());
        return true;
    }
    void Write(std::string bytes) override
    {
        message = std::move(bytes);
        taken = 0;
        hasMessage = true;
        SendOn();
    }
    void Arrived(std::string_view datagram) override
    {
        hasAnswer = true;
        kcp.Input(datagram, Now());
        SendOn();
    }

    // Gives on what the window has room for; the rest waits for the next datagram of the peer.
    void SendOn()
    {
        while (taken < message.size())
        {
            const std::string_view piece = std::string_view(message).substr(taken, Kcp::longestMessage);
            if (!kcp.Send(piece, Now()))
                break;
            taken += piece.size();
        }
        // An empty message is done at once and never reaches Kcp::Send, which would throw. The
        // flag is cleared before Sent, since a Write from within it would set it again.
        if (taken == message.size() && std::exchange(hasMessage, false))
            Sent();
        KeepTime();
    }
    void KeepTime()
    {
        if (kcp.IsDead())
            Closed("the peer does not answer any more");
        if (HasEnded())
            return;
        // Silence counts only from when something waits for an answer: begun at 1000, it ends the
        // address at the first check after 1900.
        if (!askedAt && kcp.WaitingCount() > 0)
            askedAt = Now();
        // No alarm is needed here: WhenConnected comes back to this method through Connected and
        // SendOn.
        if (askedAt && Now() - *askedAt > longestSilence && TryNextAddress())
            return;
        if (const auto wait = kcp.NextUpdate(Now()))
            alarm.Set(std::chrono::milliseconds(*wait), [this, self = shared_from_this()] {
                kcp.Update(Now());
                KeepTime();
            });
        else
            alarm.Stop();
    }
    static uint32_t Now()
    {
        const auto now = std::chrono::steady_clock::now().time_since_epoch();
        // Wraps after about 49.7 days, so times may be compared only by their difference.
        return static_cast<uint32_t>(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
    }
    static uint32_t NewConversation()
    {
        std::array<uint8_t, 4> bytes;
        Random::SystemBytes(bytes);
        // Gives 1 to 2147483646, never 0: the bits 4294967295 leave a remainder of 3 and become 4.
        return 1 + std::bit_cast<uint32_t>(bytes) % 2147483646u;
    }

    ::Kcp kcp{NewConversation(),
              [this](std::string_view datagram) {
                  error_code ignored;
                  socket.send(asio::buffer(datagram), 0, ignored);
              },
              [this](std::string_view bytes) { Received(bytes); }};
    std::string message;
    size_t taken = 0;
    bool hasMessage = false;
    bool isTold = false; // that it is open
    bool hasAnswer = false;
    std::optional<uint32_t> askedAt; // the address
};

}

std::shared_ptr<SocketLink> SocketLink::Tcp(Endpoint server)
{
    return std::make_shared<IpLink<tcp>>(std::move(server));
}

std::shared_ptr<SocketLink> SocketLink::Udp(Endpoint server)
{
    return std::make_shared<IpLink<udp>>(std::move(server));
}

std::shared_ptr<SocketLink> SocketLink::Kcp(Endpoint server)
{
    return std::make_shared<KcpLink>(std::move(server));
}
