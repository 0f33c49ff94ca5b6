#include "game/battlefield/panels/ElementPanel.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/NodeHelper.h"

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
    const Vec2f middle = rect.ToPixels({}) - Vec2f{own.x, own.y} + at;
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
