#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Extent.h"
#include "engine/tree/Component.h"

#include <vector>

namespace Qel {

// A part of the interface that lies over the map. Overlay items stay below the lasting ones, which form the
// bar at the top. The others come and go, and a battle opens with their place free too. All boxes are in
// pixels.
class OverlayCover : public Component
{
public:
    static const FieldTable& Fields();

    // Up to there, no lasting one hides anything between the left and the right. It falls towards each of
    // them, so that nothing jumps that comes from the side.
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
