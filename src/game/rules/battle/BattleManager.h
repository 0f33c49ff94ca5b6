#pragma once

#include "framework/attributes/AttrManager.h"
#include "framework/attributes/evaluation/AttrTools.h"

namespace Qel::MapData::Strategy {

class RulesExecutor;
struct AttackTask;
struct BuffTask;
struct ReachTask;
struct TouchTask;

// Where the operand of a computation comes from: an attribute of a side, a parameter of the rule itself or of
// the skill or buff that runs it, or a variable. All else is the number itself.
enum class OperandSource : uint8_t
{
    First = 0,
    Second = 1,
    Logic = 2,
    Runtime = 3,
    Variable = 4,
    Constant = 5
};
// Of those that content names with what they hold: "caster.attack", "param.0".
std::span<const EnumName> NamesOf(OperandSource);

// The attribute registry of the strategy game, which DefineManager fills, and the resolver of its battles.
//
// A task is worked out from its snapshots and the tables alone, and its outcome goes to the executor as an
// operation batch: the changes of each object, an event for the scene, and the check under which they apply.
// A task with an unknown direct or buff sends nothing. Any number of threads may resolve tasks at once.
class BattleManager final : public AttrManager, public AttrComputeInterface
{
public:
    BattleManager();

    static BattleManager& single();
    // For attribute vectors, which keep their registry alive.
    static std::shared_ptr<const BattleManager> Shared();

    // One object strikes several others, in turn.
    void AttackTask(RulesExecutor& executor, const Strategy::AttackTask& task) const;
    // One object strikes another on arrival.
    void ReachTask(RulesExecutor& executor, const Strategy::ReachTask& task) const;
    // Two objects strike each other; each strike is a batch of its own.
    void TouchTask(RulesExecutor& executor, const Strategy::TouchTask& task) const;
    // One tick of a buff on its carrier.
    void BuffTask(RulesExecutor& executor, const Strategy::BuffTask& task) const;

    int32_t ParseComputeTarget(const AttrCompute& compute, std::span<const int32_t> vars,
                               std::span<const int32_t> logicParam, std::span<const int32_t> runtimeParam,
                               AttrEnv& attrEnv) const override;

    const AttrTools tools{*this, *this};
};

}
