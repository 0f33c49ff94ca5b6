/*
 * Keeps the tie between masters and subordinates in two maps, one for each direction: store leads
 * from an id to its master, sub from a master to its ids in order of registration. Register fills
 * both and OnInit empties both.
 */
#include "game/objects/space/RelationService.h"

#include <stdexcept>

namespace Qel {

void RelationService::Register(const std::string& masterId, const std::string& id)
{
    if (store.contains(id))
        return;
    // Must come before SaveMaster: SaveSub adds the id only while store lacks it.
    SaveSub(masterId, id);
    SaveMaster(masterId, id);
}

// The pointer leads into the map itself. It survives later insertions, but not OnInit.
const std::string* RelationService::LoadMaster(const std::string& id) const
{
    const auto found = store.find(id);
    return found == store.end() ? nullptr : &found->second;
}

const std::vector<std::string>* RelationService::LoadSub(const std::string& masterId) const
{
    const auto found = sub.find(masterId);
    return found == sub.end() ? nullptr : &found->second;
}

void RelationService::SaveSub(const std::string& masterId, const std::string& id)
{
    std::vector<std::string>& list = sub[masterId];
    if (!store.contains(id))
        list.push_back(id);
}

void RelationService::SaveMaster(const std::string& masterId, const std::string& id)
{
    if (!store.emplace(id, masterId).second)
        throw std::logic_error(id + " has a master already");
}

void RelationService::OnInit()
{
    store.clear();
    sub.clear();
}

}
