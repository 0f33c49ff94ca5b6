/*
 * Finds, sets and removes an object's members by name. Up to 16 members are searched in order;
 * above that, places serves as a hash table over members, which keep their order of insertion. A
 * place holds a member's index plus 1, or 0 when free, and a search that meets another name goes
 * on to the next place.
 */
#include "engine/base/JsonNode.h"

#include <bit>

static constexpr size_t mostWithoutPlaces = 16;

size_t Json::ObjectNode::Find(std::string_view name) const
{
    if (places.empty())
    {
        size_t index = 0;
        while (index < members.size() && members[index].first != name)
            index++;
        return index;
    }
    for (size_t at = std::hash<std::string_view>()(name);; at++)
    {
        const uint32_t place = places[at & (places.size() - 1)];
        // The search is sure to meet a free place, as Index keeps at least half of them free.
        if (place == 0)
            return members.size();
        if (members[place - 1].first == name)
            return place - 1;
    }
}

void Json::ObjectNode::Set(std::string name, Json value)
{
    const size_t index = Find(name);
    if (index < members.size())
    {
        members[index].second = std::move(value);
        return;
    }
    members.emplace_back(std::move(name), std::move(value));
    Index(index);
}

void Json::ObjectNode::RemoveAt(size_t index)
{
    members.erase(members.begin() + static_cast<std::ptrdiff_t>(index));
    // Each index behind the removed one has shifted, so the table is built anew.
    places.clear();
    Index(0);
}

void Json::ObjectNode::Index(size_t first)
{
    if (members.size() <= mostWithoutPlaces)
        return;
    // At least half of the places stay free.
    if (places.size() < members.size() * 2)
    {
        // A power of two lets size - 1 serve as a mask: 17 members give 51, rounded up to 64
        // places.
        places.assign(std::bit_ceil(members.size() * 3), 0);
        first = 0;
    }
    for (; first < members.size(); first++)
    {
        size_t at = std::hash<std::string_view>()(members[first].first);
        while (places[at & (places.size() - 1)] != 0)
            at++;
        places[at & (places.size() - 1)] = static_cast<uint32_t>(first + 1);
    }
}
