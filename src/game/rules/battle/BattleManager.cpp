#include "game/rules/battle/BattleManager.h"

#include "engine/tree/ProcessWide.h"
#include "framework/attributes/evaluation/AttrEnv.h"
#include "framework/core/interfaces/GameObjects.h"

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
