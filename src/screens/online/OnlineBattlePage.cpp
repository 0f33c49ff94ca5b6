/*
 * Runs what online battles share: the connection to the playbook, the orders to the squads, the
 * end of the battle and the way out. InitData connects, and GameConnect then marks the arrival and
 * makes the page ready. The flags isGivingUp, hasEnded and hasLeft decide which late answers still
 * count. Each way out passes through ReleaseMap, which lets go of the session and the connection a
 * single time.
 */
#include "screens/online/OnlineBattlePage.h"

#include "framework/client/logic/map/ChessService.h"
#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/shell/Game.h"
#include "game/records/requests/MapConnect.h"
#include "game/records/requests/PlaybookConnect.h"
#include "game/rules/props/DefineType.h"
#include "game/rules/things/Unit.h"
#include "game/session/CenterManager.h"
#include "game/session/executors/Executor.h"
#include "screens/CoreSystemMessage.h"
#include "screens/PanelMessages.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/dialogs/ModalComponent.h"
#include "screens/social/TeamComponent.h"

namespace PlaybookConnect = game::Corvane::PlaybookConnect;
using game::Component::ModalComponent;
using project::core::Component::CommonComponent;
using project::core::Component::GuideComponent;
using project::core::Component::TeamComponent;
using Qel::MapData::Strategy::CenterManager;

namespace {

bool HasSquads()
{
    // There may be no executor for the account yet, and without squads there is nobody to take an
    // order.
    const auto* player = CenterManager::single().AccountExecutor;
    return player && !player->Container.Units.empty();
}

}

void OnlineBattlePage::RegisterSharedRefData()
{
    PageKeys::AddEvents("", {{"outGame", "退出"}});
    CommonComponent::RegisterRefData();
    ModalComponent::RegisterRefData();
    GuideComponent::RegisterRefData();
}

void OnlineBattlePage::InitComponents()
{
    // Comes first, since the other two components are given a reference to it.
    common = &PagePanel::Add<CommonComponent>(page);
    PagePanel::Add<ModalComponent>(page, *common);
    PagePanel::Add<GuideComponent>(page, *common);
    common->Needs([this] {
        using namespace Qel::Corvane::Logic;
        // Leaving cuts the connection on purpose, so hasLeft comes first and the need counts as
        // met from then on.
        return hasLeft || (PlaybookConnect::Instance().IsConnected() && CooperateConnect::IsConnected() &&
                           ChessService::HasSession() && !ChessService::IsSwitching());
    });
}

void OnlineBattlePage::OnInit()
{
    page.OnClick("outGame", [this] {
        common->Modal("退出确认标题", "battleGiveUp", [this](bool yes) {
            if (yes)
                GiveUp();
        });
    });
    TeamComponent::KeepInvitations(page);
    BindOrders();
    InitData();
}

void OnlineBattlePage::BindOrders()
{
    using namespace Qel::MapData::Strategy;
    // The answer to an order may come after the page is gone, hence the guard.
    const auto answered = life.Guard([this](bool isAccepted) {
        // A lost line is told in another way.
        if (!isAccepted && Qel::Corvane::Logic::CooperateConnect::IsConnected())
            common->Error("refused");
    });
    // Makes the handler for one kind of order. The target comes with the message, while the mode
    // and the target's type are fixed here.
    const auto orderAll = [answered](MoveMode mode, auto targetType) {
        return [=](const Value& target) {
            if (!HasSquads())
                return;
            Executor& player = *CenterManager::single().AccountExecutor;
            // The squads are gathered anew for each order, so those lost or gained since the last
            // one are accounted for.
            std::vector<std::string> ids;
            for (const auto& unit : player.Container.Units)
                ids.push_back(unit->IdProp.Id);
            player.Query().MoveUnit(ids, mode, targetType, target, 0, answered);
        };
    };
    const CoreSystemMessage& ids = CoreSystemMessage::Ids();
    page.Receive(ids.Move, orderAll(MoveMode::Normal, DefineType::Node));
    page.Receive(ids.AttackUnit, orderAll(MoveMode::Force, DefineType::Unit));
    page.Receive(ids.AttackBuild, orderAll(MoveMode::Force, DefineType::Build));
    page.Round("ordersShow", [this] {
        // Checked again on each round, but the page is refreshed just when the answer changes.
        if (const bool canOrder = HasSquads(); canOrder != state["ordersShow"].ToBool())
            Set("ordersShow", canOrder);
    });
}

