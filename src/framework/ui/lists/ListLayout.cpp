/*
 * Works out how large a list has to be for its items. Refresh runs the grid or line computation,
 * which adds up cells, gaps and padding and sets the box through SetHeight and SetWidth;
 * adaptiveSize comes last, so that it sees the result. The computations read total, selectIndex
 * and the recorded view port, so these must be up to date before.
 */
#include "engine/base/maths/Rounding.h"
#include "engine/view/ui/layout/GridLayout.h"
#include "engine/view/ui/layout/LineLayout.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/lists/ListHelper.h"
#include "framework/ui/sizes/AdaptiveSize.h"
#include "framework/ui/sizes/RectExtend.h"

#include <algorithm>
#include <cmath>

// How a list gives itself the size of its items.
namespace Qel {

void ListHelper::Refresh()
{
    if (isGrid)
        GridCompute();
    if (isAuto)
        Compute();
    if (adaptiveSize)
        adaptiveSize->Refresh();
}

void ListHelper::RefreshWidthHeight(float width, float height)
{
    // Prepared before viewPort is written: Init takes cellSize and the missing sizes only where
    // viewPort is still 0.
    Prepare();
    viewPort = {width, height};
    Refresh();
}

void ListHelper::GridCompute()
{
    ::GridLayout& grid = Required(Ref<::GridLayout>(content->Find<::GridLayout>()), "GridLayout");
    const Vec2f spacing = grid.Spacing();
    const Vec4f padding = grid.Padding();
    // A view port 470 wide with cells of 90 and gaps of 10 gives 4.7, rounded to 5 columns. The
    // result replaces number, which isFixed keeps as authored.
    if (!isFixed)
        number = TruncToInt32(RoundEven(double(viewPort.x / (cellSize.x + spacing.x))));
    // At least one column, which also keeps the divisions below from dividing by 0.
    number = std::max(number, 1);
    const float columns = float(number);
    const float between = spacing.x * (columns - 1) + padding.x + padding.z;
    // Only the width changes. In the example above, without padding, the gaps take 40 and each
    // cell becomes 86 wide.
    if (isFill)
        grid.SetCellSize({(viewPort.x - between) / columns, grid.CellSize().y});
    if (vertical)
    {
        // A started row counts in full: 7 items in 3 columns need 3 rows.
        const float rows = std::ceil(float(total) / columns);
        SetHeight(rows * grid.CellSize().y + (rows - 1) * spacing.y + padding.y + padding.w);
    }
    if (horizontal)
        SetWidth(grid.CellSize().x * columns + between);
}

void ListHelper::Compute()
{
    if (isFull)
    {
        const float count = float(list.size());
        // Items only shrink and never grow: 5 items in 4 places are scaled to 0.8, while 3 items
        // stay at 1. The box keeps its size, as the method returns here.
        const float scale = float(number) >= count ? 1 : float(number) / count;
        for (const Ref<::SceneObject>& object : list)
            if (object)
                object->SetLocalScale({scale, scale, scale});
        return;
    }
    const ::LineLayout& line = Required(Ref<::LineLayout>(content->Find<::LineLayout>()), "LineLayout");
    const float between = line.Spacing() * float(total - 1);
    const Vec4f padding = line.Padding();
    // The extra room counts only while an item is chosen.
    const Vec2f chosen = isSelect && selectIndex >= 0 ? selectSize : Vec2f();
    // Four items of 50 with gaps of 10, padding of 5 at both ends and 20 for the chosen one give
    // 200 + 30 + 10 + 20 = 260. With no items it is 0, without padding.
    if (vertical)
        SetHeight(total == 0 ? 0 : GetHeight(total) + between + padding.y + padding.w + chosen.y);
    if (horizontal)
        SetWidth(total == 0 ? 0 : GetWidth(total) + between + padding.x + padding.z + chosen.x);
}

float ListHelper::GetHeight(int32_t count) const
{
    // Items of equal size are measured on the template, so none has to exist yet.
    if (!isChange)
        return Required(item, "item").FindOrAdd<::Rect>()->Height() * float(count);
    float height = 0;
    // An item without a RectExtend adds nothing to the height.
    for (size_t i = 0; i < std::min(size_t(count), list.size()); i++)
        if (const RectExtend* size = list[i] ? list[i]->Find<RectExtend>() : nullptr)
            height += size->GetHeight();
    return height;
}

float ListHelper::GetWidth(int32_t count) const
{
    if (!isChange)
        return Required(item, "item").FindOrAdd<::Rect>()->Width() * float(count);
    float width = 0;
    for (size_t i = 0; i < std::min(size_t(count), list.size()); i++)
        if (const RectExtend* size = list[i] ? list[i]->Find<RectExtend>() : nullptr)
            width += size->GetWidth();
    return width;
}

void ListHelper::SetHeight(float height)
{
    rectTransform->SetHeight(height);
    // With a recorded height of 500, a list of 300 shrinks the view port to 300 and one of 800
    // leaves it at 500.
    if (isCenter)
        Required(parentRectTransform, "parentRectTransform").SetHeight(std::min(height, viewPort.y));
}

void ListHelper::SetWidth(float width)
{
    rectTransform->SetWidth(width);
    if (isCenter)
        Required(parentRectTransform, "parentRectTransform").SetWidth(std::min(width, viewPort.x));
}

void ListHelper::ToIndex(int32_t place)
{
    const ::LineLayout& line = Required(Ref<::LineLayout>(content->Find<::LineLayout>()), "LineLayout");
    const Vec2f size = Required(item, "item").FindOrAdd<::Rect>()->Size();
    const Vec4f padding = line.Padding();
    const float between = line.Spacing() * float(place - 1);
    if (vertical)
        rectTransform->SetPosition({0, size.y * float(place) + between + padding.y + padding.w});
    if (horizontal)
        rectTransform->SetPosition({size.x * float(place) + between + padding.x + padding.z, 0});
}

}
