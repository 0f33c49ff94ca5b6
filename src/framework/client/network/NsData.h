#pragma once

#include "engine/base/text/EnumNames.h"
#include "engine/base/values/Value.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Qel::Corvane::Network {

enum class DataType : uint8_t
{
    Connect,
    Disconnect,
    Event,
    Ack,
    Error,
    Protocol
};
std::span<const EnumName> NamesOf(DataType);

// What travels within a namespace of the game server.
struct NsData
{
    DataType type = DataType::Connect;
    int32_t id = 0; // of a request and its answer
    Value nsp;      // the path of the namespace, as bytes
    Value data;
};

// The body of a frame: several packets.
namespace NsDataArray {

void Write(const std::vector<NsData>& packets, std::string& out);
// Fills the list, all or nothing. Missing slots keep their defaults, further ones are left out.
Result<void> Read(std::string_view bytes, std::vector<NsData>& packets);

}

}
