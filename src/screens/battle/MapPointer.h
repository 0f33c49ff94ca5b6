#pragma once

#include "framework/core/hex/HexCube.h"

class Camera;

// What a pixel of the screen points at on the battlefield.
namespace MapPointer {

// On the plane y = 0. A pixel outside the screen counts as the nearest one inside.
Vec3f GroundAt(const Camera& camera, Vec2f pixel);
// The cell of the building that is seen there, else the cell of the ground. A building is taller and wider
// than its cell, and players aim at its roof or its plate.
Qel::HexCube CellAt(const Camera& camera, Vec2f pixel);

}
