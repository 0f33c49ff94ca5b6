/*
 * Resolves a skill, with the actions it chains, or one tick of a buff between two sides. Attack
 * takes actions from a queue, and Resolve puts temporary effects on both sides, runs the skill's
 * events, writes the outcome to the builders and takes the effects off again. sideA and sideB stay
 * fixed, while acting and struck change with each action. Merge hands both builders to the
 * caller's batch, so it belongs after the attack.
 */
#include "game/rules/battle/AttrExecuteEnv.h"

#include "game/rules/battle/BattleManager.h"
#include "game/rules/orders/RulesExecutor.h"

namespace Qel::MapData::Strategy {

namespace {

// Two directs that trigger each other would never end.
constexpr int mostChainedActions = 256;

// When a buff's list of caster or target effects counts.
enum BuffEffectTime : uint8_t
{
    WhenActing = 1,
    WhenStruck = 2,
    ForItsOwner = 3
};

// Buffs without a row are passed over. The flag tells whether this side is the owner of the buff.
void ForEachBuff(const SceneObjectAttr& side, const auto& use)
{
    for (const BuffInfo& info : side.BuffInfos())
        if (const auto buff = BattleManager::single().GetBuff(info.BuffId))
            use(*buff, side.IsOwner(info));
}

}

std::span<const EnumName> NamesOf(AttrTarget)
{
    static constexpr EnumName names[] = {{0, "none"}, {1, "caster"}, {2, "target"}};
    return names;
}

// The power is 0, because amounts are multiplied by power + 1.
AttrExecuteEnv::AttrExecuteEnv(RulesExecutor& executor, SceneObjectAttr& first, SceneObjectAttr& second,
                               const Strategy::Direct* direct)
    : AttrEnv(0, executor.DelaySecond(0), &first, &second), Executor(executor), Direct(direct), sideA(first),
      sideB(second), builderA(executor.O().Update(first.Data())), builderB(executor.O().Update(second.Data()))
{
}

void AttrExecuteEnv::Attack(SkillContainer& message)
{
    // Sides are enemies when their identities share no bit: 1 and 2 are, 1 and 3 are not. Swapping
    // the sides gives the same answer, so one test serves the whole chain.
    const bool enemy = (sideA.Data()->Identity & sideB.Data()->Identity) == 0;
    Enqueue({message.GetSkill(), &sideA, &sideB});
    for (int done = 0; !actionQueue.empty(); done++)
    {
        // The first action counts too, so 256 entries are handled and the next one is dropped with
        // the rest of the queue. Entries without a skill also count.
        if (done == mostChainedActions)
        {
            ::Log::Error("The skill {0} chains more than {1} actions", message.GetSkill(),
                         mostChainedActions);
            return actionQueue.clear();
        }
        const ChangeAction action = actionQueue.front();
        actionQueue.pop_front();
        const auto skill = action.skillId == 0 ? nullptr : BattleManager::single().GetSkill(action.skillId);
        if (!skill)
            continue;
        acting = action.first;
        struck = action.second;
        Resolve(*skill, enemy);
        // Each action reports its own changes, and the exchange leaves an empty list for the next.
        // The target is sideB even when sideB acts; the ChangeMode of a change tells the
        // direction.
        message.AddTarget({BaseData::From(*sideB.Data()), std::exchange(changeList, {})});
    }
}

// What a tick chains is a skill, and those do not run here.
void AttrExecuteEnv::Attack(BuffMessage& message)
{
    const auto buff = message.BuffId == 0 ? nullptr : BattleManager::single().GetBuff(message.BuffId);
    if (!buff)
        return;
    RunEvent(buff->attrEvent, BUFF_ATTR_EVENT::Trigger);
    // A tick that brings the acting side below 1 health also runs the buff's Remove event, before
    // the changes are written. Only the acting side is written.
    if (acting->Runtime.Health() < 1)
    {
        Hold();
        RunEvent(buff->attrEvent, BUFF_ATTR_EVENT::Remove);
    }
    WriteChanges(*acting, *struck);
    message.ChangeList = std::exchange(changeList, {});
}

void AttrExecuteEnv::Merge(OperateBuilder& batch)
{
    batch.Append(builderA).Append(builderB);
}

// The answer is relative to the current action: when sideB acts, First is sideB. Any other target
// gives null, which TriggerProcess treats as no side.
SceneObjectAttr* AttrExecuteEnv::GetObject(AttrTarget target) const
{
    if (target == AttrTarget::First)
        return acting;
    return target == AttrTarget::Second ? struck : nullptr;
}

// In the mode, the first letter is the side that acts and the second the side that changes. If
// sideB acts and sideA loses health, the change is BA; if sideB changes itself, it is BB.
void AttrExecuteEnv::Record(Change change, const SceneObjectAttr& side)
{
    const ChangeMode byA = &side == acting ? ChangeMode::AA : ChangeMode::AB;
    const ChangeMode byB = &side == acting ? ChangeMode::BB : ChangeMode::BA;
    changeList.emplace_back(std::move(change), acting == &sideA ? byA : byB);
}

// Buffs and skill effects must be on before the first event, because the rules calculate with the
// raised attributes.
void AttrExecuteEnv::Resolve(const Skill& skill, bool enemy)
{
    ApplyBuffs(enemy);
    EffectFirst(&skill.casterAttr);
    EffectSecond(&skill.targetAttr);

    Hold();
    RunEvent(skill.attrEvent, SKILL_ATTR_EVENT::Before);
    // The Before event may leave another skill in the result. It supplies the Hit, After and Die
    // events, while the caster and target effects already applied remain those of the first skill.
    const auto* replacement = std::get_if<std::shared_ptr<const Skill>>(&result);
    const Skill& current = replacement && *replacement ? **replacement : skill;
    for (const uint8_t event : {SKILL_ATTR_EVENT::Hit, SKILL_ATTR_EVENT::After})
    {
        Hold();
        RunEvent(current.attrEvent, event);
    }
    if (acting->Runtime.Health() < 1 || struck->Runtime.Health() < 1)
        ResolveDeaths(current);

    // While the effects are still on: they may raise the maximum that bounds a healing.
    WriteChanges(*acting, *struck);
    WriteChanges(*struck, *acting);
    RestoreEffect();
    // Takes off with factor -1 what AddBuffEffect put on with 1. Emptying the list keeps the next
    // action from removing them twice.
    for (const auto& [effects, side] : std::exchange(buffEffects, {}))
        effects->Effect(*side->GetAttr(), -1);
}

// Each side's buffs can affect either side. With targetDefine WhenActing, a buff on the acting
// side changes the struck one; with casterDefine WhenStruck, a buff on the struck side changes the
// acting one. ForItsOwner applies only to the bearer, and only if it owns the buff.
void AttrExecuteEnv::ApplyBuffs(bool enemy)
{
    ForEachBuff(*acting, [&](const Buff& buff, bool owned) {
        if (buff.casterDefine == WhenActing || (buff.casterDefine == ForItsOwner && owned))
            AddBuffEffect(buff.casterAttr, *acting);
        if (buff.targetDefine == WhenActing)
            AddBuffEffect(buff.targetAttr, *struck);
        RunEvent(buff.attrEvent, enemy ? BUFF_ATTR_EVENT::Attack : BUFF_ATTR_EVENT::Support);
    });
    ForEachBuff(*struck, [&](const Buff& buff, bool owned) {
        if (buff.targetDefine == WhenStruck || (buff.targetDefine == ForItsOwner && owned))
            AddBuffEffect(buff.targetAttr, *struck);
        if (buff.casterDefine == WhenStruck)
            AddBuffEffect(buff.casterAttr, *acting);
        RunEvent(buff.attrEvent, enemy ? BUFF_ATTR_EVENT::BeAttack : BUFF_ATTR_EVENT::BeSupport);
    });
}

void AttrExecuteEnv::AddBuffEffect(const AttrEffectList& effects, SceneObjectAttr& side)
{
    effects.Effect(*side.GetAttr(), 1);
    buffEffects.emplace_back(&effects, &side);
}

// The buffs of each fallen side run their Remove event before the skill's Die event. Clearing the
// queue last also discards actions that those events have just chained.
void AttrExecuteEnv::ResolveDeaths(const Skill& skill)
{
    Hold();
    for (const SceneObjectAttr* side : {acting, struck})
        if (side->Runtime.Health() < 1)
            ForEachBuff(*side,
                        [&](const Buff& buff, bool) { RunEvent(buff.attrEvent, BUFF_ATTR_EVENT::Remove); });
    RunEvent(skill.attrEvent, SKILL_ATTR_EVENT::Die);
    actionQueue.clear();
}

void AttrExecuteEnv::RunEvent(const AttrEventList& events, uint8_t index)
{
    BattleManager::single().tools.AdditionHandle(AttrEventInfo::DefaultEffect, events.Get(index), *this);
}

// Writes the side's runtime changes into its own builder, with the other side given as their
// origin.
void AttrExecuteEnv::WriteChanges(SceneObjectAttr& side, const SceneObjectAttr& from)
{
    side.Runtime.GenerateBuilder(GetBuilder(side).Update(side.Data(), from.Data()));
}

}
