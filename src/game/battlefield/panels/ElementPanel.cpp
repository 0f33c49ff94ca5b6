/*
 * Gives a panel's plate its size and its place on the screen. Refresh in a derived panel calls
 * Shrink, then Project, then KeepInSight: the box that KeepInSight measures depends on the scale,
 * and it moves the `point` that Project has set. Place afterwards carries the result, with
 * `isHidden`, into the scene.
 */
#include "game/battlefield/panels/ElementPanel.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/overlays/OverlayCover.h"

const FieldTable& ElementPanel::Fields()
{
    static const FieldTable table = FieldTable::Of<ElementPanel>("ElementPanel")
                                        .Base<OverlayItem>()
                                        .Add("numText", &ElementPanel::numText, "The number of troops")
                                        .Add("buffList", &ElementPanel::buffList, "A list of {key}")
                                        .Add("plate", &ElementPanel::plate, "The number stands on it");
    return table;
}

void ElementPanel::SetNum(int32_t num)
{
    numText->SetText(std::to_string(num));
}

void ElementPanel::RefreshBuff(const Json& buffArr)
{
    buffList->SetValue(JsonArray(buffArr));
}

Extent ElementPanel::BoxOf(const Rect& rect, float width, Vec2f at) const
{
    const Vec3f own = Object().Position();
    // Taken relative to where the panel stands now and then moved to `at`, so a place can be tried
    // before the panel goes there.
    const Vec2f middle = rect.ToPixels((rect.Low() + rect.High()) / 2) - Vec2f{own.x, own.y} + at;
    const Vec2f half = Vec2f{width, rect.Height()} * (plate->Object().Parent()->Scale().x / 2);
    return {middle - half, middle + half};
}

Extent ElementPanel::PlateBox(Vec2f at) const
{
    return BoxOf(*plate, plate->Width(), at);
}

bool ElementPanel::IsAt(Vec2f pixel) const
{
    const Vec3f place = Object().Position();
    return show && !isHidden && PlateBox({place.x, place.y}).Holds({pixel, pixel});
}

void ElementPanel::Place()
{
    OverlayItem::Place();
    passing->SetActive(!isHidden);
    passing->SetPosition(Object().Position());
}

void ElementPanel::Shrink(const Camera& camera)
{
    // In canvas units.
    constexpr float fullSizeLand = 30, least = 0.75f;
    const Qel::SystemInput& screen = Qel::SystemInput::Get();
    const float land = Distance(camera.WorldToScreen(screen.center - Vec3f{0.5f, 0, 0}),
                                camera.WorldToScreen(screen.center + Vec3f{0.5f, 0, 0}));
    // One unit of land that is 48 pixels wide at a screen scale of 2 gives 48 / 2 / 30 = 0.8; half
    // that land would give 0.4 and is held at 0.75.
    const float scale = std::clamp(land / screen.scale / fullSizeLand, least, 1.0f);
    for (SceneObject* shrinking : {plate->Object().Parent(), passing.Get()})
        if (shrinking->LocalScale().x != scale)
            shrinking->SetLocalScale({scale, scale, 1});
}

void ElementPanel::Project(const Camera& camera, Vec3f position, float height)
{
    const Vec3f seen = camera.WorldToScreen(position + Vec3f{0, height, 0});
    const float side = seen.z < 0 ? -1 : 1;
    point = {seen.x * side, seen.y * side, 0};
}

void ElementPanel::KeepInSight(Vec2f foot)
{
    // In canvas units.
    constexpr float deepest = 30;
    const Qel::SystemInput& screen = Qel::SystemInput::Get();
    const Vec2f top = {point.x, point.y};
    // A plate that reaches 50 pixels left of its point at x = 20 is pushed 30 to the right, flush
    // with the edge. At x = -20 the push is 30 too, so its left edge ends at -40.
    const Extent box = PlateBox(top);
    // It slides out once its point has left the screen.
    const float left = point.x - box.low.x - std::abs(point.x),
                right = box.high.x - point.x - std::abs(screen.screenSize.x - point.x),
                aside = std::max(left, 0.0f) - std::max(right, 0.0f);
    // The box's own top is the upper limit, so the plate can move down but not up.
    const float ceiling =
        std::min(box.high.y, Qel::OverlayCover::Ceiling(box.low.x + aside, box.high.x + aside));
    isHidden = ceiling < foot.y - deepest * screen.scale;
    if (!isHidden)
        point += Vec3f{aside, ceiling - box.high.y, 0};
    const Extent number = ElementPanel::PlateBox({point.x, point.y});
    const Vec2f middle = (number.low + number.high) / 2;
    // Spans the way from the foot to the unmoved top, measured from the middle of the number's
    // plate; the qualified call above leaves the name out.
    home = {foot - middle, foot - middle};
    home.Include(top - middle);
}
