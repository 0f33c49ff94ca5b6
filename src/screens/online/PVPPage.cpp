/*
 * Runs a battle between players on what OnlineBattlePage provides and shows no result. When the
 * script reports the end, the page works out the winner from the map and leaves with that news for
 * the hub.
 */
#include "screens/online/PVPPage.h"

#include "game/records/maps/MapEnds.h"
#include "game/records/requests/PlaybookConnect.h"
#include "game/rules/things/Build.h"
#include "game/session/CenterManager.h"
#include "game/session/executors/Executor.h"
#include "game/session/feed/StrategyRender.h"
#include "screens/PageKeys.h"

#include <algorithm>
#include <limits>

void PVPPage::RegisterRefData()
{
    PageKeys::AddPage("PVPPage", "PVP页面",
                      {{"start", "开始"},
                       {"tip", "提示"},
                       {"successShow", "成功显示"},
                       {"failShow", "失败显示"},
                       {"baseShow", "基地显示"},
                       {"ordersShow", ""}});
    RegisterSharedRefData();
}

void PVPPage::OnInit()
{
    namespace Playbook = game::Corvane::PlaybookConnect;
    OnlineBattlePage::OnInit();
    Playbook::OnProcess([](const Json&) {});
    // The record itself is not read. FindWinner is an argument, so it runs before LeaveMap begins,
    // while the map can still be asked.
    HearEnd(project::core::Corvane::MapPvpEndInfo::fields(), [this](const Json&) { LeaveMap(FindWinner()); });
}

BattleEntry::News PVPPage::FindWinner()
{
    const auto& session = Qel::MapData::Strategy::CenterManager::single();
    const auto* player = session.AccountExecutor;
    // Without the player's own loaded objects a missing keep would prove nothing, so the battle is
    // just over, neither won nor lost.
    if (!player || !player->IsLoaded())
        return BattleEntry::News::Over;
    // A keep that has fallen is deleted only later, and its last change may still wait in the feed.
    session.Render->Update(std::numeric_limits<int32_t>::max());
    // A building with no health left may still be in the list, so its presence alone is not
    // enough.
    const bool hasKeep = std::ranges::any_of(player->Container.Builds, [](const auto& build) {
        return build->MapProp.Key == "base" && build->BattleProp.Health > 0;
    });
    return hasKeep ? BattleEntry::News::DuelWon : BattleEntry::News::DuelLost;
}
