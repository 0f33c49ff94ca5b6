/*
 * Jumps to the pointer at each bind of true, without following it between binds; false leaves the
 * object where it is.
 */
#include "framework/ui/drags/ScreenLocationHelper.h"

#include "engine/tree/SceneObject.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"

namespace Qel {

const FieldTable& ScreenLocationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ScreenLocationHelper>("ScreenLocationHelper")
            .Base<NodeHelper>()
            .Add("offset", &ScreenLocationHelper::offset, "Where it goes from there, in pixels");
    return table;
}

void ScreenLocationHelper::BindBool(bool value)
{
    // The offset is added before the conversion: pointer (100, 50) with offset (10, 0) converts
    // (110, 50).
    if (value)
        Object().SetPosition(MathTools::ToUIVector3(SystemInput::Get().cp + offset));
}

}
