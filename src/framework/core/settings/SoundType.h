/*
 * Numbers the interface sounds from 0 in the order they are declared; NamesOf gives the name for
 * each number.
 */
#pragma once

#include "engine/base/text/EnumNames.h"

namespace Qel {

// The sounds of the interface.
enum class SoundType : int32_t
{
    None,
    Click,
    Back,
    Switch,
    Select,
    Page,
    Show,
    Hide,
    Special,
    Finish,
    Event,
    Success,
    Fail,
    TimeOut,
    Start,
    LevelUp,
    Round,
    Clock,
    Cast
};
std::span<const EnumName> NamesOf(SoundType);

}
