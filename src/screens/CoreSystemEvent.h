#pragma once

#include "framework/core/messages/SystemEvent.h"

// What a page asks of the battle input. Behind each id stands what it carries; a cell as text is "x,y".
// The ids of Qel::SystemEvent stay in their own table.
struct CoreSystemEvent
{
    static const CoreSystemEvent& Ids();

    Qel::NewId ChangeLanguage; // none
    Qel::NewId ClickEvent;
    Qel::NewId SetCenter;     // string: the cell that the camera jumps to
    Qel::NewId ToCenter;      // string: the cell that the camera moves to
    Qel::NewId RefreshCenter; // string: the same, unless it is there already
    Qel::NewId ChangeSize;
    Qel::NewId ClearNode;
    Qel::NewId UpdateUnitIndex;
    Qel::NewId SavePosition;
    Qel::NewId LoadPosition;
    Qel::NewId GameReady;
    Qel::NewId SelectTarget; // int: starts aiming that direct; none: one step of aiming
    Qel::NewId CancelTarget; // none: ends the drag or the aiming, like a release
    Qel::NewId CancelSelect; // none: what was clicked is not selected any more
};

inline const CoreSystemEvent& CoreSystemEvent::Ids()
{
    static const CoreSystemEvent ids;
    return ids;
}
