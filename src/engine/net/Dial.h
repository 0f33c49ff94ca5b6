#pragma once

#include "engine/net/Alarm.h"
#include "engine/net/SocketLink.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <chrono>
#include <memory>
#include <netinet/tcp.h>
#include <utility>

// Finds the host and connects the link's socket to the first of its addresses that answers; for the sockets'
// own .cpp files. A silent one gives way to the next. `limitTime` sets the link's alarm: it is called for the
// search, anew for each address, and for what follows. `done` gets an error code and the place of the address
// in the list.
template <class Protocol, class LimitTime, class Done>
void Dial(std::shared_ptr<SocketLink> link, boost::asio::basic_socket<Protocol>& socket, Alarm& alarm,
          const Endpoint& server, LimitTime limitTime, Done done)
{
    using boost::system::error_code;
    const auto giveWay = [link, &socket] {
        error_code ignored;
        socket.cancel(ignored);
    };
    const auto connected = [limitTime, done](error_code error, auto address) {
        if (!error)
            limitTime();
        done(error, address);
    };
    limitTime();
    auto resolver = std::make_shared<typename Protocol::resolver>(socket.get_executor());
    const auto found = [=, kept = resolver, &socket, &alarm](error_code error, const auto& addresses) {
        if (error)
            return done(error, addresses.end());
        // Connecting would open the socket of a link that has ended meanwhile.
        if (link->HasEnded())
            return;
        const auto next = [=, &alarm, left = addresses.size()](error_code,
                                                               const typename Protocol::endpoint&) mutable {
            limitTime();
            if (--left > 0)
                alarm.Set(std::chrono::seconds(3), giveWay);
            return true;
        };
        boost::asio::async_connect(socket, addresses.begin(), addresses.end(), next, connected);
    };
    resolver->async_resolve(server.host, std::to_string(server.port), found);
}

// For a TCP line that has just connected. Messages leave at once. The line ends when the other machine
// confirms nothing any more, as after a change of this one's network, so that a new one can begin. A server
// that only stands still keeps its line: its system confirms what arrives.
inline void Tune(boost::asio::ip::tcp::socket& socket)
{
    // What was lost is sent again after ever longer pauses: the first try after a silence of seven seconds
    // may come as late as this.
    constexpr int mostUnconfirmed = 14000;
    boost::system::error_code ignored;
    socket.set_option(boost::asio::ip::tcp::no_delay(true), ignored);
    setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &mostUnconfirmed,
               sizeof mostUnconfirmed);
}
