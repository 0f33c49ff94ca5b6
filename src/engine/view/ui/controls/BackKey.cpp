/*
 * Looks through the canvases from the last to the first for an active control that is a way back,
 * and clicks the one it finds. Without one, a raycast at the middle of the screen tells whether
 * something that fills the screen keeps the key.
 */
#include "engine/view/ui/controls/BackKey.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/controls/UiControl.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/Rect.h"
#include "engine/view/window/Screen.h"

#include <algorithm>

namespace BackKey {

static SceneObject* FindTopmost(SceneObject& object)
{
    // Children go before their parent and later siblings before earlier ones; an inactive branch
    // is skipped whole.
    for (size_t i = object.ChildCount(); i-- > 0;)
        if (object.Child(i)->IsActive())
            if (SceneObject* found = FindTopmost(*object.Child(i)))
                return found;
    const UiControl* control = object.Find<UiControl>();
    return control && control->IsBack() ? &object : nullptr;
}

// As the result of a battle does, or the cover of a scene that loads.
static bool IsScreenCovered()
{
    const Vec2f first = {1, 1};
    // On a screen of 1920 by 1080 the corners tested are (1, 1) and (1919, 1079).
    const Vec2f last = Vec2f{float(Screen::Size().x), float(Screen::Size().y)} - first;
    return std::ranges::any_of(Pointer::Raycast(last / 2), [&](const Pointer::Hit& hit) {
        const Rect& box = *hit.object->FindOrAdd<Rect>();
        return box.Contains(first) && box.Contains(last);
    });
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
    return IsScreenCovered();
}

}
