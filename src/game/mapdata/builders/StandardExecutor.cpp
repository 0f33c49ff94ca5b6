/*
 * Binds builders to an executor and a map, and passes their finished state on to the shared map
 * connection. A builder takes its map when it is bound, and the send methods use that stored map
 * rather than the executor's current one. The send methods only read the builder; releasing it is
 * left to the terminal call that came here.
 */
#include "game/mapdata/builders/StandardExecutor.h"

#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/wire/TimeTools.h"

namespace Qel::MapData {

// The map id is copied, so a later SetCurrentMapNoId does not move a builder that is already
// bound. The executor is kept as a plain pointer without ownership. BindMapNoId has to come after
// this call, or its map is overwritten.
void BuilderBinding::Bind(StandardExecutor& sender)
{
    Executor = &sender;
    MapNoId = sender.CurrentMapNoId();
}

StandardExecutor& BuilderBinding::Sender() const
{
    if (!Executor)
        throw std::logic_error("The builder has no executor");
    return *Executor;
}

// Works on a copy taken under the lock, so the lock is no longer held when the connection is asked
// for its map.
std::string StandardExecutor::CurrentMapNoId() const
{
    const std::string own = OwnMapNoId();
    return own.empty() ? Corvane::Logic::CooperateConnect::MapNoId() : own;
}

std::string StandardExecutor::OwnMapNoId() const
{
    // The returned copy is made before the guard unlocks, so a switch on another thread cannot
    // change the text halfway.
    const std::lock_guard lock(mapMutex);
    return mapNoId;
}

void StandardExecutor::SetCurrentMapNoId(std::string_view id)
{
    const std::lock_guard lock(mapMutex);
    mapNoId = id;
}

Value StandardExecutor::NodeId(Vec2i position)
{
    return Corvane::Logic::SerializeInt::Vector2Byte(position);
}

Value StandardExecutor::NodeIds(std::span<const Vec2i> positions)
{
    return Corvane::Logic::SerializeInt::Vector2Byte(positions);
}

int64_t StandardExecutor::Delay(float delaySecond) const
{
    return TimeTools::FormatTime(delaySecond);
}

int32_t StandardExecutor::DelaySecond(float delaySecond) const
{
    return TimeTools::FormatSecond(delaySecond);
}

void StandardExecutor::Operate(OperateBuilder& builder, CheckBuilder check, int64_t delay)
{
    const OperateState& batch = builder.Built();
    // A batch without a message sends an empty Value in its place, as the pointer may be null.
    Corvane::Logic::CooperateConnect::Operate(
        batch.MapNoId, batch.From.Object(), batch.Target.Object(), CheckData::TwoArray(check.Data()),
        OperateData::Array(batch.Operates), delay, batch.Message ? batch.Message->Object() : Value());
}

void StandardExecutor::Schedule(ScheduleBuilder& builder)
{
    // The reference points into pooled state, so the builder must not be released before the call
    // below has read it.
    const ScheduleState& schedule = builder.Built();
    Corvane::Logic::CooperateConnect::AddSchedule(schedule.MapNoId, schedule.From.Object(),
                                                  schedule.Target.Object(), schedule.Key,
                                                  static_cast<uint8_t>(schedule.Logic), schedule.Time,
                                                  schedule.Content.Object(), schedule.Params, schedule.Delay);
}

// Takes separate values instead of a builder, so an override sees the map and content that
// TaskBuilder::Task has already read from its state.
void StandardExecutor::Task(const std::string& map, const Value& from, uint8_t task, int64_t time,
                            const Value& content, const Value& params, const std::string& uuid)
{
    Corvane::Logic::CooperateConnect::AddTask(map, from, task, time, content, params, uuid);
}

}
