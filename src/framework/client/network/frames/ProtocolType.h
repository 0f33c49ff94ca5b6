#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>
#include <string_view>

namespace Qel::Corvane::Network {

enum class ProtocolType : uint8_t
{
    Default, // TCP
    Speed,   // KCP over UDP
    Safe     // WebSocket
};
std::span<const EnumName> NamesOf(ProtocolType);

// The names that the servers use.
namespace Extensions {

std::string_view Protocol(ProtocolType type);
// Any text but the three names is TCP.
ProtocolType ToProtocol(std::string_view name);

}

}
