/*
 * Carries out an update task as one batch of field resets, with a message for some scenes and a
 * later destroy for a removal. Run first settles the setting, the data fields and the standing
 * behaviour, then Reset writes the fields into the wrap, and only then is the batch built from it.
 * The scene text steers each step: which groups are rewritten, whether health is refilled and
 * which event goes out. A scene that is not recognised still resets the object, but sends no
 * message.
 */
#include "framework/core/LogTools.h"
#include "game/rules/orders/TaskHandlers.h"
#include "game/rules/orders/TaskJob.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Build.h"

namespace Qel::MapData::Strategy {

namespace {

class UpdateJob : TaskJob
{
public:
    // The lookup happens before Run checks the kind, so a kind without a table passes through the
    // default setting here.
    UpdateJob(RulesExecutor& executor, const UpdateTask& task)
        : TaskJob(executor, task, LookUpSetting(task), DefineSetting::ForTask::Other), task(task),
          scene(task.Scene)
    {
    }

    void Run()
    {
        if (!HasRows(task.DataType))
            return;
        wrap.BindDepends(task.Depends).BindEvent(task.Events);
        const bool isBuilt = Is(DefineType::Build) && scene == "build";
        // Must come before Reset, which copies the data fields into the info; anything added to
        // them later would not be sent.
        if (isBuilt || (scene == "upgrade" && (Is(DefineType::Build) || Is(DefineType::Unit))))
            setting.DoDefine(data);
        // Has to precede Builder, because the behaviour joins whatever the wrap builds next.
        if (isBuilt || scene == "recovery")
            SetDefine();
        Reset();

        OperateBuilder batch = wrap.Target(object).Builder();
        if (const uint8_t event = Event(); event != MessageEvent::None)
            batch.SendMessage(object, event, PositionInt::Object(task.Position));
        // ProcessClear receives the batch together with its time, so this path returns without
        // reaching Operate below.
        if (scene == "unremove")
        {
            LogTools::NotAnError("unremove schedule");
            return StrategyCompose::Get(executor).ProcessClear(object, batch.Update(object), BatchTime());
        }
        if (scene == "remove")
            ScheduleRemoval();
        batch.Operate(BatchTime());
    }

private:
    // Recovery and upgrade are tested before the kind, so they are announced for units, nodes and
    // items too; the other three events are for builds alone.
    uint8_t Event() const
    {
        if (scene == "recovery")
            return MessageEvent::OnRecovery;
        if (scene == "upgrade")
            return MessageEvent::OnUpgrade;
        if (!Is(DefineType::Build))
            return MessageEvent::None;
        if (scene == "build")
            return MessageEvent::OnBuild;
        if (scene == "remove")
            return MessageEvent::OnRemove;
        return scene == "unremove" ? MessageEvent::OnUnRemove : MessageEvent::None;
    }

    void ScheduleRemoval()
    {
        LogTools::NotAnError("remove schedule1{0}", setting.RemoveTime);
        // With a RemoveTime of 60 the destroy follows 60 seconds after the task; at 0 or less none
        // is scheduled.
        if (setting.RemoveTime <= 0)
            return;
        LogTools::NotAnError("remove schedule");
        auto removal = FollowUp<DestroyTask>(task.Key);
        removal.Identity = 0;
        // The key is the schedule name that FillBuild writes into the build's state.
        ScheduleTask("process", setting.RemoveTime, TaskType::Destroy, std::move(removal));
    }

    void Reset()
    {
        InfoContent info;
        // A node needs a position, since Cell throws without one, and takes its key and type from
        // its own row.
        if (Is(DefineType::Node))
        {
            const DefineNode& row = DefineManager::single().GetNode(task.Key);
            wrap.ResetNode(Cell(), AddMap(info, row.Key, row.Type).Extend(data), scene);
            return;
        }

        // Run lets only four kinds through, so the last branch is for items, which get full health
        // in any scene. A unit gets it only on an upgrade.
        if (Is(DefineType::Build))
            FillBuild(info);
        else if (Is(DefineType::Unit))
            AddHealth(AddAbility(info).Move(DefineType::NormalTargetVisible.Value()), scene == "upgrade");
        else
            AddBattle(AddAbility(info));
        wrap.ResetDefault(object, info.Extend(data), scene);
    }

    // Removing and cancelling a removal change just the status and the build id; level, abilities
    // and health stay as they are. An upgrade does the reverse and leaves status and id alone.
    void FillBuild(InfoContent& info)
    {
        const bool keepsGroups = scene == "remove" || scene == "unremove";
        if (keepsGroups || scene == "build" || scene == "recovery")
        {
            // Overwrites any value that DoDefine stored under the same key. Only a removal has a
            // duration; the other scenes write a zero status whose start and end coincide.
            data.insert_or_assign(std::string(DefineType::BuildStatus),
                                  scene == "remove"
                                      ? State(BuildStatus::Remove, setting.RemoveTime, "process")
                                      : State(BuildStatus{}, 0, "process"));
            data.insert_or_assign(std::string(DefineType::BuildId), scene == "build" ? 2 : 3);
        }
        if (keepsGroups)
            return;
        AddAbility(info);
        if (scene == "build")
            info.Map(wrap.MapNoId(), task.Position, setting.Key, setting.Type, setting.Source);
        // An upgraded build keeps its current health, while a built or recovered one is refilled.
        AddHealth(info, scene != "upgrade");
    }

    void AddHealth(InfoContent& info, bool refill) const
    {
        if (refill)
            AddBattle(info);
        else
            info.BattleBase(setting.Behaviors, setting.Healths);
    }

    // The task that the base holds privately, typed here so that its scene, depends and events can
    // be read.
    const UpdateTask& task;
    const std::string& scene;
};

}

void TaskHandlers::UpdateTask(RulesExecutor& executor, const Strategy::UpdateTask& task)
{
    UpdateJob(executor, task).Run();
}

}
