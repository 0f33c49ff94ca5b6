/*
 * Carries out a destroy task: it first clears the object through the strategy compose, along with
 * a last update that may announce why it leaves and mark its recovery, and then decides what
 * follows. An object that can revive gets nothing more, one that recovers gets a later update
 * task, and one that may be destroyed is deleted. A forced destroy skips the recovery, but not the
 * check for reviving.
 */
#include "framework/core/LogTools.h"
#include "game/rules/orders/TaskHandlers.h"
#include "game/rules/orders/TaskJob.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/things/Build.h"

namespace Qel::MapData::Strategy {

namespace {

class DestroyJob : TaskJob
{
public:
    DestroyJob(RulesExecutor& executor, const DestroyTask& task)
        : TaskJob(executor, task, LookUpSetting(task), DefineSetting::ForTask::Other), task(task)
    {
    }

    void Run()
    {
        StrategyCompose::Get(executor).DestroyClear(object, LastUpdate(), BatchTime());
        if (setting.CanRevive)
            return;
        // With a RecoverTime of 30 the object stays and is updated later, but with ForceDestroy
        // set as well it is deleted. With no recover time and neither destroy flag, it is only
        // cleared.
        if (!setting.ForceDestroy && Recovers())
        {
            auto recovery = FollowUp<UpdateTask>(setting.Key);
            recovery.Scene = "recovery";
            ScheduleTask("recovery", setting.RecoverTime, TaskType::Update, std::move(recovery));
        }
        else if (setting.ForceDestroy || setting.CanDestroy)
            executor.O().Target(object).Delete(object).Operate(executor.Delay(0.5f));
    }

private:
    bool Recovers() const { return setting.RecoverTime > 0; }

    OperateBuilder LastUpdate()
    {
        OperateBuilder batch = executor.O().Update(object);
        const auto announce = [&](uint8_t event, std::string_view name) {
            LogTools::NotAnError("destory:{0}", name);
            batch.SendMessage(object, event, PositionInt::Object(task.Position));
        };
        if (Is(DefineType::Build) && task.Scene == "transfer")
            announce(MessageEvent::TeleportIn, "TeleportIn");
        if (Is(DefineType::Item) && task.Scene == "pickup")
            announce(MessageEvent::PickUp, "PickUp");

        if (Recovers())
            batch.ChangeData(DefineType::Combat, 0);
        // Comes on top of the combat change above: a recovering build also gets a status with the
        // length of its recovery.
        if (Recovers() && Is(DefineType::Build))
            batch.ChangeData(DefineType::BuildStatus,
                             State(BuildStatus::Recovery, setting.RecoverTime, "recovery"));
        return batch;
    }

    const DestroyTask& task;
};

}

void TaskHandlers::DestroyTask(RulesExecutor& executor, const Strategy::DestroyTask& task)
{
    DestroyJob(executor, task).Run();
}

}
