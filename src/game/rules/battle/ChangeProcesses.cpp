/*
 * Applies the amounts that a rule has computed to the health, attributes or buffs of a side. Act
 * relies on what MayRun and Prepare establish: two variables and a change in env.co. It picks the
 * type and side from the rule's parameters and passes on to OnChange, which either applies a
 * single change or goes through Processing and Hit for several hits. Outcomes reach the message
 * through Record. The processes share env.co, env.power and env.result, and a result other than
 * true keeps the next change process from running.
 */
#include "game/rules/battle/ActionProcesses.h"

#include "engine/base/maths/Rounding.h"
#include "framework/attributes/evaluation/RuleSlots.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/orders/StrategyCompose.h"
#include "game/rules/orders/StrategyQuery.h"
#include "game/rules/tables/Direct.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

namespace {

// Places in the rule's parameter list. CountParam and HitsParam hold the index of a variable, not
// the count itself, and may be absent.
enum ChangeParam : int32_t
{
    SideParam = 0,
    TypeParam = 1,
    SpecialParam = 2,
    CountParam = 3,
    HitsParam = 4
};

int32_t ParamOf(std::span<const int32_t> param, ChangeParam which)
{
    return RuleSlot("parameter of the logic", param, which);
}

// The variable that the parameter names; 1 when it names none.
int32_t CountOf(std::span<const int32_t> param, ChangeParam which, std::span<const int32_t> vars)
{
    // With parameters {1, 4, 9, 2} and variables {50, 7, 3}, CountParam finds index 2 and gives 3,
    // while HitsParam is past the end and gives 1. A negative index turns into a huge one and
    // gives 1 as well.
    const auto slot = static_cast<size_t>(which);
    const bool named = slot < param.size() && static_cast<size_t>(param[slot]) < vars.size();
    return named ? vars[static_cast<size_t>(param[slot])] : 1;
}

int32_t Negated(int32_t value)
{
    // Widened first, because negating the lowest 32-bit value would overflow.
    return WrapInt32(-int64_t{value});
}

ChangeHealthMode HealthModeOf(const Change& change)
{
    // For changes of health the index holds the mode, not an attribute.
    return static_cast<ChangeHealthMode>(WrapByte(change.index));
}

void SendTriggerEvent(const Change& change, AttrExecuteEnv& env)
{
    // Buff ticks have no direct and so send nothing. The event carries change.value as it stands
    // at the call, so it matters whether a caller sends it before or after changing the health.
    if (env.Direct && env.Direct->TriggerEvent > 0)
        StrategyQuery(env.Executor)
            .TriggerEvent(*env.Acting().Data(), env.Direct->TriggerEvent, change.value,
                          env.Struck().Data().get());
}

void CreditInjury(SceneObjectAttr& side, int32_t healthChange, AttrExecuteEnv& env)
{
    // Noted in the hurt side's own builder, with the opponent as the source. A health change of
    // -120 is entered as an injury of 120.
    env.GetBuilder(side).ChangeData(DefineType::InjuryData,
                                    InjuryItem(*env.Other(side).Data(), Negated(healthChange)));
}

void ChangeAttribute(Change& change, SceneObjectAttr& side)
{
    // Written back into the change, so the message carries the battle index as well. Subtracting
    // is adding the negated value: 30 becomes an increase by -30.
    change.index = BattleManager::single().BattleIndex(change.index);
    if (change.type == ChangeType::SubAttr)
        change.value = Negated(change.value);
    if (change.type == ChangeType::ChangeAttr)
        side.Runtime.Change(change.index, change.value);
    else
        side.Runtime.Incr(change.index, change.value);
}

// Returns whether the change belongs in the message. Buffs do not: the server adds and clears them.
bool ApplyChange(Change& change, SceneObjectAttr& side, AttrExecuteEnv& env)
{
    switch (change.type)
    {
    case ChangeType::AddAttr:
    case ChangeType::SubAttr:
    case ChangeType::ChangeAttr:
        ChangeAttribute(change, side);
        return true;
    case ChangeType::AddBuff:
    case ChangeType::ClearBuff:
        StrategyCompose::Get(env.Executor)
            .TouchBuffOne(env.Acting().Data(), env.Struck().Data(), change.index,
                          change.type == ChangeType::AddBuff ? 1 : 2, env.random.Next());
        return false;
    case ChangeType::AddHealth:
        // An amount of 0 or less leaves the health alone, but the event and the message still
        // follow. Otherwise the value becomes what ChangeHealth returns, and the event reports
        // that.
        if (change.value > 0)
            change.value = side.Runtime.ChangeHealth(change.value, HealthModeOf(change));
        SendTriggerEvent(change, env);
        return true;
    case ChangeType::SubHealth:
        change.value = Negated(change.value);
        // Sent before the health changes, so it carries the full amount asked for. The injury and
        // the message come later and use what ChangeHealth returns.
        SendTriggerEvent(change, env);
        // A negative amount has turned positive by now; this test keeps it from healing.
        if (change.value < 0)
            change.value = side.Runtime.ChangeHealth(change.value, HealthModeOf(change));
        CreditInjury(side, change.value, env);
        return true;
    default:
        return false;
    }
}

std::vector<int32_t> AmountsOf(const std::vector<SceneObjectAttr::RuntimeContainer::Hit>& salvo)
{
    std::vector<int32_t> amounts;
    for (const auto& hit : salvo)
        amounts.push_back(hit.amount);
    return amounts;
}

}

bool ChangeProcess::MayRun(std::span<int32_t> vars, const AttrEnv& env) const
{
    // OnChange and Processing read vars[0] and Act reads vars[1] without further checks, so both
    // must be there.
    return vars.size() > 1 && env.result == AttrEnv::Result(true);
}

