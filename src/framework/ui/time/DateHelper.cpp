/*
 * Turns a bound value into whole seconds, shows them as text and as the fill of an image, and
 * moves them on by a call that repeats every second. BindInt, BindDouble and BindObject all lead
 * to BindSeconds, which works out what to show, passes over what it has seen before and starts the
 * calls. RefreshDate then takes the ticks until TimeOut stops them. They share seconds, nextTick
 * and total, so a total must be set before the value that counts against it.
 */
#include "framework/ui/time/DateHelper.h"

#include "engine/base/maths/Rounding.h"
#include "engine/base/text/DatePattern.h"
#include "engine/tree/Classes.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/core/texts/DateTools.h"
#include "framework/ui/WidgetSound.h"
#include "framework/ui/texts/TextHelper.h"

namespace Qel {

std::span<const EnumName> NamesOf(DateAction)
{
    // The numbers must match the values of the enum, so a new action needs a row here too.
    static constexpr EnumName names[] = {{0, "Null"}, {1, "Timer"}, {2, "CountDown"}};
    return names;
}

const FieldTable& DateHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DateHelper>("DateHelper")
            .Base<NodeHelper>()
            .Add("format", &DateHelper::format,
                 "Pattern of the date; one that begins with minutes gets the hours when there are any")
            .Add("dateAction", &DateHelper::dateAction, "Null shows the value once; Timer counts up")
            .Add("hide", &DateHelper::hide, "The object is there only while it counts")
            .Add("end", &DateHelper::end, "The value is the moment at which it ends")
            .Add("number", &DateHelper::number, "Show plain seconds")
            .Add("time", &DateHelper::time, "Show hours, minutes and seconds")
            .Add("image", &DateHelper::image, "Fill Image with the seconds' share of the total")
            .Add("ms", &DateHelper::ms, "The value is in milliseconds")
            .Add("all", &DateHelper::all, "The value is the time since startKey")
            .Add("tipTime", &DateHelper::tipTime, "The last seconds, which tick with the time-out sound")
            .Add("TextHelper", &DateHelper::textHelper, "Shows the text in place of the label beside it")
            .Add("Image", &DateHelper::fill, "The image that is filled")
            .Add("clip", &DateHelper::clip, "Played at each tick")
            .Add("list", &DateHelper::list, "Nodes that get whether the last seconds have come")
            .Add("totalKey", &DateHelper::totalKey, "Path of the total seconds")
            .Add("startKey", &DateHelper::startKey, "Path of the moment of the start")
            .Add("endKey", &DateHelper::endKey, "Path of the moment of the end")
            .Add("customKey", &DateHelper::customKey, "Path of the moment that stands for now")
            .Add("obj", &DateHelper::obj, "Its components get the message TimeOut");
    return table;
}

void DateHelper::OnDisable()
{
    CancelCalls("RefreshDate");
    // What comes back within the same second must tick again.
    if (end)
        bound.reset();
}

BindDataType DateHelper::bindDataType() const
{
    // The order decides: "all" wins over "ms", whose division by 1000 is done in BindDouble alone.
    return all ? BindDataType::All : ms ? BindDataType::Double : BindDataType::Int;
}

void DateHelper::SetData(const Json& object)
{
    // Read before the base handles the data, so that a value bound from there already counts
    // against the new total.
    if (!totalKey.IsEmpty())
        total = totalKey.Get(DataFor(object)).ToInt();
    NodeHelper::SetData(object);
}

// Turns the moments in the object into the time since the start. With start 1000, end 1060 and now
// 1020 the total is 60 and the value 20, which a countdown without "end" shows as 40.
void DateHelper::BindObject(const Json& object)
{
    const int64_t start = startKey.Get(object).ToInt();
    if (!endKey.IsEmpty())
        total = endKey.Get(object).ToInt() - start;
    // The seconds may be the same, as when it has moved on by a pause.
    if (std::exchange(boundStart, start) != start)
        bound.reset();
    // Without a startKey there is nothing to wait for. With one, a start of 0 gives the value 0
    // and starts no calls, so a countdown stands at its full total.
    hasBegun = startKey.IsEmpty() || start != 0;
    const int64_t now = customKey.IsEmpty() ? DateTools::GetNowTime() : customKey.Get(object).ToInt();
    BindSeconds(hasBegun ? now - start : 0);
}

void DateHelper::BindDouble(double value)
{
    // Rounded before the cut to an integer: 1600 ms become 2 seconds, not 1.
    BindSeconds(TruncToInt32(RoundEven(value / 1000)));
}

void DateHelper::BindInt(int32_t value)
{
    BindSeconds(value);
}

