#pragma once

#include "engine/base/maths/Random.h"
#include "game/match/AiService.h"

#include <functional>
#include <optional>
#include <variant>

// The values that a behaviour graph works with.
namespace Graph {

using BuildPtr = std::shared_ptr<Qel::MapData::Strategy::Build>;
using AiPtr = std::shared_ptr<Qel::AiInfo>;
using RandomPtr = std::shared_ptr<SeededRandom>;
using BuildList = std::vector<BuildPtr>;
// Shared with its owner, so the graph sees later entries.
using AiList = std::shared_ptr<const std::vector<AiPtr>>;

// A pointer may be empty. Such a list has no items, and such an object has members that are 0 or empty.
using Data = std::variant<bool, double, std::string, BuildPtr, AiPtr, RandomPtr, BuildList, AiList>;

// In the order of the alternatives of Data.
enum class Type
{
    Bool,
    Number,
    Text,
    Build,
    AiInfo,
    Random,
    BuildList,
    AiList
};
// As a file writes them, in the same order.
const std::vector<std::string_view>& TypeNames();
Data DefaultOf(Type type);
inline Type TypeOf(const Data& data)
{
    return Type(data.index());
}

// None for a type that is no list.
std::optional<Type> ItemType(Type list);
std::vector<Data> ItemsOf(const Data& list);

struct Member
{
    Type owner;
    std::string_view name;
    Type type;
    Data (*read)(const Data& owner);
};
std::span<const Member> Members();

// A value input of a node. It is worked out each time it is read.
struct Input
{
    template <class T>
    T Get() const
    {
        return std::get<T>(read());
    }

    Type type = Type::Bool;
    // Empty after a mistake in the file; such a graph never runs.
    std::function<Data()> read;
};

}
