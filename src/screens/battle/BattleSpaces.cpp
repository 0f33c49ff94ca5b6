/*
 * Sets up the battle scenes on top of CoreUISpace. The offline space builds its own page, starts a
 * local match and shows the player's keep on connecting; the online ones add two plugins to the
 * game space and report to the hub when the map is lost.
 */
#include "screens/battle/BattleSpaces.h"

#include "framework/startup/scenes/SceneChange.h"
#include "game/battlefield/space/AccountPlugin.h"
#include "game/battlefield/space/CoreGameSpace.h"
#include "game/battlefield/space/PlayPlugin.h"
#include "game/match/StartMatch.h"
#include "game/match/TestService.h"
#include "game/match/graph/BehaviourGraph.h"
#include "game/rules/things/Build.h"
#include "game/session/CenterManager.h"
#include "screens/battle/OpeningView.h"
#include "screens/battle/SinglePage.h"
#include "screens/hub/BattleEntry.h"

const FieldTable& SingleSpace::Fields()
{
    static const FieldTable table = FieldTable::Of<SingleSpace>("SingleSpace").Base<CoreUISpace>();
    return table;
}

void SingleSpace::InitBefore()
{
    Global::Init();
    const auto root = std::make_shared<SinglePage>(*Page());
    // Registered first, so that the page has its root and first state when the components are set
    // up.
    Page()->RegisterRootPage(root, root->InitState());
    root->InitComponents();
}

void SingleSpace::InitAfter()
{
    // Detached, so the match starts without waiting for the bundles.
    Qel::Project::LoadBundle({{"Common"}, {"OnlineData"}}, [](float) {}).Detach();
    StartMatch(*gameSpace, *board);
}

void SingleSpace::OnConnect()
{
    ShowKeep();
    CoreUISpace::OnConnect();
}

void SingleSpace::ShowKeep() const
{
    // Without a test player there is no base to show, and the opening view is left out.
    if (const Qel::TestPlayer* player = Qel::TestService::single()->player)
        OpeningView::Show(*freeCamera, Page()->Root->Object(), player->baseBuild->GetPosition());
}

void OnlineBattleSpace::InitAfter()
{
    gameSpace->RegisterPlugin(std::make_shared<Qel::AccountPlugin>());
    gameSpace->RegisterPlugin(std::make_shared<Qel::PlayPlugin>());
}

void OnlineBattleSpace::MapLost()
{
    BattleEntry::GiveUp(BattleEntry::News::NotEntered);
    Qel::MapData::Strategy::CenterManager::single().Return();
    // Comes last, since it triggers the way back out of the scene.
    CoreUISpace::MapLost();
}

const FieldTable& PVESpace::Fields()
{
    static const FieldTable table = FieldTable::Of<PVESpace>("PVESpace").Base<CoreUISpace>();
    return table;
}

const FieldTable& PVPSpace::Fields()
{
    static const FieldTable table = FieldTable::Of<PVPSpace>("PVPSpace").Base<CoreUISpace>();
    return table;
}
