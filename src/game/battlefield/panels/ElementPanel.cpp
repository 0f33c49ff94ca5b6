#include "game/battlefield/panels/ElementPanel.h"

#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/NodeHelper.h"

const FieldTable& ElementPanel::Fields()
{
    static const FieldTable table = FieldTable::Of<ElementPanel>("ElementPanel")
                                        .Base<OverlayItem>()
                                        .Add("numText", &ElementPanel::numText, "The number of troops")
                                        .Add("buffList", &ElementPanel::buffList, "A list of {key}");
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

void ElementPanel::Project(const Camera& camera, Vec3f position, float height)
{
    const Vec3f seen = camera.WorldToScreen(position + Vec3f{0, height, 0});
    const float side = seen.z < 0 ? -1 : 1;
    point = {seen.x * side, seen.y * side, 0};
}
