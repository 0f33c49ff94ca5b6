#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Qel::Corvane::Network {

// A body that writes itself.
class DataPacket
{
public:
    virtual ~DataPacket() = default;

    virtual void Packet(std::string& out) = 0;
};

enum class CompressType : uint8_t
{
    None,
    Snappy
};

// How the application presents itself to a server.
struct AppPacket
{
    std::string appId;
    std::string version;
    std::string token;

    std::string Packet() const;
};

namespace MessageWriter {

// The frame of a message, as FrameReader reads it; empty, and logged, for a body that no length can tell.
std::string Frame(uint8_t code, CompressType compress, std::string_view body);

}

}
