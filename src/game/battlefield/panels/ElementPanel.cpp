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
    const Vec2f middle = rect.ToPixels((rect.Low() + rect.High()) / 2) - Vec2f{own.x, own.y} + at;
    const Vec2f half = Vec2f{width, rect.Height()} * (Qel::SystemInput::Get().scale / 2);
    return {middle - half, middle + half};
}

Extent ElementPanel::PlateBox(Vec2f at) const
{
    return BoxOf(*plate, plate->Width(), at);
}

void ElementPanel::Project(const Camera& camera, Vec3f position, float height)
{
    const Vec3f seen = camera.WorldToScreen(position + Vec3f{0, height, 0});
    const float side = seen.z < 0 ? -1 : 1;
    point = {seen.x * side, seen.y * side, 0};
}

void ElementPanel::KeepInSight(const Camera& camera, Vec3f foot)
{
    constexpr float farthest = 30;
    const Qel::SystemInput& screen = Qel::SystemInput::Get();
    const Extent box = PlateBox({point.x, point.y});
    // It slides out once its point has left the screen.
    const float left = point.x - box.low.x - std::abs(point.x),
                right = box.high.x - point.x - std::abs(screen.screenSize.x - point.x),
                aside = std::max(left, 0.0f) - std::max(right, 0.0f);
    const float top = std::min(box.high.y, Qel::OverlayCover::Ceiling(box.low.x + aside, box.high.x + aside));
    isHidden = top < camera.WorldToScreen(foot).y - farthest * screen.scale;
    if (!isHidden)
        point += Vec3f{aside, top - box.high.y, 0};
}
