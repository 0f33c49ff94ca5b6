/*
 * Creates, shares and frees the nodes behind Json values, and keeps the members of an object. A
 * node starts with one holder; Hold adds one, and Release frees the node with the last. An object
 * scans its names until it has more than 32 members, then uses places, a hash table of positions
 * with linear probing. Set and RemoveAt call Index to keep that table in step with members.
 */
#include "engine/base/json/JsonNode.h"

#include <algorithm>
#include <bit>
#include <new>

Json::Json(std::string_view text) : kind(Kind::Text)
{
    if (text.size() <= sizeof bits.text)
    {
        std::copy(text.begin(), text.end(), bits.text);
        inlined = static_cast<uint8_t>(text.size());
        return;
    }
    // One allocation holds the node and, right behind it, the characters, without a closing zero.
    auto* node = new (::operator new(sizeof(TextNode) + text.size())) TextNode(text.size());
    std::copy(text.begin(), text.end(), node->Characters());
    bits.node = node;
}

Json Json::Object(std::initializer_list<Member> members)
{
    const Json object(new ObjectNode, Kind::Object);
    for (const Member& member : members)
        object.Set(member.first, member.second);
    return object;
}

Json Json::Array(std::initializer_list<Json> items)
{
    auto* node = new ArrayNode;
    node->items = items;
    return Json(node, Kind::Array);
}

void Json::Hold() const noexcept
{
    // Relaxed is enough: the caller's own share keeps the node alive meanwhile.
    if (bits.node)
        bits.node->holders.fetch_add(1, std::memory_order_relaxed);
}

static Json& ValueOf(Json& item)
{
    return item;
}

static Json& ValueOf(Json::Member& member)
{
    return member.second;
}

void Json::Release() noexcept
{
    // A node is emptied from its end. When one of its children goes too, that one comes first and the outer
    // one waits: however deep they are nested, the stack stays flat.
    Node* node = nullptr;
    const auto letGo = [&node](Json& json) {
        if (!json.IsCounted() || !json.bits.node)
            return;
        // Marked missing so that the destructor run by pop_back does not release the node again.
        json.kind = Kind::Missing;
        Node* gone = json.bits.node;
        // The only holder needs no atomic write to know that it is the last.
        if (gone->holders.load(std::memory_order_acquire) != 1 &&
            gone->holders.fetch_sub(1, std::memory_order_acq_rel) != 1)
            return;
        if (gone->kind == Kind::Text)
            ::operator delete(static_cast<TextNode*>(gone));
        else
            gone->next = std::exchange(node, gone);
    };

    // The holder is passed in because letGo may put a child in front of it as node. For [[1]] the
    // outer node waits while the inner one is emptied and deleted, then next leads back to the
    // outer.
    const auto shrink = [&](auto* holder, auto& children) {
        if (children.empty())
        {
            node = node->next;
            delete holder;
            return;
        }
        letGo(ValueOf(children.back()));
        children.pop_back();
    };

    letGo(*this);
    while (node)
    {
        if (node->kind == Kind::Array)
            shrink(static_cast<ArrayNode*>(node), static_cast<ArrayNode*>(node)->items);
        else
            shrink(static_cast<ObjectNode*>(node), static_cast<ObjectNode*>(node)->members);
    }
}

static constexpr size_t mostWithoutPlaces = 32;

size_t Json::ObjectNode::Find(std::string_view name) const
{
    if (places.empty())
    {
        size_t index = 0;
        while (index < members.size() && members[index].first != name)
            index++;
        return index;
    }
    // The search ends at a free place, and Index makes sure that there are some. The size is a
    // power of two, so the mask wraps around.
    for (size_t at = std::hash<std::string_view>()(name);; at++)
    {
        const uint32_t place = places[at & (places.size() - 1)];
        if (place == 0)
            return members.size();
        if (members[place - 1].first == name)
            return place - 1;
    }
}

const Json& Json::ObjectNode::Set(std::string name, Json value)
{
    const size_t index = Find(name);
    if (index < members.size())
        return members[index].second = std::move(value);
    members.emplace_back(std::move(name), std::move(value));
    Index(index);
    return members[index].second;
}

void Json::ObjectNode::RemoveAt(size_t index)
{
    members.erase(members.begin() + static_cast<std::ptrdiff_t>(index));
    // Later members have moved down by one, so their places are stale.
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
        // The 33rd member makes the first table, with bit_ceil(99) = 128 places; the 65th needs
        // 130 and gets bit_ceil(195) = 256. A new table is empty, so all members are entered
        // again.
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
