/*
 * Keeps a panel at the screen position of a scene element. Refresh with a camera only updates
 * point, and Place then moves the object there, so a new position shows after both have run.
 * Refresh without a camera and Click go through OverlayService, which holds the camera and the
 * selection.
 */
#include "framework/ui/overlays/OverlayItem.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/overlays/OverlayService.h"

namespace Qel {

const FieldTable& OverlayItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<OverlayItem>("OverlayItem")
            .Add("key", &OverlayItem::key, "Reported with a click")
            .Add("passing", &OverlayItem::passing, "What it shows for a moment, drawn below all items")
            .Add("turn", &OverlayItem::turn, "Those with a lower one choose their place first")
            .Add("reach", &OverlayItem::reach,
                 "How far from its element it may stand; farther away it would seem to belong "
                 "to "
                 "somebody else");
    return table;
}

void OverlayItem::Refresh(const Camera& camera)
{
    if (!element)
        return;
    const Vec3f projected = camera.WorldToScreen(element->GetPosition());
    // A negative z means that the element is behind the camera. Both coordinates then change sign,
    // so (300, 200, -5) becomes (-300, -200, 0) and does not pass for a point in view.
    const float side = projected.z < 0 ? -1 : 1;
    point = {projected.x * side, projected.y * side, 0};
}

void OverlayItem::Place()
{
    // An item that has no shift yet stands exactly at its point.
    const Vec2f aside = shift.value_or(Vec2f());
    Object().SetPosition(point + Vec3f{aside.x, aside.y, 0});
}

void OverlayItem::Refresh()
{
    OverlayService::single()->OnRefresh(this);
}

std::string OverlayItem::GetName() const
{
    return element ? element->GetName() : std::string();
}

void OverlayItem::Show()
{
    show = true;
    Object().SetActive(true);
    // Switched on its own, because OverlayService may have put it under another parent, where the
    // item's own state does not reach it.
    SetActive(passing, true);
}

void OverlayItem::Hide()
{
    show = false;
    Object().SetActive(false);
    SetActive(passing, false);
}

void OverlayItem::Click()
{
    OverlayService::single()->OnClick(key, this);
}

bool OverlayItem::CheckIn() const
{
    // Tests the point without the shift, so the answer is about the element and not about a panel
    // that was pushed aside.
    return SystemInput::Get().CheckInScreen({point.x, point.y});
}

}
