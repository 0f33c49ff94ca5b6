#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

// Reads a gzip stream as its pieces arrive. What comes out is capped, whatever the stream claims.
class GzipReader
{
public:
    explicit GzipReader(size_t mostBytes);
    ~GzipReader();
    GzipReader(GzipReader&&) noexcept;

    // Appends what the piece unpacks to. After an error the stream is over.
    Result<void> Read(std::string_view piece, std::string& out);
    // An error when the stream was cut off.
    Result<void> Finish() const;

    static Result<std::string> Unpack(std::string_view packed, size_t mostBytes);

private:
    struct State;
    std::unique_ptr<State> state;
};
