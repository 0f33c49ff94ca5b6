/*
 * Records operate batches and a schedule instead of sending them, and then plays the recorded
 * updates on a local object. Operate() and Schedule() store allocated snapshots of the builders,
 * which the destructor releases. Result() goes through the batches in the order they came, applies
 * the changes meant for one object and gathers its messages and the old values of its changed
 * fields.
 */
#include "game/rules/orders/SimulateExecutor.h"

#include "game/mapdata/fields/FieldsDefine.h"

#include <algorithm>
#include <utility>

namespace Qel::MapData::Strategy {

using Corvane::Logic::EventMessage;

static EventMessage AsEventMessage(const DataMessage& message)
{
    EventMessage event;
    event.Event = message.Event;
    event.Content = message.Content ? message.Content.Packed() : Value();
    event.Params = message.Params;
    return event;
}

// The value that the change gives its field; none when it leaves the field alone.
static std::optional<Value> SimulatedValue(const UpdateOperateContent& change, const UpdateProp& group)
{
    if (change.Operate == UpdateOperate::ChangeData)
        return change.Value;
    // Two operations add to a number within a bound: one has a floor, the other a ceiling. Other
    // operations aren't simulated.
    const bool hasFloor = change.Operate == UpdateOperate::IncrDataGreaterSync;
    if (!hasFloor && change.Operate != UpdateOperate::IncrDataLesserSync)
        return std::nullopt;

    const int64_t current = group.GetField(change.Key).ToInt32();
    // Added in 64 bits and then clamped, so a sum beyond the 32-bit range stops at its end instead
    // of wrapping.
    const int64_t sum = std::clamp<int64_t>(current + change.Value.ToInt32(), INT32_MIN, INT32_MAX);
    const int32_t bound = change.Index;
    if (hasFloor ? sum >= bound : sum <= bound)
        return static_cast<int32_t>(sum);
    // The sum has crossed the bound. With a floor of 0, 5 and a change of -8 give -3, so the field
    // becomes 0; a field already at 0 is left alone. With a ceiling of 100, 95 and 10 give 100.
    if (hasFloor ? current <= bound : current >= bound)
        return std::nullopt;
    return bound;
}

static void SimulateChange(DataInfo& object, const UpdateOperateContent& change, UpdateResult& result)
{
    const FieldDefine* field = object.GetFieldDefine().Find(change.Key);
    // Healths are left out on purpose here, and a field without a definition has no group to
    // change.
    UpdateProp* group =
        field && change.Key != DefineType::Healths ? object.Receive(field->PropType) : nullptr;
    if (!group)
        return;
    Value old;
    // The old value is recorded only when UpdateField reports a change.
    if (const auto value = SimulatedValue(change, *group);
        value && group->UpdateField(change.Key, *value, old))
        result.AddField(change.Key, std::move(old));
}

SimulateExecutor::~SimulateExecutor()
{
    // Otherwise the pool would keep the snapshots alive.
    for (const OperateBuilder& builder : Operaters)
        OperateBuilder::Release(builder);
    if (Scheduler)
        ScheduleBuilder::Release(Scheduler);
}

void SimulateExecutor::Operate(OperateBuilder& builder, CheckBuilder, int64_t)
{
    // The check and the time are ignored, so a delayed batch counts like an immediate one.
    Operaters.push_back(builder.Alloc());
}

void SimulateExecutor::Schedule(ScheduleBuilder& builder)
{
    // Only the latest schedule is kept; the one it replaces is released here, as the destructor no
    // longer sees it.
    if (const ScheduleBuilder former = std::exchange(Scheduler, builder.Alloc()))
        ScheduleBuilder::Release(former);
}

UpdateResult SimulateExecutor::Result(DataInfo& object, const DefineData& snapshot,
                                      std::vector<EventMessage>& messages) const
{
    UpdateResult result;
    // Messages left from an earlier call are dropped. The batches are kept, though, so a second
    // call on the same object would apply its increments again.
    messages.clear();
    for (const OperateBuilder& builder : Operaters)
    {
        const OperateState& batch = builder.Built();
        for (const OperateData& operation : batch.Operates)
        {
            const auto* update = operation.Content.As<UpdateOperateData>();
            if (!update || !update->Data.Is(snapshot))
                continue;
            if (update->Message)
                messages.push_back(AsEventMessage(*update->Message));
            // Changes build on each other: an increment starts from the value that the changes
            // before it have left in the object.
            for (const UpdateOperateContent& change : update->Operates)
                SimulateChange(object, change, result);
        }
        // The message of the batch itself follows those of its updates, and counts only if the
        // batch targets this object.
        if (batch.Message && batch.Target.Is(snapshot))
            messages.push_back(AsEventMessage(batch.Message->Message));
    }
    return result;
}

}
