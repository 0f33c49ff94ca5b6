#include "screens/hub/BattleEntry.h"

#include "engine/tree/ProcessWide.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/core/texts/DateTools.h"
#include "framework/startup/scenes/History.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/requests/MapConnect.h"
#include "game/session/CenterManager.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/hub/MainPage.h"
#include "screens/social/TeamComponent.h"

namespace MapConnect = project::core::Corvane::MapConnect;
using Qel::MapData::Strategy::CenterManager;

namespace {

// Ids of map instances.
struct KnownBattles
{
    std::string player; // whose battles they are
    std::string entered;
    std::string givenUp;
    bool hasLeft = false;  // that one, by his own word or after too many vain tries in a row
    int vainTries = 0;     // in a row
    bool wasThere = false; // when the server named the entered one no longer
    BattleEntry::News news = BattleEntry::News::None;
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

// The battle that the server has the player in. If he has left it, his farewell was lost with the line and is
// said once more: for his friends he would be in battle until it ends.
void AskCurrent(const project::core::Reply<Json>& reply)
{
    const auto answered = [reply](const Json& current) {
        const KnownBattles& known = Known();
        const std::string running = current["sub"]["mapNoId"].ToText();
        if (!running.empty() && running == known.givenUp && known.hasLeft)
            MapConnect::Exit(reply.After<bool>([current](bool) { return current; }));
        else
            reply.Done(current);
    };
    MapConnect::Current({answered, [reply](const std::string& error) { reply.Fail(error); }});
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

void BattleEntry::GiveUp(News news)
{
    KnownBattles& known = Known();
    known.givenUp = known.entered;
    // Each "Start" leads back into a battle that he has not left. A server in trouble lets him in later, but
    // a map that the game can't show stays so.
    const int mostTries = CenterManager::single().InMap ? 2 : 6;
    known.hasLeft = news != News::NotEntered || ++known.vainTries >= mostTries;
    known.news = news;
}

void BattleEntry::Arrive()
{
    Known().vainTries = 0;
}

void BattleEntry::Doubt()
{
    Known().wasThere = true;
}

std::string BattleEntry::Entered()
{
    return Known().entered;
}

void BattleEntry::OnInit()
{
    if (const std::string failed = Qel::History::FailedScene(); failed == "PVE" || failed == "PVP")
    {
        GiveUp(News::NotEntered);
        CenterManager::single().Return();
    }
    for (const auto subscribe : {MapConnect::OnPVEJoin, MapConnect::OnPVPJoin, MapConnect::OnChallengeJoin,
                                 MapConnect::OnEndlessJoin})
        subscribe(life.Guard([this](const Json& map) { Enter(map); }));
    page.OnClick("cancelRival", [this] { StopSeeking(); });
}

void BattleEntry::OnServerReady()
{
    if (!AreServersReady())
        return;
    TellNews();
    if (State()["rivalSince"].ToInt() > 0)
        SeekRival(soughtMap);
    const auto follow = [this](const Json& current) {
        KnownBattles& known = Known();
        const std::string running = current["sub"]["mapNoId"].ToText();
        if (running.empty() && known.entered != known.givenUp)
        {
            // Should the server name it again, he goes back.
            known.entered.clear();
            Common().Toast(known.wasThere ? "battleOver" : "battleEnded");
        }
        else if (running != known.givenUp)
            Enter(current["sub"]);
    };
    requests.Insist<Json>("current", AskCurrent, follow, MapConnect::Instance());
}

void BattleEntry::TellNews()
{
    switch (std::exchange(Known().news, News::None))
    {
    case News::NotEntered:
        return Common().Error("battleLost");
    case News::Over:
        return Common().Toast("battleOver");
    case News::DuelWon:
        return Common().Confirm("battleVictory", "duelWon", {});
    case News::DuelLost:
        return Common().Confirm("battleDefeat", "duelLost", {});
    case News::None:
        return;
    }
}

void BattleEntry::Join(const Json& map)
{
    // A late farewell would end what he asks for now.
    Known().hasLeft = false;
    const int32_t id = map["id"].ToInt(), mode = map["mode"].ToInt();
    if (mode == PVP)
        return SeekRival(id);
    const auto reply = JoinReply(Format("join {0} {1}", mode, id));
    if (!reply)
        return;
    switch (mode)
    {
    case PVE:
        return MapConnect::JoinPVE(id, *reply);
    case Challenge:
        return MapConnect::JoinChallenge(id, *reply);
    case Endless:
        return MapConnect::JoinEndless(id, *reply);
    }
}

std::optional<project::core::Reply<bool>> BattleEntry::JoinReply(const std::string& name)
{
    return requests.Once<bool>(name, [this](bool isAccepted) {
        if (isAccepted)
            Common().Toast("joinAccepted");
        else
            Common().Error("joinRefused");
    });
}

void BattleEntry::SeekRival(int32_t mapId)
{
    soughtMap = mapId;
    const auto show = [this](bool isAccepted) {
        if (!isAccepted)
            Common().Error("joinRefused");
        if (!isAccepted || State()["rivalSince"].ToInt() == 0)
            ShowWait(isAccepted ? Qel::DateTools::GetNowTime() : 0);
    };
    const auto fail = [this] { ShowWait(0); };
    // Who waits already can't click: the hub repeats his wish by itself.
    const bool isRepeated = State()["rivalSince"].ToInt() > 0;
    if (const auto reply =
            isRepeated ? requests.Read<bool>(show, fail) : requests.Once<bool>("rival", show, fail))
        MapConnect::JoinPVP(mapId, false, *reply);
}

void BattleEntry::StopSeeking()
{
    const auto goOn = [this] {
        isStopping = false;
        OnServerReady();
    };
    const auto stop = [this, goOn](bool hasStopped) {
        if (!hasStopped)
        {
            requests.ShowError("refused");
            return goOn();
        }
        isStopping = false;
        ShowWait(0);
    };
    if (const auto reply = requests.Once<bool>("stop", stop, goOn))
    {
        isStopping = true;
        MapConnect::Exit(*reply);
    }
}

void BattleEntry::Enter(const Json& map)
{
    const std::string mapNoId = map["mapNoId"].ToText();
    // The push and the answer to Current may both name the battle. One that was made while the player stopped
    // seeking has lost his seat by the time he would arrive.
    if (mapNoId.empty() || isStopping || Common().State()["readyJumpShow"].ToBool())
        return;
    const int32_t mode = map["mode"].ToInt();
    StoreBattleKind(mode);
    if (mapNoId != Known().givenUp)
        Known().vainTries = 0;
    Known().entered = mapNoId;
    Known().givenUp.clear();
    Known().wasThere = false;
    // Who comes back is not ready before he says so.
    hub.Team->Ready(false);
    CenterManager::single().WaitMap(mapNoId);
    Common().ReadyJump();
    page.Trigger(Qel::SystemEvent::Ids().JumpScene, mode == PVP ? "PVP" : "PVE");
}
