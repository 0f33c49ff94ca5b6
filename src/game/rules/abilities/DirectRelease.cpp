/*
 * Carries out one direct of a releaser. Execute makes the change that the direct's mode asks for,
 * or goes through Release, which selects the targets, runs the skill and then lays an area or adds
 * a buff. Areas enter at Release. Whatever falls on the way is remembered in `destroyed`, and
 * later steps must check that list so that they do not touch or report objects that the core has
 * already removed.
 */
#include "game/rules/abilities/DirectRelease.h"

#include "engine/base/maths/Random.h"
#include "framework/core/hex/HexCube.h"
#include "game/mapdata/fields/DefineBase.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Area.h"
#include "game/rules/things/BattleObject.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

namespace {

bool IsUnitOrBuild(const StrategyObject& object)
{
    return object.GetDataType() == DefineType::Unit || object.GetDataType() == DefineType::Build;
}

// Only units and builds have an order in their tables. For other releasers all targets rank 0, and
// the stable sort leaves them as they were found.
TargetModeDefine TargetOrderOf(const StrategyObject& releaser)
{
    if (releaser.GetDataType() == DefineType::Unit)
        return DefineManager::single().GetUnit(releaser.MapProp.Key).TargetMode;
    if (releaser.GetDataType() == DefineType::Build)
        return DefineManager::single().GetBuild(releaser.MapProp.Key).TargetMode;
    return DefineType::NoneTargetMode;
}

double TargetRank(const StrategyObject& target, TargetModeDefine order, Vec2i position)
{
    double rank = 0;
    if (order.Contain(DefineType::DistanceTargetMode))
        rank = HexCube::Distance(HexCube::FromOffset(position), HexCube::FromOffset(target.GetPosition()));
    else if (order.Contain(DefineType::HealthTargetMode))
        rank = target.GetField(DefineType::Health).ToDouble();
    // The sort is ascending, so a descending order negates the rank: distances 1 and 3 become -1
    // and -3, and the farther target comes first.
    return order.Contain(DefineType::DescTargetMode) ? -rank : rank;
}

// The attribute is the chance in percent that the buff takes; without it, it always does.
bool EscapesBuff(StrategyObject& target, int32_t attrId)
{
    const AbilityProp* ability = target.FindAbility();
    if (!ability)
        return true;
    const int32_t chance = ability->AttrAbility.GetWithId(attrId);
    // With a chance of 30, a draw below 30 lets the buff take, and 30 or more escapes it.
    return chance >= 1 && ::Random::Range(0, 100) >= chance;
}

}

void DirectRelease::Execute(const Object& target)
{
    UpdateResult changes;
    MapProp& map = target->MapProp;
    if (direct.ReleasesSkill() || direct.Mode == DirectMode::CreateUnit)
        Release(target);
    else if (direct.Mode == DirectMode::ChangeIdentity && map.Identity != releaser->GetIdentity())
        changes.AddField(DefineType::Identity, std::exchange(map.Identity, releaser->GetIdentity()));
    else if (direct.Mode == DirectMode::ChangeLevel)
        ChangeLevel(*target, changes);
    else if (direct.Mode == DirectMode::ChangeKey)
    {
        // Checked before anything is changed, so a faulty row leaves the target as it was.
        if (direct.Params.empty())
            throw DataError(Format("direct {0} names no key in its params", direct.Id));
        changes.AddField(DefineType::Key, std::exchange(map.Key, direct.Params.front()));
        ChangeLevel(*target, changes);
    }

    // Release may have killed the target, and one that is gone must get neither a transmit nor
    // another report.
    if (IsDestroyed(target))
        return;
    if (direct.TransmitSetting)
        SetTransmit(*target, changes);
    if (IsUnitOrBuild(*target))
        center.Report(target, changes);
}

void DirectRelease::Release(const Object& target)
{
    const Vec2i position = target->GetPosition();
    Objects targets = SelectTargets(target);
    // A node is a place, so the skill can be shown or an area laid there without any targets. For
    // another kind, an empty list means that the direct does not fit it.
    if (targets.empty() && target->GetDataType() != DefineType::Node)
        return;
    // This goes by the order of the enum, so the position of a mode in it decides whether the
    // skill runs.
    if (direct.Mode <= DirectMode::Repair)
        RunSkill(targets, position);
    // The skill may have felled some of them, and the dead get no buff.
    std::erase_if(targets, [&](const Object& object) { return IsDestroyed(object); });
    if (direct.Mode == DirectMode::Release)
        RunExtension(std::move(targets), position);
}

