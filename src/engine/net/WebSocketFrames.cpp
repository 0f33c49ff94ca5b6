/*
 * Takes WebSocket frames out of a byte stream and builds the masked frames that a client sends.
 * Read loops over the bytes: ReadFrame decodes a head and passes on at once what is already whole,
 * otherwise it notes the state of the frame and Continue gathers the body in `message` until the
 * last fragment is full. A head or control frame that is cut short is not taken, so the caller
 * must give it again. Wrap shares no state with the reading side.
 */
#include "engine/net/WebSocketFrames.h"

#include "engine/base/maths/Random.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

// The longest body of the game's own frames, with its head.
constexpr uint64_t longestMessage = (uint64_t(1) << 28) + 8;
// Up to this size the buffer is kept for the next message; one that grew larger is given back.
constexpr size_t keptCapacity = 1 << 20;

uint64_t Number(std::string_view bytes)
{
    // The highest byte comes first: 01 2C gives 1 * 256 + 44 = 300. Without the cast a negative
    // char would set all higher bits.
    uint64_t number = 0;
    for (const char byte : bytes)
        number = number << 8 | static_cast<uint8_t>(byte);
    return number;
}

}

Result<size_t> WebSocketFrames::Read(std::string_view bytes)
{
    const size_t all = bytes.size();
    Step step = Step::Done;
    while (step == Step::Done && !bytes.empty())
        if (missing > 0)
            Continue(bytes);
        else
            step = ReadFrame(bytes);
    if (step == Step::Broken)
        return Error{fault};
    return all - bytes.size();
}

WebSocketFrames::Step WebSocketFrames::ReadFrame(std::string_view& bytes)
{
    const auto refuse = [this](const char* why) {
        fault = why;
        return Step::Broken;
    };
    if (bytes.size() < 2)
        return Step::NeedsMore;
    const auto first = static_cast<uint8_t>(bytes[0]);
    const auto second = static_cast<uint8_t>(bytes[1]);
    // Up to 125 the second byte is the length itself; 126 announces two more bytes of length and
    // 127 eight.
    const size_t lengthBytes = second < 126 ? 0 : second == 126 ? 2 : 8;
    const auto frameKind = static_cast<Kind>(first & 15);
    const bool isFinal = first & 128;
    const bool isControl = first & 8;
    // Refuses the reserved bits, a masked frame, which a server must not send, and unknown kinds:
    // the last test leaves 0 to 2 and 8 to 10.
    if (first & 0x70 || second > 127 || (first & 7) > 2)
        return refuse("a frame of an unknown kind");
    if (isControl && (!isFinal || lengthBytes > 0))
        return refuse("a control frame that is too long");
    if (bytes.size() < 2 + lengthBytes)
        return Step::NeedsMore;
    const uint64_t length = lengthBytes ? Number(bytes.substr(2, lengthBytes)) : second;
    const std::string_view rest = bytes.substr(2 + lengthBytes);

    if (isControl)
    {
        // Nothing was taken yet, so the head is read again next time. The caller's buffer must
        // have room for a whole control frame, 2 + 125 bytes.
        if (rest.size() < length)
            return Step::NeedsMore;
        bytes = rest.substr(length);
        received(frameKind, rest.substr(0, length));
        return Step::Done;
    }
    // `kind` is Continuation while no message is under way. Both sides are equal for a
    // continuation of nothing and for a new message inside an unfinished one.
    if ((frameKind == Kind::Continuation) == (kind == Kind::Continuation))
        return refuse("a fragment out of order");
    // Subtracting cannot wrap, since `message` stays within the limit; adding a claimed length
    // near 2^64 could.
    if (length > longestMessage - message.size())
        return refuse("a message that is too long");
    // A message that lies whole in the caller's buffer is passed on without a copy.
    if (isFinal && frameKind != Kind::Continuation && length <= rest.size())
    {
        bytes = rest.substr(length);
        received(frameKind, rest.substr(0, length));
        return Step::Done;
    }
    if (frameKind != Kind::Continuation)
        kind = frameKind;
    isLast = isFinal;
    missing = length;
    bytes = rest;
    // Read calls Continue only while bytes are missing, so an empty last fragment has to finish
    // its message here.
    if (length == 0)
        Continue(bytes);
    return Step::Done;
}

void WebSocketFrames::Continue(std::string_view& bytes)
{
    const size_t size = std::min<uint64_t>(missing, bytes.size());
    message += bytes.substr(0, size);
    bytes.remove_prefix(size);
    missing -= size;
    if (missing > 0 || !isLast)
        return;
    received(std::exchange(kind, Kind::Continuation), message);
    message.clear();
    if (message.capacity() > keptCapacity)
        message.shrink_to_fit();
}

std::string WebSocketFrames::Wrap(Kind kind, std::string& payload)
{
    const size_t length = payload.size();
    const size_t lengthBytes = length < 126 ? 0 : length < 65536 ? 2 : 8;
    // 300 bytes of binary get a head of 8 bytes: 82, FE (mask bit and 126), 01 2C and the four
    // bytes of the mask.
    std::string head{static_cast<char>(128 | static_cast<uint8_t>(kind)),
                     static_cast<char>(128 | (lengthBytes == 0   ? length
                                              : lengthBytes == 2 ? 126
                                                                 : 127))};
    for (size_t i = lengthBytes; i > 0; --i)
        head += static_cast<char>(length >> (8 * (i - 1)));

    std::array<uint8_t, 4> mask;
    Random::SystemBytes(mask);
    head.append(mask.begin(), mask.end());
    for (size_t i = 0; i < length; ++i)
        payload[i] = static_cast<char>(payload[i] ^ mask[i % 4]);
    return head;
}
