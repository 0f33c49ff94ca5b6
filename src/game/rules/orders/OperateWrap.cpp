/*
 * Collects creates, resets and updates for the strategy game in one operate builder. The acting
 * object, dependencies and events are kept beside the builder and handed over with each create or
 * reset, so they affect only the calls that come after them. The create and reset methods for
 * single kinds mostly pack their id with a kind and pass through the default ones. Builder() ends
 * the chain, gives the batch away and resets the wrap.
 */
#include "game/rules/orders/OperateWrap.h"

#include <algorithm>
#include <utility>

namespace Qel::MapData::Strategy {

// Replaces the builder together with the operations already in it, while the bound account,
// objects, dependencies and events stay.
OperateWrap& OperateWrap::B(OperateBuilder other)
{
    builder = std::move(other);
    return *this;
}

OperateWrap& OperateWrap::BindAccountId(int32_t id)
{
    accountId = id;
    return *this;
}

OperateWrap& OperateWrap::BindIdentity(int32_t side)
{
    // Kept for Identity() to read back. Unlike ChangeIdentity, it adds nothing to the batch.
    identity = side;
    return *this;
}

OperateWrap& OperateWrap::From(DataRef data)
{
    // Must come before the creates, resets and updates that it is meant for, since they take the
    // acting object when they are called.
    from = std::move(data);
    return *this;
}

OperateWrap& OperateWrap::Target(DataRef data)
{
    // Read only in Builder(), so it may be set before or after the operations.
    target = std::move(data);
    return *this;
}

OperateWrap& OperateWrap::BindDepends(const std::vector<DependItem>& items)
{
    for (const DependItem& item : items)
    {
        // An item with a known key takes the place of the old one and keeps its position in the
        // list. Binding a, b and then a new a leaves the new a, then b. The same holds for repeats
        // within one call, where the last one wins.
        const auto known = std::ranges::find(dependents, item.Key, &DependItem::Key);
        if (known == dependents.end())
            dependents.push_back(item);
        else
            *known = item;
    }
    return *this;
}

OperateWrap& OperateWrap::BindEvent(const std::vector<EventItem>& items)
{
    // Events are appended without a look for repeats, so binding the same list twice sends its
    // events twice.
    events.insert(events.end(), items.begin(), items.end());
    return *this;
}

OperateWrap& OperateWrap::AddEvent(EventItem item)
{
    events.push_back(std::move(item));
    return *this;
}

OperateWrap& OperateWrap::CreateBuild(Value id, std::optional<PositionInt> position,
                                      const ExtendContent& extend, const InfoContent& info)
{
    return CreateOwned({DefineType::Build, std::move(id)}, position, extend, info);
}

OperateWrap& OperateWrap::CreateUnit(Value id, std::optional<PositionInt> position,
                                     const ExtendContent& extend, const InfoContent& info)
{
    return CreateOwned({DefineType::Unit, std::move(id)}, position, extend, info);
}

OperateWrap& OperateWrap::CreateItem(Value id, std::optional<PositionInt> position,
                                     const ExtendContent& extend, const InfoContent& info)
{
    return CreateOwned({DefineType::Item, std::move(id)}, position, extend, info);
}

OperateWrap& OperateWrap::CreateNode(Vec2i id, const ExtendContent& extend, const InfoContent& info)
{
    // Both the id and the position come from the same cell, so the two can't disagree.
    return CreateDefault(BaseData(DefineType::Node, StandardExecutor::NodeId(id)),
                         PositionInt::FromVector(id), extend, info);
}

OperateWrap& OperateWrap::CreatePathNode(Vec2i id, const InfoContent& info)
{
    // Goes to the builder directly because a path node has no extend content, which CreateDefault
    // would require.
    builder.Create(from, DefineType::PathNode, StandardExecutor::NodeId(id), PositionInt::FromVector(id),
                   nullptr, info, dependents, events);
    return *this;
}

OperateWrap& OperateWrap::CreateDefault(const DefineData& data, std::optional<PositionInt> position,
                                        const ExtendContent& extend, const InfoContent& info)
{
    builder.Create(from, data.GetDataType(), data.GetId(), position, &extend, info, dependents, events);
    return *this;
}

OperateWrap& OperateWrap::ResetBuild(Value id, const InfoContent& info, std::string_view scene)
{
    return ResetDefault(BaseData(DefineType::Build, std::move(id)), info, scene);
}

OperateWrap& OperateWrap::ResetUnit(Value id, const InfoContent& info, std::string_view scene)
{
    return ResetDefault(BaseData(DefineType::Unit, std::move(id)), info, scene);
}

OperateWrap& OperateWrap::ResetItem(Value id, const InfoContent& info, std::string_view scene)
{
    return ResetDefault(BaseData(DefineType::Item, std::move(id)), info, scene);
}

OperateWrap& OperateWrap::ResetNode(Vec2i id, const InfoContent& info, std::string_view scene)
{
    return ResetDefault(BaseData(DefineType::Node, StandardExecutor::NodeId(id)), info, scene);
}

OperateWrap& OperateWrap::ResetDefault(const DefineData& data, const InfoContent& info,
                                       std::string_view scene)
{
    // Takes the same dependencies and events as a create, but no position or extend content. The
    // scene tells the receiver which kind of reset it is.
    builder.Reset(from, data.GetDataType(), data.GetId(), &info, dependents, events, scene);
    return *this;
}

OperateWrap& OperateWrap::Update(DataRef data, CheckBuilder check)
{
    // The Change methods below name no object of their own, so call this first to say which object
    // they change.
    builder.Update(std::move(data), from, std::move(check));
    return *this;
}

OperateWrap& OperateWrap::ChangeIgnore(bool ignore)
{
    builder.ChangeIgnore(ignore);
    return *this;
}

OperateWrap& OperateWrap::ChangeMode(TargetMode mode)
{
    builder.ChangeData(DefineType::Mode, mode.Value());
    return *this;
}

OperateWrap& OperateWrap::ChangeAttrAbility(std::span<const int32_t> ability)
{
    builder.ChangeData(DefineType::AttrAbility, Wire::Values(ability));
    return *this;
}

OperateWrap& OperateWrap::ChangeBuffAbility(std::span<const std::string> ability)
{
    builder.ChangeData(DefineType::BuffAbility, Wire::Values(ability));
    return *this;
}

OperateWrap& OperateWrap::ChangeIdentity(int32_t side)
{
    builder.ChangeData(DefineType::Identity, side);
    return *this;
}

OperateWrap& OperateWrap::ChangeAccount(int32_t id)
{
    builder.ChangeData(DefineType::AccountId, id);
    return *this;
}

OperateWrap& OperateWrap::ChangeType(int32_t type)
{
    builder.ChangeData(DefineType::Type, type);
    return *this;
}

OperateWrap& OperateWrap::ChangePositions(std::span<const Vec2i> positions)
{
    // Cells are stored as node ids, the same form that CreateNode uses for the id of a node.
    builder.ChangeData(DefineType::Positions, StandardExecutor::NodeIds(positions));
    return *this;
}

OperateWrap& OperateWrap::ChangeDirection(Vec2i direction)
{
    builder.ChangeData(DefineType::Direction, direction);
    return *this;
}

OperateWrap& OperateWrap::ChangeSpeed(uint8_t speed)
{
    builder.ChangeData(DefineType::Speed, speed);
    return *this;
}

OperateBuilder OperateWrap::Builder()
{
    // The whole wrap is swapped for a new one, not just the builder. The account, dependencies and
    // events are gone afterwards and must be bound again before the wrap is used for another
    // batch.
    OperateWrap used = std::exchange(*this, {});
    return used.builder.From(used.from).Target(used.target);
}

OperateWrap& OperateWrap::CreateOwned(const BaseData& data, std::optional<PositionInt> position,
                                      const ExtendContent& extend, const InfoContent& info)
{
    // An id of 0, the default, means that no account is bound. Going through BindDepends keeps the
    // list short: three units created for account 7 leave one account entry, not three. The entry
    // stays in the list, so a node created after them carries it too.
    if (accountId > 0)
        BindDepends({DependItem(DefineType::AccountId, {DefineType::Account, accountId})});
    return CreateDefault(data, position, extend, info);
}

}
