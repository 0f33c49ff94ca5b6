#pragma once

#include "game/mapdata/changes/OperateData.h"

// Timed logic that the server runs on one object. Times are milliseconds.
namespace Qel::MapData {

// A schedule as an event payload; its content is the record below that belongs to its logic.
struct ScheduleContent : SubmitData
{
    Value Object() const override;

    CheckLists Checks;
    DataRef From;
    DataRef Target; // required
    ScheduleLogic Schedule = ScheduleLogic::None;
    std::string Key;
    int64_t Time = 0;
    SubmitRef Content; // required
    int32_t Delay = 0;
};

struct OnceScheduleContent : SubmitData
{
    Value Object() const override;

    EventData Event;
};

struct RepeatScheduleContent : SubmitData
{
    Value Object() const override;

    int64_t Repeat = 0;
    int64_t EndTime = 0;
    EventData Event;
};

struct RepeatEveryScheduleContent : SubmitData
{
    Value Object() const override;

    CheckLists Checks;
    int64_t Repeat = 0;
    int64_t EndTime = 0;
    MapData::DataType DataType;
    std::vector<UpdateOperateContent> Operates;
};

struct QueryScheduleContent : SubmitData
{
    Value Object() const override;

    int32_t AccountId = 0;
    int32_t Identity = 0;
    uint8_t Event = 0;
    Value Params;
};

using TouchTarget = CreateRelationContent;
struct TouchScheduleContent;

// A walk along a path. A move may carry a touch and a touch a move, but never in a circle.
struct MoveScheduleContent : SubmitData
{
    Value Object() const override;

    std::vector<Vec2i> Plan;
    uint8_t PlanIndex = 0;
    std::vector<Vec2i> Positions;
    uint8_t Index = 0;
    int32_t SelfMask = 0;
    int32_t OtherMask = 0;
    std::vector<Vec2i> Filter;
    uint8_t Status = 0;
    LogicType Type;
    SubmitRef Logic;
    Vec2i LastPosition;
    bool NoPosition = false;
    std::shared_ptr<const TouchScheduleContent> Touch;
};

// Logic that runs on contact.
struct TouchScheduleContent : SubmitData
{
    Value Object() const override;

    int32_t Times = 0;
    Vec2i Position;
    bool NoPosition = false;
    LogicType Type;
    SubmitRef Logic;
    std::optional<TouchTarget> Target;
    std::shared_ptr<const MoveScheduleContent> Move;
};

}
