/*
 * Keeps the timed and permanent buffs of one object and works out which of them count. List holds
 * the entries as they came; the methods that add or remove entries call Update, which rebuilds the
 * cached valid set, lays its effects over a copy of the owner's attributes and sets Change. Packed
 * entries come in through ParseBuff, which turns server seconds into local ones, so later tests
 * can compare them with the local clock. The static helpers build entries, pick the strongest buff
 * of each group for a fight, and sum up a list for display.
 */
#include "game/rules/battle/BattleBuff.h"

#include "framework/client/Client.h"
#include "framework/client/logic/map/ChessData.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/props/AbilityProp.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

namespace {

// End and start times pass through here before they are stored or compared, because IsValid and
// the tick count work with the local clock.
int32_t LocalSecond(int32_t serverSecond)
{
    return WrapInt32(Corvane::Client::FixTimestamp(serverSecond));
}

// A define of 0 marks a buff without a group, so the registry is not asked for it.
std::shared_ptr<const Qel::Group> GroupOfBuff(const Buff& buff)
{
    return buff.define == 0 ? nullptr : BattleManager::single().GetGroup(buff.define);
}

}

BuffInfo::BuffInfo(const Value& form)
    : BuffId(form.At(0).ToInt32()), DataType(form.At(1).ToByte()), Id(form.At(2))
{
}

BattleBuff::BattleBuff(const Value& items)
{
    // Nil leaves the list empty and Change false, since neither Reset nor Update runs.
    if (!items.IsNil())
        Reset(Corvane::Logic::ExtendItem::Array(items));
}

void BattleBuff::Add(std::span<const BuffInfo> infos)
{
    List.insert(List.end(), infos.begin(), infos.end());
    Update();
}

void BattleBuff::Append(const Corvane::Logic::UpdateExtend& data)
{
    List.push_back(ParseBuff(data.Value, data.No));
    Update();
}

void BattleBuff::Remove(const Corvane::Logic::UpdateExtend& data)
{
    // Parsed before the list is touched, so an unreadable entry throws with nothing removed. The
    // entry's times play no part in the match: two sent entries of the same buff and owner with
    // different ends both go.
    const BuffInfo gone = ParseBuff(data.Value, data.No);
    std::erase_if(List, [&](const BuffInfo& info) {
        // Ids that SameId does not match still count as equal when their texts agree.
        return info.IsSent && info.BuffId == gone.BuffId &&
               (BaseData::SameId(info.Id, gone.Id) || BaseData::IdText(info.Id) == BaseData::IdText(gone.Id));
    });
    Update();
}

void BattleBuff::BatchRemove(const Corvane::Logic::UpdateExtend& data)
{
    // A second of 0 or less is no point in time and is not converted. With 0 only the permanent
    // sent entries match, because their Time is 0; a positive second also takes those that end at
    // exactly that second.
    const int32_t until = data.No > 0 ? LocalSecond(data.No) : data.No;
    std::erase_if(List, [&](const BuffInfo& info) { return info.IsSent && info.Time <= until; });
    Update();
}

void BattleBuff::Reset(std::span<const Corvane::Logic::ExtendItem> items)
{
    // Filled apart from List, so that a throw halfway through leaves the old list whole. The swap
    // below replaces all entries, also those that were not sent.
    std::vector<BuffInfo> entries;
    for (const Corvane::Logic::ExtendItem& item : items)
        entries.push_back(ParseBuff(item.Value, item.No));
    List = std::move(entries);
    Update();
}

void BattleBuff::Update()
{
    const int64_t now = TimeTools::CurrentSecond();
    // Holds at most one entry for each buff id. An id gets its place through the first entry that
    // has not ended; later entries of the same id can only replace that one, so a buff's effect is
    // not put on twice.
    valid.clear();
    for (const BuffInfo& info : List)
    {
        const auto held = std::ranges::find(valid, info.BuffId, &BuffInfo::BuffId);
        if (held == valid.end() && info.IsValid(now))
            valid.push_back(info);
        else if (held != valid.end() && (info.Time == 0 || held->Time < info.Time))
            *held = info;
    }

    if (owner)
    {
        // Starts again from the plain attributes each time. Without this copy, effects would pile
        // up with each update, and those of removed buffs would stay.
        owner->AttrAbilityExtend = owner->AttrAbility;
        for (const BuffInfo& info : valid)
            if (const auto buff = BattleManager::single().GetBuff(info.BuffId))
                buff->attrEffect.Effect(owner->AttrAbilityExtend, 1);
    }
    Change = true;
}

std::optional<UpdateResult> BattleBuff::Refresh(std::string_view extend,
                                                const std::function<void(const Buff&)>& execute)
{
    // One reading of the clock serves both the removal and the tick counts, so an entry that
    // survives the removal is not judged by a later second.
    const int64_t now = TimeTools::CurrentSecond();
    if (std::erase_if(List, [&](const BuffInfo& info) { return !info.IsValid(now); }) == 0)
        return std::nullopt;
    Update();

    // By index: running a buff may add to the list.
    for (size_t i = 0; i < List.size(); i++)
    {
        const auto buff = BattleManager::single().GetBuff(List[i].BuffId);
        if (!buff || buff->intervalTime == 0)
            continue;
        // Whole intervals since the start: with a start of 1000, an interval of 10 and now at
        // 1035, this gives 3. The test above keeps a zero interval out of the division.
        const int32_t ticks = WrapInt32((now - List[i].StartTime) / buff->intervalTime);
        // The new count is stored before the buff runs. If the count goes from 1 to 3, the buff
        // runs once, not twice: missed ticks are not made up for.
        if (std::exchange(List[i].Number, ticks) != ticks)
            execute(*buff);
    }
    UpdateResult result;
    result.AddExtend(extend);
    return result;
}

