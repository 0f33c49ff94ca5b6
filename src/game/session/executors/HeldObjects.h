#pragma once

#include "engine/base/Log.h"
#include "game/session/executors/StrategyExecutor.h"
#include "game/session/feed/Kinds.h"

#include <algorithm>

// What the executors' source files share about the four kinds of objects that they hold.
namespace Qel::MapData::Strategy::Held {

template <class T>
std::vector<std::shared_ptr<T>>& ListOf(NoticeDataContainer& all)
{
    return std::get<std::vector<std::shared_ptr<T>>&>(std::tie(all.Builds, all.Units, all.Items, all.Nodes));
}

// In the order in which they are shown and withdrawn.
void ForEach(const NoticeDataContainer& all, auto visit)
{
    const auto each = [&](const auto&... lists) { (std::ranges::for_each(std::vector(lists), visit), ...); };
    each(all.Builds, all.Units, all.Nodes, all.Items);
}

// A node is known by its position, the others by their id.
template <class T>
Value IdentityOf(const T& object)
{
    return std::same_as<T, Node> ? Value(object.GetPosition()) : object.GetId();
}

template <class T>
std::shared_ptr<T> Find(const std::vector<std::shared_ptr<T>>& list, const Value& identity)
{
    const auto found =
        std::ranges::find_if(list, [&](const auto& held) { return Same(IdentityOf(*held), identity); });
    return found == list.end() ? nullptr : *found;
}

// What `read` makes of the record. An absent record gives null, and so does a broken one, which is logged.
template <class T>
std::shared_ptr<T> Parse(const Value& record, std::shared_ptr<T> (*read)(const Value&) = nullptr)
{
    if (record.IsNil())
        return nullptr;
    try
    {
        return read ? read(record) : std::make_shared<T>(record);
    }
    catch (const DataError& error)
    {
        Log::Error("A record of the map server is refused: {0}", error.what());
        return nullptr;
    }
}

}