DirectRelease::Objects DirectRelease::SelectTargets(const Object& target) const
{
    const Vec2i position = target->GetPosition();
    Objects targets = direct.TargetMode == DefineType::RangeTargetMode
                          ? center.core.FindTargets(position, direct.Range)
                          : Objects{target};
    // The releaser may already be in range and then stands in the list twice. It must pass the
    // same filters as the others.
    if (direct.TargetIdentity.Contain(DefineType::SelfTargetIdentity))
        targets.push_back(releaser);
    std::erase_if(targets, [&](const Object& object) {
        return !direct.ValidIdentity(*releaser, *object) ||
               !direct.ValidTarget(object->GetDataType(), object->MapProp.Key);
    });
    const TargetModeDefine order = TargetOrderOf(*releaser);
    std::ranges::stable_sort(targets, {},
                             [&](const Object& object) { return TargetRank(*object, order, position); });
    return targets;
}

void DirectRelease::RunSkill(const Objects& targets, Vec2i position)
{
    const int32_t skillId = direct.DefaultAt(0).ToInt32();
    const auto skill = BattleManager::single().GetSkill(skillId);
    // An id below 1 stands for no skill, so a missing row is an error only from 1 up. That also
    // makes it sound to use `skill` in the next check.
    if (skillId >= 1 && !skill)
        throw DataError(Format("the table skill has no row {0}", skillId));
    if (skillId >= 1 && !targets.empty() && !skill->attrEvent.attrEvents.empty())
        return Attack(targets);

    // There is nothing to resolve, but the scene shows the skill.
    SkillMessage message;
    message.Center = position;
    message.SkillId = direct.SkillId;
    message.DirectId = direct.Id;
    for (const Object& target : targets)
        message.AddTarget(BaseData::From(*target));
    center.Report(releaser, AbilityCenter::AttackEvent(message));
}

void DirectRelease::Attack(const Objects& targets)
{
    const AbilityCenter::Snapshot attacker = AbilityCenter::SnapshotOf(*releaser);
    // An account has no snapshot, so a direct that a player releases cannot run a skill with
    // rules; it is logged and nothing is applied.
    if (!attacker)
        return ::Log::Error("Direct {0} has rules, but its releaser cannot fight", direct.Id);
    // The two lists run in step: the snapshot at an index belongs to the body at that index, which
    // the loop over the outcome relies on.
    Objects bodies;
    std::vector<AbilityCenter::Snapshot> snapshots;
    for (const Object& target : targets)
        if (IsUnitOrBuild(*target))
        {
            bodies.push_back(target);
            snapshots.push_back(AbilityCenter::SnapshotOf(*target));
        }

    // All targets are resolved in one task before any of them is changed, so the fall of one does
    // not alter what the others take.
    const AbilityCenter::Outcome outcome = AbilityCenter::AttackTask(direct.Id, attacker, snapshots);
    for (size_t i = 0; i < bodies.size(); i++)
    {
        // The releaser can be among its own targets twice.
        if (IsDestroyed(bodies[i]))
            continue;
        center.Apply(bodies[i], snapshots[i], outcome);
        if (center.DestroyIfFallen(bodies[i]))
            destroyed.push_back(bodies[i]);
    }
    // The releaser's own part comes last, and is dropped if it fell as one of the targets.
    if (!IsDestroyed(releaser))
        center.Apply(releaser, attacker, outcome);
}

void DirectRelease::RunExtension(Objects targets, Vec2i position)
{
    // An area is laid at the position even when no target is left.
    if (direct.ReleaseType == ReleaseType::MapArea)
        return AddArea(position);
    if (direct.ReleaseType == ReleaseType::Anti)
    {
        // The third default names the attribute that holds each target's chance; those that escape
        // are removed before the buff is added.
        const int32_t attrId = direct.DefaultAt(2).ToInt32();
        std::erase_if(targets, [&](const Object& target) { return EscapesBuff(*target, attrId); });
    }
    // The buff id is the second default, so a shorter list has no buff to give.
    if (direct.ReleaseType == ReleaseType::SpeedTeleport || direct.Default.size() < 2)
        return;
    if (const int32_t buffId = direct.Default[1].ToInt32(); buffId >= 1 && !targets.empty())
        AddBuff(center, buffId, targets);
}

