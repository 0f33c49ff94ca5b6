#pragma once

#include "game/mapdata/builders/StandardExecutor.h"
#include "game/rules/payloads/InfoContent.h"

namespace Qel::MapData::Strategy {

// An operate builder that knows the kinds and fields of the strategy game.
class OperateWrap
{
public:
    static OperateWrap Get() { return {}; }
    static OperateWrap Get(StandardExecutor& executor) { return std::move(Get().B(executor.O())); }

    int32_t Identity() const { return identity; }
    int32_t AccountId() const { return accountId; }
    const std::string& MapNoId() const { return builder.MapNoId(); }

    OperateWrap& B(OperateBuilder other);
    OperateWrap& BindAccountId(int32_t id);
    OperateWrap& BindIdentity(int32_t side);
    OperateWrap& From(DataRef data);
    OperateWrap& Target(DataRef data);

    // These go with every create and reset from now on. A dependency replaces the one of the same key.
    OperateWrap& BindDepends(const std::vector<DependItem>& items);
    OperateWrap& BindEvent(const std::vector<EventItem>& items);
    OperateWrap& AddEvent(EventItem item);

    // Builds, units and items depend on the account as their "user", when one is bound.
    OperateWrap& CreateBuild(Value id, std::optional<PositionInt> position, const ExtendContent& extend,
                             const InfoContent& info);
    OperateWrap& CreateUnit(Value id, std::optional<PositionInt> position, const ExtendContent& extend,
                            const InfoContent& info);
    OperateWrap& CreateItem(Value id, std::optional<PositionInt> position, const ExtendContent& extend,
                            const InfoContent& info);
    OperateWrap& CreateNode(Vec2i id, const ExtendContent& extend, const InfoContent& info);
    OperateWrap& CreatePathNode(Vec2i id, const InfoContent& info);
    OperateWrap& CreateDefault(const DefineData& data, std::optional<PositionInt> position,
                               const ExtendContent& extend, const InfoContent& info);

    OperateWrap& ResetBuild(Value id, const InfoContent& info, std::string_view scene);
    OperateWrap& ResetUnit(Value id, const InfoContent& info, std::string_view scene);
    OperateWrap& ResetItem(Value id, const InfoContent& info, std::string_view scene);
    OperateWrap& ResetNode(Vec2i id, const InfoContent& info, std::string_view scene);
    OperateWrap& ResetDefault(const DefineData& data, const InfoContent& info, std::string_view scene);

    // Opens an update, to which the changes below belong.
    OperateWrap& Update(DataRef data, CheckBuilder check = {});
    OperateWrap& ChangeIgnore(bool ignore);
    OperateWrap& ChangeMode(TargetMode mode);
    OperateWrap& ChangeAttrAbility(std::span<const int32_t> ability);
    OperateWrap& ChangeBuffAbility(std::span<const std::string> ability);
    OperateWrap& ChangeIdentity(int32_t side);
    OperateWrap& ChangeAccount(int32_t id);
    OperateWrap& ChangeType(int32_t type);
    OperateWrap& ChangePositions(std::span<const Vec2i> positions);
    OperateWrap& ChangeDirection(Vec2i direction);
    OperateWrap& ChangeSpeed(uint8_t speed);

    // Hands over the builder, with the acting object and the target set, and leaves the wrap empty.
    OperateBuilder Builder();

private:
    OperateWrap& CreateOwned(const BaseData& data, std::optional<PositionInt> position,
                             const ExtendContent& extend, const InfoContent& info);

    OperateBuilder builder;
    DataRef from;
    DataRef target;
    int32_t identity = 0;
    int32_t accountId = 0;
    std::vector<DependItem> dependents;
    std::vector<EventItem> events;
};

}
