#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Extent.h"
#include "engine/tree/Component.h"

#include <vector>

namespace Qel {

// A part of the interface that lies over the map. What a lasting one would touch of the overlay items is
// hidden whole; the others only keep their place free when a battle opens.
class OverlayCover : public Component
{
public:
    static const FieldTable& Fields();

    // Everything here is in pixels of the screen.
    static bool Hides(const Extent& item);
    // Below it no lasting one hides anything.
    static float Ceiling();
    // The boxes of all at and below an object, also of those that do not show yet.
    static void Collect(const SceneObject& object, std::vector<Extent>& boxes);

    Extent Box() const;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override { shown = Box(); }

private:
    bool lasting = false;
    Extent shown;
};

}
