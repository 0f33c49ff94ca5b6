/*
 * Shows the traders' offers under "dealPage" and sends off the trades the player picks. Opening,
 * the end of the offers' time and a refresh all lead to ShowOffers, which replaces "dealList" in
 * the state. A granted trade goes to OnTraded, which changes that same list in place.
 */
#include "screens/hub/online/ExchangePanel.h"

#include "framework/core/texts/DateTools.h"
#include "game/records/players/Orders.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/schema/Define.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/hub/MainPage.h"

namespace InfoConnect = game::Corvane::InfoConnect;
using Qel::UIEvent;

void ExchangePanel::OnInit()
{
    OnOnlineClick("showDealPage", [this] { Open(); });
    BindClose("showDealPage", "dealPage");
    page.OnEvent("showDealPage", UIEvent::Exchange, [this](int32_t row) { Trade(row); });
    page.OnEvent("showDealPage", UIEvent::TimeOut, [this] { Load(); });
    page.OnEvent("showDealPage", UIEvent::Refresh, [this] {
        if (const auto reply = requests.Once<Json>("refresh", [this](const Json& all) { ShowOffers(all); }))
            InfoConnect::RefreshUserOrder(*reply);
    });
}

void ExchangePanel::Open()
{
    hub.Guide->ClearBadge("exchange");
    Set("dealPage", true);
    Load();
}

// Unlike Load this leaves "dealLoading" alone, so the offers on show stay as they are while new
// ones are on their way.
void ExchangePanel::OnUserRefresh()
{
    if (State()["dealPage"].ToBool())
        AskForOffers();
}

void ExchangePanel::OnUserUpdate()
{
    using project::core::Corvane::UserOrderWrap;
    // Before the first answer there is no object to work on, and nothing happens. Later the offers
    // are passed through their fields again without asking the server.
    if (const Json all = State()["dealList"]; all.IsObject())
        Set("dealList", project::core::Define::Refresh(UserOrderWrap::fields(), all));
}

void ExchangePanel::Load()
{
    Set("dealLoading", true);
    AskForOffers();
}

void ExchangePanel::AskForOffers()
{
    requests.Insist<Json>("offers", InfoConnect::UserGetOrder, [this](const Json& all) { ShowOffers(all); });
}

void ExchangePanel::ShowOffers(const Json& all)
{
    // The offers are asked for when their time is up. A server that is late is given some more.
    constexpr int32_t secondsMore = 10;
    const int32_t now = Qel::DateTools::GetNowTime(), next = all["nextRefresh"].ToInt();
    // With now at 1000, a time of 995 becomes 1010. A time of 0 is left as it is, and so is one
    // still ahead.
    if (next != 0 && next <= now)
        all.Set("nextRefresh", now + secondsMore);
    Set({{"dealList", all}, {"dealLoading", false}});
}

void ExchangePanel::Trade(int32_t row)
{
    // The id is taken at the click, since a new list may have come by the time of the reply. A row
    // without an id, such as one already taken, sends nothing.
    const std::string id = State()["dealList"]["list"][row]["id"].ToText();
    if (const auto reply =
            id.empty() ? std::nullopt : requests.Deed("trade" + id, [this, id] { OnTraded(id); }))
        InfoConnect::UserTransactionOrder(id, *reply);
}

void ExchangePanel::OnTraded(const std::string& id)
{
    const Json all = State()["dealList"];
    const int32_t row = FindRow(all["list"], id);
    // The offers may have been replaced since the click, and then there is no row left to mark.
    if (row < 0)
        return;
    all["list"].SetAt(size_t(row), nullptr);
    Common().Toast("兑换成功消息");
    // The player may no longer afford the other offers.
    OnUserUpdate();
}
