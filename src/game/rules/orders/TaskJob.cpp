/*
 * Resolves a task's setting from the loaded tables, completes it with the ability and parameters
 * that the task carries, and opens a wrap bound to the task's identity. Derived jobs fill that
 * wrap through the Add helpers, which read the setting, and queue later work with ScheduleTask.
 * The job holds references to the executor and the task, so both must outlive it.
 */
#include "game/rules/orders/TaskJob.h"

#include "game/rules/tables/DefineManager.h"

namespace Qel::MapData::Strategy {

// Only builds and units are looked up by level; nodes and items go by key alone, and any other
// kind gets the default setting.
DefineSetting TaskJob::LookUpSetting(const ObjectTask& task)
{
    const DefineManager& tables = DefineManager::single();
    const int32_t level = task.Ability ? task.Ability->Level : 0;
    switch (task.DataType.Value())
    {
    case DefineType::NodeByte:
        return tables.GetNodeSetting(task.Key);
    case DefineType::BuildByte:
        return tables.GetBuildSetting(task.Key, level);
    case DefineType::UnitByte:
        return tables.GetUnitSetting(task.Key, level);
    case DefineType::ItemByte:
        return tables.GetItemSetting(task.Key);
    default:
        return tables.GetDefaultSetting(task.DataType, task.Key);
    }
}

bool TaskJob::HasRows(DataType kind)
{
    return kind == DefineType::Node || kind == DefineType::Build || kind == DefineType::Unit ||
           kind == DefineType::Item;
}

TaskJob::TaskJob(RulesExecutor& executor, const PositionTask& task, DefineSetting lookedUp,
                 DefineSetting::ForTask use)
    : executor(executor), object(task.DataType, task.Id), setting(std::move(lookedUp)),
      wrap(OperateWrap::Get(executor)), task(task)
{
    wrap.BindIdentity(task.Identity);
    // Null tells the setting that the task has no ability; the row itself was already picked at
    // level 0.
    setting.ParseAbility(&object, task.Ability ? &*task.Ability : nullptr);
    setting.ParseParams(task.Params, use);
}

Vec2i TaskJob::Cell() const
{
    if (!task.Position)
        throw DataError(Format("the task for {0} has no position", task.Key));
    return task.Position->ToVector2Int();
}

// The state runs from the task's time for the given seconds: 30 puts Time 30 seconds after Start,
// 0 makes them equal.
Value TaskJob::State(BuildStatus type, int32_t seconds, std::string_view schedule) const
{
    Sustain state;
    state.Type = static_cast<int32_t>(type);
    state.Start = After(0);
    state.Time = After(seconds);
    state.Schedule = schedule;
    return state.Object();
}

// The order of the branches matters. An object with both flags gets its defence whatever its
// range, while a range of 0 rules out the other two. The custom listener is left to objects that
// cannot attack, and testing the position first keeps Cell from throwing.
void TaskJob::SetDefine()
{
    StrategyCompose compose = StrategyCompose::Get(executor);
    if (setting.CanAttack && setting.CanDefense)
        wrap.AddEvent(compose.BindDefense(object, task.Position, After(0)).Item());
    else if (setting.DefendRange == 0)
        return;
    else if (setting.CanAttack)
        wrap.AddEvent(compose.BindAttackDefend(object, setting.CanMove, After(0)).Item());
    else if (task.Position && setting.NeedCustom)
        wrap.AddEvent(compose.BindCustomListen(object, Cell(), After(0)).Item());
}

InfoContent& TaskJob::AddMap(InfoContent& info, std::string_view key, uint8_t type) const
{
    return info.Map(wrap.Identity(), wrap.MapNoId(), task.Position, key, type, setting.Source);
}

InfoContent& TaskJob::AddAbility(InfoContent& info) const
{
    // A build under construction may stand at another level than its task names.
    const int32_t taskLevel = task.Ability ? task.Ability->Level : 0;
    return info.Ability(Is(DefineType::Build) ? setting.Level : taskLevel, setting.DirectIds, setting.Buff,
                        setting.Attr);
}

InfoContent& TaskJob::AddBattle(InfoContent& info) const
{
    return info.Battle(setting.Health, setting.Behaviors, setting.Healths);
}

// Wraps the record as a single task event and binds it to the object under the key, to run once.
void TaskJob::ScheduleTask(std::string_view key, int32_t seconds, TaskType type, SubmitRef record)
{
    const EventBuilder event = executor.T().One(static_cast<uint8_t>(type), std::move(record)).ToEvent();
    executor.S().Once(event).Bind(object, key, After(seconds)).Schedule();
}

}
