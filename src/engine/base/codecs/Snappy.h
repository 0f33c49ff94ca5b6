#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>

// Snappy in its published framing format: chunks of up to 64 KB, each with a check sum.

class SnappyWriter
{
public:
    // Appends what is ready to the output.
    void Write(std::string_view bytes, std::string& out);
    // Ends the chunk: all that was written can be read from here on.
    void Flush(std::string& out);

    static std::string Pack(std::string_view bytes);

private:
    std::string waiting;
    bool isStarted = false;
};

// Reads a stream as its pieces arrive, keeping at most one chunk. What comes out is capped, whatever the
// stream claims.
class SnappyReader
{
public:
    explicit SnappyReader(size_t mostBytes) : room(mostBytes) {}

    // Appends what the piece completes. After an error the stream is over.
    Result<void> Read(std::string_view piece, std::string& out);
    // An error when the stream was cut off within a chunk.
    Result<void> Finish() const;

    static Result<std::string> Unpack(std::string_view packed, size_t mostBytes);

private:
    Result<void> TakeChunks(std::string_view& bytes, std::string& out);
    Result<void> TakeChunk(uint8_t type, std::string_view body, std::string& out);

    std::string pending;
    size_t room;
    size_t skipping = 0;
    bool isStarted = false;
};
