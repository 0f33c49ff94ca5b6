/*
 * Applies one of two sets of sizes to a box, a grid or both. Show and Hide each pass their own
 * size and insets to Apply, which picks the one that the box gets.
 */
#include "framework/ui/sizes/RectHelper.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/GridLayout.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/LogTools.h"

namespace Qel {

const FieldTable& RectHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RectHelper>("RectHelper")
            .Base<CompareHelper>()
            .Add("showRect", &RectHelper::showRect, "The size while it holds")
            .Add("hideRect", &RectHelper::hideRect, "The size while it does not")
            .Add("showFullRect", &RectHelper::showFullRect, "Left, top, right, bottom insets while it holds")
            .Add("hideFullRect", &RectHelper::hideFullRect, "The same while it does not")
            .Add("full", &RectHelper::full, "The box gets the insets, not the size")
            .Add("rect", &RectHelper::rect, "The box")
            .Add("grid", &RectHelper::grid, "The grid");
    return table;
}

void RectHelper::Apply(std::string_view step, Vec2f size, Vec4f insets)
{
    if (debug)
        LogTools::Log("{0} {1}", Object().Name(), step);
    // The fields run left, top, right, bottom, but SetInsets takes bottom second and top last, so
    // these two change places: 10, 20, 30, 40 is passed as 10, 40, 30, 20.
    if (rect && full)
        rect->SetInsets({insets.x, insets.w, insets.z, insets.y});
    else if (rect)
        rect->SetSize(size);
    // The cells get the size even when full gives the box its insets instead.
    if (grid)
        grid->SetCellSize(size);
}

}
