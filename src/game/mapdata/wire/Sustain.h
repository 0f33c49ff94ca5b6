#pragma once

#include "game/mapdata/wire/SubmitData.h"

namespace Qel::MapData {

// What the timed states share: their first four slots.
struct TimedState : SubmitData
{
    // Seconds left; negative once it is over.
    int32_t SurplusTime() const;
    // Seconds from its start to its end.
    int32_t AllTime() const;

    int32_t Type = 0;
    Value Params; // an array, or nil
    // Unix milliseconds; Time is the end.
    int64_t Start = 0;
    int64_t Time = 0;

protected:
    TimedState() = default;
    explicit TimedState(const Value& form);
    Value FormWith(Value fifth, Value sixth) const;
};

struct Sustain : TimedState
{
    Sustain() = default;
    explicit Sustain(const Value& form);
    Value Object() const override { return FormWith(CanBreak, Schedule); }

    bool CanBreak = false;
    std::string Schedule;
};

struct SustainSingle : TimedState
{
    SustainSingle() = default;
    explicit SustainSingle(const Value& form);
    Value Object() const override { return FormWith(CanAction, BreakAction); }

    int32_t CanAction = 0;
    int32_t BreakAction = 0;
};

struct Transmit : TimedState
{
    Transmit() = default;
    explicit Transmit(const Value& form);
    Value Object() const override { return FormWith(TriggerAction, CanCover); }

    int32_t TriggerAction = 0;
    bool CanCover = false;
};

}
