/*
 * Refreshes size components from the top down: each does its own OnRefresh, then passes the same
 * ScreenShape to its sizeList. The lists must not form a circle, as the calls would never end.
 */
#include "framework/ui/sizes/NodeSize.h"

namespace Qel {

float ScreenShape::GetRatio() const
{
    const float ratio = pixels.x / pixels.y;
    const float least = reference.x / reference.y;
    const float greatest = reference.y / reference.x;
    if (ratio < least)
        return 0;
    // With a reference of 1000 by 2000 the range is 0.5 to 2, so a square screen gives 0.5 / 1.5,
    // a third. A square reference has no range to divide by and gives 1.
    return ratio > greatest || greatest == least ? 1 : (ratio - least) / (greatest - least);
}

const FieldTable& NodeSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<NodeSize>("NodeSize").Add("sizeList", &NodeSize::sizeList, "Refreshed after this one");
    return table;
}

void NodeSize::Refresh(const ScreenShape& screen)
{
    OnRefresh(screen);
    for (const Ref<NodeSize>& next : sizeList)
        if (next)
            next->Refresh(screen);
}

}
