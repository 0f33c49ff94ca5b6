/*
 * Holds a list of the buffs in force and reports arrivals and departures to a notice, if there is
 * one. Init empties the old list and fills it from the battle data; Refresh compares again later,
 * and Check takes out buffs whose time is over. Clear reports the rest as gone and makes Refresh
 * do nothing until the next Init.
 */
#include "game/battlefield/skins/BuffManager.h"

#include "engine/base/Log.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/base/json/Json.h"
#include "framework/attributes/definitions/Buff.h"
#include "framework/core/settings/BuffTools.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/rules/battle/BattleManager.h"

const FieldTable& BuffManager::Fields()
{
    static const FieldTable table = FieldTable::Of<BuffManager>("BuffManager");
    return table;
}

void BuffManager::Init(const BattleBuff* battleBuff, Notice* effectNotice)
{
    // Runs before the new notice is stored, so that the old one hears of the removals.
    Clear();
    init = true;
    notice = effectNotice;
    if (battleBuff)
        Refresh(*battleBuff);
}

void BuffManager::Refresh(const BattleBuff& battleBuff)
{
    if (!init)
        return;
    const std::vector<BuffInfo> current = battleBuff.Current();
    // Goes through a copy, because RemoveBuff erases from the list.
    for (const Entry& entry : std::vector(buffList))
        if (std::ranges::count(current, entry.buff->refInfo.id, &BuffInfo::BuffId) == 0)
            RemoveBuff(*entry.buff);
    for (const BuffInfo& info : current)
        if (const BuffPtr buff = GetBuff(info.BuffId))
            AddBuff(buff, info);
}

void BuffManager::AddBuff(const BuffPtr& buff, const BuffInfo& info)
{
    Log::NotAnError("AddBuff: {0}", buff->ToString());
    if (const auto known = std::ranges::find(buffList, buff, &Entry::buff); known != buffList.end())
    {
        // A buff that is already listed only gets its new info; its effect is not announced twice.
        known->info = info;
        return;
    }
    buffList.push_back({buff, info});
    if (notice)
        notice->AddEffect(*buff);
}

void BuffManager::RemoveBuff(const Qel::Buff& buff)
{
    Log::NotAnError("RemoveBuff: {0}", buff.ToString());
    const auto known =
        std::ranges::find(buffList, &buff, [](const Entry& entry) { return entry.buff.get(); });
    if (known == buffList.end())
        return;
    // Holds the buff until RemoveEffect has returned, as the erased entry may have been its last
    // owner.
    const BuffPtr removed = known->buff;
    buffList.erase(known);
    if (notice)
        notice->RemoveEffect(*removed);
}

void BuffManager::Clear()
{
    init = false;
    // The list is empty before the first call to the notice.
    for (const Entry& entry : std::exchange(buffList, {}))
        if (notice)
            notice->RemoveEffect(*entry.buff);
}

BuffManager::BuffPtr BuffManager::GetBuff(int32_t id)
{
    return Qel::MapData::Strategy::BattleManager::single().GetBuff(id);
}

Json BuffManager::GetBuffList() const
{
    const Json list = Json::Array();
    for (const auto& [buff, info] : buffList)
        if (!buff->effect.empty())
            list.Append(Json::Object({{"key", buff->effect}, {"number", info.Number}}));
    return list;
}

Json BuffManager::GetSimpleBuffList() const
{
    const Json list = Json::Array();
    std::vector<std::string> listed;
    for (const Entry& entry : buffList)
    {
        const std::string text = Qel::BuffTools::Get(entry.buff->effect);
        // Effects that share a text give one entry.
        if (text.empty() || std::ranges::count(listed, text) > 0)
            continue;
        listed.push_back(text);
        list.Append(Json::Object({{"key", text}}));
    }
    return list;
}

bool BuffManager::Check()
{
    if (Clock::GameTime() - lastTime <= 1)
        return false;
    const int64_t now = Qel::MapData::TimeTools::CurrentSecond();
    for (const Entry& entry : buffList)
        if (CheckTime(entry.info, now))
        {
            // The loop must end here, since the erase has made its iterators invalid. `lastTime`
            // stays as it is, so the next call may remove another at once. With Time = 100 a buff
            // goes at second 101, not at 100.
            RemoveBuff(*entry.buff);
            return true;
        }
    lastTime = Clock::GameTime();
    return false;
}
