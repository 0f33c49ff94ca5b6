/*
 * Turns orders for one map object into schedules, batches and queries, and hands them to the
 * executor. Schedules are filed under the object and a text key, so the keys used here are shared
 * state: a later schedule with the same key takes the place of the earlier one. Batches leave
 * through Send, and unit commands through Command. The Bind methods return an event that does
 * nothing until the caller puts it in a batch.
 */
#include "game/rules/orders/StrategyCompose.h"

#include "framework/core/hex/HexCube.h"
#include "game/rules/orders/OperateWrap.h"

namespace Qel::MapData::Strategy {

StrategyCompose& StrategyCompose::BindMapNoId(std::string_view id)
{
    mapNoId = id;
    return *this;
}

ScheduleBuilder StrategyCompose::Touch(ScheduleWrap& wrap, const DataRef& data, std::string_view key,
                                       int64_t time) const
{
    return OnMap(wrap.TouchBuilder().Bind(BaseData::From(*data), key, time));
}

void StrategyCompose::Send(const DataRef& data, OperateBuilder batch, int64_t time)
{
    OnMap(batch.Target(data)).Operate(time);
}

// Schedules an event for the object at the given time, without a touch. The key decides what it
// replaces and what RemoveSchedule can later drop.
void StrategyCompose::SendOnce(const DataRef& data, std::string_view key, int64_t time, EventBuilder event)
{
    OnMap(executor.S()).Bind(BaseData::From(*data), key, time).Once(std::move(event)).Schedule();
}

// The number is appended to the prefix: "attackOnce" with 42 gives the key "attackOnce42". The
// same prefix and number on the same object give the same key again.
void StrategyCompose::SendTouchOnce(ScheduleWrap& wrap, const DataRef& data, std::string_view prefix,
                                    int32_t random)
{
    Touch(wrap, data, std::string(prefix) + std::to_string(random), executor.Delay(0)).Schedule();
}

// Raises the Cancel event on the object, which sets off the payloads bound with BindCancel, such
// as those of Defend, CustomListen and Buffer.
void StrategyCompose::InlineCancel(const DataRef& data, int64_t time)
{
    SendOnce(data, "cancel", time, executor.E().Event().AddEvent(StrategyEvent::Cancel));
}

// The payload goes two ways: scheduled under "wait" for the given time, and bound to Restore in
// the returned event. The second way exists only if the caller adds that event to a batch.
EventBuilder StrategyCompose::BindRestore(const DataRef& data, EventBuilder event, int64_t time)
{
    SendOnce(data, "wait", time, event.Alloc());
    return OnMap(event.BindExecutor(executor)).Bind(StrategyEvent::Restore);
}

// The schedule is built but not sent. ToEvent makes it the payload of the Listen event, so it
// starts through the batch that carries it.
EventBuilder StrategyCompose::BindAttackDefend(const DataRef& data, bool canMove, int64_t time)
{
    const AttackLogic logic = AttackLogic::Defend(canMove, TargetRange::Distance);
    return OnMap(Touch(Wrap().TouchWithAttack({}, -1, logic), data, "defend", time).ToEvent())
        .Bind(StrategyEvent::Listen);
}

EventBuilder StrategyCompose::BindCustomListen(const DataRef& data, Vec2i position, int64_t)
{
    return OnMap(Touch(Wrap().TouchWithCustom(position), data, "custom", 0).ToEvent())
        .Bind(StrategyEvent::Listen);
}

// Same pattern as BindAttackDefend, but bound to BeAttack, so it answers an attack. The centre is
// optional and handed on as it is.
EventBuilder StrategyCompose::BindDefense(const DataRef& data, std::optional<PositionInt> center,
                                          int64_t time)
{
    const AttackLogic logic = AttackLogic::Defense(TargetRange::Distance);
    return OnMap(Touch(Wrap().TouchWithAttack({}, -1, logic, center), data, "defense", time).ToEvent())
        .Bind(StrategyEvent::BeAttack);
}

void StrategyCompose::SetMode(const DataRef& data, TargetMode mode)
{
    Send(data, OperateWrap::Get(executor).Update(data).ChangeMode(mode).Builder(), executor.Delay(0));
}

// Adds the removal of "process" to the caller's batch, so that it travels together with the other
// changes.
void StrategyCompose::ProcessClear(const DataRef& data, OperateBuilder batch, int64_t time)
{
    Send(data, batch.RemoveSchedule("process").BindExecutor(executor), time);
}

// Three keys go in one batch: "wait" and "move" here, "process" in ProcessClear. Dropping "wait"
// also drops an undo still pending from SwitchMode or BindRestore. The cancel follows under its
// own key, which is not among those removed.
void StrategyCompose::DestroyClear(const DataRef& data, OperateBuilder batch, int64_t time)
{
    ProcessClear(data, batch.RemoveSchedule("wait").RemoveSchedule("move"), time);
    InlineCancel(data, time);
}

// The map bound with BindMapNoId is not handed to the query. The distance is fixed at 0.
void StrategyCompose::Command(const DataRef& data, MoveMode mode, DataType type, const Value& id,
                              StrategyQuery::Ok callback)
{
    executor.Query().MoveUnit(BaseData::IdText(data->GetId()), mode, type, id, 0, std::move(callback));
}

void StrategyCompose::Move(const DataRef& data, Vec2i end, StrategyQuery::Ok callback)
{
    Command(data, MoveMode::Normal, DefineType::Node, end, std::move(callback));
}

void StrategyCompose::MoveAndAutoAttack(const DataRef& data, Vec2i end, StrategyQuery::Ok callback)
{
    Command(data, MoveMode::AutoAttack, DefineType::Node, end, std::move(callback));
}

// Unlike the two moves above, the target may be of another type than a node, so the type comes
// from the caller.
void StrategyCompose::MoveAndForce(const DataRef& data, DataType targetType, const Value& targetId,
                                   StrategyQuery::Ok callback)
{
    Command(data, MoveMode::Force, targetType, targetId, std::move(callback));
}

void StrategyCompose::AttackOnce(const DataRef& data, std::optional<PositionInt> center,
                                 const std::vector<Behavior>& behaviors, int32_t random)
{
    const AttackLogic logic = AttackLogic::Attack(TargetRange::Distance).BindBehavior(behaviors);
    SendTouchOnce(Wrap().TouchWithAttack({}, 1, logic, center), data, "attackOnce", random);
}

// Aims at a given target instead of a centre. It shares the "attackOnce" prefix with the other
// overload, so the numbers must differ between the two as well.
void StrategyCompose::AttackOnce(const DataRef& data, DataType targetType, Value targetId,
                                 const std::vector<Behavior>& behaviors, int32_t random)
{
    const AttackLogic logic = AttackLogic::Attack({}, TargetRange::Distance).BindBehavior(behaviors);
    SendTouchOnce(Wrap().TouchWithAttack(TouchTarget(targetType, std::move(targetId)), 1, logic), data,
                  "attackOnce", random);
}

void StrategyCompose::TouchTargetOne(const DataRef& data, DataRef target, int32_t event, int32_t random,
                                     int32_t params1, int32_t params2, int32_t params3)
{
    SendTouchOnce(Wrap().TouchWithTarget(std::move(target), event, params1, params2, params3), data, "touch",
                  random);
}

// Uses the prefix "touch" just as TouchTargetOne does. The same number given to both for one
// object would make their keys collide.
void StrategyCompose::TouchBuffOne(const DataRef& data, DataRef target, int32_t buffId, int32_t operate,
                                   int32_t random)
{
    SendTouchOnce(Wrap().TouchWithBuff(std::move(target), buffId, operate), data, "touch", random);
}

// The key carries no number, so a new taunt of the object takes the place of the earlier one.
void StrategyCompose::Taunt(const DataRef& data, Vec2i position, TargetRange range, int32_t distance)
{
    TauntLogic logic;
    logic.Distance = distance;
    logic.Range = range;
    logic.Identity = DefineType::EnemyTargetIdentity;
    logic.Position = position;
    logic.LogicKey = "move";
    Touch(Wrap().TouchWithTaunt(std::move(logic), position), data, "taunt", executor.Delay(0)).Schedule();
}

// The listening is the payload of the Cancel event and begins only when the object is cancelled.
// The batch is taken by reference because the event is added to the caller's own builder.
void StrategyCompose::ListenOnCancel(const DataRef& data, OperateBuilder& batch, ListenLogic logic,
                                     Vec2i center, int64_t time)
{
    ScheduleBuilder listen =
        Touch(Wrap().TouchWithListen(1, std::move(logic), center), data, "cancelFind", time);
    batch.Event(data, BindCancel(data, listen.ToEvent()));
}

void StrategyCompose::Defend(const DataRef& data, Vec2i center, OperateBuilder batch, int32_t distance,
                             int64_t time)
{
    ListenOnCancel(data, batch, ListenLogic::Defend(HexCube::DistanceRange(center, distance), {}, false),
                   center, time);
}

// Differs from Defend in the kind of logic only. Both file their listening under "cancelFind", so
// on one object the later replaces the earlier.
void StrategyCompose::CustomListen(const DataRef& data, Vec2i center, OperateBuilder batch, int32_t distance,
                                   int64_t time)
{
    ListenOnCancel(data, batch, ListenLogic::Recieve(HexCube::DistanceRange(center, distance), {}, false),
                   center, time);
}

void StrategyCompose::Buffer(const DataRef& data, Vec2i center, const std::vector<Vec2i>& positions,
                             OperateBuilder enter, OperateBuilder leave, OperateBuilder batch)
{
    batch.Event(data, executor.E().Operate(std::move(enter)).Bind(StrategyEvent::Enter));
    batch.Event(data, executor.E().Operate(std::move(leave)).Bind(StrategyEvent::Leave));

    // Listening for Enter is scheduled at once under its own key, while listening for Leave waits
    // below as the payload of Cancel.
    const ListenLogic start = ListenLogic::Buffer(positions, {StrategyEvent::Enter}, true);
    Touch(Wrap().TouchWithListen(-1, start, center), data, "onceEnter", executor.Delay(0)).Schedule();

    const ListenLogic end = ListenLogic::Buffer(positions, {StrategyEvent::Leave}, false);
    ScheduleBuilder cancel = Touch(Wrap().TouchWithListen(-1, end, center), data, "cancelEnter", 0);
    batch.Event(data, BindCancel(data, cancel.ToEvent()));
}

void StrategyCompose::Remove(const DataRef& data, OperateBuilder change, EventBuilder restore, int64_t time)
{
    SwitchMode(data, change.BindExecutor(executor), std::move(restore), time, true);
}

// The undo is scheduled under "wait" in both cases. With destroyRestore it is also bound to
// Restore inside the change, which is why this must happen before the change is sent.
void StrategyCompose::SwitchMode(const DataRef& data, OperateBuilder change, EventBuilder restore,
                                 int64_t time, bool destroyRestore)
{
    if (destroyRestore)
        change.Event(data, BindRestore(data, std::move(restore), time));
    else
        SendOnce(data, "wait", time, std::move(restore));
    Send(data, std::move(change), executor.Delay(0));
}

// Drops the timed undo only. A payload that was bound to the Restore event is not touched by this
// batch.
void StrategyCompose::CancelRemove(const DataRef& data)
{
    Send(data, executor.O().Update(data).RemoveSchedule("wait"), 0);
}

}
