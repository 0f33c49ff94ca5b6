#include "screens/hub/BattleEntry.h"

#include "engine/tree/ProcessWide.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/startup/scenes/History.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/requests/MapConnect.h"
#include "game/session/CenterManager.h"
#include "screens/dialogs/CommonComponent.h"

namespace MapConnect = project::core::Corvane::MapConnect;
using Qel::MapData::Strategy::CenterManager;

namespace {

// Ids of map instances.
struct KnownBattles
{
    std::string player; // whose battles they are
    std::string entered;
    std::string givenUp;
    bool needsToast = false; // one on the battle's page would have ended with it
};

// Of the player who is signed in now.
KnownBattles& Known()
{
    KnownBattles& known = ProcessWide<KnownBattles>::Get();
    const std::string player = Qel::Corvane::Logic::AuthConnect::Player()->UserId();
    if (known.player != player)
        known = {player, "", ""};
    return known;
}

// Tells the battle page in which form the result comes.
void StoreBattleKind(int32_t mode)
{
    if (mode == BattleEntry::PVE)
        Qel::CacheTools::SetVal("Scene", "PVE");
    else if (mode == BattleEntry::Challenge)
        Qel::CacheTools::SetVal("Scene", "Challenge");
    else if (mode == BattleEntry::Endless)
        Qel::CacheTools::SetVal("Scene", "Endless");
}

}

bool BattleEntry::AreServersReady()
{
    const CenterManager& session = CenterManager::single();
    return game::Corvane::InfoConnect::Instance().IsConnected() && MapConnect::Instance().IsConnected() &&
           session.AccountExecutor && session.Account;
}

void BattleEntry::GiveUp()
{
    KnownBattles& known = Known();
    known.givenUp = known.entered;
}

void BattleEntry::Lose()
{
    GiveUp();
    Known().needsToast = true;
}

void BattleEntry::OnInit()
{
    if (const std::string failed = Qel::History::FailedScene(); failed == "PVE" || failed == "PVP")
    {
        Lose();
        CenterManager::single().Return();
    }
    for (const auto subscribe : {MapConnect::OnPVEJoin, MapConnect::OnPVPJoin, MapConnect::OnChallengeJoin,
                                 MapConnect::OnEndlessJoin})
        subscribe(life.Guard([this](const Json& map) { Enter(map); }));
}

void BattleEntry::OnServerReady()
{
    if (std::exchange(Known().needsToast, false))
        Common().Error("battleLost");
    if (!AreServersReady())
        return;
    MapConnect::Current(life.Guard([this](const Json& current) {
        const KnownBattles& known = Known();
        const std::string running = current["sub"]["mapNoId"].ToText();
        if (running.empty() && known.entered != known.givenUp)
        {
            GiveUp();
            Common().Toast("battleEnded");
        }
        else if (running != known.givenUp)
            Enter(current["sub"]);
    }));
}

void BattleEntry::Enter(const Json& map)
{
    const std::string mapNoId = map["mapNoId"].ToText();
    // The push and the answer to Current may both name the battle.
    if (mapNoId.empty() || Common().State()["readyJumpShow"].ToBool())
        return;
    const int32_t mode = map["mode"].ToInt();
    StoreBattleKind(mode);
    Known().entered = mapNoId;
    Known().givenUp.clear();
    CenterManager::single().WaitMap(mapNoId);
    Common().ReadyJump();
    page.Trigger(Qel::SystemEvent::Ids().JumpScene, mode == PVP ? "PVP" : "PVE");
}
