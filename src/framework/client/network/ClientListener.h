#pragma once

#include "engine/base/text/EnumNames.h"
#include "engine/base/text/Uri.h"
#include "engine/base/values/Value.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>

namespace Qel::Corvane::Network {

enum class ConnectionState : uint8_t
{
    Connecting,
    Connected,
    Disconnecting,
    Disconnected,
    Reconnecting,
    WaitReconnect
};
std::span<const EnumName> NamesOf(ConnectionState);

// What a connection tells, be it a whole server, a namespace or a service. On the main thread.
class ClientListener
{
public:
    virtual ~ClientListener() = default;

    virtual void OnConnect(bool /*success*/) {}
    virtual void OnReconnecting() {}
    virtual void OnReconnect(bool /*success*/) {}
    virtual void OnDisconnect() {}

    // The game server has confirmed the namespace, or the center server has accepted the service's token. All
    // that stands on it is put up here, each time by the same lines: a sign-in, a subscription, an empty list
    // that pushes fill. A namespace hears it before OnConnect and OnReconnect, and also when it is confirmed
    // once more. A service hears it once on each line, and when it joins again.
    virtual void OnSessionBegin() {}
};

class ErrorListener
{
public:
    virtual ~ErrorListener() = default;

    // An error that no pending request claims.
    virtual void OnError(const std::string& /*message*/) {}
};

// The owner of a namespace of the game server.
class NamespaceListener : public virtual ClientListener, public virtual ErrorListener
{
public:
    // On the network thread, unless the namespace delivers its events on the main thread. The result is the
    // answer, if the event asked for one: an array or nil.
    virtual Value OnEvent(uint8_t /*event*/, std::span<const Value> /*parameters*/) { return {}; }
    // What stood on the namespace stands no more: the line is cut, the server has ended the namespace or one
    // above it, or it is being connected anew. Not told to an owner who has left.
    virtual void OnSessionEnd() {}
    // The server has connected it with this query after its owner had asked for another one.
    virtual void OnOvertaken(const std::string& /*query*/) {}
};

// The game's say in where a host is reached.
class ClientIpCustom
{
public:
    virtual ~ClientIpCustom() = default;

    // None leaves the host as it is.
    virtual std::optional<Uri> GetAddress(const std::string& host) = 0;
};

}
