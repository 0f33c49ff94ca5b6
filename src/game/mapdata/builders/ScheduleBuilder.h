#pragma once

#include "game/mapdata/builders/OperateBuilder.h"
#include "game/mapdata/changes/ScheduleContent.h"

namespace Qel::MapData {

struct ScheduleState : BuilderBinding
{
    void Clear() { *this = {}; }

    DataRef From;
    DataRef Target;
    std::string Key;
    int64_t Time = 0;
    Value Params;
    int32_t Delay = 0;
    ScheduleLogic Logic = ScheduleLogic::None;
    SubmitRef Content;
};

// Timed logic that the server runs on one object. Later updates remove or reset it by its key.
class ScheduleBuilder : public BoundBuilder<ScheduleBuilder, ScheduleState>
{
public:
    using BoundBuilder::BoundBuilder;

    ScheduleBuilder& From(DataRef from);
    // The time is what the executor's Delay gives.
    ScheduleBuilder& Bind(DataRef data, std::string_view key, int64_t time, const Value& params = {},
                          int32_t delay = 0);
    ScheduleBuilder& Bind(DataType type, Value id, std::string_view key, int64_t time,
                          const Value& params = {}, int32_t delay = 0);

    // What it does; the last of these calls counts.
    ScheduleBuilder& Once(EventBuilder event);
    ScheduleBuilder& Repeat(int64_t repeat, EventBuilder event, int64_t endDelay);
    ScheduleBuilder& Repeat(int64_t repeat, DataType type, OperateBuilder changes, CheckBuilder check,
                            int64_t endDelay);
    ScheduleBuilder& Move(std::shared_ptr<const MoveScheduleContent> content)
    {
        return Set(ScheduleLogic::Move, std::move(content));
    }
    ScheduleBuilder& Touch(std::shared_ptr<const TouchScheduleContent> content)
    {
        return Set(ScheduleLogic::Touch, std::move(content));
    }
    ScheduleBuilder& Query(QueryScheduleContent content)
    {
        return Set(ScheduleLogic::Query, std::move(content));
    }

    // Terminal calls. Schedule sends it.
    void Schedule();
    ScheduleContent Content();
    SubmitRef Data() { return Finish(Built().Content); }
    EventBuilder ToEvent();

private:
    ScheduleBuilder& Set(ScheduleLogic logic, SubmitRef content);
};

}
