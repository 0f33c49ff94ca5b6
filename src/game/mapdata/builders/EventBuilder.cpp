/*
 * Builds the payload that an event triggers. Operations, tasks and schedules arrive complete and
 * are stored in Content, while a list of further events is filled step by step in List. Mode tells
 * which of the two counts, and Payload picks by it for the terminal calls.
 */
#include "game/mapdata/builders/EventBuilder.h"

namespace Qel::MapData {

template <class Content>
EventBuilder& EventBuilder::Set(EventMode mode, Content content, CheckBuilder& check)
{
    // The checks must be in place before the content is handed over as a SubmitRef.
    content.Checks = check.Data();
    Edit().Mode = mode;
    Edit().Content = std::move(content);
    return *this;
}

EventBuilder& EventBuilder::Bind(uint8_t event)
{
    Edit().Event = event;
    return *this;
}

EventBuilder& EventBuilder::Operate(OperateBuilder builder, CheckBuilder check)
{
    return Set(EventMode::Operate, builder.Content(), check);
}

EventBuilder& EventBuilder::Task(TaskBuilder builder, CheckBuilder check)
{
    return Set(EventMode::Task, builder.Content(), check);
}

EventBuilder& EventBuilder::Schedule(ScheduleBuilder builder, CheckBuilder check)
{
    return Set(EventMode::Schedule, builder.Content(), check);
}

EventBuilder& EventBuilder::Event(CheckBuilder check)
{
    Edit().Mode = EventMode::Event;
    // List() throws in other modes, so the mode is set first. The reset drops the events of an
    // earlier Event call.
    List() = {};
    List().Checks = check.Data();
    return *this;
}

EventBuilder& EventBuilder::AddEvent(uint8_t event)
{
    List().Current.push_back(event);
    return *this;
}

EventBody& EventBuilder::AddEvent(DataType type, Value id, uint8_t event)
{
    EventBody& body = List().Events.emplace_back();
    body.Data = BaseData(type, std::move(id));
    return body.AddEvent(event);
}

EventData EventBuilder::Data()
{
    EventData data;
    data.Mode = Built().Mode;
    data.Content = Payload();
    return Finish(std::move(data));
}

EventItem EventBuilder::Item()
{
    EventItem item;
    item.Event = Built().Event;
    item.Mode = Built().Mode;
    // Unlike Data, this insists on a payload and stores it packed.
    item.Content = Payload().Required("The content of an event").Packed();
    return Finish(std::move(item));
}

EventOperateData EventBuilder::ToOperate()
{
    // Item ends this builder, so the rest works on its result. The object is filled in by
    // OperateBuilder::Event.
    const EventItem item = Item();
    EventOperateData binding;
    binding.Event = item.Event;
    binding.Mode = item.Mode;
    binding.Content = item.Content;
    return binding;
}

EventContent& EventBuilder::List()
{
    if (Built().Mode != EventMode::Event)
        throw std::logic_error("EventBuilder need EventMode: add Event");
    return Edit().List;
}

SubmitRef EventBuilder::Payload() const
{
    return Built().Mode == EventMode::Event ? SubmitRef(Built().List) : Built().Content;
}

}
