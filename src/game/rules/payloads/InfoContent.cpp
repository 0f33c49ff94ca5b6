/*
 * Gathers an object's fields as key and value pairs and writes them as two parallel lists, the
 * names from Keys and the values from Object. The group methods append through Add and return the
 * same object, so calls can be chained. Both readers walk the extension first and then the pairs
 * in the order they were added. Value i belongs to key i, so a change to one of these loops needs
 * the same change in the other.
 */
#include "game/rules/payloads/InfoContent.h"

#include "engine/base/maths/Rounding.h"
#include "framework/client/logic/streams/SerializeInt.h"

namespace Qel::MapData::Strategy {

using Corvane::Logic::SerializeInt::Vector2Byte;

// Does not look for an existing key: calling a group twice, or repeating an extension key, writes
// that key twice.
InfoContent& InfoContent::Add(std::string_view key, Value value)
{
    pairs.emplace_back(key, std::move(value));
    return *this;
}

InfoContent& InfoContent::Id(Value id, int32_t accountId, int32_t legionId, std::string_view name)
{
    return Add(DefineType::Id, std::move(id))
        .Add(DefineType::AccountId, accountId)
        .Add(DefineType::LegionId, legionId)
        .Add(DefineType::Name, name);
}

// Puts the identity ahead of the shorter form. Callers that must not write the identity, such as
// the update of a finished build, use the shorter form directly.
InfoContent& InfoContent::Map(int32_t identity, std::string_view mapNoId, std::optional<PositionInt> position,
                              std::string_view key, uint8_t type, uint8_t source)
{
    return Add(DefineType::Identity, identity).Map(mapNoId, position, key, type, source);
}

InfoContent& InfoContent::Map(std::string_view mapNoId, std::optional<PositionInt> position,
                              std::string_view key, uint8_t type, uint8_t source)
{
    return Add(DefineType::MapNoId, mapNoId)
        .Add(DefineType::Position, PositionInt::Object(position))
        .Add(DefineType::Type, type)
        .Add(DefineType::Key, key)
        .Add(DefineType::Source, source);
}

InfoContent& InfoContent::Fix(Vec2i direction, std::span<const Vec2i> positions, uint8_t mode,
                              uint8_t obvious)
{
    return Add(DefineType::Direction, Vector2Byte(direction))
        .Add(DefineType::Positions, Vector2Byte(positions))
        .Add(DefineType::BuildMode, mode)
        .Add(DefineType::Obvious, obvious);
}

InfoContent& InfoContent::Move(uint8_t visible)
{
    return Add(DefineType::Visible, visible);
}

InfoContent& InfoContent::Battle(int32_t health, const std::vector<Behavior>& behaviors,
                                 std::span<const int32_t> healths)
{
    Add(DefineType::Health, health).Add(DefineType::Behaviors, Wire::Pack(Behavior::Array(behaviors)));
    // Each member gets its own health field, numbered from 0. With health 250 and a share of 30
    // the first member gets 250 * 30 / 100 = 75; fractions are dropped. The product is taken in 64
    // bits because 30000000 * 100 would already overflow 32.
    for (size_t i = 0; i < healths.size(); i++)
        Add(std::string(DefineType::HealthPrefix) + std::to_string(i),
            WrapInt32(int64_t{health} * healths[i] / 100));
    // The shares are written as well, still in percent; an object without members gets no such
    // field.
    return healths.empty() ? *this : Add(DefineType::AllHealths, Wire::Values(healths));
}

InfoContent& InfoContent::BattleBase(const std::vector<Behavior>& behaviors, std::span<const int32_t> healths)
{
    Add(DefineType::Behaviors, Wire::Pack(Behavior::Array(behaviors)));
    // A list with a single share is left out here, whereas Battle writes any list that is not
    // empty.
    return healths.size() > 1 ? Add(DefineType::AllHealths, Wire::Values(healths)) : *this;
}

// The pairs are written in another order than the parameters come. The three lists share one type,
// so swapped arguments would still compile.
InfoContent& InfoContent::Ability(int32_t level, std::span<const int32_t> directIds,
                                  std::span<const int32_t> buff, std::span<const int32_t> attr)
{
    return Add(DefineType::Level, level)
        .Add(DefineType::AttrAbility, Wire::Values(attr))
        .Add(DefineType::BuffAbility, Wire::Values(buff))
        .Add(DefineType::DirectIds, Wire::Values(directIds));
}

// Replaces the extension instead of adding to it; a second call drops the pairs of the first.
InfoContent& InfoContent::Extend(OrderedMap<std::string, Value> info)
{
    extension = std::move(info);
    return *this;
}

std::vector<std::string> InfoContent::Keys() const
{
    std::vector<std::string> keys;
    for (const auto& entry : extension)
        keys.push_back(entry.first);
    for (const auto& entry : pairs)
        keys.push_back(entry.first);
    return keys;
}

// Must visit the entries exactly as Keys does, or the values would land under the wrong names.
Value InfoContent::Object() const
{
    ValueArray values;
    for (const auto& entry : extension)
        values.push_back(entry.second);
    for (const auto& entry : pairs)
        values.push_back(entry.second);
    return values;
}

}
