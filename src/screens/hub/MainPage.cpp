/*
 * Runs the hub's page: it builds the panels, hands the page's events on to them and starts the
 * data once the stage reports a connection. Panels are made in the constructor and bind their
 * handlers in OnInit, while the components come from InitComponents, so handlers must read the
 * component pointers when an event arrives and not before. GameConnect leads to a full start,
 * GameReconnect to a lighter refresh, and both end in AskServer.
 */
#include "screens/hub/MainPage.h"

#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/startup/Project.h"
#include "framework/startup/scenes/History.h"
#include "game/session/CenterSystemMessage.h"
#include "screens/CoreSystemMessage.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/dialogs/ModalComponent.h"
#include "screens/hub/BattleEntry.h"
#include "screens/hub/ChallengePanel.h"
#include "screens/hub/CharacterPanel.h"
#include "screens/hub/HomePanel.h"
#include "screens/hub/MainPageKeys.h"
#include "screens/hub/SciencePanel.h"
#include "screens/hub/online/ActivityComponent.h"
#include "screens/hub/online/ExchangePanel.h"
#include "screens/hub/online/MailPanel.h"
#include "screens/hub/online/NewsPanel.h"
#include "screens/hub/online/RankPanel.h"
#include "screens/hub/online/StorePanel.h"
#include "screens/hub/online/TaskPanel.h"
#include "screens/social/ChatComponent.h"
#include "screens/social/FriendComponent.h"
#include "screens/social/TeamComponent.h"

using game::Component::ModalComponent;
using project::core::Component::ActivityComponent;
using project::core::Component::ChatComponent;
using project::core::Component::CommonComponent;
using project::core::Component::FriendComponent;
using project::core::Component::GuideComponent;
using project::core::Component::TeamComponent;

// The vector owns the panel. The returned reference stays valid when the vector grows, because
// only the pointers move, not the panels.
template <class Panel>
Panel& MainPage::AddPanel()
{
    return static_cast<Panel&>(*panels.emplace_back(std::make_unique<Panel>(*this)));
}

// Page is set before the first panel is made, which matters because HubPanel's constructor reads
// hub.Page. The order here is also the order in which the panels get OnInit and the later calls.
MainPage::MainPage(Qel::BasePage& page) : Page(page)
{
    AddPanel<HomePanel>();
    AddPanel<StorePanel>();
    AddPanel<TaskPanel>();
    AddPanel<RankPanel>();
    AddPanel<NewsPanel>();
    AddPanel<MailPanel>();
    AddPanel<ExchangePanel>();
    AddPanel<SciencePanel>();
    characters = &AddPanel<CharacterPanel>();
    AddPanel<ChallengePanel>();
    Battles = &AddPanel<BattleEntry>();
}

// Defined here because the header only declares HubPanel, and destroying the unique_ptrs needs the
// complete type.
MainPage::~MainPage() = default;

// Common comes first: most of the others take a reference to it, so the pointer must be set before
// they are made.
void MainPage::InitComponents()
{
    Common = &PagePanel::Add<CommonComponent>(Page);
    Activity = &PagePanel::Add<ActivityComponent>(Page, *Common);
    Modal = &PagePanel::Add<ModalComponent>(Page, *Common);
    Chat = &PagePanel::Add<ChatComponent>(Page);
    Guide = &PagePanel::Add<GuideComponent>(Page, *Common);
    Team = &PagePanel::Add<TeamComponent>(Page, *Common);
    Friend = &PagePanel::Add<FriendComponent>(Page, *Common);
}

void MainPage::RegisterRefData()
{
    MainPageKeys::RegisterRefData();
    CommonComponent::RegisterRefData();
    ActivityComponent::RegisterRefData();
    ModalComponent::RegisterRefData();
    ChatComponent::RegisterRefData();
    GuideComponent::RegisterRefData();
    TeamComponent::RegisterRefData();
    FriendComponent::RegisterRefData();
}

Json MainPage::InitState()
{
    return MainPageKeys::InitState();
}

void MainPage::OnInit()
{
    Qel::LogTools::Log("MainPage OnInit");
    for (const auto& panel : panels)
        panel->OnInit();
    // The callback captures nothing of the page, so it does not depend on the page's lifetime.
    Qel::CacheTools::RegisterCb([](const std::string& key, const Value& value) {
        Qel::Corvane::Logic::AuthConnect::UpdatePreference({{key, value}});
    });
    Page.On(ActivityComponent::Event::Ids().ShowReceive,
            [this](const JsonArray& rewards) { Modal->ShowReceive(rewards); });
    // Activity is a component and not in `panels`, so it needs its own call, here and in
    // UserUpdate.
    Page.On(CommonComponent::Event::Ids().UserRefresh, [this] {
        for (const auto& panel : panels)
            panel->OnUserRefresh();
        Activity->OnUserRefresh();
    });
    Page.On(CommonComponent::Event::Ids().UserUpdate, [this] {
        for (const auto& panel : panels)
            panel->OnUserUpdate();
        Activity->OnUserUpdate();
    });
    Page.Receive(CoreSystemMessage::Ids().GameConnect, [this] { OnGameConnect(); });
    Page.Receive(CoreSystemMessage::Ids().GameReconnect, [this] { OnGameReconnect(); });
    // The maps have begun anew.
    Page.Receive(Qel::MapData::Strategy::CenterSystemMessage::Ids().NeedIdentity,
                 [this] { Page.Trigger(Qel::SystemEvent::Ids().JumpScene, "Login"); });
}

void MainPage::OnDestroy()
{
    for (const auto& panel : panels)
        panel->OnDestroy();
}

// Writes the eight flags straight into the state, so that one refresh serves them all. The unit
// and map pages are not in the list and stay as they are.
void MainPage::Close()
{
    for (const char* flag : {"userPage", "rankPage", "taskPage", "storePage", "dealPage", "emailPage",
                             "messagePage", "sciencePage"})
        Page.state.Set(flag, false);
    Page.RefreshUI();
}

void MainPage::OnGameConnect()
{
    Qel::LogTools::Process("GameConnect");
    // Offline the player's cache is loaded on each entry. Online it is loaded only if History has
    // no previous scene; coming back from another scene skips it.
    if (Qel::Project::Single() || Qel::History::Prev().empty())
        Qel::CacheTools::LoadPlayer(Qel::Corvane::Logic::AuthConnect::Player()->UserId());
    characters->ShowLeader();
    Common->InitData();
    Common->Ready();
    Guide->InitData();
    Common->SetPage("main");
    AskServer();
}

// Leaves out ShowLeader and SetPage("main"), which belong to the entry. MainSpace sends
// GameReconnect also when the servers become ready only after the hub was entered, so this can be
// the first time that the panels' requests find them ready.
void MainPage::OnGameReconnect()
{
    Qel::LogTools::Process("GameReconnect");
    Common->RefreshData();
    CommonComponent::Connect();
    AskServer();
}

void MainPage::AskServer()
{
    if (Qel::Project::Single())
        return;
    for (const auto& panel : panels)
        panel->OnServerReady();
}
