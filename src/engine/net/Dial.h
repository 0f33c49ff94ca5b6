#pragma once

#include "engine/net/SocketLink.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <memory>
#include <netinet/tcp.h>
#include <utility>

// Finds the host and connects the link's socket to the first of its addresses that answers; for the sockets'
// own .cpp files. `done` gets an error code and the place of that address in the list.
template <class Protocol, class Done>
void Dial(std::shared_ptr<SocketLink> link, boost::asio::basic_socket<Protocol>& socket,
          const Endpoint& server, Done done)
{
    auto resolver = std::make_shared<typename Protocol::resolver>(socket.get_executor());
    resolver->async_resolve(
        server.host, std::to_string(server.port),
        [resolver, link, &socket, done = std::move(done)](auto error, const auto& addresses) {
            if (error)
                return done(error, addresses.end());
            // Connecting would open the socket of a link that has ended meanwhile.
            if (!link->HasEnded())
                boost::asio::async_connect(socket, addresses.begin(), addresses.end(), done);
        });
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
