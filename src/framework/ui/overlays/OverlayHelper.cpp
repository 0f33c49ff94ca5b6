/*
 * Moves a node in each update to where a followed object, or else a fixed point of the world,
 * appears on the screen.
 */
#include "framework/ui/overlays/OverlayHelper.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"

namespace Qel {

const FieldTable& OverlayHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<OverlayHelper>("OverlayHelper")
            .Base<NodeHelper>()
            .Add("camera", &OverlayHelper::camera, "The camera of the world")
            .Add("offset", &OverlayHelper::offset, "Added to the point on the screen")
            .Add("position", &OverlayHelper::position, "The point that it follows without a target")
            .Add("target", &OverlayHelper::target, "The object that it follows");
    return table;
}

void OverlayHelper::SetPosition(Vec3f point)
{
    position = point;
    // OnUpdate prefers a target to the point, so one that was set earlier would hide the new
    // position.
    target = nullptr;
}

void OverlayHelper::OnUpdate()
{
    // The offset is added after the projection, so the node keeps the same distance on the screen
    // however far away the point is.
    if (needed.Get(*this, camera, "camera"))
        Object().SetPosition(camera->WorldToScreen(target ? target->Position() : position) + offset);
}

}
