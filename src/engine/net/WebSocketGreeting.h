#pragma once

#include "engine/base/Result.h"
#include "engine/base/text/Uri.h"

#include <optional>
#include <string>
#include <string_view>

// What client and server say over HTTP before a WebSocket is open.
class WebSocketGreeting
{
public:
    explicit WebSocketGreeting(Uri uri);

    std::string Request() const;
    // Reads the header of the answer. None when the WebSocket is open, else the place to ask instead.
    Result<std::optional<Uri>> Read(std::string_view answer) const;

private:
    Result<std::optional<Uri>> Redirect(std::string_view place) const;
    std::string HostAndPort() const;

    const Uri uri;
    const std::string key; // a server proves with it that it knows the protocol
};