void OnlineBattlePage::InitData()
{
    // The session forgets its map when the line is cut on the way here.
    const std::string query = "map=" + CenterManager::single().tmpMapNoId.value_or(BattleEntry::Entered());
    PlaybookConnect::Instance().Connect(query, &page, [this](bool success) {
        // OnScriptConnect also runs after a refusal, so it can't count on a connection being
        // there.
        if (!success)
            OnScriptRefused();
        OnScriptConnect();
    });
    page.Receive(CoreSystemMessage::Ids().GameConnect, [this] { OnGameConnect(); });
    page.Receive(CoreSystemMessage::Ids().GameReconnect, [this] {
        Qel::LogTools::Process("GameReconnect");
        common->RefreshData();
    });
}

// The battle may be over without a result, or go on elsewhere. Only the hub gives it up: the server may name
// it again a moment later.
void OnlineBattlePage::OnScriptRefused()
{
    Qel::LogTools::Error("playbook connect fail");
    const auto follow = [this](const Json& current) {
        // The answer takes time, and the battle may have ended or been left since. If the server
        // still names the map that was entered, the page stays.
        if (hasEnded || hasLeft || current["sub"]["mapNoId"].ToText() == BattleEntry::Entered())
            return;
        BattleEntry::Doubt();
        page.Trigger(Qel::SystemEvent::Ids().JumpScene, "Main");
    };
    // An error is passed over, which leaves the player on this page.
    project::core::Corvane::MapConnect::Current({life.Guard(follow), [](const std::string& /*error*/) {}});
}

void OnlineBattlePage::OnGameConnect()
{
    Qel::LogTools::Process("GameConnect");
    // The entry is marked as arrived before the data is loaded and the page is shown as ready.
    BattleEntry::Arrive();
    common->InitData();
    common->Ready();
}

void OnlineBattlePage::Set(std::string_view name, Json value)
{
    state.Set(name, std::move(value));
    page.RefreshUI();
}

void OnlineBattlePage::HearEnd(const project::core::Schema& fields,
                               std::function<void(const Json& record)> handler)
{
    PlaybookConnect::OnEnd(fields, life.Guard([this, handler = std::move(handler)](const Json& record) {
        // A player who is giving up is already on the way out, so a result that comes now is
        // neither recorded nor shown.
        if (isGivingUp)
            return;
        // Set before the handler runs. From here on, a late answer in OnScriptRefused no longer
        // sends the player to the hub.
        hasEnded = true;
        // For a cut while the result shows.
        BattleEntry::GiveUp(BattleEntry::News::Over);
        handler(record);
    }));
}

void OnlineBattlePage::GiveUp()
{
    // The exchange returns the old value, so a second confirmation stops here and Exit is sent
    // once.
    if (std::exchange(isGivingUp, true))
        return;
    Qel::LogTools::Process("outGame");
    common->ReadyJump();
    // Both this answer and the five seconds below lead to LeaveMap. If the answer comes after two
    // seconds, the later call finds hasLeft set and does nothing.
    PlaybookConnect::Exit(life.Guard([this] { LeaveMap(); }));
    // The hub sees to it that the server has heard it.
    Qel::Game::single->WaitSeconds(5, life.Guard([this] { LeaveMap(); }));
}

void OnlineBattlePage::LeaveMap(BattleEntry::News news)
{
    // A second step back would pass the hub.
    if (hasLeft)
        return;
    BattleEntry::GiveUp(news);
    page.Send(ChatComponentMessage::Ids().LeaveRoom);
    // ReleaseMap is what sets hasLeft. Were it set earlier in this method, ReleaseMap would return
    // at once and the connection would stay open.
    ReleaseMap();
    page.Trigger(Qel::SystemEvent::Ids().BackScene);
}

void OnlineBattlePage::ReleaseMap()
{
    // Reached from LeaveMap and again from OnDestroy. The second call must not return the session
    // or disconnect again, as another battle may be using them by then.
    if (std::exchange(hasLeft, true))
        return;
    CenterManager::single().Return();
    PlaybookConnect::Instance().Disconnect();
}

void OnlineBattlePage::OnDestroy()
{
    // The life ends first, so that guarded callbacks set off by the disconnect no longer reach the
    // page.
    life.End();
    ReleaseMap();
}
