/*
 * Writes the place under the mouse on a label at each update. A ray from the camera through the
 * mouse is met with the horizontal plane through the origin, and the hit is given as rounded x and
 * z or as the offset of a hex cell.
 */
#include "framework/ui/drags/CursorHelper.h"

#include "engine/base/maths/Rounding.h"
#include "engine/view/input/Input.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/core/geometry/EngineTools.h"
#include "framework/core/hex/HexCube.h"

namespace Qel {

const FieldTable& CursorHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CursorHelper>("CursorHelper")
            .Base<NodeHelper>()
            .Add("camera", &CursorHelper::camera, "The camera that shows the map")
            .Add("text", &CursorHelper::text, "The label")
            .Add("Hex", &CursorHelper::Hex, "The cell's column and row, not the place in the world");
    return table;
}

void CursorHelper::OnUpdate()
{
    // Without both settings there is nothing to compute from or write to, so the update ends here.
    if (!needed.Get(*this, camera, "camera") || !needed.Get(*this, text, "text"))
        return;
    const Ray ray = camera->ScreenToRay(Input::MousePosition());
    const Vec3f point = EngineTools::RayToPlane(ray.origin, ray.direction, {0, 1, 0}, {});
    // Rounding has to come before the cast: 2.7 reads as 3, where truncation alone would give 2.
    const Vec2i place =
        Hex ? HexCube::FromPosition(point).ToOffset()
            : Vec2i{TruncToInt32(RoundAway(double(point.x))), TruncToInt32(RoundAway(double(point.z)))};
    text->SetText(::Format("{0}", place));
}

}
