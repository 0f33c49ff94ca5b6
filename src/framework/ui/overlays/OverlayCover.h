#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Extent.h"
#include "engine/tree/Component.h"

#include <vector>

namespace Qel {

// A part of the interface that lies over the map. An overlay item that would touch a lasting one is hidden
// whole. The others come and go, and a battle opens with their place free too. All boxes are in pixels.
class OverlayCover : public Component
{
public:
    static const FieldTable& Fields();

    // Also what the upper end of the screen would cut.
    static bool Hides(const Extent& item);
    // Below it no lasting one hides anything between the left and the right.
    static float Ceiling(float left, float right);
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
