#pragma once

#include "framework/core/messages/SystemMessage.h"

// What the battle input and the hub's space send to the page. Behind each id stands what it carries; a cell
// as text is "x,y". The ids of Qel::SystemMessage stay in their own table.
struct CoreSystemMessage
{
    static const CoreSystemMessage& Ids();

    Qel::NewId GameBack;           // none: the back key
    Qel::NewId SetIdentity;        // int: the player's side; then string: its name
    Qel::NewId GameConnect;        // none: the scene is ready for the first time
    Qel::NewId GameReconnect;      // none: it is ready again
    Qel::NewId HandleSelectUnit;   // object: id of the unit that was aimed at
    Qel::NewId HandleSelectBuild;  // object: id of the build that was aimed at
    Qel::NewId HandleSelectNode;   // object: bytes of the road cell that was aimed at
    Qel::NewId HandleSelectTarget; // none: the aim has moved onto a valid target
    Qel::NewId Move;               // object: bytes of a cell
    Qel::NewId AttackBuild;        // object: build id
    Qel::NewId AttackUnit;         // object: unit id
    Qel::NewId UpdateParam;
    Qel::NewId ClickNode;
    Qel::NewId ClickUnit;
    Qel::NewId ClickBuild; // JSON object {"key": cell as text, "type", "level"} of an own build
    Qel::NewId SaveNode;
    Qel::NewId Click;       // none
    Qel::NewId DragStart;   // none
    Qel::NewId DragEnd;     // none
    Qel::NewId DragMove;    // none
    Qel::NewId ChangeMove;  // none: a step of panning
    Qel::NewId ChangeSize;  // float: change of the zoom
    Qel::NewId ChangeLevel; // int: view level
    Qel::NewId ChangeDirection;
    Qel::NewId UpdateUnitIndex;
    Qel::NewId GoTo;              // JSON object {"aKey", "bKey"}: troops are sent from one cell to the other
    Qel::NewId SelectBuild;       // int: health of the own build; string: relation of the one dragged over
    Qel::NewId CancelSelectBuild; // none
    Qel::NewId StartSelectBuild;  // none
    Qel::NewId EndSelectBuild;    // none
    Qel::NewId LevelUp;
    Qel::NewId PressBeside; // none: a press beside the menu of an own build, also on the interface
};

inline const CoreSystemMessage& CoreSystemMessage::Ids()
{
    static const CoreSystemMessage ids;
    return ids;
}
