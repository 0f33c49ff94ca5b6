/*
 * Keeps its object at the pointer while allow is set, and puts it back at the position recorded in
 * OnStart once a bind clears allow.
 */
#include "framework/ui/drags/DragHelper.h"

#include "engine/tree/SceneObject.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"

namespace Qel {

const FieldTable& DragHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DragHelper>("DragHelper")
            .Base<NodeHelper>()
            .Add("invert", &DragHelper::invert, "Follow while the value is false");
    return table;
}

void DragHelper::OnStart()
{
    home = Object().Position();
}

void DragHelper::BindBool(bool value)
{
    allow = value != invert;
    // Only an object that OnUpdate has moved goes back; a refusing bind ahead of OnStart thus
    // cannot send it to an unrecorded home.
    if (!allow && isAway)
        Object().SetPosition(home);
    isAway = isAway && allow;
}

void DragHelper::OnUpdate()
{
    if (!allow)
        return;
    isAway = true;
    Object().SetPosition(MathTools::ToUIVector3(SystemInput::Get().cp));
    Emit(UIEvent::Drag);
}

}
