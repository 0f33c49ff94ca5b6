#pragma once

#include "engine/base/maths/Vectors.h"

class FreeCamera;
class SceneObject;

// Where a battle opens: on the player's keep and the buildings one road away. They, their plates and names
// lie free of all that the interface covers, now or later, and the view is as near as that allows.
namespace OpeningView {

void Show(FreeCamera& camera, const SceneObject& page, Vec2i keep);

}
