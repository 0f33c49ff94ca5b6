#pragma once

#include <atomic>
#include <cstddef>
#include <string_view>

namespace Qel::Corvane::Network {

// Estimates the memory that a server makes this client hold until the main thread catches up. Any thread.
class Backlog
{
public:
    // The memory that the values in these MessagePack bytes take once they are decoded.
    static size_t DecodedSize(std::string_view packed);

    // Both return false, and it stays exceeded until Reset, when the bytes do not fit.
    bool HasRoom(size_t bytes);
    bool Add(size_t bytes);
    bool IsExceeded() const { return isExceeded; }
    // Everything that was counted has been handled.
    void Drained() { held = 0; }
    void Reset();

    std::atomic<size_t> limit = size_t(256) << 20;

private:
    std::atomic<size_t> held = 0;
    std::atomic<bool> isExceeded = false;
};

}
