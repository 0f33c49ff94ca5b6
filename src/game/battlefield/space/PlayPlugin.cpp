/*
 * Drives an online battle into its map by a status that OnUpdate reads. ConnectMap asks the
 * session for a map and WaitMap reads the answer; a slow or failed one goes through WaitingMap
 * back to ConnectMap, while success leads to Ready, which renders the terrain and reports to the
 * session. Losing the account restarts the space and the cycle. OnlineSpaceStart hands the battle
 * rules to the engine before it starts the space.
 */
#include "game/battlefield/space/PlayPlugin.h"

#include "engine/base/Clock.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/ui/BasePage.h"
#include "game/battlefield/space/AccountPlugin.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/battlefield/space/CoreGameSpace.h"
#include "game/objects/services/EngineService.h"
#include "game/rules/battle/BattleManager.h"
#include "game/session/CenterManager.h"
#include "game/session/executors/Executor.h"

namespace Qel {

using MapData::Strategy::CenterManager;

namespace {

constexpr double latestMapAnswer = 22, pause = 5; // seconds

// A service, and the last one, because registering the others empties what this sets up.
class OnlineSpaceStart final : public GameService
{
public:
    explicit OnlineSpaceStart(Ref<BaseGameSpace> space) : space(space) {}

    void OnInit() override
    {
        const auto& rules = MapData::Strategy::BattleManager::single();
        EngineService::single()->SetBuffs(rules.BuffMap());
        EngineService::single()->SetSkills(rules.SkillMap());
        space->Init();
    }
    void OnUpdate() override {}
    void OnDestroy() override {}

private:
    const Ref<BaseGameSpace> space;
};

}

CoreGameSpace& PlayPlugin::Space() const
{
    // The cast to a reference throws std::bad_cast if the space is of another type.
    return dynamic_cast<CoreGameSpace&>(*space);
}

void PlayPlugin::OnInit(BaseGameSpace& gameSpace)
{
    PagePlugin::OnInit(gameSpace);
    Page().Receive(SystemMessage::Ids().InitAppKey, [&page = Page()](const std::string& key) {
        Log::Info("{0} {1}", "InitAppKey", key);
        if (key == "projectFinish")
            page.Send(MapData::Strategy::CenterSystemMessage::Ids().LoadResource);
    });
    status = Status::ConnectMap;
}

GamePlugin::ServiceList PlayPlugin::GetRequireService() const
{
    ServiceList services = OnlineBattleServices();
    services.push_back(std::make_shared<OnlineSpaceStart>(space));
    return services;
}

void PlayPlugin::OnUpdate()
{
    // Without an account ConnectMap changes nothing, so this return also keeps the check below
    // from restarting the space on every update.
    if (status == Status::ConnectMap)
        return ConnectMap();
    if (status == Status::WaitMap)
        WaitMap();
    else if (status == Status::Ready)
    {
        // Render's callback may still be pending when the status moves to Finish; `ready`, not the
        // status, tells that the terrain stands.
        Ready();
        LogTools::Process("[ PlayPlugin ] Ready -> Finish");
        status = Status::Finish;
    }
    if (!CenterManager::single().Account)
    {
        Space().Restart();
        status = Status::ConnectMap;
    }
}

void PlayPlugin::ConnectMap()
{
    CenterManager& session = CenterManager::single();
    // Until all three are there the status stays, and the next update tries again.
    if (!session.Account || !session.AccountExecutor || session.AccountExecutor->CurrentMapNoId().empty())
        return;
    session.BindMapDataNotice(BigGameService::single().get(), this);
    LogTools::Process("[ PlayPlugin ] ConnectMap -> WaitMap");
    status = Status::WaitMap;
    askedAt = Clock::GameTime();
    if (session.tmpMapNoId)
        session.JoinMap();
    else
        session.SwitchMap();
}

void PlayPlugin::WaitMap()
{
    using Corvane::Logic::MapStatus;
    const double taken = Clock::GameTime() - askedAt;
    switch (const MapStatus result = CenterManager::single().MapStatus)
    {
    case MapStatus::Success:
        LogTools::Process("[ PlayPlugin ] WaitMap -> Ready");
        Space().MapFinish();
        failures = 0;
        waited = 0;
        status = Status::Ready;
        break;
    case MapStatus::Wait:
    case MapStatus::Fail:
        // The player has no way out meanwhile. So a map has two minutes to get ready, and a server that does
        // not answer at all gets half the tries.
        if (result == MapStatus::Wait)
            waited += taken + pause;
        else
            failures += taken > latestMapAnswer ? 2 : 1;
        // A quick failure counts 1 and one after more than 22 seconds 2, so four quick or two slow
        // ones end the tries. Wait answers read at once add 5 seconds each and reach 120 on the
        // 24th.
        if (failures < 4 && waited < 120)
            return TryLater();
        [[fallthrough]];
    case MapStatus::Stop:
        Log::Error("[ PlayPlugin ] Map is {0}", result);
        status = Status::Finish;
        if (GameUiSpace* ui = Space().GameUiSpace())
            ui->MapLost();
        break;
    // The status stays WaitMap, so the next update looks again.
    case MapStatus::Empty:
        break;
    }
}

void PlayPlugin::TryLater()
{
    LogTools::Process("[ PlayPlugin ] Waiting Map 5s");
    status = Status::WaitingMap;
    // In WaitingMap OnUpdate only checks the account. If that check has already gone back to
    // ConnectMap, the callback must leave the status alone.
    Game::single->WaitSeconds(pause, space->UntilDestroyed([this] {
        if (status == Status::WaitingMap)
            status = Status::ConnectMap;
    }));
}

void PlayPlugin::Ready()
{
    CenterManager& session = CenterManager::single();
    if (ready)
    {
        LogTools::Process("ready again");
        return session.Ready();
    }
    LogTools::Process("Ready {0} {1}", ready, session.MapId);
    // The space holds both the callback and this plugin.
    Space().Render(session.MapId, [this, &session, mapId = session.MapId] {
        // mapId is the copy taken when rendering began. If the session has since moved to another
        // map, this terrain is not the one it needs, so `ready` stays false and nothing is
        // reported.
        if (session.MapId != mapId)
            return LogTools::Error("ready delay, map change, return");
        LogTools::Process("ready");
        ready = true;
        session.Ready();
    });
}

void PlayPlugin::OnSwitchMap(const std::string& mapNoId)
{
    CenterManager::single().OnSwitchMap(mapNoId);
}

void PlayPlugin::OnSwitchLevel(uint8_t level)
{
    CenterManager::single().OnSwitchLevel(level);
}

}