void DirectRelease::AddBuff(AbilityCenter& center, int32_t buffId, const Objects& targets)
{
    const auto buff = BattleManager::single().GetBuff(buffId);
    if (!buff)
        throw DataError(Format("the table buff has no row {0}", buffId));
    // One result serves all targets, since it only says that the buffs changed. For units this
    // also makes Report call TakeSpeed.
    UpdateResult changes;
    changes.AddExtend(DefineType::BuffAbilityExtend);
    for (const Object& target : targets)
        if (AbilityProp* ability = target->FindAbility())
        {
            BuffInfo info = BattleBuff::MakeBuff(buffId, *target);
            info.StartTime = WrapInt32(TimeTools::CurrentSecond());
            // Time is the second at which the buff ends: a start of 1000 and a sustained time of
            // 30 give 1030. The sum is made in 64 bits so that it cannot overflow before it is
            // wrapped.
            info.Time = WrapInt32(int64_t{info.StartTime} + buff->sustainedTime);
            ability->BuffAbilityExtend->Add({&info, 1});
            center.Report(target, changes);
        }
}

void DirectRelease::AddArea(Vec2i position)
{
    const AreaSetting setting{
        .AreaId = direct.DefaultAt(1).ToInt32(),
        .LogicMode = DefineBase::ConvertArrayToInt(DefineBase::ConvertToIntArray(direct.DefaultAt(2))),
        .DirectId = direct.DefaultAt(3).ToInt32(),
        .SkillId = direct.DefaultAt(0).ToInt32(),
        .BuffId = direct.DefaultAt(4).ToInt32()};

    const auto area = std::make_shared<Area>(center.NextAreaId());
    area->MapProp.Key = DefineManager::single().GetArea(setting.AreaId).Key;
    area->MapProp.Identity = releaser->GetIdentity();
    area->IdProp.Account = releaser->GetAccountId();
    // The area belongs to the account of the unit or build that released it, or to the releaser if
    // that is an account. Otherwise it has none, and then no input either.
    const auto* body = dynamic_cast<const BattleObject*>(releaser.get());
    area->Account = body ? body->Account : std::dynamic_pointer_cast<Account>(releaser);
    area->Input = area->Account ? area->Account->Input : nullptr;
    area->MovePosition(position);
    area->StartTime = TimeTools::CurrentSecond();
    // The direct's time is in milliseconds but the area counts seconds, so 60000 ends it 60
    // seconds after its start.
    area->EndTime = area->StartTime + direct.SustainedTime / 1000;
    area->IntervalTime = direct.IntervalTime;
    area->LogicMode = setting.LogicMode;
    area->Setting = setting;
    // The core gets the area last, when its owner, position and times are all set.
    center.core.CreateArea(area);
}

void DirectRelease::ChangeLevel(StrategyObject& target, UpdateResult& changes) const
{
    AbilityProp* ability = target.FindAbility();
    if (!ability)
        return;
    const int32_t levels = direct.DefaultAt(0).ToInt32();
    changes.AddField(DefineType::Level, ability->Level);
    // The first default is subtracted: level 5 with 2 becomes 3, and with -2 becomes 7. An amount
    // above the level gives 1.
    ability->Level = ability->Level >= levels ? WrapInt32(int64_t{ability->Level} - levels) : 1;
}

void DirectRelease::SetTransmit(StrategyObject& target, UpdateResult& changes) const
{
    const int64_t now = TimeTools::CurrentMill();
    const std::shared_ptr<const Transmit>& old = target.MapProp.Transmit;
    // An old transmit gives way only if it can be covered and its time has come. One that ends at
    // 5000 still blocks a new one at 4000.
    if (old && (!old->CanCover || now < old->Time))
        return;
    // The former value must be recorded before the pointer is replaced at the end.
    changes.AddField(DefineType::Transmit, target.MapProp.GetField(DefineType::Transmit));

    // The stored transmit is const and shared, so a new one is made instead of changing it. Its
    // times are in milliseconds, unlike those of areas and buffs.
    auto transmit = std::make_shared<Transmit>();
    transmit->Type = direct.TransmitSetting->Type;
    transmit->Params = ValueArray{direct.Id, direct.TransmitSetting->DirectId};
    transmit->CanCover = direct.TransmitSetting->CanCover;
    transmit->TriggerAction = direct.TransmitSetting->TriggerAction;
    transmit->Start = now;
    transmit->Time = now + direct.SustainedTime;
    target.MapProp.Transmit = std::move(transmit);
}

bool DirectRelease::IsDestroyed(const Object& object) const
{
    // Compares pointers, so it finds this very object and not another with the same id.
    return std::ranges::find(destroyed, object) != destroyed.end();
}

}
