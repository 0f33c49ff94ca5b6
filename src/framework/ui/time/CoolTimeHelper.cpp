/*
 * Empties an image while game time runs from the moment of binding to the bound end. Init hides
 * the object; BindFloat notes the start and calls OnUpdate at once, which sets the fill and shows
 * the object while time is left.
 */
#include "framework/ui/time/CoolTimeHelper.h"

#include "engine/base/Clock.h"
#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/time/TimedShare.h"

namespace Qel {

const FieldTable& CoolTimeHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<CoolTimeHelper>("CoolTimeHelper").Base<NodeHelper>();
    return table;
}

void CoolTimeHelper::Init()
{
    NodeHelper::Init();
    Object().SetActive(false);
}

void CoolTimeHelper::BindFloat(float value)
{
    // The same end bound again must not move the start, or the image would jump back to full.
    if (std::exchange(endTime, value) == value)
        return;
    startTime = Clock::GameTime();
    running = true;
    OnUpdate();
}

void CoolTimeHelper::OnUpdate()
{
    if (!running)
        return;
    const float share = TimeShare(startTime, double(endTime));
    running = share < 1;
    // Bound at 100 for the end 110, the share at 104 is 0.4 and the fill 0.6.
    image.FindOrAdd(*this).SetFill(1 - share);
    Object().SetActive(running);
}

}
