/*
 * Builds the bytes of outgoing frames, packing the body first so that the length written is that
 * of the packed one.
 */
#include "framework/client/network/frames/MessageWriter.h"

#include "engine/base/codecs/Snappy.h"
#include "engine/base/values/MessagePack.h"
#include "framework/client/network/frames/FrameReader.h"
#include "framework/core/LogTools.h"

namespace Qel::Corvane::Network {

std::string AppPacket::Packet() const
{
    return MessagePack::Write(ValueArray{appId, version, token});
}

std::string MessageWriter::Frame(uint8_t code, CompressType compress, std::string_view body)
{
    std::string packed;
    const bool isPacked = compress == CompressType::Snappy && !body.empty();
    if (isPacked)
        body = packed = SnappyWriter::Pack(body);
    if (body.size() > FrameReader::longestBody)
    {
        LogTools::Error("[ SOCKET ] max length fail");
        return {};
    }
    std::string frame;
    frame.reserve(5 + body.size());
    frame += static_cast<char>(code << 1 | int(isPacked));
    // Seven bits a byte, lowest first, the top bit set while more follow: 300 gives 0xac 0x02. An
    // empty body writes no length at all, so the frame is one byte.
    for (size_t length = body.size(); length > 0; length >>= 7)
        frame += static_cast<char>((length & 0x7f) | (length > 0x7f ? 0x80 : 0));
    frame += body;
    return frame;
}

}
