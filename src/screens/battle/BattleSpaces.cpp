#include "screens/battle/BattleSpaces.h"

#include "engine/view/scene/Camera.h"
#include "framework/startup/scenes/SceneChange.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/space/AccountPlugin.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/battlefield/space/CoreGameSpace.h"
#include "game/battlefield/space/PlayPlugin.h"
#include "game/match/StartMatch.h"
#include "game/match/TestService.h"
#include "game/match/graph/BehaviourGraph.h"
#include "game/rules/things/Build.h"
#include "game/session/CenterManager.h"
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
    Page()->RegisterRootPage(root, root->InitState());
    root->InitComponents();
}

void SingleSpace::InitAfter()
{
    Qel::Project::LoadBundle({{"Common"}, {"OnlineData"}}, [](float) {}).Detach();
    StartMatch(*gameSpace, *board);
}

void SingleSpace::OnConnect()
{
    ShowKeep();
    CoreUISpace::OnConnect();
}

// The keep is seen above the corner in which cards are offered, and a small map is seen whole.
void SingleSpace::ShowKeep() const
{
    constexpr float farthest = 2.3f, step = 0.1f;
    const auto match = Qel::TestService::single();
    if (!match->player)
        return;
    const Vec2i focus = match->player->baseBuild->GetPosition() - Vec2i{0, 3};
    freeCamera->SetPosition(Qel::HexCube::FromOffset(focus).ToPosition());
    const float usual = freeCamera->process;
    for (float zoom = usual; !SeesAllSites(); freeCamera->SetProcess(zoom))
        if ((zoom += step) > farthest)
            return freeCamera->SetProcess(usual);
}

bool SingleSpace::SeesAllSites() const
{
    // In canvas units: the bar at the top, but for its edge, and from a roof to the upper edge of its plate.
    constexpr float barHeight = 66, plateHeight = 41;
    const Qel::SystemInput& input = Qel::SystemInput::Get();
    const Vec2f screen = input.screenSize / input.scale;
    return std::ranges::all_of(Qel::TestService::single()->bList, [&](const auto& site) {
        const auto* build = Qel::BigGameService::single()->FindBuild(site->GetPosition());
        if (!build)
            return true;
        const Vec3f roof =
            freeCamera->Camera->WorldToScreen(build->GetPosition() + Vec3f{0, build->GetHeight(), 0}) /
            input.scale;
        return roof.x > 0 && roof.x < screen.x && roof.y > 0 && roof.y + plateHeight < screen.y - barHeight;
    });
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
