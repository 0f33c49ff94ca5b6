#pragma once

#include "game/mapdata/builders/PooledBuilder.h"
#include "game/mapdata/changes/EventData.h"

#include <functional>

namespace Qel::MapData {

class EventBuilder;

struct TaskBuilderState : BuilderBinding
{
    void Clear() { *this = {}; }

    DataRef From;
    uint8_t Task = 0;
    SubmitRef Content;
    std::string Uuid;
};

// A piece of work that the server hands to some client.
class TaskBuilder : public BoundBuilder<TaskBuilder, TaskBuilderState>
{
public:
    using BoundBuilder::BoundBuilder;

    TaskBuilder& From(DataRef from);
    TaskBuilder& One(uint8_t task, SubmitRef content);
    // Registers the callback under a new id, which travels with the task. The server reports nothing by that
    // id, so nothing runs the callback.
    TaskBuilder& Callback(std::function<void()> callback);

    // Terminal calls. Task sends it; the time is what the executor's Delay gives.
    void Task(int64_t time, const Value& params = ValueArray{});
    TaskContent Content();
    EventBuilder ToEvent();
};

}
