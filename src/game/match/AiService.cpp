/*
 * Keeps the computer players in a list that is searched by id. Stopping a player clears its free
 * flag but leaves its entry, which stays until OnInit empties the list.
 */
#include "game/match/AiService.h"

#include <algorithm>

namespace Qel {

AiInfo* AiService::Find(int32_t id) const
{
    const auto found = std::ranges::find(aiList, id, &AiInfo::id);
    return found == aiList.end() ? nullptr : found->get();
}

int32_t AiService::MakeAi(int32_t id, int32_t brain)
{
    // Ids should be unique, because Find returns the first match and would hide a later entry.
    AiInfo& ai = *aiList.emplace_back(std::make_shared<AiInfo>());
    ai.id = id;
    ai.brain = brain;
    return id;
}

void AiService::DestroyAi(int32_t id)
{
    if (AiInfo* ai = Find(id))
    {
        ai->free = false;
        ai->list.clear();
    }
}

void AiService::SetBuild(int32_t id, const BuildPtr& build)
{
    if (AiInfo* ai = Find(id))
        ai->list.push_back(build);
}

void AiService::CancelBuild(int32_t id, const BuildPtr& build)
{
    if (AiInfo* ai = Find(id))
        std::erase(ai->list, build);
}

void AiService::Clear()
{
    // The builds stay listed, unlike in DestroyAi.
    for (const auto& ai : aiList)
        ai->free = false;
}

}
