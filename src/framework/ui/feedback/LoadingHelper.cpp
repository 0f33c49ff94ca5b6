/*
 * Fills or empties a bar between the moment of a bind and the end time in the data. BindObject
 * stores this span and starts a repeating call; UpdateLoading turns the elapsed share into a
 * percentage and cancels the call once the share is full.
 */
#include "framework/ui/feedback/LoadingHelper.h"

#include "engine/base/Clock.h"
#include "framework/ui/time/ProgressHelper.h"
#include "framework/ui/time/TimedShare.h"

namespace Qel {

const FieldTable& LoadingHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LoadingHelper>("LoadingHelper")
            .Base<NodeHelper>()
            .Add("Progress", &LoadingHelper::Progress, "The bar, which gets a percentage")
            .Add("refreshTime", &LoadingHelper::refreshTime, "Seconds between updates")
            .Add("timeKey", &LoadingHelper::timeKey, "Member that holds the end, in seconds of game time")
            .Add("directionKey", &LoadingHelper::directionKey,
                 "Member that holds the direction: -1 counts down");
    return table;
}

void LoadingHelper::BindObject(const Json& object)
{
    const int32_t end = object[timeKey].ToInt();
    // An unchanged end is ignored; otherwise each refresh of the same data would reset startTime
    // and restart the bar.
    if (object.IsNone() || end == endTime || !needed.Get(*this, Progress, "Progress"))
        return;
    endTime = end;
    direction = object[directionKey].ToInt();
    startTime = Clock::GameTime();
    // The call for the former end is cancelled first, so that two do not run side by side.
    CancelCalls("UpdateLoading");
    // An end that is already reached hides the bar and schedules nothing.
    Progress->Object().SetActive(endTime > startTime);
    if (endTime > startTime)
        CallRepeating("UpdateLoading", 0, refreshTime, [this] { UpdateLoading(); });
}

void LoadingHelper::UpdateLoading()
{
    const float share = TimeShare(startTime, endTime);
    if (share == 1)
        CancelCalls("UpdateLoading");
    // A share of 0.25 gives 25, or 75 when counting down.
    if (Progress)
        Progress->SetValue(100 * (direction == -1 ? 1 - share : share));
}

}
