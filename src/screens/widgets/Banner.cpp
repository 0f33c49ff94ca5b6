/*
 * Queues pushed pop-up data and shows it one entry at a time, in the order it came. Init fills the
 * list from Push events, and OnUpdate takes from its front.
 */
#include "screens/widgets/Banner.h"

#include "engine/base/Clock.h"
#include "framework/core/geometry/ModelTools.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/conditions/ShowHelper.h"

const BannerEvent& BannerEvent::Ids()
{
    static const BannerEvent ids;
    return ids;
}

const FieldTable& Banner::Fields()
{
    static const FieldTable table = FieldTable::Of<Banner>("Banner")
                                        .Add("item", &Banner::item, "A pop-up, with a ShowHelper at its root")
                                        .Add("time", &Banner::time, "The least seconds between two");
    return table;
}

void Banner::Init(Qel::BasePage& page)
{
    list.clear();
    page.On(BannerEvent::Ids().Push, UntilDestroyed([this](JsonArray pushed) {
                for (size_t i = 0; i < pushed.Count(); i++)
                    list.push_back(Qel::ObjectOrEmpty(pushed[i]));
            }));
}

void Banner::OnUpdate()
{
    // The gap must be exceeded: with time 3 and a pop-up at 10, the next comes just after 13.
    if (list.empty() || !item || Clock::GameTime() - lastTime <= time)
        return;
    lastTime = Clock::GameTime();
    const Json data = list.front();
    // The entry is used up even when the created item has no ShowHelper.
    list.pop_front();
    if (auto* popup = Qel::ModelTools::Create(*item, &Object())->Find<Qel::ShowHelper>())
    {
        popup->SetData(data);
        popup->Show();
    }
}
