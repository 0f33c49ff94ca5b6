#pragma once

#include "game/mapdata/builders/ScheduleBuilder.h"
#include "game/mapdata/builders/TaskBuilder.h"

namespace Qel::MapData {

struct EventState : BuilderBinding
{
    void Clear() { *this = {}; }

    uint8_t Event = 0;
    EventMode Mode = EventMode::Node;
    SubmitRef Content;
    // In the mode Event, the content while it is being filled.
    EventContent List;
};

// What the server runs when an event fires. It is never sent alone: a schedule or an operation carries it.
class EventBuilder : public BoundBuilder<EventBuilder, EventState>
{
public:
    using BoundBuilder::BoundBuilder;

    // The event to which the payload is bound.
    EventBuilder& Bind(uint8_t event);

    // The payload; the last of these calls counts.
    EventBuilder& Operate(OperateBuilder builder, CheckBuilder check = {});
    EventBuilder& Task(TaskBuilder builder, CheckBuilder check = {});
    EventBuilder& Schedule(ScheduleBuilder builder, CheckBuilder check = {});
    EventBuilder& Event(CheckBuilder check = {});

    // After Event: the events to fire, on the same object or on another. The body is good until the next
    // call.
    EventBuilder& AddEvent(uint8_t event);
    EventBody& AddEvent(DataType type, Value id, uint8_t event);

    // Terminal calls: for a schedule, for a create or a reset, and for a batch. The last two need a payload.
    EventData Data();
    EventItem Item();
    EventOperateData ToOperate();

private:
    template <class Content>
    EventBuilder& Set(EventMode mode, Content content, CheckBuilder& check);
    EventContent& List();
    SubmitRef Payload() const;
};

}
