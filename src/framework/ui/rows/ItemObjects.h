#pragma once

#include "engine/base/Ref.h"

#include <vector>

class SceneObject;

namespace Qel {

// Copies of one template, found by position. They are made when first needed, and later only hidden.
struct ItemObjects
{
    // Activates the one at the position.
    SceneObject& Show(size_t place, const SceneObject& source, SceneObject& parent);
    void HideFrom(size_t place);

    std::vector<Ref<SceneObject>> objects;
    bool hasChanged = false; // one was made, shown or hidden; for the owner to clear
};

}
