#pragma once

#include "engine/base/Clock.h"
#include "engine/base/text/Uri.h"

#include <atomic>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

namespace Qel {

// Where the hosts of the game's servers are reached now, as the address service told. Any thread.
class ServerAddresses
{
public:
    static ServerAddresses& Get();

    // From now on it answers and takes addresses. False when that was so already.
    bool Begin();
    bool HasBegun() const;

    // None: the service knows no other address for the host.
    void Set(std::string_view host, std::optional<Uri> address);
    // Whether the host was ever looked up; then its address may still be none.
    bool Find(std::string_view host, std::optional<Uri>& address) const;
    // Whether the host was looked up a moment ago. Later its server may have moved.
    bool IsFresh(std::string_view host) const;

    std::atomic<int64_t> freshFor = 5000; // milliseconds

private:
    struct Told
    {
        std::optional<Uri> address;
        Stopwatch time;
    };
    using Addresses = std::map<std::string, Told, std::less<>>;

    mutable std::mutex mutex;
    std::optional<Addresses> addresses;
};

}
