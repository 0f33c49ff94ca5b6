/*
 * Maps transports to server names and back, KCP going by the name of udp. A new transport needs a
 * branch both ways, or it would turn into TCP on the trip.
 */
#include "framework/client/network/frames/ProtocolType.h"

namespace Qel::Corvane::Network {

std::span<const EnumName> NamesOf(ProtocolType)
{
    static constexpr EnumName names[] = {{0, "Default"}, {1, "Speed"}, {2, "Safe"}};
    return names;
}

std::string_view Extensions::Protocol(ProtocolType type)
{
    if (type == ProtocolType::Safe)
        return "websocket";
    return type == ProtocolType::Speed ? "udp" : "tcp";
}

ProtocolType Extensions::ToProtocol(std::string_view name)
{
    if (name == "websocket")
        return ProtocolType::Safe;
    return name == "udp" ? ProtocolType::Speed : ProtocolType::Default;
}

}
