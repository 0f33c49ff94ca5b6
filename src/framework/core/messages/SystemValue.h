#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>

namespace Qel {

// The id of a message or an event. Ids are drawn from one counter when their table is first used: they hold
// for one run, and are never stored or sent.
struct SystemValue
{
    int32_t value = 0;

    SystemValue() = default;
    explicit SystemValue(int32_t i) : value(i) {}

    static SystemValue Gain();
    static SystemValue I(int32_t i) { return SystemValue(i); }

    friend bool operator==(SystemValue, SystemValue) = default;
};

// A field of an id table: the table is one object, whose fields draw their ids in order.
struct NewId : SystemValue
{
    NewId() : SystemValue(Gain()) {}
};

}

template <>
struct std::hash<Qel::SystemValue>
{
    size_t operator()(Qel::SystemValue id) const noexcept { return std::hash<int32_t>()(id.value); }
};
