/*
 * Shows a name, or a status that covers it for a while and may fill with time. The SetStatus
 * overloads build on one another: text, then colour and full background, then timing. OnUpdate
 * advances the timing and ends the status if endsItself is set. CancelStatus only notes the time,
 * and OnUpdate puts the name back once cancelOffsetTime has passed.
 */
#include "game/battlefield/bars/TitleBar.h"

#include "engine/base/Clock.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/core/texts/Localization.h"

const FieldTable& TitleBar::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TitleBar>("TitleBar")
            .Add("text", &TitleBar::text, "The name or status")
            .Add("bg", &TitleBar::bg, "The background")
            .Add("statusBg", &TitleBar::statusBg, "Takes a status's colour and fill")
            .Add("fire", &TitleBar::fire, "The background under fire")
            .Add("normal", &TitleBar::normal, "Otherwise")
            .Add("cancelOffsetTime", &TitleBar::cancelOffsetTime, "Seconds for which an ended status stays");
    return table;
}

void TitleBar::Init()
{
    isFire = isStatus = timed = false;
}

void TitleBar::SetName(std::string_view value)
{
    name = value;
    // During a status the new name is only stored; it appears when the status is over.
    if (!isStatus)
        Set(name);
}

void TitleBar::Set(std::string_view s) const
{
    text->SetText(s);
}

void TitleBar::Set(Color c) const
{
    statusBg->SetColor(c);
}

void TitleBar::Set(float f) const
{
    statusBg->SetFill(f);
}

void TitleBar::SetFire(bool on)
{
    if (std::exchange(isFire, on) != on)
        bg->SetColor(on ? fire : normal);
}

void TitleBar::SetStatus(std::string_view s)
{
    status = s;
    Set(Qel::Localization::Instance().GetOnlineValue(status));
}

void TitleBar::SetStatus(std::string_view s, Color c)
{
    SetStatus(s);
    Set(c);
    Set(1.0f);
    isStatus = true;
}

void TitleBar::SetStatus(std::string_view s, Color c, float time, float all)
{
    SetStatus(s, c);
    process = true;
    endsItself = false;
    StartTiming(time, all);
}

void TitleBar::SetStatus(std::string_view s, Color c, float time, bool o)
{
    SetStatus(s, c);
    process = o;
    endsItself = true;
    StartTiming(0, time);
}

void TitleBar::StartTiming(float time, float all)
{
    // The start is set back by the time already spent. At game time 100 with 2 of 8 seconds gone
    // it is 98, and the fill begins at 0.25.
    startTime = Clock::GameTime() - time;
    RefreshTime(time, all);
}

void TitleBar::Refresh()
{
    if (isStatus)
        Set(Qel::Localization::Instance().GetOnlineValue(status));
}

void TitleBar::RefreshTime(float time, float all)
{
    duration = all;
    // A negative time turns the timing off.
    timed = time >= 0;
    if (process)
        Set(all > 0 ? Clamp01(time / all) : 1);
}

void TitleBar::CancelStatus()
{
    timed = isStatus = false;
    cancelTime = Clock::GameTime();
}

void TitleBar::TimeOut()
{
    timed = false;
    if (endsItself)
        CancelStatus();
}

void TitleBar::OnUpdate()
{
    const double now = Clock::GameTime();
    if (timed)
    {
        const auto time = float(now - startTime);
        RefreshTime(time, duration);
        // This must follow RefreshTime, which sets timed again and would undo what TimeOut does.
        if (duration < time)
            TimeOut();
    }
    // A new status within the wait sets isStatus and so keeps the name from returning over it.
    if (!isStatus && cancelTime && now > *cancelTime + cancelOffsetTime)
    {
        Set(name);
        Set(0.0f);
        cancelTime.reset();
    }
}