bool ChangeProcess::Prepare(std::span<int32_t>, AttrEnv& env) const
{
    // A change that is already waiting is kept, along with the specials collected in it.
    if (!env.co)
        env.co = Change::Make();
    return true;
}

void ChangeProcess::Act(std::span<const int32_t> param, std::span<int32_t> vars, AttrExecuteEnv& env) const
{
    const auto type = static_cast<ChangeType>(WrapByte(ParamOf(param, TypeParam)));
    SceneObjectAttr* side = env.GetObject(static_cast<AttrTarget>(WrapByte(ParamOf(param, SideParam))));
    // Leaves env.co and env.result untouched, so the waiting change is still there for a later
    // process.
    if (type == ChangeType::None || !side)
        return;
    env.co->Bind(type, 0, vars[1]);
    OnChange(*side, param, vars, env);
}

void CastChangeProcess::OnChange(SceneObjectAttr& side, std::span<const int32_t> param,
                                 std::span<const int32_t> vars, AttrExecuteEnv& env) const
{
    Change& change = *env.co;
    change.specialList.push_back(ParamOf(param, SpecialParam));
    // The power is a bonus on top of the full amount: a power of 0.5 turns 100 into 150. Fractions
    // are cut off, so 0.25 turns 10 into 12.
    change.value = TruncToInt32((env.power + 1) * static_cast<float>(vars[0]));
    if (ApplyChange(change, side, env))
    {
        // Must come before env.co is cleared, since change refers to the object it holds. A change
        // of buffs is not recorded and stays in env.co.
        env.Record(change, side);
        env.co = {};
    }
    env.result = true;
}

void MultiCastChangeMultiProcess::OnChange(SceneObjectAttr& side, std::span<const int32_t> param,
                                           std::span<const int32_t> vars, AttrExecuteEnv& env) const
{
    // Taken out of the environment, so the next process begins with a new change. The special is
    // added only if the list does not hold it yet.
    Change change = *std::exchange(env.co, {});
    if (const int32_t special = ParamOf(param, SpecialParam);
        std::ranges::count(change.specialList, special) == 0)
        change.specialList.push_back(special);
    change.value = TruncToInt32(env.power + 1);
    Processing(std::move(change), side, param, vars, env);
}

// Applies the value to the side's health as a number of hits and returns those hits in salvos.
// Types other than AddHealth and SubHealth, and values below 1, change nothing and return no
// salvos. The event goes out before the loss for harm, but after the gain for healing.
MultiCastChangeMultiProcess::Salvos MultiCastChangeMultiProcess::Hit(SceneObjectAttr& side,
                                                                     const Change& change, int32_t value,
                                                                     int32_t number, int32_t times,
                                                                     AttrExecuteEnv& env)
{
    const bool hurts = change.type == ChangeType::SubHealth, heals = change.type == ChangeType::AddHealth;
    const bool runs = (hurts || heals) && value >= 1;
    if (hurts)
        SendTriggerEvent(change, env);
    SceneObjectAttr::RuntimeContainer::MultiChange outcome{Negated(value), {}};
    // The plain minus cannot overflow here, because runs guarantees a value of at least 1.
    if (runs)
        outcome = side.Runtime.MultiChangeHealth(hurts ? -value : value, HealthModeOf(change), number, times);
    if (hurts)
        CreditInjury(side, outcome.total, env);
    else if (heals)
        SendTriggerEvent(change, env);
    // False when nothing was applied, which makes MayRun refuse the change processes that follow.
    env.result = runs;
    // A member of a local object is not moved on return by itself; without the move the salvos
    // would be copied.
    return std::move(outcome.salvos);
}

void MultiCastChangeMultiProcess::Processing(Change change, SceneObjectAttr& side,
                                             std::span<const int32_t> param, std::span<const int32_t> vars,
                                             AttrExecuteEnv& env) const
{
    const int32_t number = CountOf(param, CountParam, vars), times = CountOf(param, HitsParam, vars);
    // Hit has finished before the loop begins, so it reads the health mode before Bind overwrites
    // the change. Each salvo that is not empty gives a record of its own: hits of 30, 20 and 10
    // are recorded with the amount and member of the first, and all three amounts in values.
    for (const auto& salvo : Hit(side, change, vars[0], number, times, env))
        if (!salvo.empty())
        {
            change.Bind(change.type, salvo.front().amount, salvo.front().member);
            change.values = AmountsOf(salvo);
            env.Record(change, side);
        }
}

void MultiCastChangeProcess::Processing(Change change, SceneObjectAttr& side, std::span<const int32_t> param,
                                        std::span<const int32_t> vars, AttrExecuteEnv& env) const
{
    // The same parameter that counts the hits in CastChangeMultiProcess is the number here, with
    // one hit each. The single amount is in the change itself, so values is not filled.
    for (const auto& salvo : Hit(side, change, vars[0], CountOf(param, CountParam, vars), 1, env))
        if (!salvo.empty())
        {
            change.Bind(change.type, salvo.front().amount, salvo.front().member);
            env.Record(change, side);
        }
}

void CastChangeMultiProcess::Processing(Change change, SceneObjectAttr& side, std::span<const int32_t> param,
                                        std::span<const int32_t> vars, AttrExecuteEnv& env) const
{
    const Salvos salvos = Hit(side, change, vars[0], 1, CountOf(param, CountParam, vars), env);
    // With a number of 1 only the first salvo is looked at. The record below is made in any case,
    // so a change that hit nothing still reaches the message, just without new amounts.
    if (!salvos.empty() && !salvos.front().empty())
        change.values = AmountsOf(salvos.front());
    env.Record(std::move(change), side);
}

}
