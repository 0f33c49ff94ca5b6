/*
 * Edits, copies and freezes objects and arrays. The edits are const because they change the shared
 * node and not the handle. Each passes through Allows, which checks kind, frozen state and cycles
 * before anything is touched. Clone makes nodes that are not frozen, so it leads from a frozen
 * document to an editable one.
 */
#include "engine/base/Log.h"
#include "engine/base/json/JsonNode.h"
#include "engine/base/maths/Random.h"

// What a refused edit returns.
static const Json refused;

bool Json::Reaches(const Node* node) const
{
    // Nothing that is frozen can hold what may still be edited.
    if ((!IsObject() && !IsArray()) || IsFrozen())
        return false;
    if (bits.node == node)
        return true;
    bool found = false;
    EachChild([&](const Json& child) { found = found || child.Reaches(node); });
    return found;
}

// Callers that pass their own kind must first make sure that it is an object or array, since
// bits.node is read right after the kind check. A cycle is refused because its counts would never
// drop to 0 and Clone would never end.
bool Json::Allows(Kind wanted, std::string_view edit, const Json& value, std::string_view name) const
{
    std::string_view problem;
    if (kind != wanted)
        problem = wanted == Kind::Array ? "this is no array" : "this is no object";
    else if (bits.node->frozen)
        problem = "the document is frozen";
    // A node with one holder is held by its caller only, not by the value.
    else if (bits.node->holders.load(std::memory_order_relaxed) > 1 && value.Reaches(bits.node))
        problem = "the node would hold itself";
    else
        return true;
    Log::Error("Json: {0}({1}) is refused: {2}", edit, name, problem);
    return false;
}

const Json& Json::Set(std::string_view name, Json value) const
{
    if (!Allows(Kind::Object, "Set", value, name))
        return refused;
    if (name.empty())
        return Set(Random::UniqueText(), std::move(value));
    return AsObject().Set(std::string(name), std::move(value));
}

bool Json::Remove(std::string_view name) const
{
    // An unknown name gives the member count, which RemoveAt turns away as out of range.
    return IsObject() && RemoveAt(AsObject().Find(name));
}

const Json& Json::Append(Json value) const
{
    if (!Allows(Kind::Array, "Append", value))
        return refused;
    return AsArray().items.emplace_back(std::move(value));
}

const Json& Json::SetAt(size_t index, Json value) const
{
    // An array gets no gaps: SetAt(10) on 3 items puts the value at index 3.
    if (IsArray() && index >= Count())
        return Append(std::move(value));
    Json* child = FindChild(index);
    if (!child || !Allows(kind, "SetAt", value))
        return refused;
    return *child = std::move(value);
}

bool Json::RemoveAt(size_t index) const
{
    if (index >= Count() || !Allows(kind, "RemoveAt", {}))
        return false;
    if (IsArray())
        AsArray().items.erase(AsArray().items.begin() + static_cast<std::ptrdiff_t>(index));
    else
        AsObject().RemoveAt(index);
    return true;
}

bool Json::RemoveLast(const Json& value) const
{
    if (IsArray())
        for (size_t i = Count(); i-- > 0;)
            if (AsArray().items[i] == value)
                return RemoveAt(i);
    return false;
}

void Json::Clear() const
{
    if ((!IsArray() && !IsObject()) || !Allows(kind, "Clear", {}))
        return;
    if (IsArray())
    {
        AsArray().items.clear();
        return;
    }
    AsObject().members.clear();
    // Places left behind would send Find to members that are gone.
    AsObject().places.clear();
}

Json Json::Clone() const
{
    if (IsArray())
    {
        auto* copy = new ArrayNode;
        // Owns the new node at once, so that it is freed if copying an item throws.
        const Json holder(copy, Kind::Array);
        copy->items.reserve(Count());
        for (const Json& item : AsArray().items)
            copy->items.push_back(item.Clone());
        return holder;
    }
    if (IsObject())
    {
        auto* copy = new ObjectNode;
        const Json holder(copy, Kind::Object);
        copy->members = AsObject().members;
        for (Json::Member& member : copy->members)
            if (member.second.IsObject() || member.second.IsArray())
                member.second = member.second.Clone();
        // Names and order are the same in the copy, so the places hold for it too.
        copy->places = AsObject().places;
        return holder;
    }
    return *this;
}

const Json& Json::Freeze() const
{
    // Objects and arrays below a frozen node are frozen already, so it is not walked again. The
    // flag is a plain bool: freeze before other threads read the node.
    if ((IsObject() || IsArray()) && !bits.node->frozen)
    {
        bits.node->frozen = true;
        EachChild([](const Json& child) { child.Freeze(); });
    }
    return *this;
}
