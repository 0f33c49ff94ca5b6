/*
 * Runs a number up to its target on a label, in step with game time. A new bound value records the
 * target and the start time, and each update then works out the present number from the time
 * passed. Reaching the target ends the count, calls the callback and reports End.
 */
#include "framework/ui/numbers/AnimNumberHelper.h"

#include "engine/base/Clock.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/WidgetSound.h"

namespace Qel {

const FieldTable& AnimNumberHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AnimNumberHelper>("AnimNumberHelper")
            .Base<NodeHelper>()
            .Add("beforeKey", &AnimNumberHelper::beforeKey, "Path of the number that the count begins with")
            .Add("before", &AnimNumberHelper::before, "The number that the count begins with")
            .Add("time", &AnimNumberHelper::time, "Seconds of a count")
            .Add("clip", &AnimNumberHelper::clip, "Played at each start");
    return table;
}

void AnimNumberHelper::SetData(const Json& object)
{
    if (!beforeKey.IsEmpty())
        before = beforeKey.Get(DataFor(object)).ToInt();
    NodeHelper::SetData(object);
}

void AnimNumberHelper::BindInt(int32_t value)
{
    if (value == target)
        return;
    target = value;
    startTime = Clock::GameTime();
    isCounting = true;
    PlaySound(SoundType::None, clip);
}

void AnimNumberHelper::OnUpdate()
{
    if (!isCounting)
        return;
    const double passed = Clock::GameTime() - startTime;
    // From 10 to 20 in 2 seconds, half a second gives 12.5. A time of 0 takes the target directly,
    // which avoids a division by zero.
    const double current =
        time > 0 ? before + (double(target) - before) * passed / double(time) : double(target);
    isCounting = current < target;
    label.Get(*this).SetText(::Format("{0:0}", isCounting ? current : double(target)));
    if (isCounting)
        return;
    // Counting is already off here, so a count that the callback starts stays on.
    if (done)
        done();
    Emit(UIEvent::End);
}

}
