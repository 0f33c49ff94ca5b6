/*
 * Registers the action processes of battles and finds the operands for their computations. The
 * constructor registers the processes and then calls Start. During a computation,
 * ParseComputeTarget turns an operand's source and value into a number, read from a side's
 * attributes or from one of three parameter lists.
 */
#include "game/rules/battle/BattleManager.h"

#include "engine/tree/ProcessWide.h"
#include "game/rules/battle/ActionProcesses.h"

namespace Qel::MapData::Strategy {

namespace {

// A negative index becomes a huge unsigned number and fails the same test as one past the end, so
// both give 0: index -1 or 3 in a list of three.
int32_t OperandAt(std::span<const int32_t> values, int32_t index)
{
    return static_cast<size_t>(index) < values.size() ? values[static_cast<size_t>(index)] : 0;
}

}

std::span<const EnumName> NamesOf(OperandSource)
{
    // Variable and Constant have no name here.
    static constexpr EnumName names[] = {{0, "caster"}, {1, "target"}, {2, "logic"}, {3, "param"}};
    return names;
}

BattleManager::BattleManager()
{
    // In the order of GroupType.
    RegisterActions(std::make_unique<TransformProcess>());
    RegisterActions(std::make_unique<TriggerProcess>());
    RegisterActions(std::make_unique<CastChangeProcess>());
    RegisterActions(std::make_unique<ServerScheduleProcess>());
    RegisterActions(std::make_unique<MultiCastChangeProcess>());
    RegisterActions(std::make_unique<CastChangeMultiProcess>());
    RegisterActions(std::make_unique<MultiCastChangeMultiProcess>());
    Start();
}

BattleManager& BattleManager::single()
{
    return ProcessWide<BattleManager>::Get();
}

std::shared_ptr<const BattleManager> BattleManager::Shared()
{
    return ProcessWide<BattleManager>::Shared();
}

int32_t BattleManager::ParseComputeTarget(const AttrCompute& compute, std::span<const int32_t> vars,
                                          std::span<const int32_t> logicParam,
                                          std::span<const int32_t> runtimeParam, AttrEnv& attrEnv) const
{
    using enum OperandSource;
    switch (static_cast<OperandSource>(compute.target))
    {
    case First:
        return attrEnv.first->GetAttr()->GetWithId(compute.value);
    case Second:
        return attrEnv.second->GetAttr()->GetWithId(compute.value);
    case Logic:
        return OperandAt(logicParam, compute.value);
    case Runtime:
        return OperandAt(runtimeParam, compute.value);
    case Variable:
        return OperandAt(vars, compute.value);
    default:
        // Constant and sources outside the enum both end here, so value is then the operand itself
        // and not an index.
        return compute.value;
    }
}

}
