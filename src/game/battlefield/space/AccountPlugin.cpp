/*
 * Connects the player's account in the session with the battle scene. OnUpdate polls the session:
 * once the account and its executor are both there, it binds itself for notices, hands the
 * player's side to the scene, the rules and the UI, and tells the space. When the session loses
 * them it clears up and waits again, so a new account takes the same path. Apart from this, each
 * notice of an own building or unit tries to aim the camera, until that has worked once. The space
 * has to be a CoreGameSpace, as the casts to a reference throw otherwise.
 */
#include "game/battlefield/space/AccountPlugin.h"

#include "framework/core/LogTools.h"
#include "framework/core/hex/HexCube.h"
#include "framework/shell/pool/CacheService.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/overlays/OverlayService.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/elements/BattleService.h"
#include "game/battlefield/ground/AreaService.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/battlefield/space/CoreGameSpace.h"
#include "game/objects/services/ElementService.h"
#include "game/objects/services/EngineService.h"
#include "game/objects/services/LogicService.h"
#include "game/rules/battle/Global.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"
#include "game/session/CenterManager.h"
#include "game/session/executors/Executor.h"

namespace Qel {

using MapData::Strategy::CenterManager;

GamePlugin::ServiceList OnlineBattleServices()
{
    return {EngineService::single(),  ObjectService::single(), CacheService::single(),
            BigGameService::single(), LogicService::single(),  ElementService::single(),
            OverlayService::single(), AreaService::single(),   RoadService::single(),
            BattleService::single()};
}

void AccountPlugin::OnInit(BaseGameSpace& gameSpace)
{
    PagePlugin::OnInit(gameSpace);
    const auto& ids = MapData::Strategy::CenterSystemMessage::Ids();
    // Nothing to do here, since OnUpdate finds the account by polling.
    Page().Receive(ids.AccountSuccess, [] {});
    Page().Receive(ids.NeedIdentity, [] {
        LogTools::Process("[ AccountPlugin ] NeedIdentity");
        CenterManager::single().Register(1);
    });
    LogTools::Process("[ AccountPlugin ] init");
    status = Status::WaitAccount;
}

void AccountPlugin::OnUpdate()
{
    CenterManager& session = CenterManager::single();
    if (status == Status::WaitAccount)
    {
        // Both are needed, because RegisterAccount dereferences them without a check.
        if (!session.Account || !session.AccountExecutor)
            return;
        session.BindAccountNotice(this, true);
        LogTools::Process("[ AccountPlugin ] WaitAccount -> Render");
        RegisterAccount();
        // Set before AccountFinish, so that whatever this sets off already finds the plugin in
        // Render.
        status = Status::Render;
        dynamic_cast<CoreGameSpace&>(*space).AccountFinish();
    }
    else if (!session.Render || !session.AccountExecutor)
    {
        LogTools::Process("[ AccountPlugin ] Finish -> WaitAccount");
        MapData::Strategy::AccountExecutor::Clear();
        // hasLooked stays as it is: after a renewed login the camera is not pulled away from where
        // the player has moved it.
        status = Status::WaitAccount;
    }
}

void AccountPlugin::RegisterAccount()
{
    LogTools::Process("render");
    const MapData::Strategy::Executor& player = *CenterManager::single().AccountExecutor;
    const auto scene = BigGameService::single();
    scene->SetIdentity(player.GetIdentity());
    scene->SetLegion(player.GetLegionId());
    scene->SetGroup(player.GetGroup());
    // The rules keep it in two fields whose names differ only in case: identity takes the number
    // itself, Identity what GetIdentity returns for it.
    const int32_t identity = CenterManager::single().Account->MapProp.Identity;
    ::Global::player().identity = identity;
    ::Global::player().Identity = ::Global::GetIdentity(identity);
    if (GameUiSpace* ui = dynamic_cast<CoreGameSpace&>(*space).GameUiSpace())
        ui->SetIdentity(identity);
}

// At the first of them the session holds them all.
void AccountPlugin::LookAtOwn()
{
    FreeCamera* camera = dynamic_cast<CoreGameSpace&>(*space).FreeCamera.Get();
    const MapData::Strategy::Executor* player = CenterManager::single().AccountExecutor;
    // A notice that comes before the camera exists changes nothing, so the next one tries again.
    if (hasLooked || !camera || !player)
        return;
    const auto& builds = player->Container.Builds;
    const auto& units = player->Container.Units;
    const auto keep = std::ranges::find(builds, "base", [](const auto& build) { return build->MapProp.Key; });
    const MapData::Strategy::StrategyObject* own;
    if (keep != builds.end())
        own = keep->get();
    else if (!builds.empty())
        own = builds[0].get();
    else if (!units.empty())
        own = units[0].get();
    else
        return;
    // Set only when there is something to look at; the return above leaves the chance to a later
    // notice.
    hasLooked = true;
    // Leans towards the middle of the map, which is the world's origin.
    constexpr float lean = 0.35f;
    // Scaling by 0.65 moves the point towards the origin: an object at x = 100 is looked at from x
    // = 65.
    camera->ToPosition(HexCube::FromOffset(own->GetPosition()).ToPosition() * (1 - lean), false);
}

}
