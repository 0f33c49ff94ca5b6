/*
 * Reads tasks from positional arrays, writes them back, and starts them. TaskAction fills a task
 * from its content and passes on to LocalAction, which stores the callback and hands the params to
 * T. Tasks about an object share their leading slots through the helpers here and add their own
 * behind them, while battle tasks read everything in T. The end is reported through Finish, once
 * the holds taken by Alloc are used up.
 */
#include "game/rules/payloads/TaskRecords.h"

#include "engine/base/Log.h"
#include "framework/client/logic/map/CooperateListeners.h"
#include "framework/client/logic/streams/SerializeInt.h"

namespace Qel::MapData::Strategy {

namespace SerializeInt = Corvane::Logic::SerializeInt;

// The slots that all tasks about an object have, but for the identity. Params follow the ability.
static void ReadObjectTask(ObjectTask& task, const Value& form, size_t abilitySlot)
{
    // Slot 2, the identity, is left to the caller, because CreateTask accepts a bad one and the
    // others do not. The ability is in slot 5 when only a position precedes it, and in slot 6 when
    // a target's type and id do.
    task.DataType = DataType(form.At(0).ToByte());
    task.Id = form.At(1);
    task.Key = form.At(3).ToText();
    const Value& ability = form.At(abilitySlot);
    // Nil stands for no ability, and ObjectTaskForm writes nil for it again.
    task.Ability = ability.IsNil() ? std::nullopt : std::optional<Ability>(std::in_place, ability);
    task.Params = Wire::ArrayOrEmpty(form.At(abilitySlot + 1));
}

static void ReadPositionTask(PositionTask& task, const Value& form)
{
    // With the position in slot 4 and the ability in 5, the params are in 6, so a task's own slots
    // begin at 7.
    ReadObjectTask(task, form, 5);
    task.Position = PositionInt::Parse(form.At(4));
}

// `middle` stands between the key and the ability, `rest` behind the params.
static Value ObjectTaskForm(const ObjectTask& task, const ValueArray& middle, const ValueArray& rest)
{
    // Must mirror ReadObjectTask. With one middle value the ability lands in slot 5, with two in
    // slot 6.
    ValueArray form{task.DataType.Value(), task.Id, task.Identity, task.Key};
    form.insert(form.end(), middle.begin(), middle.end());
    form.push_back(task.Ability ? task.Ability->Object() : Value());
    form.push_back(task.Params);
    form.insert(form.end(), rest.begin(), rest.end());
    return form;
}

static Value PositionTaskForm(const PositionTask& task, const ValueArray& rest)
{
    return ObjectTaskForm(task, ValueArray(1, PositionInt::Object(task.Position)), rest);
}

void TaskInstance::TaskAction(const Corvane::Logic::TaskItem& item, Finished onFinish)
{
    // An empty content is passed on as nil instead of being unpacked. This suits battle tasks,
    // whose Parse ignores its argument.
    Parse(item.Content.BytesView().empty() ? Value() : Wire::Unpack(item.Content));
    LocalAction(std::move(onFinish), item.Params);
}

void TaskInstance::LocalAction(Finished onFinish, const Value& params)
{
    // The callback is stored before T runs, so T may already call Finish.
    finish = std::move(onFinish);
    T(params);
}

void TaskInstance::Finish(bool result)
{
    // Without an Alloc the first Finish takes the count from 0 to -1 and reports. After two Allocs
    // it goes 2, 1, 0, -1, so the third call reports, and with its own result; the results before
    // it are dropped. A task started without a callback reports nothing.
    if (--holds < 0 && finish)
        finish(result);
}

void CreateTask::Parse(const Value& form)
{
    ReadPositionTask(*this, form);
    try
    {
        // An identity that cannot be read is logged and becomes 0, so the object is still created.
        // Errors in the other slots end the parse.
        Identity = form.At(2).ToInt32();
    }
    catch (const DataError&)
    {
        Log::Error("{0}:{1}", BaseData::IdText(Id), BaseData::IdText(form.At(2)));
        Identity = 0;
    }
    Name = form.At(7).ToText();
    Depends = Wire::Records<DependItem>(form.At(8));
    Events = Wire::Records<EventItem>(form.At(9));
}

Value CreateTask::Object() const
{
    return PositionTaskForm(*this, {Name, DependItem::Array(Depends), EventItem::Array(Events)});
}

void UpdateTask::Parse(const Value& form)
{
    ReadPositionTask(*this, form);
    // There is no name here, so the two lists stand one slot earlier than in a CreateTask.
    Identity = form.At(2).ToInt32();
    Depends = Wire::Records<DependItem>(form.At(7));
    Events = Wire::Records<EventItem>(form.At(8));
    Scene = form.At(9).ToText();
}

Value UpdateTask::Object() const
{
    return PositionTaskForm(*this, {DependItem::Array(Depends), EventItem::Array(Events), Scene});
}

void DestroyTask::Parse(const Value& form)
{
    ReadPositionTask(*this, form);
    Identity = form.At(2).ToInt32();
    // A form of seven slots ends with the params and has no scene. Object writes the eighth slot
    // even when the scene is empty.
    Scene = form.Size() == 7 ? "" : form.At(7).ToText();
}

Value DestroyTask::Object() const
{
    return PositionTaskForm(*this, ValueArray(1, Scene));
}

void DirectTask::Parse(const Value& form)
{
    // The target takes slots 4 and 5, which moves the ability to 6, the params to 7 and the direct
    // to 8.
    ReadObjectTask(*this, form, 6);
    Identity = form.At(2).ToInt32();
    TargetDataType = MapData::DataType(form.At(4).ToByte());
    TargetId = form.At(5);
    DirectId = form.At(8).ToInt32();
}

Value DirectTask::Object() const
{
    return ObjectTaskForm(*this, {TargetDataType.Value(), TargetId}, ValueArray(1, DirectId));
}

void BuffTask::T(const Value& params)
{
    Id = params.At(0).ToInt32();
    Center = SerializeInt::Byte2Vector(params.At(1));
    Self = std::make_shared<AttackObject>(params.At(2));
}

void AttackTask::T(const Value& params)
{
    Id = params.At(0).ToInt32();
    Center = SerializeInt::Byte2Vector(params.At(1));
    Self = std::make_shared<AttackObject>(params.At(2));
    // The targets must come as an array, even if there is just one. An empty array is accepted and
    // leaves Others empty.
    if (!params.At(3).IsArray())
        params.At(3).Refuse("an array of targets");
    Others.clear();
    for (const Value& other : params.At(3).Items())
        Others.push_back(std::make_shared<AttackObject>(other));
    Positions = SerializeInt::Bytes2Vectors(params.At(4));
}

void ReachTask::T(const Value& params)
{
    Id = params.At(0).ToInt32();
    Center = SerializeInt::Byte2Vector(params.At(1));
    First = std::make_shared<AttackObject>(params.At(2));
    Second = std::make_shared<AttackObject>(params.At(3));
}

void TouchTask::T(const Value& params)
{
    // Two ids lead here, one for each side, so the centre and both objects stand one slot later
    // than in a ReachTask.
    FirstId = params.At(0).ToInt32();
    SecondId = params.At(1).ToInt32();
    Center = SerializeInt::Byte2Vector(params.At(2));
    First = std::make_shared<AttackObject>(params.At(3));
    Second = std::make_shared<AttackObject>(params.At(4));
}

}
