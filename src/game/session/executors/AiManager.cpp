/*
 * Drops the computer players of released maps, one map for each Process call, and fills a map with
 * accounts through applications that follow one another. A release notice queues the map in
 * ReleaseList; its entry in MapManagers stays until Process reaches it.
 */
#include "game/session/executors/AiManager.h"

#include "engine/base/Log.h"
#include "game/mapdata/wire/TimeTools.h"

namespace Qel::MapData::Strategy {

AiManager& AiManager::single()
{
    static AiManager& manager = *new AiManager;
    return manager;
}

void AiManager::OnReleaseManager(const std::string& mapNoId)
{
    constexpr int64_t idleSeconds = 30;
    Log::NotAnError("receive release map{0}", mapNoId);
    if (!MapManagers.contains(mapNoId))
        return;
    if (MapManagers.size() == 1)
        ManagerExecutor::Instance().IdleManager([this](const std::optional<std::string>&) {
            nextApplyManager = TimeTools::CurrentSecond() + idleSeconds;
        });
    ReleaseList.push_back(mapNoId);
}

void AiManager::Process()
{
    if (ReleaseList.empty())
        return;
    // The queue's own string is passed by reference, so it must be popped after the call, not
    // before.
    ReleaseProcess(ReleaseList.front());
    ReleaseList.pop_front();
}

void AiManager::ReleaseProcess(const std::string& mapNoId)
{
    Log::NotAnError("start release map{0}", mapNoId);
    MapManagers.erase(mapNoId);
}

void AiManager::ApplyAiPlayer(const std::shared_ptr<AiMapManager>& manager)
{
    if (std::ssize(manager->players) >= allNumber || !applicant)
        return;
    applicant->Apply(manager->mapNoId, 0, [this, manager](std::shared_ptr<AccountExecutor> player) {
        if (!player)
            return;
        player->SetCurrentMapNoId(manager->mapNoId);
        manager->players.push_back(std::move(player));
        // With allNumber 3 and one player held, two successful applications run, and the next call
        // stops at 3 >= 3.
        ApplyAiPlayer(manager);
    });
}

}
