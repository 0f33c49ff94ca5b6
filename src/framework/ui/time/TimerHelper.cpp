/*
 * Runs a timed share and reports its value in each update, then End. A bool or a number starts it,
 * and OnUpdate does the rest.
 */
#include "framework/ui/time/TimerHelper.h"

#include "engine/base/Clock.h"

namespace Qel {

const FieldTable& TimerHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<TimerHelper>("TimerHelper")
                                        .Base<NodeHelper>()
                                        .Add("time", &TimerHelper::time, "Seconds that it runs after true")
                                        .Add("dataType", &TimerHelper::dataType, "Bool or Float")
                                        .Add("easeType", &TimerHelper::easeType, "The curve");
    return table;
}

void TimerHelper::BindBool(bool value)
{
    // A repeated true does not start the time again; it takes a false in between.
    if (std::exchange(open, value) == value)
        return;
    // False stops the run at once, and no End is reported for it.
    if (open)
        run.Start(Clock::GameTime() + double(time));
    else
        run.Stop();
}

void TimerHelper::BindFloat(float value)
{
    // The same end time bound again does not restart a run, even one that is over.
    if (std::exchange(endTime, value) != value)
        run.Start(double(value));
}

void TimerHelper::OnUpdate()
{
    if (!run.IsRunning())
        return;
    if (const std::optional<float> value = run.Step(easeType))
        Change(*value);
    else
        Emit(UIEvent::End);
}

}
