/*
 * Declares the events a node can emit, and the lookup of their names.
 */
#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>

namespace Qel {

// What a node can report beside clicks and changes.
enum class UIEvent : int32_t
{
    // The values are written out and run from 0 to 46 without gaps. The name table repeats them as
    // plain numbers, so a new event needs an entry in both places.
    None = 0,
    PullUp = 1,
    PullDown = 2,
    End = 3,
    Start = 4,
    Open = 5,
    Close = 6,
    Show = 7,
    Hide = 8,
    Submit = 9,
    Confirm = 10,
    Cancel = 11,
    Enter = 12,
    Move = 13,
    Leave = 14,
    TimeOut = 15,
    Win = 16,
    Lose = 17,
    Down = 18,
    Up = 19,
    Switch = 20,
    Create = 21,
    Del = 22,
    Select = 23,
    Click = 24,
    DoubleClick = 25,
    LongPress = 26,
    Touch = 27,
    Edit = 28,
    Ok = 29,
    Refresh = 30,
    Receive = 31,
    Buy = 32,
    Sell = 33,
    Exchange = 34,
    Join = 35,
    Back = 36,
    Add = 37,
    Reduce = 38,
    Ad = 39,
    Free = 40,
    Change = 41,
    Drag = 42,
    Drop = 43,
    Upgrade = 44,
    Next = 45,
    Prev = 46
};

std::span<const EnumName> NamesOf(UIEvent);

}
