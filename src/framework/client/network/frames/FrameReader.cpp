/*
 * Cuts received bytes into frames and hands each message to accept. A WebSocket message goes
 * through ReadMessage, a piece of a stream through ReadStream, which takes as many whole frames as
 * there are and leaves the rest for the next call. Both find the body with ReadHead and pass it to
 * Take, which unpacks it if need be. The views given to accept point into the caller's bytes or
 * into reused buffers, so they hold only during the call.
 */
#include "framework/client/network/frames/FrameReader.h"

#include "engine/base/Log.h"
#include "engine/base/codecs/Snappy.h"
#include "framework/core/LogTools.h"

namespace Qel::Corvane::Network {

namespace {

// Buffers are kept from frame to frame, but not for the sake of one huge frame.
void Empty(std::string& buffer)
{
    constexpr size_t mostKept = 1 << 20;
    if (buffer.capacity() > mostKept)
        std::string().swap(buffer);
    buffer.clear();
}

}

Result<void> FrameReader::Read(std::string_view bytes)
{
    if (type == ProtocolType::Safe)
    {
        ReadMessage(bytes);
        return {};
    }
    // With nothing left over, frames are read straight from the caller's bytes, and only what
    // ReadStream leaves is copied.
    if (pending.empty())
    {
        auto read = ReadStream(bytes);
        pending = bytes;
        return read;
    }
    pending += bytes;
    std::string_view rest = pending;
    auto read = ReadStream(rest);
    if (rest.empty())
        Empty(pending);
    else
        pending.erase(0, pending.size() - rest.size());
    return read;
}

Result<FrameReader::Head> FrameReader::ReadHead(std::string_view bytes) const
{
    if (!hasLength(uint8_t(bytes[0]) >> 1))
        return Head{1, 0};
    constexpr size_t mostGroups = 4;
    Head head;
    for (size_t i = 0; i < mostGroups; i++)
    {
        if (bytes.size() <= 1 + i)
            return Head();
        const uint8_t group = bytes[1 + i];
        // Example: 0xac 0x02 gives 0x2c + (2 << 7) = 300, and the head is 3 bytes with the code.
        head.length |= size_t(group & 0x7f) << (7 * i);
        if (group < 0x80)
        {
            head.size = 2 + i;
            return head;
        }
    }
    return Error{"a length of more than four bytes"};
}

void FrameReader::ReadMessage(std::string_view message)
{
    if (message.empty())
        return;
    const auto head = ReadHead(message);
    if (!head)
        return Refuse(head.ErrorText());
    if (head->size == 0 || message.size() - head->size < head->length)
        return LogTools::Error("[ SOCKET ] read:{0} {1} {2}", message.size(), head->size, head->length);
    Take(message.substr(0, head->size), message.substr(head->size, head->length));
}

Result<void> FrameReader::ReadStream(std::string_view& bytes)
{
    while (!bytes.empty())
    {
        const auto head = ReadHead(bytes);
        if (!head)
            return Error{head.ErrorText()};
        // Size 0 is tested first, as Take reads the head's first byte. The subtraction can't wrap,
        // since ReadHead never reports a head longer than the bytes it was given.
        if (head->size == 0 || bytes.size() - head->size < head->length)
            break;
        Take(bytes.substr(0, head->size), bytes.substr(head->size, head->length));
        bytes.remove_prefix(head->size + head->length);
    }
    return {};
}

void FrameReader::Take(std::string_view head, std::string_view body)
{
    const uint8_t code = uint8_t(head[0]) >> 1;
    const bool isPacked = head[0] & 1;
    if (head.size() == 1)
    {
        MessageReader message(code);
        return accept(message, 1);
    }
    // A length of 0 carries no message.
    if (body.empty())
        return;
    const size_t size = 1 + body.size();
    if (isPacked)
    {
        const auto whole = Unpack(body);
        // Just this frame is lost: its end is known from the head, so a stream goes on with the
        // next.
        if (!whole)
            return Refuse(whole.ErrorText());
        body = *whole;
    }
    MessageReader message(code, body);
    accept(message, size);
}

Result<std::string_view> FrameReader::Unpack(std::string_view packed)
{
    Empty(unpacked);
    SnappyReader reader(limit);
    auto read = reader.Read(packed, unpacked);
    if (read)
        read = reader.Finish();
    if (!read)
        return Error{read.ErrorText()};
    // The view lasts until the next Unpack empties the buffer.
    return std::string_view(unpacked);
}

void FrameReader::Refuse(std::string_view why) const
{
    ::Log::Error("[ SOCKET ] {0}: Accept Error -> {1}", type, why);
}

}
