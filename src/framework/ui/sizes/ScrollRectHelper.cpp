#include "framework/ui/sizes/ScrollRectHelper.h"

#include "engine/base/Clock.h"
#include "engine/view/ui/controls/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace Qel {

const FieldTable& ScrollRectHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ScrollRectHelper>("ScrollRectHelper")
            .Add("smooting", &ScrollRectHelper::smooting, "Share of the way that it covers in a second")
            .Add("itemCount", &ScrollRectHelper::itemCount, "Number of items")
            .Add("pageCount", &ScrollRectHelper::pageCount, "Items on a page");
    return table;
}

void ScrollRectHelper::OnStart()
{
    ListPageValueInit();
    dragBegan = view.Get(*this).dragBegan.Add([this] { isDrag = true; });
    dragEnded = view.Get(*this).dragEnded.Add([this] { SnapToNearest(); });
}

void ScrollRectHelper::ListPageValueInit()
{
    const float lastPage = pageCount > 0 ? itemCount / float(pageCount) - 1 : 0;
    listPageValue = {0};
    // A last page that is only partly filled ends at 1 too.
    for (int32_t i = 1; float(i - 1) < lastPage; i++)
        listPageValue.push_back(std::min(float(i) / lastPage, 1.0f));
    GoTo(page);
}

void ScrollRectHelper::GoTo(size_t wanted)
{
    page = std::min(wanted, listPageValue.size() - 1);
}

void ScrollRectHelper::SnapToNearest()
{
    isDrag = false;
    const float position = view.Get(*this).NormalisedPosition().x;
    const auto nearest = std::ranges::min_element(
        listPageValue, {}, [position](float value) { return std::abs(value - position); });
    page = size_t(nearest - listPageValue.begin());
}

void ScrollRectHelper::OnUpdate()
{
    ScrollView* scroll = isDrag ? nullptr : view.Find(*this);
    if (!scroll)
        return;
    const Vec2f position = scroll->NormalisedPosition();
    scroll->SetNormalisedPosition(
        {Lerp(position.x, listPageValue[page], Clock::FrameTime() * smooting), position.y});
}

}
