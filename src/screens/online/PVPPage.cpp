#include "screens/online/PVPPage.h"

#include "game/records/maps/MapEnds.h"
#include "game/records/requests/PlaybookConnect.h"
#include "game/rules/things/Build.h"
#include "game/session/CenterManager.h"
#include "game/session/executors/Executor.h"
#include "screens/PageKeys.h"

#include <algorithm>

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
    HearEnd(project::core::Corvane::MapPvpEndInfo::fields(), [this](const Json&) { LeaveMap(FindWinner()); });
}

BattleEntry::News PVPPage::FindWinner()
{
    const auto* player = Qel::MapData::Strategy::CenterManager::single().AccountExecutor;
    if (!player || !player->IsLoaded())
        return BattleEntry::News::Over;
    const bool hasKeep = std::ranges::any_of(player->Container.Builds,
                                             [](const auto& build) { return build->MapProp.Key == "base"; });
    return hasKeep ? BattleEntry::News::DuelWon : BattleEntry::News::DuelLost;
}
