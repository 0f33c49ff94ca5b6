/*
 * Makes an object strike a target once with the behavior of a given direct row. Kinds without rows
 * and unknown direct ids end the task quietly, the first before the settings are looked up. The
 * target is either another object, named by its kind and id, or a cell of the map.
 */
#include "engine/base/maths/Random.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/rules/orders/TaskHandlers.h"
#include "game/rules/orders/TaskJob.h"
#include "game/rules/tables/DefineManager.h"

namespace Qel::MapData::Strategy {

void TaskHandlers::DirectTask(RulesExecutor& executor, const Strategy::DirectTask& task)
{
    if (!TaskJob::HasRows(task.DataType))
        return;
    const BaseData object(task.DataType, task.Id);
    // Worked out only so that a task about an undefined object fails.
    DefineSetting setting = TaskJob::LookUpSetting(task);
    setting.ParseParams(task.Params, DefineSetting::ForTask::Other);
    setting.ParseAbility(&object, task.Ability ? &*task.Ability : nullptr);

    const Direct* direct = DefineManager::single().FindDirect(task.DirectId);
    if (!direct)
        return;
    const std::vector behaviors{Behavior(direct->Id, false)};
    const int32_t random = Random::Range(0, INT32_MAX);
    StrategyCompose compose = StrategyCompose::Get(executor);
    if (task.TargetDataType != DefineType::Node)
        return compose.AttackOnce(object, task.TargetDataType, task.TargetId, behaviors, random);
    // A node has its cell packed into its id, so the id is unpacked and the attack is aimed at a
    // position instead of an object.
    const Vec2i cell = Corvane::Logic::SerializeInt::Byte2Vector(task.TargetId);
    compose.AttackOnce(object, PositionInt::FromVector(cell), behaviors, random);
}

}
