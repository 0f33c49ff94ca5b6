/*
 * Ties the hub's page to its stage and watches whether the servers are ready. InitBefore and
 * InitAfter set up the globals, the stage and the widgets, then send GameConnect, on which
 * MainPage starts its data. Offline, the space starts centerGameSpace; online, each update runs
 * WatchServers, which tells the page of a wait and of its end.
 */
#include "screens/hub/MainSpace.h"

#include "engine/base/Clock.h"
#include "framework/client/Client.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/Project.h"
#include "framework/ui/BasePage.h"
#include "game/match/SinglePlugin.h"
#include "game/rules/tables/DefineManager.h"
#include "game/session/CenterManager.h"
#include "screens/CoreSystemMessage.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/hub/BattleEntry.h"
#include "screens/social/ChatManager.h"
#include "screens/widgets/Banner.h"
#include "screens/widgets/Raffle.h"
#include "screens/widgets/Showcase.h"

using project::core::Component::CommonComponent;

// The ids are made once, at the first call. Sender and listener must both take them from here, or
// they would not speak of the same event.
const MainSpaceEvent& MainSpaceEvent::Ids()
{
    static const MainSpaceEvent ids;
    return ids;
}

const FieldTable& CenterGameSpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CenterGameSpace>("CenterGameSpace").Base<Qel::BaseGameSpace>();
    return table;
}

void CenterGameSpace::OnInit()
{
    RegisterPlugin(std::make_shared<Qel::SinglePlugin>());
}

const FieldTable& MainSpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MainSpace>("MainSpace")
            .Base<Qel::BaseUISpace>()
            .Add("centerGameSpace", &MainSpace::centerGameSpace, "Started in the offline edition")
            .Add("ShowCharacter", &MainSpace::ShowCharacter, "The stands of the leading character")
            .Add("ShowUnit", &MainSpace::ShowUnit, "The stand of the character whose page is open")
            .Add("onlineSquad", &MainSpace::onlineSquad, "The unit on the stage online, where nobody leads")
            .Add("raffle", &MainSpace::raffle, "The wheel of the raffle")
            .Add("banner", &MainSpace::banner, "Shows the notices of the server");
    return table;
}

void MainSpace::InitBefore()
{
    Global::Init();
    project::core::ChatManager::Register();
}

// OnConnect stays last: its message sets MainPage going, and by then the tables are loaded and the
// stage listens to the page.
void MainSpace::InitAfter()
{
    Qel::MapData::Strategy::DefineManager::single().LoadResources();
    BindStage();
    raffle->Init(*Page());
    banner->Init(*Page());
    isWatchingServers = !Qel::Project::Single();
    if (isWatchingServers)
    {
        // Starting from the present state keeps the first update from taking it for a change. If
        // the servers are not ready yet, the page is told only after serverPatience.
        wereServersReady = BattleEntry::AreServersReady();
        nextNotice = Clock::GameTime() + CommonComponent::serverPatience;
        ShowCharacter->Set(onlineSquad);
    }
    else
        centerGameSpace->Init();
    OnConnect();
}

void MainSpace::BindStage()
{
    const MainSpaceEvent& ids = MainSpaceEvent::Ids();
    Page()->On(ids.ShowCharacter, [this](const std::string& key) { ShowCharacter->Set(key); });
    Page()->On(ids.ShowUnit, [this](const std::string& name) {
        ShowUnit->Set(name);
        ShowUnit->Show();
    });
    Page()->On(ids.HideUnit, [this] { ShowUnit->Hide(); });
}

void MainSpace::OnUpdate()
{
    if (isWatchingServers)
        WatchServers();
    BaseUISpace::OnUpdate();
}

// ReconnectSuccess comes before the new sign-in, when requests would still be dropped. On a sound line the
// server may end, or not yet have connected, what the hub lives on. And the loss of a line may have been told
// to the page before this one. All that looks like a lost line.
void MainSpace::WatchServers()
{
    const bool areReady = BattleEntry::AreServersReady();
    // The exchange stores the new value while comparing the old one, so the block runs once per
    // change and not at each update.
    if (areReady != std::exchange(wereServersReady, areReady))
    {
        // Both directions restart the wait. With a patience of P and a loss at time 100,
        // Reconnecting is sent at the first update from 100 + P on, unless the servers are back
        // before.
        nextNotice = Clock::GameTime() + CommonComponent::serverPatience;
        if (areReady)
        {
            // The page hears that the wait is over before GameReconnect makes it refresh and ask
            // the server again.
            Page()->Send(Qel::SystemMessage::Ids().ReconnectSuccess);
            OnReconnect();
        }
    }
    // What was told stays until all is ready.
    if (Page()->state["common"]["isReconnect"].ToBool())
        nextNotice = Clock::GameTime();
    else if (!areReady && Qel::Corvane::Client::IsRunning() && Clock::GameTime() >= nextNotice)
        Page()->Send(Qel::SystemMessage::Ids().Reconnecting);
}

void MainSpace::OnConnect()
{
    Page()->Send(CoreSystemMessage::Ids().GameConnect);
}

// WatchServers calls this too, whenever the servers turn ready, even if the line itself was never
// lost.
void MainSpace::OnReconnect()
{
    Page()->Send(CoreSystemMessage::Ids().GameReconnect);
}
