/*
 * Builds the wire arrays for timed logic. ScheduleContent is the outer record with tests, target,
 * key and times, and it carries the record of its logic packed as its content. Moves and touches
 * can nest in each other through shared pointers, and Object follows that chain to its end.
 */
#include "game/mapdata/changes/ScheduleContent.h"

#include "framework/client/logic/streams/SerializeInt.h"

namespace Qel::MapData {

using Corvane::Logic::SerializeInt::Vector2Byte;

Value ScheduleContent::Object() const
{
    return ValueArray{CheckData::TwoArray(Checks),
                      From.Object(),
                      Target->Object(),
                      Wire::Byte(Schedule),
                      Key,
                      Time,
                      Content.Required("The content of a schedule").Packed(),
                      Delay};
}

Value OnceScheduleContent::Object() const
{
    // Parentheses give one element holding the event's form; braces would make 1 an element of its
    // own.
    return ValueArray(1, Event.Object());
}

Value RepeatScheduleContent::Object() const
{
    return ValueArray{Repeat, EndTime, Event.Object()};
}

Value RepeatEveryScheduleContent::Object() const
{
    return ValueArray{CheckData::TwoArray(Checks), Repeat, EndTime, DataType.Value(),
                      UpdateOperateContent::Array(Operates)};
}

Value QueryScheduleContent::Object() const
{
    return ValueArray{AccountId, Identity, Event, Params};
}

Value MoveScheduleContent::Object() const
{
    // NoPosition sends empty bytes, so that an unset LastPosition isn't taken for a real cell.
    return ValueArray{Vector2Byte(Plan),
                      PlanIndex,
                      Vector2Byte(Positions),
                      Index,
                      SelfMask,
                      OtherMask,
                      Vector2Byte(Filter),
                      Status,
                      Type.Value(),
                      Logic.Packed(),
                      NoPosition ? Wire::EmptyBytes() : Vector2Byte(LastPosition),
                      Touch ? Touch->Object() : Value()};
}

Value TouchScheduleContent::Object() const
{
    // A touch holding a move that leads back to it would make these calls recurse without end.
    return ValueArray{Times,
                      NoPosition ? Wire::EmptyBytes() : Vector2Byte(Position),
                      Type.Value(),
                      Logic.Packed(),
                      Target ? Target->Object() : Value(),
                      Move ? Move->Object() : Value()};
}

}
