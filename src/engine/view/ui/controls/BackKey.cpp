#include "engine/view/ui/controls/BackKey.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/controls/UiControl.h"
#include "engine/view/ui/layout/Canvas.h"

namespace BackKey {

static SceneObject* FindTopmost(SceneObject& object)
{
    for (size_t i = object.ChildCount(); i-- > 0;)
        if (object.Child(i)->IsActive())
            if (SceneObject* found = FindTopmost(*object.Child(i)))
                return found;
    const UiControl* control = object.Find<UiControl>();
    return control && control->IsBack() ? &object : nullptr;
}

bool Press()
{
    const std::vector<Canvas*>& canvases = Canvas::All();
    for (size_t i = canvases.size(); i-- > 0;)
        if (SceneObject* control = FindTopmost(canvases[i]->Object()))
        {
            Pointer::Click(*control);
            return true;
        }
    return false;
}

}
