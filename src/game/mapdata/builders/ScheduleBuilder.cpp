/*
 * Collects one schedule in pooled state and ends it either by sending it through the bound
 * executor or by turning it into content for another change. Bind sets where and when it runs,
 * while Once, Repeat and the header's other logic calls set what it does; the two groups may come
 * in either order. Sending and ToEvent need an executor, Content does not.
 */
#include "game/mapdata/builders/ScheduleBuilder.h"

#include "game/mapdata/builders/StandardExecutor.h"

namespace Qel::MapData {

ScheduleBuilder& ScheduleBuilder::From(DataRef from)
{
    Edit().From = std::move(from);
    return *this;
}

ScheduleBuilder& ScheduleBuilder::Bind(DataRef data, std::string_view key, int64_t time, const Value& params,
                                       int32_t delay)
{
    ScheduleState& state = Edit();
    state.Target = std::move(data);
    state.Key = key;
    state.Time = time;
    // Params are brought into array form here, so the executor can pass them on unchanged.
    state.Params = Wire::ArrayOrEmpty(params);
    state.Delay = delay;
    return *this;
}

ScheduleBuilder& ScheduleBuilder::Bind(DataType type, Value id, std::string_view key, int64_t time,
                                       const Value& params, int32_t delay)
{
    return Bind(BaseData(type, std::move(id)), key, time, params, delay);
}

ScheduleBuilder& ScheduleBuilder::Once(EventBuilder event)
{
    OnceScheduleContent content;
    content.Event = event.Data();
    return Set(ScheduleLogic::Once, std::move(content));
}

ScheduleBuilder& ScheduleBuilder::Repeat(int64_t repeat, EventBuilder event, int64_t endDelay)
{
    RepeatScheduleContent content;
    content.Repeat = repeat;
    content.EndTime = endDelay;
    content.Event = event.Data();
    return Set(ScheduleLogic::Repeat, std::move(content));
}

// Instead of an event, this form carries checks and updates for a data type. The builders are
// handles taken by value, so reading them here works on the caller's own state.
ScheduleBuilder& ScheduleBuilder::Repeat(int64_t repeat, DataType type, OperateBuilder changes,
                                         CheckBuilder check, int64_t endDelay)
{
    RepeatEveryScheduleContent content;
    content.Checks = check.Data();
    content.DataType = type;
    content.Repeat = repeat;
    content.EndTime = endDelay;
    content.Operates = changes.DataOfUpdate();
    return Set(ScheduleLogic::RepeatEvery, std::move(content));
}

void ScheduleBuilder::Schedule()
{
    // Sending comes first because the executor reads the state that Release may clear. If sending
    // throws, Release is not reached and the state stays filled.
    Built().Sender().Schedule(*this);
    Release(*this);
}

// Params and the map are not part of the result. The fields are copied out before Finish releases
// the builder, since the reference points into the state that is cleared.
ScheduleContent ScheduleBuilder::Content()
{
    const ScheduleState& state = Built();
    ScheduleContent content;
    content.From = state.From;
    content.Target = state.Target;
    content.Schedule = state.Logic;
    content.Key = state.Key;
    content.Time = state.Time;
    content.Content = state.Content;
    content.Delay = state.Delay;
    return Finish(std::move(content));
}

EventBuilder ScheduleBuilder::ToEvent()
{
    return Built().Sender().E().Schedule(*this);
}

// Logic tells how Content is to be read, so both are replaced together. After Once and then
// Repeat, just the repeat remains.
ScheduleBuilder& ScheduleBuilder::Set(ScheduleLogic logic, SubmitRef content)
{
    Edit().Logic = logic;
    Edit().Content = std::move(content);
    return *this;
}

}
