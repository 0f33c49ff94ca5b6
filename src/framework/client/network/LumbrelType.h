#pragma once

#include <cstdint>

// The codes of the center server's frames.
namespace Qel::Corvane::Network::LumbrelType {

enum Code : uint8_t
{
    Open,
    Reopen,
    Close,
    Ping,
    Pong,
    Application,
    Auth,
    Protocol,
    Error,
    AuthError,
    FirstService = 16 // from here on: service number x 16 + event
};

}
