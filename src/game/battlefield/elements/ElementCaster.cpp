/*
 * Plays attacks whose results are already decided. Attack looks up the skill, gathers the changes
 * for the targets that still live, and picks a form of Cast by whether the message has positions.
 * Each Cast has MakeEngine create an engine with its targets, changes or points, adds what is
 * left, and hands it to OnCast, which ignites it. The inputs must be complete by then. A subclass
 * can override OnCast to act before the ignition.
 */
#include "game/battlefield/elements/ElementCaster.h"

#include "engine/base/maths/Random.h"
#include "framework/core/hex/HexCube.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/objects/services/EngineService.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/battle/Global.h"
#include "game/rules/payloads/Messages.h"
#include "game/rules/tables/DefineManager.h"

namespace Velkarn::Elements {

namespace {

std::string_view NameOfDirect(const ElementCaster::Direct* direct)
{
    // The direct may be none, which gives an empty name.
    return direct ? std::string_view(direct->Name) : "";
}

}

ElementCaster::SkillMessage ElementCaster::ReadSkillMessage(const Value& content)
{
    SkillMessage message;
    Qel::MapData::DefineBaseType::Parse(message, content);
    return message;
}

void ElementCaster::Attack(const SkillMessage& message)
{
    const SkillPtr skill = FindSkill("Attack", message.SkillId, message.DirectId);
    if (!skill)
        return;
    const Direct* direct = Qel::MapData::Strategy::DefineManager::single().FindDirect(message.DirectId);
    Changes changes = CollectChanges("Attack", message);
    // Logged before the casts below, which move the changes away.
    LogCounts(changes.size(), message.TargetList.size(), message.PositionList.size(), *skill);
    // Positions decide: with them the skill is cast even if no target is left, and the changes go
    // along, perhaps empty. With three targets gone and one position it still plays; with three
    // gone and no position it does not.
    if (!message.PositionList.empty())
        Cast(skill, direct, Global::MessageToPositions(message.PositionList), std::move(changes));
    else if (!changes.empty())
        Cast(skill, direct, std::move(changes));
}

ElementCaster::SkillPtr ElementCaster::FindSkill(std::string_view step, int32_t skillId,
                                                 int32_t directId) const
{
    SkillPtr skill = Qel::MapData::Strategy::BattleManager::single().GetSkill(skillId);
    // A missing skill is logged as an error even when debugging is off. The direct is looked up
    // only for this line and does not affect the result.
    const bool isError = !skill || LogsEveryAttack();
    if (isError || IsDebug())
    {
        const Direct* direct = Qel::MapData::Strategy::DefineManager::single().FindDirect(directId);
        Qel::ObjectLog::Write(isError ? Qel::LogTools::Level::Error : Qel::LogTools::Level::Info, *this, step,
                              Format("skill->{0} {1} direct->{2} {3} {4}", skillId,
                                     skill ? skill->ToString() : "", directId, NameOfDirect(direct),
                                     Qel::MapData::TimeTools::CurrentSecond()));
    }
    return skill;
}

// Gives none both for a target that the map no longer has and for one that is there but dead. The
// distance, in hex cells from this caster, only serves the log.
Qel::Life* ElementCaster::FindLiveTarget(std::string_view step, const Qel::MapData::BaseData& target) const
{
    Qel::Life* life = Qel::BigGameService::single()->FindTarget(target);
    if (!life)
        return nullptr;
    const float distance = Qel::HexCube::Distance(Qel::HexCube::FromPosition(life->GetPosition()),
                                                  Qel::HexCube::FromPosition(GetPosition()));
    Qel::ObjectLog::Debug(this, step, "target->{0} live->{1} position->{2} distance->{3}", life->GetId(),
                          life->IsLive(), life->GetPosition(), distance);
    return life->IsLive() ? life : nullptr;
}

ElementCaster::Changes ElementCaster::CollectChanges(std::string_view step, const SkillMessage& message) const
{
    Changes changes;
    // Keeps the order of the message, with one entry for each target found. Of targets A, B and C
    // with B dead, the changes of A and C remain.
    for (const auto& entry : message.TargetList)
        if (Qel::Life* target = FindLiveTarget(step, entry.Target))
            changes.push_back(Global::MessageToLifeChange(target, entry.ChangeList));
    return changes;
}

void ElementCaster::LogCounts(size_t kept, size_t targets, size_t positions, const Qel::Skill& skill) const
{
    if (IsDebug())
        Qel::ObjectLog::Debug(this, "Attack", "targetCount->{0} {1} positionCount->{2} skill->{3}", kept,
                              targets, positions, skill.ToString());
}

// The skill must not be null in any of these forms, as it is dereferenced for OnCast; Attack
// returns before it gets here without one. Points and targets are views, so what they refer to has
// to live at least until the call returns.
void ElementCaster::Cast(const SkillPtr& skill, const Direct* direct, Points positions, Changes targetChanges)
{
    OnCast(MakeEngine(skill, positions).Set(std::move(targetChanges)), *skill, direct);
}

void ElementCaster::Cast(const SkillPtr& skill, const Direct* direct, Changes targetChanges)
{
    OnCast(MakeEngine(skill, std::move(targetChanges)), *skill, direct);
}

// Takes a time instead of changes.
void ElementCaster::Cast(const SkillPtr& skill, const Direct* direct, Points positions, float time)
{
    OnCast(MakeEngine(skill, positions).Set(time), *skill, direct);
}

void ElementCaster::Cast(const SkillPtr& skill, const Direct* direct, Targets targets, float time)
{
    OnCast(MakeEngine(skill, targets).Set(time), *skill, direct);
}

void ElementCaster::OnCast(Qel::BaseEngine& engine, const Qel::Skill& skill, const Direct* direct)
{
    if (IsDebug())
        Qel::ObjectLog::Debug(this, "OnCast", "skill->{0} direct-{1}", skill.ToString(),
                              NameOfDirect(direct));
    // An override has to reach this call, or the engine is made and filled but never starts.
    engine.Ignition();
}

Qel::BaseEngine& ElementCaster::MakeEngine(const SkillPtr& skill, Points positions)
{
    return MakeEngine(skill, "position->{0} skill->{1}", positions.size()).Set(positions);
}

Qel::BaseEngine& ElementCaster::MakeEngine(const SkillPtr& skill, Targets targets)
{
    return MakeEngine(skill, "target->{0} skill->{1}", targets.size()).Set(targets);
}

Qel::BaseEngine& ElementCaster::MakeEngine(const SkillPtr& skill, Changes targetChanges)
{
    // Counted first, because the next line moves the list into the engine.
    const size_t count = targetChanges.size();
    return MakeEngine(skill, "target->{0} skill->{1}", count).Set(std::move(targetChanges));
}

// The other forms of MakeEngine end here and set their input on the result. The format takes the
// count first and then the skill.
Qel::BaseEngine& ElementCaster::MakeEngine(const SkillPtr& skill, std::string_view logFormat, size_t count)
{
    if (IsDebug())
        Qel::ObjectLog::Debug(this, "Cast", logFormat, count, skill->ToString());
    return *Qel::EngineService::single()->MakeEngine(*this, skill, Random::Range(0, 255));
}

}
