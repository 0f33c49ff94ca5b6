/*
 * Looks up the data of an object by id and adds up one attribute over a master's subordinates.
 * SubCount takes the ids from RelationService and reads each value through Get, so a subordinate
 * without data here adds nothing.
 */
#include "game/objects/space/StatisticsService.h"

#include "framework/attributes/ObjectData.h"
#include "game/objects/space/RelationService.h"

#include <stdexcept>

namespace Qel {

void StatisticsService::SaveData(const std::string& id, Data data)
{
    if (!store.emplace(id, std::move(data)).second)
        throw std::logic_error(id + " has data already");
}

StatisticsService::Data StatisticsService::LoadData(const std::string& id) const
{
    const auto found = store.find(id);
    return found == store.end() ? nullptr : found->second;
}

float StatisticsService::Get(const std::string& id, int32_t type) const
{
    const Data data = LoadData(id);
    return data ? float(data->Get(type)) : 0;
}

// Subordinates with 2, 3 and no data give 5. The master's own value is left out; Count adds it.
float StatisticsService::SubCount(const std::string& masterId, int32_t type) const
{
    float sum = 0;
    if (const auto* subordinates = RelationService::single()->LoadSub(masterId))
        for (const std::string& id : *subordinates)
            sum += Get(id, type);
    return sum;
}

}
