/*
 * Packs event and task payloads into positional arrays, with nested payloads packed and tests
 * written through CheckData.
 */
#include "game/mapdata/changes/EventData.h"

namespace Qel::MapData {

Value EventData::Object() const
{
    // The event number stands last here but first in EventItem, so the two forms can't be swapped.
    return ValueArray{Wire::Byte(Mode), Content.Required("The content of an event").Packed(), Event};
}

EventItem::EventItem(const Value& form)
    : Event(form.At(0).ToByte()), Mode(static_cast<EventMode>(form.At(1).ToByte())), Content(form.At(2))
{
    // Nil passes as an item without a payload; other values must be packed already, since Object
    // writes Content unchanged.
    if (Content.GetKind() != Value::Kind::Bytes && !Content.IsNil())
        Content.Refuse("bytes");
}

Value EventItem::Object() const
{
    return ValueArray{Event, Wire::Byte(Mode), Content};
}

EventBody& EventBody::AddEvent(uint8_t event)
{
    Current.push_back(event);
    return *this;
}

Value EventBody::Object() const
{
    return ValueArray{Data->Object(), Value::Bytes(Current)};
}

Value EventContent::Object() const
{
    return ValueArray{CheckData::TwoArray(Checks), Value::Bytes(Current), EventBody::Array(Events)};
}

Value TaskContent::Object() const
{
    return ValueArray{CheckData::TwoArray(Checks), From.Object(), Task,
                      Content.Required("The content of a task").Packed()};
}

}
