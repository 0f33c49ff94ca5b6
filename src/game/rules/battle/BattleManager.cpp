#include "game/rules/battle/BattleManager.h"

#include "engine/tree/ProcessWide.h"
#include "game/rules/battle/ActionProcesses.h"

namespace Qel::MapData::Strategy {

namespace {

enum OperandSource : uint8_t
{
    FromFirst = 0,
    FromSecond = 1,
    FromLogic = 2,
    FromRuntime = 3,
    FromVariable = 4
};

int32_t OperandAt(std::span<const int32_t> values, int32_t index)
{
    return static_cast<size_t>(index) < values.size() ? values[static_cast<size_t>(index)] : 0;
}

}

BattleManager::BattleManager()
{
    // The order gives the group types 0 to 6.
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
    switch (compute.target)
    {
    case FromFirst:
        return attrEnv.first->GetAttr()->GetWithId(compute.value);
    case FromSecond:
        return attrEnv.second->GetAttr()->GetWithId(compute.value);
    case FromLogic:
        return OperandAt(logicParam, compute.value);
    case FromRuntime:
        return OperandAt(runtimeParam, compute.value);
    case FromVariable:
        return OperandAt(vars, compute.value);
    default:
        return compute.value;
    }
}

}
