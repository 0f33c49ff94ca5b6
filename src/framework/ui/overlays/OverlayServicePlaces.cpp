#include "framework/ui/overlays/OverlayService.h"

#include "engine/base/Clock.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/overlays/OverlayCover.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

// Where the items stand that would cover each other.

namespace Qel {

namespace {

Extent Moved(const Extent& box, Vec2f shift)
{
    return {box.low + shift, box.high + shift};
}

float Distance(Vec2f point, const Extent& box)
{
    return Distance(
        point, Vec2f{std::clamp(point.x, box.low.x, box.high.x), std::clamp(point.y, box.low.y, box.high.y)});
}

// The smallest move after which the box touches none of the others, nor the bar, nor leaves the screen. The
// last one counts as smaller than it is, or boxes would keep changing places. None if nothing is free that
// near.
std::optional<Vec2f> FreeShift(const OverlayItem& item, const Extent& box, const std::vector<Extent>& others)
{
    constexpr float apart = 1, loyalty = 0.5f;
    constexpr Vec2f gap = {apart, apart};
    const Vec2f last = item.shift.value_or(item.lead);
    const float reach = item.reach * SystemInput::Get().scale;
    // What stands outside is not drawn in.
    Extent screen = {SystemInput::Get().screenMin, SystemInput::Get().screenMax};
    screen.Include(box);
    // Each of the others takes all moves within a box. The smallest free one is at the edge of some.
    std::vector<Extent> taken;
    std::vector<float> rows = {0};
    for (const Extent& other : others)
    {
        taken.push_back({other.low - box.high - gap, other.high - box.low + gap});
        rows.insert(rows.end(), {taken.back().low.y, taken.back().high.y});
    }
    std::ranges::sort(rows, {}, [](float y) { return std::abs(y); });

    std::optional<Vec2f> best;
    float least = FLT_MAX;
    std::vector<Extent> beside;
    std::vector<float> columns;
    for (const float y : rows)
    {
        if (std::abs(y) + loyalty * std::abs(y - last.y) >= least || y < item.home.low.y - reach ||
            y > item.home.high.y + reach)
            continue;
        beside.clear();
        columns = {0};
        for (const Extent& one : taken)
            if (one.low.y < y && y < one.high.y)
            {
                beside.push_back(one);
                columns.insert(columns.end(), {one.low.x, one.high.x});
            }
        for (const float x : columns)
        {
            const Vec2f shift = {x, y};
            const float cost = Length(shift) + loyalty * Distance(shift, last);
            if (cost >= least || Distance(shift, item.home) > reach ||
                std::ranges::any_of(beside,
                                    [x](const Extent& one) { return one.low.x < x && x < one.high.x; }))
                continue;
            const Extent moved = Moved(box, shift);
            if (!screen.Holds(moved) ||
                moved.high.y - apart > OverlayCover::Ceiling(moved.low.x, moved.high.x))
                continue;
            least = cost;
            best = shift;
        }
    }
    return best;
}

}

// Each makes room for those that came before it: if it depended on their places, which it changes, they would
// never rest.
void OverlayService::KeepApart()
{
    std::vector<OverlayItem*> items;
    for (const Ref<OverlayItem>& item : overlayItemList)
        if (item && item->show)
            items.push_back(item.Get());
    std::ranges::stable_sort(items, {}, &OverlayItem::turn);
    std::vector<Extent> taken;
    for (OverlayItem* item : items)
    {
        if (!item->isHidden)
            FindRoom(*item, items, taken);
        item->Place();
        taken.push_back(item->MarkBox());
    }
}

void OverlayService::FindRoom(OverlayItem& item, const std::vector<OverlayItem*>& items,
                              std::vector<Extent>& taken)
{
    constexpr float secondsToMove = 0.12f;
    const Extent box = item.PlateBox({item.point.x, item.point.y});
    const Vec2f farthest = Vec2f{item.reach, item.reach} * SystemInput::Get().scale;
    const Extent reached = {box.low + item.home.low - farthest, box.high + item.home.high + farthest};
    std::vector<Extent> others;
    for (const Extent& other : taken)
        if (other.Touches(reached))
            others.push_back(other);
    for (const OverlayItem* other : items)
        if (item.body && other != &item && other->body && other->body->Touches(reached))
            others.push_back(*other->body);
    const std::optional<Vec2f> free = FreeShift(item, box, others);
    if (!free && item.TakeLess())
        return FindRoom(item, items, taken);
    if (item.isHidden)
        return;
    const Vec2f shift = free.value_or(Vec2f());
    taken.push_back(Moved(box, shift));
    const Vec2f last = item.shift.value_or(shift);
    const float way = std::max(Distance(last, shift), box.high.y - box.low.y);
    item.shift = MoveTowards(last, shift, way * Clock::FrameTime() / secondsToMove);
}

}
