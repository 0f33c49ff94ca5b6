#include "framework/ui/sizes/WidgetSizes.h"

#include "framework/ui/Beside.h"
#include "framework/ui/conditions/ShowHelper.h"
#include "framework/ui/feedback/PopupHelper.h"
#include "framework/ui/lists/ListHelper.h"
#include "framework/ui/rows/DragListHelper.h"

namespace Qel {

const FieldTable& PopupSize::Fields()
{
    static const FieldTable table = FieldTable::Of<PopupSize>("PopupSize")
                                        .Base<CappedSize>()
                                        .Add("popup", &PopupSize::popup, "The popup");
    return table;
}

void PopupSize::OnRefresh(const ScreenShape& screen)
{
    const Vec2f size = SizeFor(screen);
    Required(popup, "popup").RefreshWidthHeight(size.x, size.y);
}

const FieldTable& ListSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ListSize>("ListSize").Base<CappedSize>().Add("list", &ListSize::list, "The list");
    return table;
}

void ListSize::OnRefresh(const ScreenShape& screen)
{
    const Vec2f size = SizeFor(screen);
    Required(list, "list").RefreshWidthHeight(size.x, size.y);
}

const FieldTable& DragListSize::Fields()
{
    static const FieldTable table = FieldTable::Of<DragListSize>("DragListSize")
                                        .Base<LimitedSize>()
                                        .Add("dragList", &DragListSize::dragList, "The list");
    return table;
}

void DragListSize::OnRefresh(const ScreenShape& screen)
{
    Required(dragList, "dragList")
        .RefreshWidthHeight(LimitedWidth(screen).value_or(0), LimitedHeight(screen).value_or(0));
}

const FieldTable& ShowSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ShowSize>("ShowSize")
            .Base<NodeSize>()
            .Add("showHelper", &ShowSize::showHelper, "Gets whether the screen is wider")
            .Add("maxWidthRatio", &ShowSize::maxWidthRatio, "The ratio, in widths to a height")
            .Add("maxHeightRation", &ShowSize::maxHeightRation, "The ratio, if there is no maxWidthRatio");
    return table;
}

void ShowSize::OnRefresh(const ScreenShape& screen)
{
    if (const float ratio = maxWidthRatio > 0 ? maxWidthRatio : maxHeightRation; ratio > 0)
        Required(showHelper, "showHelper").SetValue(screen.Aspect() > ratio);
}

}