std::vector<BuffInfo> BattleBuff::Current() const
{
    // The cache is only as fresh as the last Update, so entries that have ended since are dropped
    // from the copy. The cache itself stays as it is.
    const int64_t now = TimeTools::CurrentSecond();
    std::vector<BuffInfo> current = valid;
    std::erase_if(current, [&](const BuffInfo& info) { return !info.IsValid(now); });
    return current;
}

std::optional<BuffInfo> BattleBuff::Find(int32_t buffId) const
{
    const auto found = std::ranges::find(valid, buffId, &BuffInfo::BuffId);
    return found == valid.end() ? std::nullopt : std::optional(*found);
}

BuffInfo BattleBuff::MakeBuff(int32_t buffId, const DefineData& data)
{
    BuffInfo info;
    info.BuffId = buffId;
    // Time stays 0 and IsSent false, which makes the entry permanent and keeps it out of reach of
    // Remove and BatchRemove.
    info.DataType = data.GetDataType();
    info.Id = data.GetId();
    return info;
}

std::vector<BuffInfo> BattleBuff::MakeBuff(std::span<const int32_t> buffIds, const DefineData& data)
{
    std::vector<BuffInfo> infos;
    for (const int32_t id : buffIds)
        infos.push_back(MakeBuff(id, data));
    return infos;
}

Value BattleBuff::GenerateBuff(std::span<const int32_t> buffIds, const DefineData& data)
{
    return Wire::Each(buffIds, [&](int32_t id) { return GenerateBuff(id, data); });
}

BuffInfo BattleBuff::ParseBuff(const Value& value, int32_t time)
{
    const Value form = Wire::Unpack(value);
    BuffInfo info(form);
    info.StartTime = LocalSecond(form.At(3).ToInt32());
    info.Number = form.At(4).ToInt32();
    // An end below 1 means that the buff does not end. It must not be converted, or it would
    // become an ordinary time.
    info.Time = time < 1 ? 0 : LocalSecond(time);
    info.IsSent = true;
    return info;
}

std::vector<std::shared_ptr<const Buff>> BattleBuff::ListBuff(std::span<const int32_t> buffIds)
{
    std::vector<std::shared_ptr<const Buff>> buffs;
    for (const int32_t id : buffIds)
        buffs.push_back(BattleManager::single().GetBuff(id));
    return buffs;
}

// Offers the running entries of the list first and then the given ids, and keeps one entry for
// each group by level. Unknown buffs drop out. Buffs without a group go straight into the result,
// repeated ones included.
std::vector<BuffInfo> BattleBuff::DistinctBuff(const DefineData& data, std::span<const int32_t> buffIds,
                                               const BattleBuff& buffs)
{
    struct Strongest
    {
        std::string key;
        int32_t level;
        BuffInfo info;
    };
    std::vector<BuffInfo> distinct;
    std::vector<Strongest> groups;
    const auto offer = [&](const BuffInfo& info) {
        const auto buff = BattleManager::single().GetBuff(info.BuffId);
        if (!buff)
            return;
        const auto group = GroupOfBuff(*buff);
        if (!group)
            return distinct.push_back(info);
        const auto held = std::ranges::find(groups, group->Key, &Strongest::key);
        if (held == groups.end())
            groups.push_back({group->Key, buff->defineLevel, info});
        else if (held->level < buff->defineLevel)
            *held = {group->Key, buff->defineLevel, info};
    };

    const int64_t now = TimeTools::CurrentSecond();
    for (const BuffInfo& info : buffs.List)
        if (info.IsValid(now))
            offer(info);
    for (const int32_t id : buffIds)
        offer(MakeBuff(id, data));
    for (const Strongest& group : groups)
        distinct.push_back(group.info);
    return distinct;
}

BuffResult BattleBuff::GetBattleBuff(const BattleBuff& battleBuff, std::span<const std::string> targetAttr,
                                     std::span<const std::string> targetBuff)
{
    BuffResult result;
    ObjectAttr attrs(BattleManager::Shared());
    for (const BuffInfo& info : battleBuff.Current())
    {
        // Keeps the earliest end and passes over permanent buffs: ends of 0, 500 and 300 give 300.
        // This comes before the lookup, so a buff unknown to the registry counts too.
        if (info.Time > 0 && (result.Time == 0 || info.Time < result.Time))
            result.Time = info.Time;
        const auto buff = BattleManager::single().GetBuff(info.BuffId);
        if (!buff)
            continue;
        buff->attrEffect.Effect(attrs, 1);

        const auto group = GroupOfBuff(*buff);
        // Only groups that the caller asked for are shown, but the effects above are put on for
        // all known buffs.
        if (!group || std::ranges::count(targetBuff, group->Key) == 0)
            continue;
        const auto shown = std::ranges::find(result.Buffs, group->Key, &BuffResult::BuffStatus::Key);
        if (shown == result.Buffs.end())
            result.Buffs.push_back({group->Key, buff->defineLevel});
        else
            shown->Level = std::max(shown->Level, buff->defineLevel);
    }
    for (const std::string& key : targetAttr)
        result.Attrs.push_back({key, attrs.Get(key)});
    return result;
}

}
