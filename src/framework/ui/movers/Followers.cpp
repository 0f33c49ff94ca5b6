/*
 * Places objects by following something else. FollowCamera eases towards a world position,
 * FollowLocationHelper pins an interface object to a target's screen point, and PositionHelper
 * does so once for a map cell each time text is bound.
 */
#include "framework/ui/movers/Followers.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/hex/HexCube.h"
#include "framework/core/messages/SystemInput.h"

namespace Qel {

const FieldTable& FollowCamera::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FollowCamera>("FollowCamera")
            .Add("speed", &FollowCamera::speed, "Share of the distance that it covers in a second")
            .Add("customTarget", &FollowCamera::customTarget, "The object that it follows")
            .Add("offsetPosition", &FollowCamera::offsetPosition, "Where it stays, seen from the target");
    return table;
}

void FollowCamera::OnUpdate()
{
    // The two targets are independent: if both are set, the object is drawn towards each in turn,
    // customTarget last.
    if (target)
        Approach(target->GetPosition());
    if (customTarget)
        Approach(customTarget->Position());
}

void FollowCamera::Approach(Vec3f point)
{
    // Covers a share of the remaining distance: with speed 3 and a frame of 0.02 seconds that is 6
    // percent, so 10 units become 9.4.
    Object().SetPosition(Lerp(Object().Position(), point + offsetPosition, Clock::FrameTime() * speed));
}

const FieldTable& FollowLocationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FollowLocationHelper>("FollowLocationHelper")
            .Add("offset", &FollowLocationHelper::offset, "From the target, in canvas units")
            .Add("camera", &FollowLocationHelper::camera, "The camera of the world")
            .Add("target", &FollowLocationHelper::target, "The object that it follows");
    return table;
}

void FollowLocationHelper::OnLateUpdate()
{
    // Without a target the camera is not asked for.
    if (!target || !needed.Get(*this, camera, "camera"))
        return;
    const Vec2f point = MathTools::ToUIVector2(camera->WorldToScreen(target->Position()));
    // The offset is in canvas units, so it is scaled before being added to the screen point.
    Object().SetPosition(MathTools::ToUIVector3(point + offset * SystemInput::Get().scale));
}

std::optional<Vec3f> CellOnScreen(const Camera& camera, std::string_view cell)
{
    try
    {
        return camera.WorldToScreen(HexCube::FromOffset(MathTools::ToVector2(cell)).ToPosition());
    }
    catch (const DataError&)
    {
        return {};
    }
}

const FieldTable& PositionHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<PositionHelper>("PositionHelper")
                                        .Base<NodeHelper>()
                                        .Add("camera", &PositionHelper::camera, "The camera of the world");
    return table;
}

void PositionHelper::BindText(std::string_view text)
{
    if (!needed.Get(*this, camera, "camera"))
        return;
    // When the text names no cell, the object stays where it was.
    if (const std::optional<Vec3f> point = CellOnScreen(*camera, text))
        Object().SetPosition(*point);
}

}
