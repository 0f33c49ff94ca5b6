/*
 * Takes a cast from the request to a running engine and follows it to its end. Each Cast form
 * compares its arguments with what the skill needs, then Launch runs the checks, records the skill
 * and ignites an engine that reports back to this part. Those reports update the casting flag and
 * the wait, and are then relayed to the listeners. Everything shares one list of states, with an
 * entry for each skill launched, found by the skill's address. The owner must be set before the
 * first cast.
 */
#include "game/objects/parts/CastPart.h"

#include "engine/base/Clock.h"
#include "engine/base/fields/FieldTable.h"
#include "framework/attributes/evaluation/SkillRules.h"
#include "framework/core/texts/DateTools.h"
#include "game/objects/services/EngineService.h"

#include <algorithm>

namespace Qel {

namespace {

// For these, End and Cancel set the wait again, so that it counts from the end of the cast.
bool IsSustainedSkill(const Skill& skill)
{
    return skill.castType == SkillCastType::Sustained || skill.castType == SkillCastType::ReadyAndSustained;
}

bool FitsSkillNumber(const Skill& skill, size_t count)
{
    // The comparison is between an unsigned and a signed value, and this form keeps a negative
    // number from turning into a huge one. With a number of 3, counts of 1 to 3 fit, while 0 and 4
    // do not.
    return count >= 1 && std::cmp_less_equal(count, skill.number);
}

}

const FieldTable& CastPart::Fields()
{
    static const FieldTable table = FieldTable::Of<CastPart>("CastPart");
    return table;
}

CastResult CastPart::Cast(const SkillPtr& skill)
{
    if (skill->caseNeed != SkillCastNeed::None && skill->caseNeed != SkillCastNeed::NoneOrTarget)
        return CastResult::NeedError;
    return Launch(skill, {}, {});
}

CastResult CastPart::Cast(const SkillPtr& skill, Life* target)
{
    if (skill->caseNeed != SkillCastNeed::Target && skill->caseNeed != SkillCastNeed::NoneOrTarget)
        return CastResult::NeedError;
    // The span covers the parameter itself, so it is valid only until this call returns.
    return Launch(skill, {&target, 1}, {});
}

CastResult CastPart::Cast(const SkillPtr& skill, std::span<Life* const> targets)
{
    if (skill->caseNeed != SkillCastNeed::MultipleTarget)
        return CastResult::NeedError;
    return FitsSkillNumber(*skill, targets.size()) ? Launch(skill, targets, {}) : CastResult::NumberError;
}

CastResult CastPart::Cast(const SkillPtr& skill, Vec3f position)
{
    if (skill->caseNeed != SkillCastNeed::Position)
        return CastResult::NeedError;
    return Launch(skill, {}, {&position, 1});
}

CastResult CastPart::Cast(const SkillPtr& skill, std::span<const Vec3f> positions)
{
    if (skill->caseNeed != SkillCastNeed::MultiplePosition)
        return CastResult::NeedError;
    return FitsSkillNumber(*skill, positions.size()) ? Launch(skill, {}, positions) : CastResult::NumberError;
}

CastResult CastPart::Check(const Skill& skill, int32_t time, std::span<Life* const> targets,
                           std::span<const Vec3f> positions) const
{
    // The first failure decides the answer: a skill that is still waiting gives TimeError even if
    // its target is also out of range.
    if (!TimeCheck(skill))
        return CastResult::TimeError;
    if (!PowerCheck(skill, time))
        return CastResult::PowerError;
    for (const Life* target : targets)
    {
        if (!EngineTools::AllowStatus(skill, target))
            return CastResult::TargetStatusError;
        if (!EngineTools::AllowCast(skill, self.Get(), target))
            return CastResult::TargetRelationError;
        if (!EngineTools::AllowRange(skill, *self, target->GetPosition()))
            return CastResult::RangeError;
    }
    for (const Vec3f position : positions)
        if (!EngineTools::AllowRange(skill, *self, position))
            return CastResult::RangeError;
    return CastResult::Success;
}

CastResult CastPart::Launch(const SkillPtr& skill, std::span<Life* const> targets,
                            std::span<const Vec3f> positions)
{
    // The power check and the engine get the same time, so they judge the cast by one moment.
    const int32_t time = DateTools::GetNowTime();
    if (const CastResult result = Check(*skill, time, targets, positions); result != CastResult::Success)
        return result;
    // The entry must exist before Ignition, as the engine may report at once and Start and End
    // look it up. It stays afterwards, so a repeated cast reuses it.
    if (!Find(skill.get()))
        skills.emplace_back().skill = skill;
    // If the owner no longer exists, no engine is made and the listener hears Cancel, yet the wait
    // is set and the result is Success.
    if (self->IsExist())
    {
        BaseEngine* engine = EngineService::single()->MakeEngine(master ? *master : *self, skill, time);
        if (!targets.empty())
            engine->Set(targets);
        if (!positions.empty())
            engine->Set(positions);
        // The reference is not used after Ignition, during which a listener may cast another skill
        // and make the vector move its entries.
        SkillState& state = *Find(skill.get());
        // Asked before the new engine is stored, because IsCasting looks at the old one. A flag
        // left by an engine that ended without a notice is cleared here, while one of a cast still
        // running stays.
        state.casting = IsCasting(*skill);
        state.engine = engine;
        engine->Ignition(this);
    }
    else
    {
        Log::Info("skill cancel obj die");
        if (notice)
            notice->Cancel(*skill);
    }
    SetWaitTime(*skill);
    return CastResult::Success;
}

const CastPart::SkillState* CastPart::Find(const Skill* skill) const
{
    const auto found =
        std::ranges::find(skills, skill, [](const SkillState& each) { return each.skill.get(); });
    // Points into the vector, so it must not be kept across a cast that may add an entry.
    return found == skills.end() ? nullptr : &*found;
}

CastPart::SkillState* CastPart::Find(const Skill* skill)
{
    return const_cast<SkillState*>(std::as_const(*this).Find(skill));
}

BaseEngine* CastPart::EngineOf(const Skill* skill) const
{
    const SkillState* state = Find(skill);
    if (!state)
        Log::Error("Skill Map is Empty");
    // Null also when the latest engine has gone, which is normal and not logged.
    return state ? state->engine.Get() : nullptr;
}

void CastPart::ConfirmCast(const Skill& skill)
{
    if (BaseEngine* engine = EngineOf(&skill))
        engine->Confirm();
}

void CastPart::CancelCast(const Skill& skill)
{
    if (BaseEngine* engine = EngineOf(&skill))
        engine->Cancel();
}

void CastPart::ConfirmCast()
{
    // With no skill cast yet, FirstSkill is null, which matches no entry and ends in the logged
    // error.
    if (BaseEngine* engine = EngineOf(FirstSkill()))
        engine->Confirm();
}

void CastPart::CancelCast()
{
    if (BaseEngine* engine = EngineOf(FirstSkill()))
        engine->Cancel();
}

float CastPart::GetWaitTime(const Skill& skill) const
{
    const SkillState* state = Find(&skill);
    // With blockedUntil at 12.5, a game time of 10 leaves 2.5 seconds and one of 13 leaves 0. A
    // skill that was never launched has no wait.
    return state ? std::max(state->blockedUntil - float(Clock::GameTime()), 0.0f) : 0;
}

void CastPart::SetWaitTime(const Skill& skill)
{
    if (SkillState* state = Find(&skill); state && self)
        state->blockedUntil = self->GetCoolTime(skill);
}

bool CastPart::IsInCastRange(Vec3f position) const
{
    return Distance(self->GetPosition(), position) < self->GetCastRadius();
}

bool CastPart::IsCasting(const Skill& skill) const
{
    // HasEngine goes first, as it ensures that there is an entry to read.
    return HasEngine(skill) && Find(&skill)->casting;
}

bool CastPart::HasEngine(const Skill& skill) const
{
    const SkillState* state = Find(&skill);
    return state && state->engine;
}

void CastPart::Start(const Skill& skill)
{
    // Launch sets the wait too, but the engine may start later, and then the wait counts from
    // here.
    SetWaitTime(skill);
    if (SkillState* state = Find(&skill))
        state->casting = true;
    Relay(skill, &Notice::Start);
}

void CastPart::End(const Skill& skill)
{
    Finish(skill, IsSustainedSkill(skill), &Notice::End);
}

void CastPart::Ready(const Skill& skill)
{
    Relay(skill, &Notice::Ready);
}

void CastPart::Stop(const Skill& skill)
{
    // Unlike End and Cancel, this leaves the wait as it is, even for a sustained skill.
    Finish(skill, false, &Notice::Stop);
}

void CastPart::Cancel(const Skill& skill)
{
    Finish(skill, IsSustainedSkill(skill), &Notice::Cancel);
}

void CastPart::Finish(const Skill& skill, bool restartsWait, void (Notice::*event)(const Skill&))
{
    if (restartsWait)
        SetWaitTime(skill);
    // Cleared before the relay, so a listener that asks IsCasting already gets false.
    if (SkillState* state = Find(&skill))
        state->casting = false;
    Relay(skill, event);
}

// The event is a pointer to a virtual member, so each listener's own override runs. A listener
// that is not set is only logged, and the other one still hears the event.
void CastPart::Relay(const Skill& skill, void (Notice::*event)(const Skill&)) const
{
    if (otherNotice)
        (*otherNotice.*event)(skill);
    else
        Log::Info("Other Notice is Empty");
    if (notice)
        (*notice.*event)(skill);
    else
        Log::Info("Notice is Empty");
}

}
