#pragma once

#include "engine/tree/SceneObject.h"

// New objects as deep copies of a template's root or of a live object: with components, fields and children.
// References inside the copied tree point into the copy. It is named like its source unless a name is given,
// and as active as it.
SceneObject* Instantiate(const SceneObject& source, SceneObject* parent = nullptr,
                         std::string_view name = {});
// At this place in the world, whatever its parent.
SceneObject* Instantiate(const SceneObject& source, Vec3f position, Quat rotation,
                         SceneObject* parent = nullptr);
// One that belongs to no scene yet: nothing runs in it.
std::unique_ptr<SceneObject> CopyOf(const SceneObject& source);
