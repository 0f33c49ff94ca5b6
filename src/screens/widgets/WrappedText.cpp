/*
 * Sets the height of a box to what its label prefers, measuring again only when the text or the
 * width differs from the last measurement.
 */
#include "screens/widgets/WrappedText.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"

const FieldTable& WrappedText::Fields()
{
    static const FieldTable table = FieldTable::Of<WrappedText>("WrappedText");
    return table;
}

void WrappedText::OnUpdate()
{
    const Label* label = Object().Find<Label>();
    Rect& box = *Object().FindOrAdd<Rect>();
    // The width counts as well, since it decides where lines wrap. It is compared with a stored
    // copy of itself, so exact equality is right. The height is left out, so setting it does not
    // cause another measurement.
    if (!label || (label->GetText() == measuredText && box.Width() == measuredWidth))
        return;
    measuredText = label->GetText();
    measuredWidth = box.Width();
    box.SetHeight(label->PreferredHeight());
}
