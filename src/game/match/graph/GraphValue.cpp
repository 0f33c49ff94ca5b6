/*
 * Describes the values of a graph: the names and defaults of their types, the items of lists and
 * the members that objects offer. Type is the index of an alternative in Data and also the index
 * into the names and the defaults, so all four must keep one order. Members ties an owner type and
 * a name to a reader, which unpacks the owner from one Data and returns the result as another.
 */
#include "game/match/graph/GraphValue.h"

#include "game/rules/things/Build.h"

namespace Graph {

namespace {

using Qel::MapData::Strategy::Build;

template <class Owner, auto get>
Data ReadMember(const Data& owner)
{
    // Throws if the value holds another alternative, so the value passed in must match the owner
    // type of the table entry.
    const auto& object = std::get<std::shared_ptr<Owner>>(owner);
    return object ? get(*object) : decltype(get(*object))();
}

BuildList NeighboursOf(const Build& build)
{
    // A neighbour that no longer exists is left out, so the result can be shorter than
    // build.Builds.
    BuildList neighbours;
    for (const auto& neighbour : build.Builds)
        if (BuildPtr alive = neighbour.lock())
            neighbours.push_back(std::move(alive));
    return neighbours;
}

}

const std::vector<std::string_view>& TypeNames()
{
    static const std::vector<std::string_view> names = {"bool",   "number", "text",    "Build",
                                                        "AiInfo", "Random", "Build[]", "AiInfo[]"};
    return names;
}

Data DefaultOf(Type type)
{
    static const Data defaults[] = {false,   0.0,         std::string(), BuildPtr(),
                                    AiPtr(), RandomPtr(), BuildList(),   AiList()};
    // Type::Text is 2, for instance, and defaults[2] is the empty string.
    return defaults[size_t(type)];
}

std::optional<Type> ItemType(Type list)
{
    if (list == Type::BuildList)
        return Type::Build;
    return list == Type::AiList ? std::optional(Type::AiInfo) : std::nullopt;
}

std::vector<Data> ItemsOf(const Data& list)
{
    if (const auto* builds = std::get_if<BuildList>(&list))
        return {builds->begin(), builds->end()};
    // A value that is neither kind of list throws here, while an empty pointer gives no items.
    const AiList& players = std::get<AiList>(list);
    return players ? std::vector<Data>(players->begin(), players->end()) : std::vector<Data>();
}

std::span<const Member> Members()
{
    using Qel::AiInfo;
    static const Member members[] = {
        {Type::AiInfo, "id", Type::Number, ReadMember<AiInfo, [](auto& ai) { return double(ai.id); }>},
        {Type::AiInfo, "free", Type::Bool, ReadMember<AiInfo, [](auto& ai) { return ai.free; }>},
        {Type::AiInfo, "brain", Type::Number, ReadMember<AiInfo, [](auto& ai) { return double(ai.brain); }>},
        {Type::AiInfo, "list", Type::BuildList, ReadMember<AiInfo, [](auto& ai) { return ai.list; }>},
        {Type::Build, "account", Type::Number,
         ReadMember<Build, [](auto& build) { return double(build.GetAccountId()); }>},
        {Type::Build, "health", Type::Number,
         ReadMember<Build, [](auto& build) { return double(build.BattleProp.Health); }>},
        {Type::Build, "key", Type::Text, ReadMember<Build, [](auto& build) { return build.MapProp.Key; }>},
        {Type::Build, "Builds", Type::BuildList, ReadMember<Build, NeighboursOf>},
    };
    return members;
}

}
