/*
 * Carries out a create task: it finds the object's settings, gathers its starting fields, adds the
 * fitting create operation to the operate wrap and sends the batch at the batch time. The fields
 * collect in data, with which the create step extends the info content, so they must be set before
 * that step. An object that takes time to build begins in a building state and gets an update task
 * for later. One with a sustain time also gets a destroy task, whether or not it had to be built.
 */
#include "framework/core/hex/HexCube.h"
#include "game/rules/orders/TaskHandlers.h"
#include "game/rules/orders/TaskJob.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Build.h"

namespace Qel::MapData::Strategy {

namespace {

class CreateJob : TaskJob
{
public:
    CreateJob(RulesExecutor& executor, const CreateTask& task)
        : TaskJob(executor, task, SettingOf(task), DefineSetting::ForTask::Create), task(task)
    {
    }

    void Run()
    {
        // Bound before Create(), because the wrap hands its dependencies and events to the builder
        // at the moment of each create call. Bound later, they would miss this object.
        wrap.BindDepends(task.Depends).BindEvent(task.Events);
        setting.DoDefine(data);
        if (IsReady())
            SetDefine();
        Create();
        wrap.Target(object).Builder().Operate(BatchTime());

        if (!IsReady())
        {
            auto finished = FollowUp<UpdateTask>(task.Key);
            finished.Params = task.Params;
            finished.Scene = "build";
            ScheduleTask("process", setting.BuildTime, TaskType::Update, std::move(finished));
        }
        if (setting.SustainTime > 0)
            ScheduleTask("process", setting.SustainTime, TaskType::Destroy,
                         FollowUp<DestroyTask>(setting.Key));
    }

private:
    // Static because it runs while the base class is still being initialised, when no member can
    // be used yet.
    static DefineSetting SettingOf(const CreateTask& task)
    {
        return task.DataType == DefineType::PathNode ? DefineManager::single().GetNodeSetting(task.Key)
                                                     : LookUpSetting(task);
    }

    // A build time of 0 or less counts as ready at once; from 1 upwards the object starts
    // unfinished.
    bool IsReady() const { return setting.BuildTime < 1; }
    void SetData(std::string_view key, Value value)
    {
        // Replaces a value that DoDefine or SetDefine has already put under the same key.
        data.insert_or_assign(std::string(key), std::move(value));
    }

    void Create()
    {
        if (Is(DefineType::Build))
            return CreateBuild();
        if (Is(DefineType::Unit))
            return CreateUnit();
        if (Is(DefineType::Item))
            return CreateItem();

        InfoContent info;
        // Changes info in place; the create calls below pass on info itself, not the result of
        // this chain.
        AddMap(info, setting.Key, setting.Type).Extend(data);
        if (Is(DefineType::Node))
            wrap.CreateNode(Cell(), ExtendContent::Sync(), info);
        else if (Is(DefineType::PathNode))
            wrap.CreatePathNode(Cell(), info);
        else
            wrap.CreateDefault(object, task.Position, ExtendContent::Sync(), info);
    }

    // The groups with which builds, units and items begin.
    InfoContent Head(uint8_t type) const
    {
        InfoContent info;
        info.Id(task.Id, setting.AccountId, setting.LegionId, task.Name);
        return AddAbility(AddMap(info, setting.Key, type));
    }

    void CreateBuild()
    {
        // Without a position no create operation is added for a build.
        if (!task.Position)
            return;
        const DefineBuild& row = *setting.Build;
        SetData(DefineType::TargetMode, row.TargetMode.Value());
        SetData(DefineType::BuildStatus, IsReady() ? State(BuildStatus{}, 0, "")
                                                   : State(BuildStatus::Build, setting.BuildTime, "process"));
        SetData(DefineType::BuildId, IsReady() ? 2 : 1);

        // An unfinished build shows the type from its row for the building phase, a ready one its
        // final type.
        InfoContent info = Head(IsReady() ? setting.Type : row.BuildingType);
        // The range in the row counts the centre cell, so a FixRange of 1 asks for distance 0
        // around the cell and 3 asks for distance 2.
        info.Fix(setting.Direction, HexCube::DistanceRange(Cell(), row.FixRange - 1), setting.BuildMode,
                 setting.Obvious);
        wrap.CreateBuild(task.Id, task.Position, ExtendContent::Sync(), AddBattle(info).Extend(data));
    }

    void CreateUnit()
    {
        Sustain status;
        status.Params = Value::Array(0);
        status.Start = After(0);
        status.CanBreak = true;
        SetData(DefineType::TargetMode, setting.Unit->TargetMode.Value());
        SetData(DefineType::UnitStatus, status.Object());

        InfoContent info = Head(setting.Type);
        info.Move(DefineType::NormalTargetVisible.Value());
        wrap.CreateUnit(task.Id, task.Position, ExtendContent::Sync(), AddBattle(info).Extend(data));
    }

    void CreateItem()
    {
        SetData(DefineType::LogicMode, setting.LogicMode);
        SetData(DefineType::TargetId, setting.TargetId);

        InfoContent info = Head(DefineManager::single().GetItem(task.Key).Type);
        info.Fix(setting.Direction, std::array{Cell()}, 0, setting.Obvious);
        wrap.CreateItem(task.Id, task.Position, ExtendContent::Sync(), AddBattle(info).Extend(data));
    }

    // Held by reference, so the job must not outlive the task. The handler below runs it as a
    // temporary within one statement.
    const CreateTask& task;
};

}

void TaskHandlers::CreateTask(RulesExecutor& executor, const Strategy::CreateTask& task)
{
    CreateJob(executor, task).Run();
}

}
