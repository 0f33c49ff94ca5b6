/*
 * Writes and reads the Snappy framing format, a stream mark followed by chunks with a type, a size
 * and a body. The writer gathers input until 64 KB are full or Flush is called, and stores each
 * chunk packed or plain, whichever pays. The reader takes whole chunks off its input, keeps an
 * incomplete rest for the next piece and verifies the check sum of the unpacked bytes. Its
 * allowance of output shrinks with each data chunk, and Finish must be asked at the end to notice
 * a cut-off stream.
 */
#include "engine/base/codecs/Snappy.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <snappy.h>

namespace {

constexpr size_t mostInChunk = 65536;
// A chunk in itself: type 0xff, size 6 in three bytes, then the name. The length is given because
// the text holds zero bytes.
constexpr std::string_view streamMark("\xff\x06\x00\x00sNaPpY", 10);

// Types from 0x80 up to 0xfe may be skipped unread; those between Plain and 0x80 are an error for
// the reader.
enum ChunkType : uint8_t
{
    Compressed = 0x00,
    Plain = 0x01,
    FirstSkippable = 0x80,
    StreamMark = 0xff
};

using CrcTable = std::array<uint32_t, 256>;

// tables[n] holds the check sum of a byte with n zero bytes behind it, so that eight bytes go in one step.
constexpr std::array<CrcTable, 8> MakeTables()
{
    std::array<CrcTable, 8> tables{};
    for (uint32_t byte = 0; byte < 256; byte++)
    {
        uint32_t sum = byte;
        for (int bit = 0; bit < 8; bit++)
            sum = (sum >> 1) ^ (sum & 1 ? 0x82f63b78 : 0);
        tables[0][byte] = sum;
    }
    // One more zero byte behind is one more step of the plain bytewise method, applied to the
    // table before.
    for (size_t n = 1; n < tables.size(); n++)
        for (size_t byte = 0; byte < 256; byte++)
            tables[n][byte] = (tables[n - 1][byte] >> 8) ^ tables[0][tables[n - 1][byte] & 255];
    return tables;
}

// CRC-32C, masked as the format asks.
uint32_t CheckSum(std::string_view bytes)
{
    static constexpr std::array<CrcTable, 8> tables = MakeTables();
    uint32_t sum = ~0u;
    for (; bytes.size() >= 8; bytes.remove_prefix(8))
    {
        uint32_t next = 0;
        // The first four bytes are mixed with the running sum, the last four stand alone. Each
        // uses the table for the bytes behind it: byte 0 has seven, so tables[7]; byte 4 has
        // three, so tables[3].
        for (int i = 0; i < 4; i++)
            next ^= tables[7 - i][((sum >> (8 * i)) & 255) ^ uint8_t(bytes[i])] ^
                    tables[3 - i][uint8_t(bytes[4 + i])];
        sum = next;
    }
    for (const char byte : bytes)
        sum = (sum >> 8) ^ tables[0][(sum & 255) ^ uint8_t(byte)];
    sum = ~sum;
    // The mask turns the sum right by 15 bits and adds a constant; the sum in the stream is stored
    // like this.
    return ((sum >> 15) | (sum << 17)) + 0xa282ead8;
}

// Lowest byte first: 65540 in three bytes is 04 00 01.
void AppendNumber(std::string& out, uint32_t value, int width)
{
    for (int i = 0; i < width; i++)
        out += static_cast<char>(value >> (8 * i));
}

uint32_t NumberAt(std::string_view bytes, int width)
{
    uint32_t value = 0;
    for (int i = 0; i < width; i++)
        value |= uint32_t(uint8_t(bytes[i])) << (8 * i);
    return value;
}

void AppendChunk(std::string_view bytes, std::string& out)
{
    std::string packed;
    snappy::Compress(bytes.data(), bytes.size(), &packed);
    // What hardly shrinks is quicker to read as it stands.
    const bool isWorthIt = packed.size() < bytes.size() - bytes.size() / 8;
    // A full chunk of 65536 bytes must pack to less than 57344 to be stored packed.
    const std::string_view body = isWorthIt ? packed : bytes;
    out += static_cast<char>(isWorthIt ? Compressed : Plain);
    // The size counts the check sum too, hence the 4. The sum is taken over the unpacked bytes in
    // either case.
    AppendNumber(out, body.size() + 4, 3);
    AppendNumber(out, CheckSum(bytes), 4);
    out += body;
}

}

void SnappyWriter::Write(std::string_view bytes, std::string& out)
{
    while (!bytes.empty())
    {
        // Takes no more than the chunk still has room for. A full chunk is flushed at once, so
        // this room is never zero.
        const std::string_view part = bytes.substr(0, mostInChunk - waiting.size());
        waiting += part;
        bytes.remove_prefix(part.size());
        if (waiting.size() == mostInChunk)
            Flush(out);
    }
}

