#include "screens/online/PVPPage.h"

#include "game/records/maps/MapEnds.h"
#include "game/records/requests/PlaybookConnect.h"
#include "screens/PageKeys.h"

void PVPPage::RegisterRefData()
{
    PageKeys::AddPage("PVPPage", "PVP页面",
                      {{"start", "开始"},
                       {"tip", "提示"},
                       {"successShow", "成功显示"},
                       {"failShow", "失败显示"},
                       {"baseShow", "基地显示"}});
    RegisterSharedRefData();
}

void PVPPage::OnInit()
{
    namespace Playbook = game::Corvane::PlaybookConnect;
    OnlineBattlePage::OnInit();
    Playbook::OnProcess([](const Json&) {});
    Playbook::OnEnd(project::core::Corvane::MapPvpEndInfo::fields(),
                    life.Guard([this](const Json&) { LeaveMap(); }));
}
