#pragma once

#include "engine/base/Json.h"

#include <atomic>
#include <vector>

// What the holders of one text, object or array share. For the files that implement Json only.
struct Json::Node
{
    explicit Node(Kind kind) : kind(kind) {}

    std::atomic<uint32_t> holders{1};
    const Kind kind;
    bool frozen = false;
    Node* next = nullptr; // while it waits to be freed
};

// Never changes. The characters follow it in the same piece of memory.
struct Json::TextNode : Node
{
    explicit TextNode(size_t size) : Node(Kind::Text), size(size) {}
    char* Characters() { return reinterpret_cast<char*>(this + 1); }

    const size_t size;
};

struct Json::ArrayNode : Node
{
    ArrayNode() : Node(Kind::Array) {}

    std::vector<Json> items;
};

struct Json::ObjectNode : Node
{
    ObjectNode() : Node(Kind::Object) {}

    // The size when there is none.
    size_t Find(std::string_view name) const
    {
        size_t index = 0;
        while (index < members.size() && members[index].first != name)
            index++;
        return index;
    }
    // Replaces in place.
    void Set(std::string_view name, Json value)
    {
        if (const size_t index = Find(name); index < members.size())
            members[index].second = std::move(value);
        else
            members.emplace_back(name, std::move(value));
    }

    std::vector<Member> members;
};

inline Json::ObjectNode& Json::AsObject() const
{
    return static_cast<ObjectNode&>(*bits.node);
}

inline Json::ArrayNode& Json::AsArray() const
{
    return static_cast<ArrayNode&>(*bits.node);
}

template <class Visit>
void Json::EachChild(Visit visit) const
{
    if (IsArray())
        for (Json& item : AsArray().items)
            visit(item);
    if (IsObject())
        for (Json::Member& member : AsObject().members)
            visit(member.second);
}