void SnappyWriter::Flush(std::string& out)
{
    // The mark is written even when nothing waits, so packing empty input gives a valid stream of
    // just the mark.
    if (!isStarted)
        out += streamMark;
    isStarted = true;
    if (!waiting.empty())
        AppendChunk(waiting, out);
    waiting.clear();
}

std::string SnappyWriter::Pack(std::string_view bytes)
{
    SnappyWriter writer;
    std::string out;
    writer.Write(bytes, out);
    writer.Flush(out);
    return out;
}

Result<void> SnappyReader::Read(std::string_view piece, std::string& out)
{
    // With nothing left over, chunks are read straight from the piece and only the incomplete rest
    // is copied.
    if (pending.empty())
    {
        auto taken = TakeChunks(piece, out);
        pending = piece;
        return taken;
    }
    pending += piece;
    std::string_view rest = pending;
    auto taken = TakeChunks(rest, out);
    // The rest is a view into pending, so the used front is erased only after the chunks are
    // taken.
    pending.erase(0, pending.size() - rest.size());
    return taken;
}

// Moves the view past each chunk it finishes and leaves an incomplete one in place, header
// included, to be read again with more data.
Result<void> SnappyReader::TakeChunks(std::string_view& bytes, std::string& out)
{
    constexpr size_t head = 4;
    while (true)
    {
        // A skipped chunk may span many pieces; it is counted down here and never stored.
        const size_t skipped = std::min(skipping, bytes.size());
        bytes.remove_prefix(skipped);
        skipping -= skipped;
        if (bytes.size() < head)
            return {};
        const uint8_t type = bytes[0];
        const size_t size = NumberAt(bytes.substr(1), 3);
        if (!isStarted && type != StreamMark)
            return Error{"no stream in Snappy framing format"};
        if (type >= FirstSkippable && type != StreamMark)
        {
            bytes.remove_prefix(head);
            skipping = size;
            continue;
        }
        // Checked before waiting for the body, so a false size can't make pending grow without
        // end.
        if (size > 4 + snappy::MaxCompressedLength(mostInChunk))
            return Error{"Snappy chunk is larger than the format allows"};
        if (bytes.size() < head + size)
            return {};
        if (auto taken = TakeChunk(type, bytes.substr(head, size), out); !taken)
            return taken;
        bytes.remove_prefix(head + size);
    }
}

Result<void> SnappyReader::TakeChunk(uint8_t type, std::string_view body, std::string& out)
{
    if (type == StreamMark)
    {
        // A mark may also come later, as in streams joined end to end; its body must be right each
        // time.
        isStarted = body == streamMark.substr(4);
        return isStarted ? Result<void>() : Error{"Snappy stream begins with a wrong mark"};
    }
    if (type > Plain)
        return Error{"Snappy chunk of a kind that can't be skipped: " + std::to_string(type)};
    if (body.size() < 4)
        return Error{"Snappy chunk without check sum"};
    const uint32_t sum = NumberAt(body, 4);
    body.remove_prefix(4);

    size_t size = body.size();
    // Only reads the length that the chunk states. It is held against both limits before any
    // memory is taken for it.
    if (type == Compressed && !snappy::GetUncompressedLength(body.data(), body.size(), &size))
        return Error{"broken Snappy chunk"};
    if (size > mostInChunk)
        return Error{"Snappy chunk is larger than the format allows"};
    if (size > room)
        return Error{"Snappy stream unpacks to more than is allowed"};
    room -= size;

    const size_t start = out.size();
    out.resize(start + size);
    char* target = out.data() + start;
    if (type == Plain)
        std::memcpy(target, body.data(), size);
    else if (!snappy::RawUncompress(body.data(), body.size(), target))
    {
        // Takes back the unfinished bytes, so the output keeps only chunks that passed.
        out.resize(start);
        return Error{"broken Snappy chunk"};
    }
    if (CheckSum({target, size}) != sum)
    {
        out.resize(start);
        return Error{"Snappy chunk does not match its check sum"};
    }
    return {};
}

Result<void> SnappyReader::Finish() const
{
    // Both are needed: while a chunk is being skipped, pending is empty although the chunk isn't
    // over.
    return pending.empty() && skipping == 0 ? Result<void>() : Error{"Snappy stream is cut off"};
}

Result<std::string> SnappyReader::Unpack(std::string_view packed, size_t mostBytes)
{
    SnappyReader reader(mostBytes);
    std::string out;
    auto read = reader.Read(packed, out);
    if (read)
        read = reader.Finish();
    if (!read)
        return Error{read.ErrorText()};
    return out;
}
