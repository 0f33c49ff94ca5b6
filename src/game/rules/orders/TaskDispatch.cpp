/*
 * Routes a task to the handler for its type, after filling the matching record from the raw item.
 * Attacks, buffs and reaches go to the BattleManager, the rest to TaskHandlers.
 */
#include "game/rules/orders/TaskDispatch.h"

#include "framework/client/Client.h"
#include "framework/client/logic/map/CooperateListeners.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/orders/TaskHandlers.h"

namespace Qel::MapData::Strategy {

using Corvane::Logic::TaskItem;

// Works for any record that can be default-constructed and has a TaskAction taking the item.
template <class Record>
static Record RecordOfTask(const TaskItem& item)
{
    Record record;
    record.TaskAction(item);
    return record;
}

static void AttackAndDestroy(RulesExecutor& executor, TaskItem& item)
{
    const auto attack = RecordOfTask<AttackTask>(item);
    BattleManager::single().AttackTask(executor, attack);
    // Runs after the attack and leaves the later time in the caller's item: 1000 with a ping of 40
    // becomes 1040. On overflow it throws, with the attack done and the destroy not.
    if (__builtin_add_overflow(item.Time, Corvane::Client::PingTime(), &item.Time))
        throw DataError("the time of the task is out of range");

    // The attacker itself is destroyed, so Self must be set.
    DestroyTask destroy;
    destroy.DataType = attack.Self->DataType;
    destroy.Id = attack.Self->Id;
    destroy.Key = attack.Self->Key;
    destroy.Identity = attack.Self->Identity;
    destroy.Position = PositionInt::FromVector(attack.Self->Position);
    TaskHandlers::DestroyTask(executor, destroy);
}

void TaskDispatch::Task(RulesExecutor& executor, TaskItem& item)
{
    const BattleManager& battles = BattleManager::single();
    switch (static_cast<TaskType>(item.Task))
    {
    case TaskType::Attack:
        return battles.AttackTask(executor, RecordOfTask<AttackTask>(item));
    case TaskType::DestroyAttack:
        return AttackAndDestroy(executor, item);
    case TaskType::Create:
        return TaskHandlers::CreateTask(executor, RecordOfTask<CreateTask>(item));
    case TaskType::Update:
        return TaskHandlers::UpdateTask(executor, RecordOfTask<UpdateTask>(item));
    case TaskType::Destroy:
        return TaskHandlers::DestroyTask(executor, RecordOfTask<DestroyTask>(item));
    case TaskType::Direct:
        return TaskHandlers::DirectTask(executor, RecordOfTask<DirectTask>(item));
    case TaskType::Buff:
        return battles.BuffTask(executor, RecordOfTask<BuffTask>(item));
    case TaskType::Reach:
        return battles.ReachTask(executor, RecordOfTask<ReachTask>(item));
    // Unknown task types are ignored without an error.
    default:
        return;
    }
}

}
