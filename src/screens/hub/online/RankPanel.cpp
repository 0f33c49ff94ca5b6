/*
 * Shows the rankings of players and of legions, each in a paged list of its own, along with the
 * player's own standing. Opening asks for that standing and turns to the players' tab; SwitchTab
 * starts a list and LoadMore adds pages to it.
 */
#include "screens/hub/online/RankPanel.h"

#include "game/records/common/PageRecords.h"
#include "game/records/requests/RankConnect.h"

namespace RankConnect = game::Corvane::RankConnect;

namespace {

constexpr int32_t rankPageSize = 20;

// Empty for a tab that does not exist.
std::string_view RankListKey(std::string_view tab)
{
    return tab == "player" ? "rankPlayer" : tab == "legion" ? "rankLegion" : "";
}

}

void RankPanel::OnInit()
{
    OnOnlineClick("showRankPage", [this] { Open(); });
    BindClose("showRankPage", "rankPage");
    page.OnEvent("showRankPage", Qel::UIEvent::PullUp, [this](const std::string& tab) { LoadMore(tab); });
    page.OnClick("switchRankTab", [this](const std::string& tab) { SwitchTab(tab); });
}

void RankPanel::Open()
{
    Set("rankPage", true);
    const auto show = [this](const Json& own) { Set("rankSelf", own); };
    requests.Insist<Json>("self", RankConnect::Self, show, RankConnect::Instance());
    SwitchTab("player");
}

void RankPanel::SwitchTab(const std::string& tab)
{
    const std::string_view key = RankListKey(tab);
    // Must be worked out before "rankTab" is overwritten. A second click on the same tab keeps the
    // list whose page is still loading; otherwise the tab starts again from an empty list.
    const bool isOnItsWay = State()["rankTab"].ToText() == tab && State()[key]["loading"].ToBool();
    State().Set("rankTab", tab);
    if (!key.empty() && !isOnItsWay)
        State().Set(key, project::core::Corvane::ListInfo::Make(rankPageSize));
    LoadMore(tab);
}

void RankPanel::LoadMore(const std::string& tab)
{
    const Json list = State()[RankListKey(tab)];
    const auto ask = tab == "player" ? RankConnect::User : RankConnect::Legion;
    // The page number and size are read from the list when LoadPage asks, not when the player
    // pulls.
    LoadPage(
        list, [list, ask](const auto& reply) { ask(list["page"].ToInt(), list["size"].ToInt(), reply); },
        RankConnect::Instance());
}
