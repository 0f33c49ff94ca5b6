/*
 * Builds one side of a battle from a snapshot and keeps track of the buffs it holds. Buffs sit in
 * one flat list, and from it NoteGroup derives the grouped ids and the strongest buff for each
 * define. AddBuff extends these two and RemoveBuff rebuilds them, so they must change together
 * with the list.
 */
#include "game/rules/battle/SceneObjectAttr.h"

#include "game/rules/battle/BattleManager.h"
#include "game/rules/battle/ShowAttr.h"

#include <algorithm>

using Qel::MapData::Strategy::BattleManager;

// The snapshot is moved into data first, so the later members must read data and not the
// parameter.
SceneObjectAttr::SceneObjectAttr(std::shared_ptr<AttackObject> snapshot)
    : data(std::move(snapshot)),
      objectAttr(std::span<const int32_t>(data->AttrAbility), BattleManager::Shared()),
      buffInfos(Qel::MapData::Strategy::BattleBuff::DistinctBuff(*data, data->BuffAbility,
                                                                 *data->BuffAbilityExtend))
{
    objectAttr.Set(GAME_OBJECT_ATTR::Identity, data->Identity);
    objectAttr.Set(GAME_OBJECT_ATTR::Account, data->AccountId);
}

int32_t SceneObjectAttr::Health() const
{
    return objectAttr.Get(GAME_OBJECT_ATTR::HEALTH);
}

bool SceneObjectAttr::IsOwner(const BuffInfo& info) const
{
    return data->DataType == info.DataType && Qel::MapData::BaseData::SameId(data->Id, info.Id);
}

void SceneObjectAttr::AddBuff(const BuffInfo& info)
{
    buffInfos.push_back(info);
    NoteGroup(info);
}

void SceneObjectAttr::RemoveBuff(const BuffInfo& info)
{
    // The id is copied because info may refer to an entry of this very list, which the erasing
    // moves about.
    std::erase_if(buffInfos, [id = info.BuffId](const BuffInfo& held) { return held.BuffId == id; });
    groupedBuffIds.clear();
    strongestOfGroup.clear();
    // Starting over lets the next strongest buff take the place of a removed one.
    for (const BuffInfo& held : buffInfos)
        NoteGroup(held);
}

// A buff that the registry does not know, or whose define is 0, belongs to no group. On equal
// levels the earlier entry stays.
void SceneObjectAttr::NoteGroup(const BuffInfo& info)
{
    const auto buff = BattleManager::single().GetBuff(info.BuffId);
    if (!buff || buff->define == 0)
        return;
    BuffInfo& held = strongestOfGroup.try_emplace(buff->define, info).first->second;
    if (BattleManager::single().GetBuff(held.BuffId)->defineLevel < buff->defineLevel)
        held = info;
    groupedBuffIds.push_back(info.BuffId);
}

bool SceneObjectAttr::ContainsBuff(const Qel::Buff* buff) const
{
    return buff && std::ranges::count(groupedBuffIds, buff->refInfo.id) > 0;
}

// A define of 0 never has an entry, so such a buff may be taken. One of equal level has to wait
// until the held one ends before time.
bool SceneObjectAttr::FilterBuff(const Qel::Buff* buff, int32_t time) const
{
    if (!buff)
        return false;
    const auto held = strongestOfGroup.find(buff->define);
    return held == strongestOfGroup.end() || held->second.Time < time ||
           BattleManager::single().GetBuff(held->second.BuffId)->defineLevel < buff->defineLevel;
}

// Matches the buff's own group list, not its define, and searches the buffs from the snapshot as
// well.
std::vector<SceneObjectAttr::BuffInfo> SceneObjectAttr::FindByGroup(int32_t group) const
{
    std::vector<BuffInfo> found;
    for (const BuffInfo& info : buffInfos)
        if (const auto buff = BattleManager::single().GetBuff(info.BuffId);
            buff && std::ranges::count(buff->group, group) > 0)
            found.push_back(info);
    return found;
}
