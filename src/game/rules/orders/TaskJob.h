#pragma once

#include "game/mapdata/wire/Sustain.h"
#include "game/rules/orders/OperateWrap.h"
#include "game/rules/orders/StrategyCompose.h"
#include "game/rules/payloads/TaskRecords.h"
#include "game/rules/tables/DefineSetting.h"

namespace Qel::MapData::Strategy {

enum class BuildStatus : int32_t;

// What the create, update and destroy handlers share: one task, its object, and the object's setting.
class TaskJob
{
public:
    // The setting of the task's kind, key and level, as the tables have it.
    static DefineSetting LookUpSetting(const ObjectTask& task);
    // Whether the kind has a table.
    static bool HasRows(DataType kind);

protected:
    TaskJob(RulesExecutor& executor, const PositionTask& task, DefineSetting lookedUp,
            DefineSetting::ForTask use);

    bool Is(DataType kind) const { return task.DataType == kind; }
    // Throws DataError when the task has no position.
    Vec2i Cell() const;
    int64_t After(int32_t seconds) const { return executor.Delay(static_cast<float>(seconds)); }
    // Batches are dated just before the task, ahead of all that it schedules.
    int64_t BatchTime() const { return executor.Delay(-0.1f); }

    // The form of a build's state that begins now.
    Value State(BuildStatus type, int32_t seconds, std::string_view schedule) const;
    // Adds the object's standing behaviour, if it has one, to what the wrap builds next.
    void SetDefine();
    // Append the pairs of one property group.
    InfoContent& AddMap(InfoContent& info, std::string_view key, uint8_t type) const;
    InfoContent& AddAbility(InfoContent& info) const;
    InfoContent& AddBattle(InfoContent& info) const;

    // A further task about the same object.
    template <class Record>
    Record FollowUp(std::string_view key) const
    {
        Record next;
        next.DataType = task.DataType;
        next.Id = task.Id;
        next.Identity = task.Identity;
        next.Key = key;
        next.Position = task.Position;
        next.Ability = task.Ability;
        return next;
    }
    void ScheduleTask(std::string_view key, int32_t seconds, TaskType type, SubmitRef record);

    RulesExecutor& executor;
    const BaseData object;
    DefineSetting setting;
    OperateWrap wrap;
    OrderedMap<std::string, Value> data; // the object's data fields

private:
    const PositionTask& task;
};

}
