/*
 * Builds an EventMessage from a pushed record and unpacks the positions in its parameters.
 */
#include "framework/client/logic/map/EventMessage.h"

#include "engine/base/Clock.h"
#include "framework/client/logic/map/Slots.h"

namespace Qel::Corvane::Logic {

// The wire order is 0 range, 1 event, 2 content, 3 params, 4 persistent; content and params are
// checked for their kind and may be nil.
EventMessage::EventMessage(const Value& data)
    : Content(Slots::BytesOrNil(data.At(2))), Event(data.At(1).ToByte()),
      Params(Slots::ArrayOrNil(data.At(3))), Persistent(data.At(4).ToBool()), Range(data.At(0).ToUInt16()),
      Time(Clock::UnixMilliseconds())
{
}

std::optional<EventMessage> EventMessage::OrNone(const Value& data)
{
    return data.IsNil() ? std::nullopt : std::optional(EventMessage(data));
}

std::vector<Vec2i> EventMessage::ParseParamsToVector2() const
{
    return Slots::Each(Params, Slots::Position);
}

}
