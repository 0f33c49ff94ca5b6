#pragma once

#include "engine/base/Result.h"
#include "framework/client/network/frames/MessageReader.h"
#include "framework/client/network/frames/ProtocolType.h"

#include <functional>
#include <string>
#include <string_view>

namespace Qel::Corvane::Network {

// Finds the frames in what a transport receives. A frame is a byte with code and packing, the body's length
// in groups of seven bits, lowest first, and the body. Which codes come without length and body is agreed on.
//
// What can't be understood is logged and left out.
class FrameReader
{
public:
    using HasLength = std::function<bool(uint8_t code)>;
    // `size` counts the body as it travelled, with its code.
    using Accept = std::function<void(MessageReader& message, size_t size)>;

    static constexpr size_t longestBody = (1 << 28) - 1;

    // The limit is for bodies once they are unpacked.
    FrameReader(ProtocolType type, HasLength hasLength, Accept accept, size_t limit = longestBody)
        : type(type), hasLength(std::move(hasLength)), accept(std::move(accept)), limit(limit)
    {
    }

    // A whole WebSocket message, which holds one frame, or the next piece of a stream. Fails when the next
    // frame can't be found any more.
    Result<void> Read(std::string_view bytes);

private:
    struct Head
    {
        size_t size = 0; // 0 while it has not come whole
        size_t length = 0;
    };
    Result<Head> ReadHead(std::string_view bytes) const;
    void ReadMessage(std::string_view message);
    Result<void> ReadStream(std::string_view& bytes);
    void Take(std::string_view head, std::string_view body);
    Result<std::string_view> Unpack(std::string_view packed);
    void Refuse(std::string_view why) const;

    const ProtocolType type;
    const HasLength hasLength;
    const Accept accept;
    const size_t limit;
    // The frame that has not come whole. It grows with its bytes, whatever its length claims.
    std::string pending;
    std::string unpacked;
};

}
