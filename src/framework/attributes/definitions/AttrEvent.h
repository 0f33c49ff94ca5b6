#pragma once

#include "engine/base/values/Value.h"

namespace Qel {

// One use of an attribute group, with parameters of its own.
struct AttrAddition
{
    explicit AttrAddition(const Value& cells);

    std::string ToString() const;
    Value ToObject() const;

    // The id of the group.
    int32_t groupIndex = 0;
    std::vector<int32_t> param;
};

using AttrAdditionList = std::vector<AttrAddition>;

// What happens at one moment: all its groups run. Its row is the list itself.
struct AttrEvent
{
    explicit AttrEvent(const Value& cells);

    std::string ToString() const;
    Value ToObject() const;

    AttrAdditionList list;
};

// The events of a skill, a buff or a kind of object, each moment having its place.
struct AttrEventList
{
    AttrEventList() = default;
    explicit AttrEventList(const Value& cells);

    // None for a place without an event.
    const AttrEvent* Get(int32_t index) const;

    std::string ToString() const;
    Value ToObject() const;

    std::vector<AttrEvent> attrEvents;
};

}
