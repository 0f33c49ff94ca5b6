#pragma once

#include "game/session/executors/AccountExecutor.h"
#include "game/session/executors/ManagerExecutor.h"

#include <deque>
#include <map>

namespace Qel::MapData::Strategy {

// The computer players of one managed map.
struct AiMapManager
{
    std::string mapNoId;
    std::vector<std::shared_ptr<AccountExecutor>> players;
};

// Keeps the computer players of the maps that this client manages. The game itself manages no map: whoever
// does fills MapManagers from Allocated, and calls Process and ApplyAiPlayer.
class AiManager final : public Referable, public OnManagerNotice
{
public:
    // From its first use on, it observes the manager executor.
    static AiManager& single();
    static void Clear() { single().MapManagers.clear(); }

    // The executor that applies for the accounts.
    void BindAccountExecutor(Ref<AccountExecutor> executor) { applicant = executor; }
    void ApplyManager(bool automatic) { AutoManager = automatic; }
    void AutoApplyManager() {}
    std::shared_ptr<AiMapManager> GetAiMap() const { return nullptr; }

    void OnAllocManager(const std::shared_ptr<ManagerExecutor>& me) override { Allocated.push_back(me); }
    void OnSwitchManager(const std::string& /*node*/) override {}
    // Giving up the last map also reports this client as idle.
    void OnReleaseManager(const std::string& mapNoId) override;

    // Ends one released map, if there is any.
    void Process();
    void ReleaseProcess(const std::string& mapNoId);
    // Applies for one account after another, until the map has allNumber or an application fails.
    void ApplyAiPlayer(const std::shared_ptr<AiMapManager>& manager);

    std::map<std::string, std::shared_ptr<AiMapManager>> MapManagers;
    std::deque<std::shared_ptr<ManagerExecutor>> Allocated;
    std::deque<std::string> ReleaseList;
    bool AutoManager = false;
    int64_t nextApplyManager = 0; // Unix seconds
    int32_t allNumber = 0;

private:
    AiManager() { ManagerExecutor::BindOnNotice(this); }

    Ref<AccountExecutor> applicant;
};

}
