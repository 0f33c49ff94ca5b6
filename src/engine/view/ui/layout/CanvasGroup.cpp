/*
 * While enabled, the Rect of its object points to it as fade, and alpha and touchable can be read
 * through that pointer.
 */
#include "engine/view/ui/layout/CanvasGroup.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"

const FieldTable& CanvasGroup::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CanvasGroup>("CanvasGroup")
            .Add("alpha", &CanvasGroup::alpha, "How solid the object and all below it are, 0 to 1")
            .Add("touchable", &CanvasGroup::touchable, "Whether the pointer meets any of them");
    return table;
}

void CanvasGroup::OnEnable()
{
    Object().FindOrAdd<Rect>()->fade = this;
}

void CanvasGroup::OnDisable()
{
    // Another group may have taken the place; its pointer has to stay.
    if (Rect* rect = Object().Find<Rect>(); rect && rect->fade == this)
        rect->fade = nullptr;
}
