#pragma once

#include "game/mapdata/changes/CheckData.h"

// What the server runs when an event fires.
namespace Qel::MapData {

// An event payload inside a schedule.
struct EventData : ListedData<EventData>
{
    Value Object() const override;

    EventMode Mode = EventMode::Node;
    SubmitRef Content; // required
    uint8_t Event = 0;
};

// An event payload that a create or a reset binds to its object.
struct EventItem : ListedData<EventItem>
{
    EventItem() = default;
    explicit EventItem(const Value& form);
    Value Object() const override;

    uint8_t Event = 0;
    EventMode Mode = EventMode::Node;
    Value Content; // packed, or nil
};

// Events to fire on another object.
struct EventBody : ListedData<EventBody>
{
    EventBody& AddEvent(uint8_t event);
    Value Object() const override;

    DataRef Data; // required
    std::vector<uint8_t> Current;
};

// The payload that fires further events.
struct EventContent : SubmitData
{
    Value Object() const override;

    CheckLists Checks;
    std::vector<uint8_t> Current;
    std::vector<EventBody> Events;
};

// The payload that hands a task to a client.
struct TaskContent : SubmitData
{
    Value Object() const override;

    CheckLists Checks;
    DataRef From;
    uint8_t Task = 0;
    SubmitRef Content; // required
};

}
