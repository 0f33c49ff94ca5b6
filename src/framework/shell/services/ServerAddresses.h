#pragma once

#include "engine/base/text/Uri.h"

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

private:
    using Addresses = std::map<std::string, std::optional<Uri>, std::less<>>;

    mutable std::mutex mutex;
    std::optional<Addresses> addresses;
};

}
