/*
 * Records field changes as uniform entries of operation, key, index and value, appended to the
 * pooled state that all copies of the builder share. The methods here only choose the operation
 * and decide which argument goes into which slot; nothing is compared, added up or sent at this
 * point. They all end in Change, the list operations by way of ChangeElement, which may drop the
 * call. Entries keep the order of the calls and are not merged, so two changes of one key give two
 * entries. Each method returns the same builder for chaining.
 */
#include "engine/base/codecs/Base64.h"
#include "engine/base/maths/Rounding.h"
#include "engine/base/values/MessagePack.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/builders/OperateBuilder.h"
#include "game/mapdata/builders/ScheduleBuilder.h"

namespace Qel::MapData {

// A change has one slot for a value, so a second record travels in the key.
static std::string ContentAsKey(const SubmitRef& content)
{
    // The record is written as MessagePack bytes, and Base64 turns these into plain text that fits
    // a key. A caller's key is this temporary string, which lives until its return statement ends,
    // so an entry needs its own copy of the text.
    return Base64::Encode(MessagePack::Write(content.Required("The content of a field change").Object()));
}

OperateBuilder& OperateBuilder::Change(UpdateOperate operate, std::string_view key, int32_t index,
                                       Value value)
{
    // Edit throws std::logic_error on a handle without a builder, so nothing is recorded in that
    // case.
    Edit().Changes.emplace_back(operate, key, index, std::move(value));
    return *this;
}

// A negative index means there is no element to change: the call adds no entry and the chain goes
// on. With index -1 the list stays as it was, while index 0 is recorded as the first valid one.
// The skipped call does not reach Edit either, so it does not check that a builder is present.
OperateBuilder& OperateBuilder::ChangeElement(UpdateOperate operate, std::string_view extend, int32_t index,
                                              Value value)
{
    return index < 0 ? *this : Change(operate, extend, index, std::move(value));
}

OperateBuilder& OperateBuilder::ChangeData(std::string_view key, Value value)
{
    return Change(UpdateOperate::ChangeData, key, 0, std::move(value));
}

OperateBuilder& OperateBuilder::ChangeData(std::string_view key, const SubmitData& record)
{
    return Change(UpdateOperate::ChangeData, key, 0, record.Object());
}

OperateBuilder& OperateBuilder::ChangeDateTime(std::string_view key, int32_t delay)
{
    return Change(UpdateOperate::ChangeDateTime, key, 0, delay);
}

// The operation itself says what is changed, so the key stays empty. The position takes the same
// byte form as StandardExecutor::NodeId gives.
OperateBuilder& OperateBuilder::ChangePosition(Vec2i position)
{
    return Change(UpdateOperate::ChangePosition, {}, 0, Corvane::Logic::SerializeInt::Vector2Byte(position));
}

OperateBuilder& OperateBuilder::ChangeIgnore(bool ignore)
{
    return Change(UpdateOperate::ChangeIgnore, {}, 0, ignore);
}

// The object is named by two slots: its type number goes into the index and its id into the value.
// The dependency, relation and link methods below use the same layout.
OperateBuilder& OperateBuilder::ChangeInherit(std::string_view inheritKey, DataType type, Value id)
{
    return Change(UpdateOperate::ChangeInherit, inheritKey, type.Value(), std::move(id));
}

OperateBuilder& OperateBuilder::ChangeDataGreater(std::string_view key, int32_t value)
{
    return Change(UpdateOperate::ChangeDataGreater, key, 0, value);
}

OperateBuilder& OperateBuilder::ChangeDataLesser(std::string_view key, int32_t value)
{
    return Change(UpdateOperate::ChangeDataLesser, key, 0, value);
}

// The Sync forms fill the slots exactly as the plain forms do and differ in the operation alone.
OperateBuilder& OperateBuilder::ChangeDataGreaterSync(std::string_view key, int32_t value)
{
    return Change(UpdateOperate::ChangeDataGreaterSync, key, 0, value);
}

OperateBuilder& OperateBuilder::ChangeDataLesserSync(std::string_view key, int32_t value)
{
    return Change(UpdateOperate::ChangeDataLesserSync, key, 0, value);
}

OperateBuilder& OperateBuilder::IncrData(std::string_view key, int32_t value)
{
    return Change(UpdateOperate::IncrData, key, 0, value);
}

OperateBuilder& OperateBuilder::IncrDataSync(std::string_view key, int32_t value)
{
    return Change(UpdateOperate::IncrDataSync, key, 0, value);
}

// Two numbers have to travel, so the bound takes the index slot and the increment the value slot.
// IncrDataGreater(key, 5, 10) records index 10 and value 5. The argument order is the reverse of
// the slot order, which is easy to mix up. The other three bounded increments follow the same
// rule.
OperateBuilder& OperateBuilder::IncrDataGreater(std::string_view key, int32_t value, int32_t greater)
{
    return Change(UpdateOperate::IncrDataGreater, key, greater, value);
}

OperateBuilder& OperateBuilder::IncrDataLesser(std::string_view key, int32_t value, int32_t lesser)
{
    return Change(UpdateOperate::IncrDataLesser, key, lesser, value);
}

OperateBuilder& OperateBuilder::IncrDataGreaterSync(std::string_view key, int32_t value, int32_t greater)
{
    return Change(UpdateOperate::IncrDataGreaterSync, key, greater, value);
}

OperateBuilder& OperateBuilder::IncrDataLesserSync(std::string_view key, int32_t value, int32_t lesser)
{
    return Change(UpdateOperate::IncrDataLesserSync, key, lesser, value);
}

// The four list operations go through ChangeElement because their index is a real position.
// Elsewhere the index slot holds a bound, a sort number or a type, where a negative number is
// recorded like any other.
OperateBuilder& OperateBuilder::ChangeList(std::string_view extend, int32_t index, Value value)
{
    return ChangeElement(UpdateOperate::ChangeList, extend, index, std::move(value));
}

OperateBuilder& OperateBuilder::ChangeListTime(std::string_view extend, int32_t index, int32_t second)
{
    return ChangeElement(UpdateOperate::ChangeListTime, extend, index, second);
}

OperateBuilder& OperateBuilder::IncrList(std::string_view extend, int32_t index, int32_t value)
{
    return ChangeElement(UpdateOperate::IncrList, extend, index, value);
}

// The number in the value slot is the argument called from, not an amount to add as in IncrList.
OperateBuilder& OperateBuilder::IncrListFrom(std::string_view extend, int32_t index, int32_t from)
{
    return ChangeElement(UpdateOperate::IncrListFrom, extend, index, from);
}

OperateBuilder& OperateBuilder::AddSet(std::string_view extend, int32_t value)
{
    return Change(UpdateOperate::AddSet, extend, 0, value);
}

OperateBuilder& OperateBuilder::RemoveSet(std::string_view extend, int32_t value)
{
    return Change(UpdateOperate::RemoveSet, extend, 0, value);
}

// The sort number travels in the index slot. RemoveSorted needs just the member, so it leaves that
// slot at 0.
OperateBuilder& OperateBuilder::AddSorted(std::string_view extend, Value value, int32_t sort)
{
    return Change(UpdateOperate::AddSorted, extend, sort, std::move(value));
}

OperateBuilder& OperateBuilder::RemoveSorted(std::string_view extend, Value value)
{
    return Change(UpdateOperate::RemoveSorted, extend, 0, std::move(value));
}

OperateBuilder& OperateBuilder::AddTimeSorted(std::string_view extend, Value value, int32_t delaySecond)
{
    return Change(UpdateOperate::AddTimeSorted, extend, delaySecond, std::move(value));
}

OperateBuilder& OperateBuilder::RemoveTimeSorted(std::string_view extend, Value value, int32_t number)
{
    return Change(UpdateOperate::RemoveTimeSorted, extend, number, std::move(value));
}

OperateBuilder& OperateBuilder::ResetSchedule(std::string_view key, float time, int32_t delay)
{
    // Both times become milliseconds: a time of 1.5 and a delay of 3 record value 1500 and index
    // 3000. The delay is multiplied in 64 bits, because a signed 32-bit product would overflow
    // from 2147484 on, which is undefined behaviour.
    return Change(UpdateOperate::ResetSchedule, key, WrapInt32(delay * int64_t{1000}),
                  TruncToInt32(time * 1000.0f));
}

OperateBuilder& OperateBuilder::RemoveSchedule(std::string_view key)
{
    return Change(UpdateOperate::RemoveSchedule, key, 0, {});
}

OperateBuilder& OperateBuilder::HoldSchedule(std::string_view key, ScheduleBuilder schedule)
{
    // Data is a terminal call on state shared with the caller's handle, so the caller's schedule
    // is emptied too unless it was held with Alloc. It yields the logic's content alone: the
    // target, time, params and key that were bound to the schedule are not carried, and the key
    // used is the argument.
    return Change(UpdateOperate::HoldSchedule, key, 0,
                  schedule.Data().Required("The content of a schedule").Packed());
}

OperateBuilder& OperateBuilder::BindEvent(const EventData& data, uint8_t event)
{
    // The value slot is taken by the event number and the index by the mode, which leaves the key
    // for the content.
    return Change(UpdateOperate::BindEvent, ContentAsKey(data.Content), static_cast<int32_t>(data.Mode),
                  event);
}

OperateBuilder& OperateBuilder::ClearEvent(uint8_t event)
{
    return Change(UpdateOperate::ClearEvent, {}, 0, event);
}

OperateBuilder& OperateBuilder::AddTask(const TaskContent& task, const Value& params)
{
    // The index holds the task number and the value the packed params. The task's From is not part
    // of the entry.
    return Change(UpdateOperate::AddTask, ContentAsKey(task.Content), task.Task, Wire::Pack(params));
}

OperateBuilder& OperateBuilder::AddDepend(std::string_view dependKey, DataType type, Value id)
{
    return Change(UpdateOperate::AddDepend, dependKey, type.Value(), std::move(id));
}

OperateBuilder& OperateBuilder::RemoveDepend(std::string_view dependKey, DataType type, Value id)
{
    return Change(UpdateOperate::RemoveDepend, dependKey, type.Value(), std::move(id));
}

OperateBuilder& OperateBuilder::AddRelation(std::string_view relation, DataType type, Value id)
{
    return Change(UpdateOperate::AddRelation, relation, type.Value(), std::move(id));
}

OperateBuilder& OperateBuilder::RemoveRelation(std::string_view relation, DataType type, Value id)
{
    return Change(UpdateOperate::RemoveRelation, relation, type.Value(), std::move(id));
}

// The direction is part of the operation, not of the data. A link added with reverse set has to be
// removed with reverse set as well, or the removal names the other operation.
OperateBuilder& OperateBuilder::AddLink(std::string_view relation, DataType type, Value id, bool reverse)
{
    return Change(reverse ? UpdateOperate::AddToLink : UpdateOperate::AddLink, relation, type.Value(),
                  std::move(id));
}

OperateBuilder& OperateBuilder::RemoveLink(std::string_view relation, DataType type, Value id, bool reverse)
{
    return Change(reverse ? UpdateOperate::RemoveFromLink : UpdateOperate::RemoveLink, relation, type.Value(),
                  std::move(id));
}

}
