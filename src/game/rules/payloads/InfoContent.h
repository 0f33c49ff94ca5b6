#pragma once

#include "engine/base/OrderedMap.h"
#include "game/rules/payloads/Logics.h"

namespace Qel::MapData::Strategy {

// The fields of an object that is created or reset. Each call appends the pairs of one property group.
class InfoContent : public SubmitKeyData
{
public:
    static InfoContent Empty() { return {}; }

    InfoContent& Id(Value id, int32_t accountId, int32_t legionId, std::string_view name);
    InfoContent& Map(int32_t identity, std::string_view mapNoId, std::optional<PositionInt> position,
                     std::string_view key, uint8_t type, uint8_t source);
    InfoContent& Map(std::string_view mapNoId, std::optional<PositionInt> position, std::string_view key,
                     uint8_t type, uint8_t source);
    InfoContent& Fix(Vec2i direction, std::span<const Vec2i> positions, uint8_t mode, uint8_t obvious);
    InfoContent& Move(uint8_t visible);
    // Healths are the shares of a squad's members, in percent.
    InfoContent& Battle(int32_t health, const std::vector<Behavior>& behaviors,
                        std::span<const int32_t> healths);
    // The same, but the object keeps its health.
    InfoContent& BattleBase(const std::vector<Behavior>& behaviors, std::span<const int32_t> healths);
    InfoContent& Ability(int32_t level, std::span<const int32_t> directIds, std::span<const int32_t> buff,
                         std::span<const int32_t> attr);
    // Further pairs, which are written before all others.
    InfoContent& Extend(OrderedMap<std::string, Value> info);

    std::vector<std::string> Keys() const override;
    Value Object() const override;

private:
    InfoContent& Add(std::string_view key, Value value);

    OrderedMap<std::string, Value> extension;
    std::vector<std::pair<std::string, Value>> pairs;
};

// The extension lists of a new object: the server fills them from the info, so there are none.
class ExtendContent : public SubmitKeyData
{
public:
    static ExtendContent Sync() { return {}; }

    std::vector<std::string> Keys() const override { return {}; }
    Value Object() const override { return Value::Array(0); }
};

}
