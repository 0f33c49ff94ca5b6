/*
 * Resolves map rules locally in three steps. A live object is copied into a snapshot,
 * BattleManager runs a task on the snapshots and records into an executor, and Apply writes that
 * outcome back to the object and reports it to the core. Because the task works on snapshots, both
 * sides of a fight are resolved from their state before the strike. The caller must keep each
 * snapshot until Apply, which needs it next to the outcome. Directs take the same path through
 * DirectRelease.
 */
#include "game/rules/abilities/AbilityCenter.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/rules/abilities/DirectRelease.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/payloads/TaskRecords.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Area.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Node.h"
#include "game/rules/things/Unit.h"

namespace Qel::MapData::Strategy {

namespace {

// The id that Attack hands to the task for a build's shot.
constexpr int32_t shotDirect = 3;
// In a fight a build holds more than it trains: squads join it up to here.
constexpr int32_t largestGarrison = 1000;

AbilityCenter::Outcome NewOutcome()
{
    auto executor = std::make_unique<SimulateExecutor>();
    executor->SetCurrentMapNoId("test");
    return executor;
}

// Copies what every kind on the map has, without stats. The id comes from the caller because each
// kind is identified differently: a unit by its id, a build by the bytes of its node position, an
// area by its position.
AbilityCenter::Snapshot PlainSnapshot(const DataRender& object, Value id)
{
    auto snapshot = std::make_shared<AttackObject>();
    snapshot->DataType = object.GetDataType();
    snapshot->Id = std::move(id);
    snapshot->Key = object.MapProp.Key;
    snapshot->Position = object.GetPosition();
    snapshot->Identity = object.GetIdentity();
    snapshot->AccountId = object.GetAccountId();
    return snapshot;
}

// Both health attributes are first written to the live object, which is why it is not const, and
// then reach the snapshot with the other attributes. A build with 300 health gets 1000 as HEALTH
// and 300 as RUNTIME_HEALTH; a unit with 300 gets 300 for both.
AbilityCenter::Snapshot BattleSnapshot(BattleObject& object, Value id, Vec2i direction, int32_t allHealth)
{
    AbilityCenter::Snapshot snapshot = PlainSnapshot(object, std::move(id));
    ObjectAttr& attr = object.AbilityProp.AttrAbility;
    attr.Set(GAME_OBJECT_ATTR::HEALTH, allHealth);
    attr.Set(GAME_OBJECT_ATTR::RUNTIME_HEALTH, object.BattleProp.Health);
    snapshot->Direction = direction;
    snapshot->AttrAbility = attr.Object();
    snapshot->BuffAbilityExtend = object.AbilityProp.BuffAbilityExtend;
    return snapshot;
}

ChangeTarget ShownHit(const StrategyObject& target)
{
    Change change;
    change.specialList = {0};
    return {BaseData::From(target), {ChangeInfo(change, ChangeMode::AA)}};
}

}

// The account itself becomes the releaser. A node is made on the spot from its position bytes,
// while units and builds are looked up. An id that is not found, or another data type, leaves the
// target null, and the other overload then does nothing.
void AbilityCenter::ExecuteDirect(std::shared_ptr<Account> account, int32_t id, uint8_t dataType,
                                  const Value& param)
{
    std::shared_ptr<StrategyObject> target;
    if (dataType == DefineType::NodeByte)
        target = std::make_shared<Node>(Corvane::Logic::SerializeInt::Byte2Vector(param));
    else if (dataType == DefineType::UnitByte)
        target = core.FindUnit(param);
    else if (dataType == DefineType::BuildByte)
        target = core.FindBuild(param);
    ExecuteDirect(id, std::move(account), std::move(target));
}

void AbilityCenter::ExecuteDirect(int32_t id, std::shared_ptr<StrategyObject> info,
                                  std::shared_ptr<StrategyObject> instance)
{
    // The target may have died while the player was aiming.
    if (instance)
        DirectRelease(*this, DefineManager::single().GetDirect(id), std::move(info)).Execute(instance);
}

void AbilityCenter::ExecuteBuff(const Buff& buff, std::shared_ptr<StrategyObject> self)
{
    // SnapshotOf returns null for kinds such as nodes and accounts, and Apply dereferences the
    // snapshot, so they must not get further.
    if (self->GetDataType() != DefineType::Build && self->GetDataType() != DefineType::Unit)
        return;
    Strategy::BuffTask task;
    task.Id = buff.refInfo.id;
    task.Self = SnapshotOf(*self);
    const Outcome outcome = NewOutcome();
    BattleManager::single().BuffTask(*outcome, task);
    Apply(self, task.Self, outcome);
}

// The object must have an ability. Each tick that Refresh triggers applies and reports its own
// outcome through ExecuteBuff; the report here comes afterwards, and only if Refresh returns
// changes.
void AbilityCenter::RefreshBuffs(const std::shared_ptr<StrategyObject>& object)
{
    if (const auto changes = object->FindAbility()->BuffAbilityExtend->Refresh(
            DefineType::BuffAbilityExtend, [&](const Buff& buff) { ExecuteBuff(buff, object); }))
        Report(object, *changes);
}

void AbilityCenter::Attack(std::shared_ptr<Build> build, std::shared_ptr<Unit> unit)
{
    // Both snapshots are taken before the task runs, and the outcome is applied to both sides,
    // since a shot can also change the build. Only the unit is then checked for having fallen.
    const Snapshot attacker = AttackObject(*build), target = AttackObject(*unit);
    const Outcome outcome = AttackTask(shotDirect, attacker, {target});
    Apply(build, attacker, outcome);
    Apply(unit, target, outcome);
    DestroyIfFallen(unit);
}

void AbilityCenter::TouchArea(std::shared_ptr<Area> area, std::shared_ptr<StrategyObject> data)
{
    // LogicMode is a set of bits; an area without this one ignores whatever enters.
    if ((area->LogicMode & Area::actsOnEntry) == 0)
        return;
    // An id below 1 means that the area has no buff or no direct. The buff goes straight to the
    // object, without the identity and target checks that a direct makes.
    if (area->Setting.BuffId >= 1)
        DirectRelease::AddBuff(*this, area->Setting.BuffId, {data});
    // Release skips the changes of identity, key, level and transmit that Execute can make to its
    // target.
    if (area->Setting.DirectId >= 1)
        DirectRelease(*this, DefineManager::single().GetDirect(area->Setting.DirectId), area).Release(data);
}

void AbilityCenter::RefreshArea(std::shared_ptr<Area> area)
{
    const int64_t now = TimeTools::CurrentSecond();
    // An interval below 1 means that the area does not act by itself, and the check also keeps the
    // division below from dividing by zero.
    if (area->IntervalTime >= 1)
    {
        // Counts whole intervals since the start. With a start of 100 and an interval of 5, second
        // 112 gives 2, 114 gives 2 again and does nothing, and 115 gives 3 and acts. If several
        // intervals pass between two calls, the area still acts once.
        const int32_t intervals = WrapInt32((now - area->StartTime) / area->IntervalTime);
        if (std::exchange(area->Number, intervals) == intervals)
            return;
        // The target is a node at the area's position, because Release goes on for a node even
        // when it finds no objects there.
        if (area->Setting.DirectId >= 1)
            DirectRelease(*this, DefineManager::single().GetDirect(area->Setting.DirectId), area)
                .Release(std::make_shared<Node>(area->GetPosition()));
    }
    // The area lives through its last second: with an end of 160 it is still there at 160 and can
    // go from 161.
    if (area->EndTime < now)
        core.DestroyArea(area);
}

AbilityCenter::Snapshot AbilityCenter::AttackObject(Unit& unit)
{
    return BattleSnapshot(unit, unit.GetId(), unit.MoveProp.Direction, unit.BattleProp.Health);
}

AbilityCenter::Snapshot AbilityCenter::AttackObject(Build& build)
{
    return BattleSnapshot(build, Corvane::Logic::SerializeInt::Vector2Byte(build.NodeProp.Id),
                          build.FixProp.Direction, largestGarrison);
}

AbilityCenter::Snapshot AbilityCenter::AttackObject(const Area& area)
{
    return PlainSnapshot(area, area.GetPosition());
}

// Null tells the caller that the object cannot take part in a task; DirectRelease relies on this
// to refuse such releasers.
AbilityCenter::Snapshot AbilityCenter::SnapshotOf(StrategyObject& object)
{
    if (auto* unit = dynamic_cast<Unit*>(&object))
        return AttackObject(*unit);
    if (auto* build = dynamic_cast<Build*>(&object))
        return AttackObject(*build);
    const auto* area = dynamic_cast<const Area*>(&object);
    return area ? AttackObject(*area) : nullptr;
}

// The snapshots are shared pointers taken by value, so the caller keeps its own for Apply although
// they are moved into the task.
AbilityCenter::Outcome AbilityCenter::AttackTask(int32_t id, Snapshot self, std::vector<Snapshot> others)
{
    Strategy::AttackTask task;
    task.Id = id;
    task.Self = std::move(self);
    task.Others = std::move(others);
    Outcome outcome = NewOutcome();
    BattleManager::single().AttackTask(*outcome, task);
    return outcome;
}

AbilityCenter::Outcome AbilityCenter::ReachTask(int32_t id, Snapshot first, Snapshot second)
{
    Strategy::ReachTask task;
    task.Id = id;
    task.First = std::move(first);
    task.Second = std::move(second);
    Outcome outcome = NewOutcome();
    BattleManager::single().ReachTask(*outcome, task);
    return outcome;
}

// Each side brings its own id, so `firstId` must belong to `first` and `secondId` to `second`.
AbilityCenter::Outcome AbilityCenter::TouchTask(int32_t firstId, Snapshot first, int32_t secondId,
                                                Snapshot second)
{
    Strategy::TouchTask task;
    task.FirstId = firstId;
    task.SecondId = secondId;
    task.First = std::move(first);
    task.Second = std::move(second);
    Outcome outcome = NewOutcome();
    BattleManager::single().TouchTask(*outcome, task);
    return outcome;
}

void AbilityCenter::UpdateUnit(std::shared_ptr<Unit> unit, const Snapshot& snapshot, const Outcome& outcome)
{
    Apply(unit, snapshot, outcome);
}

void AbilityCenter::UpdateBuild(std::shared_ptr<Build> build, const Snapshot& snapshot,
                                const Outcome& outcome)
{
    Apply(build, snapshot, outcome);
}

void AbilityCenter::UpdateArea(std::shared_ptr<Area> area, const Snapshot& snapshot, const Outcome& outcome)
{
    Apply(area, snapshot, outcome);
}

void AbilityCenter::Apply(const std::shared_ptr<StrategyObject>& object, const Snapshot& snapshot,
                          const Outcome& outcome)
{
    std::vector<EventMessage> messages;
    const UpdateResult changes = outcome->Result(*object, *snapshot, messages);
    // When a build or an area changes identity, its account pointer has to follow the account id
    // that it now has. Units are left out and keep their account.
    if (object->GetDataType() != DefineType::Unit && changes.IsChangeField(DefineType::Identity))
        dynamic_cast<DataRender&>(*object).Account = core.FindAccount(object->GetAccountId());
    // The new state is reported before the messages, so whoever handles a message already knows of
    // the change behind it.
    Report(object, changes);
    for (const EventMessage& message : messages)
        Report(object, message);
}

void AbilityCenter::Report(const std::shared_ptr<StrategyObject>& object, const UpdateResult& changes)
{
    if (const auto unit = std::dynamic_pointer_cast<Unit>(object))
    {
        // TakeSpeed runs before the core hears of the update, so that what it sets on the unit is
        // already in place by then.
        if (changes.IsChangeExtend(DefineType::BuffAbilityExtend))
            TakeSpeed(*unit);
        core.UpdateUnit(unit, changes);
    }
    else if (const auto build = std::dynamic_pointer_cast<Build>(object))
        core.UpdateBuild(build, changes);
    else if (const auto area = std::dynamic_pointer_cast<Area>(object))
        core.UpdateArea(area, changes);
}

void AbilityCenter::Report(const std::shared_ptr<StrategyObject>& object, const EventMessage& message)
{
    if (const auto unit = std::dynamic_pointer_cast<Unit>(object))
        core.MessageUnit(unit, message);
    else if (const auto build = std::dynamic_pointer_cast<Build>(object))
        core.MessageBuild(build, message);
    else if (const auto area = std::dynamic_pointer_cast<Area>(object))
        core.MessageArea(area, message);
}

bool AbilityCenter::DestroyIfFallen(const std::shared_ptr<StrategyObject>& object)
{
    const auto* body = dynamic_cast<const BattleObject*>(object.get());
    // Health of 1 is the least that keeps a body standing. Objects that are not battle objects
    // cannot fall.
    if (!body || body->BattleProp.Health >= 1)
        return false;
    EventMessage message;
    message.Event = MessageEvent::Destroy;
    // The event must go out while the core still has the object, so it precedes the removal.
    Report(object, message);
    if (const auto unit = std::dynamic_pointer_cast<Unit>(object))
        core.DestroyUnit(unit);
    else if (const auto build = std::dynamic_pointer_cast<Build>(object))
        core.DestroyBuild(build);
    return true;
}

std::string AbilityCenter::NextAreaId()
{
    // Ids rise even when areas are made within one millisecond or the clock goes back: after 5000,
    // a clock of 5000 gives 5001, and a clock of 7000 gives 7000.
    lastAreaId = std::max(TimeTools::CurrentMill(), lastAreaId + 1);
    return std::to_string(lastAreaId);
}

AbilityCenter::EventMessage AbilityCenter::AttackEvent(const SkillMessage& message)
{
    EventMessage event;
    event.Event = MessageEvent::Attack;
    event.Content = Wire::Pack(message.Object());
    return event;
}

AbilityCenter::EventMessage AbilityCenter::MakeAttack(int32_t skillId, int32_t directId,
                                                      std::vector<ChangeTarget> targets)
{
    SkillMessage message;
    message.SkillId = skillId;
    message.DirectId = directId;
    message.TargetList = std::move(targets);
    return AttackEvent(message);
}

// All hits go into a single event, so the scene shows one strike however many units it reaches.
AbilityCenter::EventMessage AbilityCenter::MakeAttack(const Build&,
                                                      const std::vector<std::shared_ptr<Unit>>& targets)
{
    std::vector<ChangeTarget> hits;
    for (const std::shared_ptr<Unit>& unit : targets)
        hits.push_back(ShownHit(*unit));
    return MakeAttack(1, 1, std::move(hits));
}

AbilityCenter::EventMessage AbilityCenter::MakeAttack(const Unit&, const StrategyObject& target)
{
    return MakeAttack(1, 1, {ShownHit(target)});
}

}
