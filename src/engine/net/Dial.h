#pragma once

#include "engine/net/SocketLink.h"

#include <boost/asio/connect.hpp>
#include <memory>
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