// Takes a value of any origin and decides between three cases: nothing new, the next second of a
// running count, or a fresh count.
void DateHelper::BindSeconds(int64_t value)
{
    const bool countsDown = dateAction == DateAction::CountDown;
    // With "end" the value is a moment, and what matters is its distance from now. A countdown
    // with a total takes the value as time already spent; otherwise the value is the seconds
    // themselves.
    const int64_t wanted = end                       ? value - DateTools::GetNowTime()
                           : countsDown && total > 0 ? total - value
                                                     : value;
    const bool isNew = bound != std::pair(value, wanted);
    bound = {value, wanted};
    if (countsDown && end && hide && wanted <= 0)
    {
        // TimeOut makes the page refresh, and that must not bring it back.
        if (!HasCalls("RefreshDate"))
            Object().SetActive(false);
        // If calls are still running, the coming tick reaches TimeOut by itself and hides the
        // object there.
        return;
    }
    // A countdown that is bound to 0 leaves the shown seconds and the running calls alone, so the
    // last ticks and TimeOut still come from RefreshDate.
    if (!isNew || (countsDown && wanted == 0))
        return;

    // On a page that is bound all the time, each new second comes that way, just before the tick.
    const bool isTick = HasCalls("RefreshDate") && wanted == seconds + (countsDown ? -1 : 1);
    CancelCalls("RefreshDate");
    // A bind that stands for a tick is due now, as RefreshDate runs at once below. Otherwise the
    // first call comes a second later.
    nextTick = DateTools::GetNowTime() + (isTick ? 0 : 1);
    if (dateAction != DateAction::Null && hasBegun)
        CallRepeating("RefreshDate", 1, 1, [this] { RefreshDate(); });
    // At 10 seconds, a countdown bound to 9 goes through RefreshDate, so that this second gets its
    // sound and its check for the last seconds like any other.
    if (isTick)
        return RefreshDate();
    // An end that has passed counts as 0, not as a negative time.
    seconds = countsDown || end ? std::max<int64_t>(wanted, 0) : wanted;
    if (countsDown)
        CheckTipTime(wanted < tipTime);
    if (hide)
        Object().SetActive(true);
    UpdateImage();
    UpdateText();
}

// Takes one tick: makes up for lost time, tells the nodes about the last seconds, then either ends
// or moves on by one. A countdown from 3 shows 2, 1 and 0, and the tick after that is the one that
// times out.
void DateHelper::RefreshDate()
{
    const bool countsDown = dateAction == DateAction::CountDown;
    const bool hasEnd = countsDown || total > 0;
    // No tick comes while the machine sleeps. One that is only late leaves out no second.
    if (const int64_t missed = DateTools::GetNowTime() - nextTick; missed > 1)
    {
        // Due at 100 but run at 110, a countdown at 30 drops to 20 here and to 19 by the tick
        // itself. A delay of one second is not made up; nextTick stays behind, so further delays
        // add to it until they come to two.
        nextTick += missed;
        seconds = countsDown ? std::max<int64_t>(seconds - missed, 0) : seconds + missed;
    }
    nextTick++;
    const int64_t left = countsDown ? seconds : total - seconds;
    // Judged by the seconds before this tick: with a tipTime of 5, the step from 5 to 4 has the
    // usual sound and the step from 4 to 3 the first time-out sound.
    const bool isTipTime = hasEnd && left < tipTime;
    CheckTipTime(isTipTime);
    if (hasEnd && left < 1)
        return TimeOut();
    seconds += countsDown ? -1 : 1;
    UpdateImage();
    UpdateText();
    PlaySound(isTipTime ? SoundType::TimeOut : soundType, clip);
}

void DateHelper::CheckTipTime(bool reached) const
{
    for (const Ref<NodeHelper>& node : list)
        if (node)
            node->SetValue(reached);
}

void DateHelper::TimeOut()
{
    // Cancelled before the message goes out, so that a hidden-at-end countdown that is bound again
    // in answer to it finds no calls and stays hidden.
    CancelCalls("RefreshDate");
    if (obj)
        Classes::Send(*obj, "TimeOut");
    Emit(UIEvent::TimeOut);
    if (hide)
        return Object().SetActive(false);
    UpdateImage();
    UpdateText();
}

void DateHelper::UpdateImage() const
{
    // Without a total there is nothing to divide by, and the image is empty. With 15 of 60 seconds
    // the fill is 0.25.
    if (fill && image)
        fill->SetFill(total > 0 ? float(seconds) / float(total) : 0);
}

void DateHelper::UpdateText()
{
    // The first case that fits wins. With a TextHelper, 0 gives an empty text whatever the format.
    // For 3725 seconds "time" gives 01:02:05, while the format mm:ss gets the hours put before it
    // and gives 1:02:05. With an empty format and neither "number" nor "time", the text stays as
    // it was.
    if (seconds == 0 && textHelper)
        SetText("");
    else if (number)
        SetText(std::to_string(seconds));
    else if (time)
        SetText(::Format("{0:d2}:{1:d2}:{2:d2}", seconds / 3600, seconds % 3600 / 60, seconds % 60));
    else if (format.starts_with("mm") && seconds >= 3600)
        SetText(::Format("{0}:{1}", seconds / 3600, DatePattern::Write(seconds, format)));
    else if (!format.empty())
        SetText(DatePattern::Write(seconds, format));
}

void DateHelper::SetText(std::string_view text)
{
    if (textHelper)
        textHelper->SetValue(text);
    else
        label.Get(*this).SetText(text);
}

}
