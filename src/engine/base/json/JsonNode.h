#pragma once

#include "engine/base/json/Json.h"

#include <atomic>
#include <vector>

// What the holders of one text, object or array share. For the files that implement Json only.
struct Json::Node
{
    explicit Node(Kind kind) : kind(kind) {}

    std::atomic<uint32_t> holders{1};
    const Kind kind;
    bool frozen = false;
    Node* next = nullptr; // that waits until this one is freed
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

    // The number of members when there is none of the name.
    size_t Find(std::string_view name) const;
    // A member that is there is replaced in its place.
    const Json& Set(std::string name, Json value);
    void RemoveAt(size_t index);

    std::vector<Member> members;

    // Where each name stands, plus 1, by its hash; empty while a look through all members is faster. Only
    // edits change it, so that a frozen object can be read on any thread.
    std::vector<uint32_t> places;

private:
    void Index(size_t first);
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
