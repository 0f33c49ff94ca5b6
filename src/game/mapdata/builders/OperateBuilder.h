#pragma once

#include "game/mapdata/builders/CheckBuilder.h"
#include "game/mapdata/changes/OperateData.h"

namespace Qel::MapData {

class EventBuilder;
class ScheduleBuilder;

struct OperateState : BuilderBinding
{
    void Clear();

    DataRef From;
    DataRef Target;
    std::optional<OperateMessage> Message;
    std::vector<OperateData> Operates;
    // The open update, and the field changes that are not yet part of an update.
    std::optional<UpdateOperateData> Current;
    std::vector<UpdateOperateContent> Changes;
};

// One batch of operations on the map, in the order in which they are added.
class OperateBuilder : public BoundBuilder<OperateBuilder, OperateState>
{
public:
    using BoundBuilder::BoundBuilder;

    OperateBuilder& From(DataRef from);
    OperateBuilder& Target(DataRef target);
    // Replaces the message of the batch. The server does not expect the object in it, so it is left out.
    OperateBuilder& SendMessage(const DataRef& data, uint8_t event, Value position, SubmitRef content = {},
                                Value params = {});

    // Operations on whole objects. They leave the open update open.
    OperateBuilder& Create(DataRef from, DataType type, Value id, std::optional<PositionInt> position,
                           const SubmitKeyData* extends, const SubmitKeyData& infos,
                           std::vector<DependItem> dependents = {}, std::vector<EventItem> events = {});
    OperateBuilder& Reset(DataRef from, DataType type, Value id, const SubmitKeyData* infos,
                          std::vector<DependItem> dependents, std::vector<EventItem> events,
                          std::string_view scene);
    OperateBuilder& Delete(DataRef from, DataType type, Value id);
    OperateBuilder& Delete(const DataRef& data, CheckBuilder check = {});
    OperateBuilder& Event(DataRef data, EventBuilder event);
    OperateBuilder& Append(OperateBuilder other);

    // Closes the open update and opens the next. One without field changes is dropped.
    OperateBuilder& Update(DataRef data, DataRef from = {}, CheckBuilder check = {});
    // Throws std::logic_error when no update is open.
    OperateBuilder& UpdateMessage(uint8_t event, SubmitRef content, Value params = {});

    // Field changes of the open update.
    OperateBuilder& ChangeData(std::string_view key, Value value);
    OperateBuilder& ChangeData(std::string_view key, const SubmitData& record);
    OperateBuilder& ChangeDateTime(std::string_view key, int32_t delay);
    OperateBuilder& ChangePosition(Vec2i position);
    OperateBuilder& ChangeIgnore(bool ignore);
    OperateBuilder& ChangeInherit(std::string_view inheritKey, DataType type, Value id);
    OperateBuilder& ChangeDataGreater(std::string_view key, int32_t value);
    OperateBuilder& ChangeDataLesser(std::string_view key, int32_t value);
    OperateBuilder& ChangeDataGreaterSync(std::string_view key, int32_t value);
    OperateBuilder& ChangeDataLesserSync(std::string_view key, int32_t value);
    OperateBuilder& IncrData(std::string_view key, int32_t value);
    OperateBuilder& IncrDataSync(std::string_view key, int32_t value);
    OperateBuilder& IncrDataGreater(std::string_view key, int32_t value, int32_t greater);
    OperateBuilder& IncrDataLesser(std::string_view key, int32_t value, int32_t lesser);
    OperateBuilder& IncrDataGreaterSync(std::string_view key, int32_t value, int32_t greater);
    OperateBuilder& IncrDataLesserSync(std::string_view key, int32_t value, int32_t lesser);
    // Elements of extension lists. A negative index adds nothing.
    OperateBuilder& ChangeList(std::string_view extend, int32_t index, Value value);
    OperateBuilder& ChangeListTime(std::string_view extend, int32_t index, int32_t second);
    OperateBuilder& IncrList(std::string_view extend, int32_t index, int32_t value);
    OperateBuilder& IncrListFrom(std::string_view extend, int32_t index, int32_t from);
    // Sets and sorted lists.
    OperateBuilder& AddSet(std::string_view extend, int32_t value);
    OperateBuilder& RemoveSet(std::string_view extend, int32_t value);
    OperateBuilder& AddSorted(std::string_view extend, Value value, int32_t sort);
    OperateBuilder& RemoveSorted(std::string_view extend, Value value);
    OperateBuilder& AddTimeSorted(std::string_view extend, Value value, int32_t delaySecond);
    OperateBuilder& RemoveTimeSorted(std::string_view extend, Value value, int32_t number);
    // The object's schedules, events and tasks. Times are seconds.
    OperateBuilder& ResetSchedule(std::string_view key, float time, int32_t delay);
    OperateBuilder& RemoveSchedule(std::string_view key);
    OperateBuilder& HoldSchedule(std::string_view key, ScheduleBuilder schedule);
    OperateBuilder& BindEvent(const EventData& data, uint8_t event);
    OperateBuilder& ClearEvent(uint8_t event);
    OperateBuilder& AddTask(const TaskContent& task, const Value& params);
    // Ties to other objects.
    OperateBuilder& AddDepend(std::string_view dependKey, DataType type, Value id);
    OperateBuilder& RemoveDepend(std::string_view dependKey, DataType type, Value id);
    OperateBuilder& AddRelation(std::string_view relation, DataType type, Value id);
    OperateBuilder& RemoveRelation(std::string_view relation, DataType type, Value id);
    OperateBuilder& AddLink(std::string_view relation, DataType type, Value id, bool reverse = false);
    OperateBuilder& RemoveLink(std::string_view relation, DataType type, Value id, bool reverse = false);

    // Terminal calls. Operate sends the batch; its delay is what the executor's Delay gives.
    void Operate(int64_t delay, CheckBuilder check = {});
    OperateContent Content();
    std::vector<OperateData> Data();
    // The field changes that no update has taken.
    std::vector<UpdateOperateContent> DataOfUpdate() { return Finish(Built().Changes); }
    EventBuilder ToEvent();

private:
    OperateBuilder& Add(MapData::Operate kind, SubmitRef record);
    OperateBuilder& Change(UpdateOperate operate, std::string_view key, int32_t index, Value value);
    OperateBuilder& ChangeElement(UpdateOperate operate, std::string_view extend, int32_t index, Value value);
    void CloseUpdate();
};

}
