/*
 * Reads events from nested rows: a list of events, each a list of group uses with their
 * parameters. Get then finds the event of a moment by its place in the list.
 */
#include "framework/attributes/definitions/AttrEvent.h"

#include "framework/attributes/definitions/RecordTexts.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

AttrAddition::AttrAddition(const Value& cells)
{
    RowReader row(cells);
    groupIndex = row.Integer("index");
    param = row.List<int32_t>("param");
}

std::string AttrAddition::ToString() const
{
    return Format("AttrAddition: groupIndex->{0}", groupIndex);
}

Value AttrAddition::ToObject() const
{
    // Carries the group id alone, without the parameters.
    return ValueArray{groupIndex};
}

AttrEvent::AttrEvent(const Value& cells) : list(RowReader::Items<AttrAddition>(cells))
{
}

std::string AttrEvent::ToString() const
{
    return Format("AttrEvent: list->{0} ", RecordTexts::ToString("AttrAdditionList", list));
}

Value AttrEvent::ToObject() const
{
    return ValueArray{RecordTexts::ToObject(list)};
}

AttrEventList::AttrEventList(const Value& cells) : attrEvents(RowReader::Items<AttrEvent>(cells))
{
}

const AttrEvent* AttrEventList::Get(int32_t index) const
{
    const auto place = static_cast<size_t>(index);
    // The sign is tested first, because a negative index turns into a huge size_t. With 3 events,
    // place 2 is the last and place 3 gives null. The pointer leads into the vector and holds
    // until that changes.
    return index >= 0 && place < attrEvents.size() ? &attrEvents[place] : nullptr;
}

std::string AttrEventList::ToString() const
{
    return RecordTexts::ToString("AttrEventList", attrEvents);
}

Value AttrEventList::ToObject() const
{
    return RecordTexts::ToObject(attrEvents);
}

}
