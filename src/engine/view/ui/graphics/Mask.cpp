/*
 * While enabled, its object's Rect points to it as mask; disabling clears that pointer only if no
 * other mask has replaced it.
 */
#include "engine/view/ui/graphics/Mask.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"

const FieldTable& Mask::Fields()
{
    static const FieldTable table = FieldTable::Of<Mask>("Mask");
    return table;
}

void Mask::OnEnable()
{
    Object().FindOrAdd<Rect>()->mask = this;
}

void Mask::OnDisable()
{
    if (Rect* rect = Object().Find<Rect>(); rect && rect->mask == this)
        rect->mask = nullptr;
}
