#pragma once

#include "engine/base/maths/Vectors.h"

#include <vector>

class SceneObject;

// Brings fingers and mouse to the interface. A click stops at the topmost button below it; a panel swallows
// it.
namespace Pointer {

struct Hit
{
    SceneObject* object;
    int layer;
};
// What lies at a pixel of the screen, the topmost first.
std::vector<Hit> Raycast(Vec2f pixel);
bool IsOverInterface(Vec2f pixel);

// Nobody can have meant what appears by itself: for a moment, presses on it and all below it are lost.
void HoldOff(SceneObject& appeared);
// Whether a press there would count now. The second one of a hurried pair is lost on what was not there at
// the first.
bool IsMeant(Vec2f pixel);

// As a finger on its middle would: nothing happens when that would not reach it, or can't be meant.
void Click(SceneObject& object);

// Once a frame, after the input of the frame is known.
void Update();
// A drag became something else than a press: what was pressed is released and not clicked.
void DropPress(int id);

}
