#include "framework/shell/services/ServerAddresses.h"

#include <utility>

namespace Qel {

ServerAddresses& ServerAddresses::Get()
{
    // Never destroyed: connections may ask until the end of the process.
    static auto& instance = *new ServerAddresses;
    return instance;
}

bool ServerAddresses::Begin()
{
    const std::scoped_lock lock(mutex);
    if (addresses)
        return false;
    addresses.emplace();
    return true;
}

bool ServerAddresses::HasBegun() const
{
    const std::scoped_lock lock(mutex);
    return addresses.has_value();
}

void ServerAddresses::Set(std::string_view host, std::optional<Uri> address)
{
    const std::scoped_lock lock(mutex);
    if (addresses)
        addresses->insert_or_assign(std::string(host), Told{std::move(address), {}});
}

bool ServerAddresses::Find(std::string_view host, std::optional<Uri>& address) const
{
    const std::scoped_lock lock(mutex);
    if (!addresses)
        return false;
    const auto found = addresses->find(host);
    if (found == addresses->end())
        return false;
    address = found->second.address;
    return true;
}

bool ServerAddresses::IsFresh(std::string_view host) const
{
    const std::scoped_lock lock(mutex);
    const auto found = addresses ? addresses->find(host) : Addresses::const_iterator();
    return addresses && found != addresses->end() && found->second.time.Milliseconds() < freshFor;
}

}
