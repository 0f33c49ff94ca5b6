/*
 * Unpacks gzip data with zlib, piece by piece, through a fixed buffer into the caller's string.
 * The state between pieces holds the zlib stream, the bytes that may still come out and whether
 * the last member has ended. A caller reads all pieces and then asks Finish, since Read alone
 * takes a cut-off stream for one that goes on.
 */
#include "engine/base/codecs/Gzip.h"

#include <algorithm>
#include <climits>
#include <new>
#include <zlib.h>

struct GzipReader::State
{
    z_stream stream = {};
    size_t room = 0;
    bool isAtEnd = false;
};

GzipReader::GzipReader(size_t mostBytes) : state(std::make_unique<State>())
{
    state->room = mostBytes;
    // Added to the window bits, this makes zlib accept a gzip header and no other.
    constexpr int gzipOnly = 16;
    if (inflateInit2(&state->stream, gzipOnly + MAX_WBITS) != Z_OK)
        throw std::bad_alloc();
}

GzipReader::~GzipReader()
{
    // A reader that was moved from has no state left.
    if (state)
        inflateEnd(&state->stream);
}

// Moves just the pointer. The stream must stay at its address, because zlib's inner state points
// back to it.
GzipReader::GzipReader(GzipReader&&) noexcept = default;

Result<void> GzipReader::Read(std::string_view piece, std::string& out)
{
    z_stream& stream = state->stream;
    char buffer[16384];
    do
    {
        if (state->isAtEnd)
        {
            if (piece.empty())
                return {};
            // A gzip file may be several, one behind the other.
            inflateReset(&stream);
        }
        // zlib counts its input in an unsigned int, so a larger piece goes in by parts.
        const size_t offered = std::min<size_t>(piece.size(), UINT_MAX);
        stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(piece.data()));
        stream.avail_in = offered;
        stream.next_out = reinterpret_cast<Bytef*>(buffer);
        stream.avail_out = sizeof buffer;
        const int answer = inflate(&stream, Z_NO_FLUSH);
        // Z_BUF_ERROR only says that no progress was possible, as with an empty piece; more input
        // may follow.
        if (answer != Z_OK && answer != Z_STREAM_END && answer != Z_BUF_ERROR)
            return Error{std::string("broken gzip data: ") + (stream.msg ? stream.msg : "it can't be read")};
        state->isAtEnd = answer == Z_STREAM_END;
        piece.remove_prefix(offered - stream.avail_in);

        const size_t made = sizeof buffer - stream.avail_out;
        // Checked before appending, so the output never grows past the cap.
        if (made > state->room)
            return Error{"gzip data unpacks to more than is allowed"};
        state->room -= made;
        out.append(buffer, made);
    }
    while (!piece.empty() || stream.avail_out == 0);
    // A full buffer may mean that zlib holds back more output, even with the input used up: 20000
    // bytes come as 16384 and 3616.
    return {};
}

Result<void> GzipReader::Finish() const
{
    return state->isAtEnd ? Result<void>() : Error{"gzip data is cut off"};
}

Result<std::string> GzipReader::Unpack(std::string_view packed, size_t mostBytes)
{
    GzipReader reader(mostBytes);
    std::string out;
    auto read = reader.Read(packed, out);
    if (read)
        read = reader.Finish();
    if (!read)
        return Error{read.ErrorText()};
    return out;
}
