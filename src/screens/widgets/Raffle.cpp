/*
 * Runs a raffle that flicks through candidates until the reward is known and then slows down to
 * it. Start fills the list and sets the raffle going; End stores the reward and the time from
 * which it slows down; the updates step on until enough slow steps are done, then show and report
 * the reward. Error ends the run without a report. The flag random is set by Start alone, so
 * nothing runs before Init has set tellReward.
 */
#include "screens/widgets/Raffle.h"

#include "engine/base/Clock.h"
#include "engine/base/maths/Random.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/ui/WidgetSound.h"

const RaffleEvent& RaffleEvent::Ids()
{
    static const RaffleEvent ids;
    return ids;
}

const RaffleMessage& RaffleMessage::Ids()
{
    static const RaffleMessage ids;
    return ids;
}

const FieldTable& Raffle::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Raffle>("Raffle")
            .Add("max", &Raffle::max, "Seconds between two steps at full speed")
            .Add("min", &Raffle::min, "The same when it has slowed down")
            .Add("time", &Raffle::time, "Seconds from the one to the other")
            .Add("waitTime", &Raffle::waitTime, "Seconds at full speed after the reward is known")
            .Add("count", &Raffle::count, "It slows down for one step more than this")
            .Add("helper", &Raffle::helper, "Shows the candidate, and then the reward")
            .Add("times", &Raffle::times, "Played at each step")
            .Add("endTimes", &Raffle::endTimes, "Played when it lands")
            .Add("btns", &Raffle::btns, "They get false while it runs");
    return table;
}

void Raffle::Init(Qel::BasePage& page)
{
    tellReward = GuardedBy(page.GetHandle(), [&page](const Json& reward) {
        page.Send(RaffleMessage::Ids().ShowReward, reward);
    });
    page.On(RaffleEvent::Ids().Start, UntilDestroyed([this](JsonArray candidates) {
                list = std::move(candidates);
                random = true;
                current = 0;
                EnableButtons(false);
            }));
    page.On(RaffleEvent::Ids().End, UntilDestroyed([this](Json reward) {
                item = std::move(reward);
                endTime = Clock::GameTime() + waitTime;
            }));
    page.On(RaffleEvent::Ids().Error, UntilDestroyed([this] { Stop(Json::Object()); }));
}

void Raffle::OnEnable()
{
    // If the reward is known, a step number past count and a due time of 0 make the next update
    // land at once. Without a reward the flicking just goes on.
    if (!endTime)
        return;
    current = count + 1;
    nextTime = 0;
}

void Raffle::OnUpdate()
{
    const double now = Clock::GameTime();
    if (!random || now <= nextTime)
        return;
    if (current <= count)
        return Step(now);
    // Stop leaves item untouched, so it can still be reported. The run is over before the report,
    // so a new Start that answers it is not undone.
    Stop(item);
    Qel::PlaySound(Qel::SoundType::None, endTimes);
    tellReward(item);
}

void Raffle::Step(double now)
{
    nextTime = now + max;
    // Steps count only from endTime on. With count 6, steps 0 to 6 make 7 slow ones, and the
    // landing follows after the last pause.
    if (endTime && now > *endTime)
    {
        current++;
        // The share of the slowdown is the time since endTime over time, such as 0.75 / 1.5 = 0.5.
        // A time of 0 goes straight to min and avoids the division.
        nextTime = now + (time > 0 ? Qel::MathTools::clerp(max, min, float(now - *endTime) / time) : min);
    }
    const auto candidates = int32_t(list.Count());
    // An empty list shows nothing, but the steps above have been counted, so the run still lands.
    if (candidates == 0)
        return;
    const int32_t drawn = Random::Range(0, candidates);
    // A repeated draw moves on by one, so that the picture changes: with 5 candidates, 4 after 4
    // becomes 0. A single candidate stays at 0.
    index = drawn == index ? (drawn + 1) % candidates : drawn;
    if (helper)
        helper->SetData(Qel::ObjectOrEmpty(list[index]));
    Qel::PlaySound(Qel::SoundType::None, times);
}

void Raffle::Stop(const Json& shown)
{
    random = false;
    endTime.reset();
    if (helper)
        helper->SetData(shown);
    EnableButtons(true);
}

void Raffle::EnableButtons(bool enabled)
{
    for (const auto& button : btns)
        if (button)
            button->SetValue(enabled);
}
