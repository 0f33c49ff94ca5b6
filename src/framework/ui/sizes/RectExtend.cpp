/*
 * Finds the greatest width and the greatest height in its list of boxes. Each is sought on its
 * own, so they may come from different boxes; empty references and an empty list count as 0.
 */
#include "framework/ui/sizes/RectExtend.h"

#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

namespace Qel {

const FieldTable& RectExtend::Fields()
{
    static const FieldTable table = FieldTable::Of<RectExtend>("RectExtend")
                                        .Add("list", &RectExtend::list, "The boxes that are measured");
    return table;
}

float RectExtend::GetWidth() const
{
    float widest = 0;
    for (const Ref<::Rect>& rect : list)
        widest = std::max(widest, rect ? rect->Width() : 0);
    return widest;
}

float RectExtend::GetHeight() const
{
    float highest = 0;
    for (const Ref<::Rect>& rect : list)
        highest = std::max(highest, rect ? rect->Height() : 0);
    return highest;
}

}
