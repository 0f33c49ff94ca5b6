/*
 * Measures interface parts in pixels and works out how high something may reach below the lasting
 * ones. Lasting covers enter a shared list when enabled, and Ceiling reads their stored boxes
 * instead of measuring anew. The list holds plain pointers, so a cover has to leave it in
 * OnDisable before it is destroyed.
 */
#include "framework/ui/overlays/OverlayCover.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"

namespace Qel {

namespace {

std::vector<const OverlayCover*>& Lasting()
{
    static std::vector<const OverlayCover*> covers;
    return covers;
}

}

const FieldTable& OverlayCover::Fields()
{
    static const FieldTable table =
        FieldTable::Of<OverlayCover>("OverlayCover")
            .Add("lasting", &OverlayCover::lasting,
                 "It is part of the bar at the top, below which overlay items stay");
    return table;
}

float OverlayCover::Ceiling(float left, float right)
{
    constexpr float apart = 2;
    float lowest = SystemInput::Get().screenMax.y;
    for (const OverlayCover* cover : Lasting())
    {
        // For a cover from x 100 to 200 with its lower edge at 500, a span from 120 to 180 gets
        // 498, and one from 230 to 260 is 30 beside it and gets 528, if the screen is that high.
        const float beside = std::max({cover->shown.low.x - right, left - cover->shown.high.x, 0.0f});
        lowest = std::min(lowest, cover->shown.low.y - apart + beside);
    }
    return lowest;
}

void OverlayCover::Collect(const SceneObject& object, std::vector<Extent>& boxes)
{
    if (const auto* cover = object.Find<OverlayCover>())
        boxes.push_back(cover->Box());
    for (size_t i = 0; i < object.ChildCount(); i++)
        Collect(*object.Child(i), boxes);
}

Extent OverlayCover::Box() const
{
    const Rect& rect = *Object().Find<Rect>();
    Extent box;
    box.Include(rect.ToPixels(rect.Low()));
    box.Include(rect.ToPixels(rect.High()));
    return box;
}

void OverlayCover::OnEnable()
{
    // Measured before it enters the list, since Ceiling may be called before the first late
    // update.
    shown = Box();
    if (lasting)
        Lasting().push_back(this);
}

void OverlayCover::OnDisable()
{
    std::erase(Lasting(), this);
}

}
