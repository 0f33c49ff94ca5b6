/*
 * Reads and writes timed states of six slots. TimedState handles the first four, and each derived
 * type reads the last two itself and hands them to FormWith for writing. Times stay in
 * milliseconds and are cut to seconds only when asked for.
 */
#include "game/mapdata/wire/Sustain.h"

#include "game/mapdata/wire/TimeTools.h"

namespace Qel::MapData {

TimedState::TimedState(const Value& form)
    : Type(form.At(0).ToInt32()), Params(form.At(1)), Start(form.At(2).ToInt64()), Time(form.At(3).ToInt64())
{
    if (!Params.IsArray() && !Params.IsNil())
        Params.Refuse("an array");
}

int32_t TimedState::SurplusTime() const
{
    // The end is cut to whole seconds before subtracting: 12900 ms at second 10 leaves 2.
    return WrapInt32(Time / 1000 - TimeTools::CurrentSecond());
}

int32_t TimedState::AllTime() const
{
    // Unsigned, so that no pair of times from the server overflows.
    const auto length = static_cast<int64_t>(static_cast<uint64_t>(Time) - static_cast<uint64_t>(Start));
    return WrapInt32(length / 1000);
}

Value TimedState::FormWith(Value fifth, Value sixth) const
{
    // This order must match the indices that the constructors read.
    return ValueArray{Type, Params, Start, Time, std::move(fifth), std::move(sixth)};
}

Sustain::Sustain(const Value& form)
    : TimedState(form), CanBreak(form.At(4).ToBool()), Schedule(form.At(5).ToText())
{
}

SustainSingle::SustainSingle(const Value& form)
    : TimedState(form), CanAction(form.At(4).ToInt32()), BreakAction(form.At(5).ToInt32())
{
}

Transmit::Transmit(const Value& form)
    : TimedState(form), TriggerAction(form.At(4).ToInt32()), CanCover(form.At(5).ToBool())
{
}

}
