/*
 * Carries out what skill and buff rules decide: replace the skill, chain another direct or
 * schedule an event. Each process first checks the sides and variables, then clears variable 0 for
 * the rule to fill, and finally acts on the value found there. A value of 0 or less starts
 * nothing.
 */
#include "game/rules/battle/ActionProcesses.h"

#include "framework/attributes/evaluation/RuleSlots.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/orders/StrategyCompose.h"
#include "game/rules/tables/DefineManager.h"

namespace Qel::MapData::Strategy {

namespace {

// Variable 1 ends a group of these processes once it is set.
bool PrepareUnlessDone(std::span<int32_t> vars)
{
    // The size test comes first because both variables are accessed. Clearing variable 0 keeps the
    // amount of an earlier rule from being used again.
    if (vars.size() < 2 || vars[1] >= 1)
        return false;
    vars[0] = 0;
    return true;
}

}

std::span<const EnumName> NamesOf(GroupType)
{
    static constexpr EnumName names[] = {
        {0, "Transform"},       {1, "Trigger"},         {2, "CastChange"},          {3, "ServerSchedule"},
        {4, "MultiCastChange"}, {5, "CastChangeMulti"}, {6, "MultiCastChangeMulti"}};
    return names;
}

bool BattleProcess::Process(const AttrEventInfo&, const AttrLogic& logic, std::span<int32_t> vars,
                            AttrEnv& env) const
{
    Act(logic.param, vars, dynamic_cast<AttrExecuteEnv&>(env));
    return false;
}

// At least one variable is required, since the processes write variable 0 without a further check.
bool BattleProcess::MayRun(std::span<int32_t> vars, const AttrEnv& env) const
{
    return env.first && env.second && !vars.empty();
}

bool TransformProcess::MayRun(std::span<int32_t> vars, const AttrEnv& env) const
{
    return !env.second && vars.size() >= 2 &&
           std::holds_alternative<std::shared_ptr<const Skill>>(env.result);
}

bool TransformProcess::Prepare(std::span<int32_t> vars, AttrEnv&) const
{
    return PrepareUnlessDone(vars);
}

// Variable 1 remembers the chosen skill and so closes the group. If variable 0 is 1205, both
// become 1205 and later rules change nothing; if it is 0, variable 1 stays 0 and the next rule may
// still choose.
void TransformProcess::Act(std::span<const int32_t>, std::span<int32_t> vars, AttrExecuteEnv& env) const
{
    if (vars[1] != 0)
        return;
    vars[1] = vars[0];
    if (vars[0] > 0)
        env.result = BattleManager::single().GetSkill(vars[0]);
}

bool TriggerProcess::Prepare(std::span<int32_t> vars, AttrEnv&) const
{
    return PrepareUnlessDone(vars);
}

// An unknown direct is dropped silently.
void TriggerProcess::Act(std::span<const int32_t> param, std::span<int32_t> vars, AttrExecuteEnv& env) const
{
    const Direct* direct = vars[0] > 0 ? DefineManager::single().FindDirect(vars[0]) : nullptr;
    if (!direct)
        return;
    const bool onItself = direct->TargetIdentity.Contain(DefineType::SelfTargetIdentity);
    SceneObjectAttr* side =
        env.GetObject(static_cast<AttrTarget>(RuleSlot("parameter of the logic", param, 0)));
    if (!side && onItself)
        side = &env.Acting();
    // The queued action names who acts, then who is struck. A direct on itself uses the side for
    // both; otherwise the opposite side acts on it.
    if (side)
        return env.Enqueue({direct->SkillId, onItself ? side : &env.Other(*side), side});

    // With no side named, the direct is released from the attacker's own position.
    const std::shared_ptr<AttackObject>& attacker = env.Acting().Data();
    StrategyCompose::Get(env.Executor)
        .AttackOnce(attacker, PositionInt::FromVector(attacker->Position), {Behavior(direct->Id, false)},
                    env.random.Next());
}

// Variable 1 is a parameter of the event here, not a mark that the group is done, so it is not
// tested.
bool ServerScheduleProcess::Prepare(std::span<int32_t> vars, AttrEnv&) const
{
    vars[0] = 0;
    return true;
}

void ServerScheduleProcess::Act(std::span<const int32_t>, std::span<int32_t> vars, AttrExecuteEnv& env) const
{
    // A group may declare fewer than four variables; the absent ones count as 0.
    const auto var = [&](size_t i) { return i < vars.size() ? vars[i] : 0; };
    if (vars[0] > 0)
        StrategyCompose::Get(env.Executor)
            .TouchTargetOne(env.Acting().Data(), env.Struck().Data(), vars[0], env.random.Next(), var(1),
                            var(2), var(3));
}

}
