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

// Once a frame, after the input of the frame is known.
void Update();
// A drag became something else than a press: what was pressed is released and not clicked.
void DropPress(int id);

}
