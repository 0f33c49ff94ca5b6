#pragma once

#include "game/rules/orders/RulesExecutor.h"
#include "game/rules/orders/ScheduleWrap.h"

namespace Qel::MapData::Strategy {

// The events to which the map server binds payloads.
namespace StrategyEvent {

inline constexpr uint8_t Attack = 1;
inline constexpr uint8_t Enter = 2;
inline constexpr uint8_t Leave = 3;
inline constexpr uint8_t BeAttack = 4;
inline constexpr uint8_t Listen = 7;
inline constexpr uint8_t Cancel = 127;
inline constexpr uint8_t Restore = 128;

}

// Turns what an object is to do into the batches and schedules that the map server understands. Times are
// what the executor's Delay gives.
class StrategyCompose
{
public:
    // The executor must outlive it.
    static StrategyCompose Get(RulesExecutor& executor) { return StrategyCompose(executor); }
    // For another map than the executor's.
    StrategyCompose& BindMapNoId(std::string_view id);

    // These give the payload its event, and return it for a create, a reset or a batch.
    EventBuilder BindAttack(EventBuilder event) { return event.Bind(StrategyEvent::Attack); }
    EventBuilder BindCancel(const DataRef&, EventBuilder event) { return event.Bind(StrategyEvent::Cancel); }
    // Also schedules the payload for that time.
    EventBuilder BindRestore(const DataRef& data, EventBuilder event, int64_t time);
    // The standing behaviours: attack what comes near, listen on a cell, and strike back.
    EventBuilder BindAttackDefend(const DataRef& data, bool canMove, int64_t time);
    EventBuilder BindCustomListen(const DataRef& data, Vec2i position, int64_t time);
    EventBuilder BindDefense(const DataRef& data, std::optional<PositionInt> center, int64_t time);

    void SetMode(const DataRef& data, TargetMode mode);
    // Remove the object's schedules and send the batch, in which an update of the object must be open.
    void ProcessClear(const DataRef& data, OperateBuilder batch, int64_t time);
    void DestroyClear(const DataRef& data, OperateBuilder batch, int64_t time);

    // A player's commands for a unit.
    void Move(const DataRef& data, Vec2i end, StrategyQuery::Ok callback = {});
    void MoveAndAutoAttack(const DataRef& data, Vec2i end, StrategyQuery::Ok callback = {});
    void MoveAndForce(const DataRef& data, DataType targetType, const Value& targetId,
                      StrategyQuery::Ok callback = {});

    // Sent to run once, now. The random number is part of the key, so that two of them do not replace each
    // other.
    void AttackOnce(const DataRef& data, std::optional<PositionInt> center,
                    const std::vector<Behavior>& behaviors, int32_t random);
    void AttackOnce(const DataRef& data, DataType targetType, Value targetId,
                    const std::vector<Behavior>& behaviors, int32_t random);
    void TouchTargetOne(const DataRef& data, DataRef target, int32_t event, int32_t random, int32_t params1,
                        int32_t params2, int32_t params3);
    void TouchBuffOne(const DataRef& data, DataRef target, int32_t buffId, int32_t operate, int32_t random);
    void Taunt(const DataRef& data, Vec2i position, TargetRange range, int32_t distance);

    // Add to the batch what ends the object's listening round the centre once it is cancelled.
    void Defend(const DataRef& data, Vec2i center, OperateBuilder batch, int32_t distance, int64_t time);
    void CustomListen(const DataRef& data, Vec2i center, OperateBuilder batch, int32_t distance,
                      int64_t time);
    // Starts to listen for partners on the cells, and adds to the batch what their entering and leaving does.
    void Buffer(const DataRef& data, Vec2i center, const std::vector<Vec2i>& positions, OperateBuilder enter,
                OperateBuilder leave, OperateBuilder batch);

    void CancelDefense(const DataRef& data) { InlineCancel(data, 0); }
    void CancelDefend(const DataRef& data) { InlineCancel(data, 0); }
    void CancelBuff(const DataRef& data) { InlineCancel(data, 0); }

    // Send the change now and schedule what undoes it. Remove, and SwitchMode on request, also bind that to
    // the restore event. CancelRemove drops the schedule.
    void Remove(const DataRef& data, OperateBuilder change, EventBuilder restore, int64_t time);
    void SwitchMode(const DataRef& data, OperateBuilder change, EventBuilder restore, int64_t time,
                    bool destroyRestore);
    void CancelRemove(const DataRef& data);

private:
    explicit StrategyCompose(RulesExecutor& executor) : executor(executor), mapNoId(executor.CurrentMapNoId())
    {
    }

    template <class Builder>
    Builder OnMap(Builder builder) const
    {
        return mapNoId.empty() ? builder : builder.BindMapNoId(mapNoId);
    }
    ScheduleWrap Wrap() const { return ScheduleWrap::Get(executor); }
    ScheduleBuilder Touch(ScheduleWrap& wrap, const DataRef& data, std::string_view key, int64_t time) const;
    void Send(const DataRef& data, OperateBuilder batch, int64_t time);
    void SendOnce(const DataRef& data, std::string_view key, int64_t time, EventBuilder event);
    void SendTouchOnce(ScheduleWrap& wrap, const DataRef& data, std::string_view prefix, int32_t random);
    void InlineCancel(const DataRef& data, int64_t time);
    void ListenOnCancel(const DataRef& data, OperateBuilder& batch, ListenLogic logic, Vec2i center,
                        int64_t time);
    void Command(const DataRef& data, MoveMode mode, DataType type, const Value& id,
                 StrategyQuery::Ok callback);

    RulesExecutor& executor;
    std::string mapNoId;
};

}
