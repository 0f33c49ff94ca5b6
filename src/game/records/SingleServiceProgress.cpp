/*
 * Handles the offline player's characters, kept by their position in the table, and challenge
 * maps, kept by id. Buying and upgrading check the key, find the price and go through
 * PayForCharacter, which puts payment and change into one save. Win does the same for the best
 * time, the trophies, the rewards and the last map won. The JSON maps are changed in memory first
 * and reach the store through SaveCharacter and SaveChallengeMap.
 */
#include "game/records/SingleService.h"

#include "game/rules/tables/DefineManager.h"

#include <algorithm>

// Characters and challenge maps.
namespace Qel {

using MapData::Strategy::DefineManager;

// The test for negatives is needed: cmp_less compares true values, so -1 counts as less than the
// size.
static bool IsCharacterKey(int32_t key)
{
    return key >= 0 && std::cmp_less(key, DefineManager::single().GetCharacterList().size());
}

static bool IsChallengeMap(int32_t id)
{
    return std::ranges::count(DefineManager::single().GetChallengeMapList(), id,
                              &MapData::Strategy::ChallengeMap::Id) > 0;
}

static const MapData::Strategy::Character& CharacterAt(int32_t key)
{
    if (!IsCharacterKey(key))
        throw DataError(Format("there is no character at position {0}", key));
    return DefineManager::single().GetCharacterList()[static_cast<size_t>(key)];
}

int32_t SingleService::GetAttrId(std::string_view attribute)
{
    return DefineManager::single().GetRelationGroupId("character", attribute);
}

Json SingleService::GetCharacterDefaultData()
{
    return Json::Object({{std::to_string(GetAttrId("level")), 1}, {std::to_string(GetAttrId("trophy")), 0}});
}

Value SingleService::GetCharacterData(const Json& data)
{
    ValueMap entries;
    for (const auto& group : DefineManager::single().GetRelationGroupList())
        if (const std::string id = std::to_string(group.Id); group.Type == "character")
            entries.emplace_back(id, data[id].ToInt());
    return Value::Map(std::move(entries));
}

// Ownership is the presence of a JSON object under the key, so adding the default data is what
// makes a character owned.
bool SingleService::IsOwned(int32_t key) const
{
    return characterMap[std::to_string(key)].IsObject();
}

Json SingleService::GetCharacter(int32_t key) const
{
    return IsOwned(key) ? characterMap[std::to_string(key)] : GetCharacterDefaultData();
}

int32_t SingleService::GetCharacterAttr(int32_t key, std::string_view attribute) const
{
    return GetCharacter(key)[std::to_string(GetAttrId(attribute))].ToInt();
}

void SingleService::AddCharacter(int32_t key, const Json& data)
{
    characterMap.Set(std::to_string(key), data);
}

// The character must be owned. For another one GetCharacter returns new default data, and the
// value set there is lost.
void SingleService::SetCharacterAttr(int32_t key, std::string_view attribute, int32_t value)
{
    GetCharacter(key).Set(std::to_string(GetAttrId(attribute)), value);
}

void SingleService::AddDataCharacter(int32_t key, std::string_view attribute, int32_t amount)
{
    // Added in 64 bits and then clamped, so a large amount stops at the limit instead of wrapping
    // round.
    SetCharacterAttr(key, attribute, Saturated(int64_t(GetCharacterAttr(key, attribute)) + amount));
    SaveCharacter();
}

void SingleService::AddDataCharacter(std::string_view attribute, int32_t amount)
{
    AddDataCharacter(GetSelectCharacterId(), attribute, amount);
}

void SingleService::SelectCharacter(int32_t key)
{
    Store("single-character", key);
}

int32_t SingleService::GetSelectCharacterId() const
{
    const int32_t key = StoredNumber("single-character", 0);
    // A stored position that the table does not have reads as 0, the character that OnInit grants.
    return IsCharacterKey(key) ? key : 0;
}

Value SingleService::CharacterRow(int32_t key, bool owned, bool selected) const
{
    return ValueArray{key, CharacterAt(key).Id, GetCharacterData(GetCharacter(key)), owned, selected};
}

Value SingleService::Characters() const
{
    ValueArray rows;
    for (int32_t key = 0; IsCharacterKey(key); key++)
        rows.push_back(CharacterRow(key, IsOwned(key), IsOwned(key) && key == GetSelectCharacterId()));
    return rows;
}

Value SingleService::CurrentCharacter() const
{
    return CharacterRow(GetSelectCharacterId(), true, true);
}

int32_t SingleService::CurrentCharacterId() const
{
    return CharacterAt(GetSelectCharacterId()).Id;
}

int32_t SingleService::CurrentCharacterLevel() const
{
    return GetCharacterAttr(GetSelectCharacterId(), "level");
}

bool SingleService::PayForCharacter(const Value& price, const std::function<void()>& action)
{
    // SaveCharacter runs inside the action, so that the new character data and the payment land in
    // the same save.
    const bool isPaid = HandleConsume(price, [&] {
        action();
        SaveCharacter();
    });
    // Told only after HandleConsume has returned, so a listener that throws does not roll back a
    // payment already saved.
    if (isPaid)
        ChangeInfo();
    return isPaid;
}

bool SingleService::BuyCharacter(int32_t key)
{
    if (!IsCharacterKey(key) || IsOwned(key))
        return false;
    return PayForCharacter(CharacterAt(key).Consume, [&] { AddCharacter(key, GetCharacterDefaultData()); });
}

bool SingleService::UpgradeCharacter(int32_t key)
{
    // Reading before the key is checked does no harm, since an unknown key gives the default data.
    const int32_t level = GetCharacterAttr(key, "level");
    if (!IsCharacterKey(key) || !IsOwned(key) || level < 1)
        return false;
    // Row 0 holds the price of going from level 1 to 2, row 1 from 2 to 3. The test for a level
    // under 1 keeps the subtraction from becoming a huge index. Where there is no row, the upgrade
    // is refused.
    const Value* row =
        DefineManager::single().GetConfig().CharacterConsume.Find(static_cast<size_t>(level - 1));
    return row && PayForCharacter(row->At(1), [&] { SetCharacterAttr(key, "level", level + 1); });
}

Value SingleService::ChallengeMaps() const
{
    ValueMap times;
    // Walks the table and not the stored times, so a time whose map has left the table is kept but
    // not listed.
    for (const auto& map : DefineManager::single().GetChallengeMapList())
        if (const std::string id = std::to_string(map.Id); challengeMapMap.Has(id))
            times.emplace_back(id, challengeMapMap[id]["time"].ToInt());
    return Value::Map(std::move(times));
}

void SingleService::SelectChallengeMap(int32_t id)
{
    Store("single-challengeMap", id);
}

int32_t SingleService::GetSelectChallengeMapId() const
{
    // Map 1 when none was selected. Unlike the last map won, the id is not checked against the
    // table.
    return StoredNumber("single-challengeMap", 1);
}

void SingleService::FinishChallengeMap(int32_t id)
{
    Store("single-challengeMap-finish", id);
}

int32_t SingleService::GetFinishChallengeMapId() const
{
    const int32_t id = StoredNumber("single-challengeMap-finish", 0);
    return IsChallengeMap(id) ? id : 0;
}

double SingleService::KeepBestTime(int32_t mapId, int32_t seconds)
{
    const std::string id = std::to_string(mapId);
    const double best = challengeMapMap[id]["time"].ToNumber();
    // A best time of 0 stands for none, so the first win is stored. After a best of 90, a win in
    // 75 replaces it and one in 90 or 120 does not; in each case 90 is returned.
    if (best == 0 || best > seconds)
    {
        challengeMapMap.Set(id, Json::Object({{"time", seconds}}));
        SaveChallengeMap();
    }
    return best;
}

Value SingleService::Win(const MapData::Strategy::ChallengeMap& map, int32_t seconds)
{
    const auto results = map.WinResult.Items();
    // The account's "trophyAll" reward also sets what the selected character earns. A reward of 5
    // adds 5 to the character's "trophy" here and 5 to the account in HandleResult; without such a
    // row the character gets 0.
    const auto trophies = std::ranges::find(results, GetUserAttrId("trophyAll"),
                                            [](const Value& result) { return result.At(1).ToInt32(); });
    // Declared outside the change because the answer needs the earlier best time after the save.
    double best = 0;
    InOneSave([&] {
        best = KeepBestTime(map.Id, seconds);
        AddDataCharacter("trophy", trophies == results.end() ? 0 : trophies->At(2).ToInt32());
        HandleResult(map.WinResult);
        // Progress goes by the size of the id: winning map 2 again after map 5 still pays and may
        // improve the time, but leaves 5 as the last map won.
        if (map.Id > GetFinishChallengeMapId())
        {
            SetUserAttr("singleBattle", map.Id);
            FinishChallengeMap(map.Id);
        }
    });
    return ValueArray{true, map.WinResult, best, seconds};
}

Value SingleService::Lose(const MapData::Strategy::ChallengeMap& map)
{
    // The zeros hold the places that the best time and the seconds have in Win's answer.
    return ValueArray{false, map.LoseResult, 0, 0};
}

}
