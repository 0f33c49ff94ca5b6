/*
 * Keeps the account's values and is the one way to the disk for the whole profile. Store puts a
 * new value into unsaved, and the outermost InOneSave hands that buffer to the data cache and
 * saves it. StoredNumber looks in the buffer first, so a later step of a change sees what an
 * earlier one set. OnInit has to run before the other calls, since it loads the two JSON maps and
 * the level thresholds; payments and rewards are built on top of this.
 */
#include "game/records/SingleService.h"

#include "engine/tree/ProcessWide.h"
#include "framework/core/LogTools.h"
#include "framework/core/stores/CacheStore.h"
#include "framework/core/stores/CacheTools.h"
#include "game/rules/tables/DefineManager.h"

#include <algorithm>

// The store and the account.
namespace Qel {

using MapData::Strategy::DefineManager;

namespace {

constexpr int32_t firstGold = 9999;
constexpr const char* characterMapKey = "single-characterMap";
constexpr const char* challengeMapMapKey = "single-challengeMapMap";

std::string UserAttrKey(int32_t id)
{
    return Format("single-attr-{0}", id);
}

// One flipped bit can take a part of the profile and leave the rest readable. Gold and characters are there
// from the first save on, best times and the last map from the first win.
bool IsProfileWhole()
{
    const auto has = [](const char* key) {
        return Json::ParseOrMissing(DataCache().GetString(key)).Count() > 0;
    };
    // Each side tests a pair that must agree. A new store passes, since both halves of each pair
    // are absent.
    return has(characterMapKey) == DataCache().HasKey(UserAttrKey(SingleService::GetUserAttrId("gold"))) &&
           has(challengeMapMapKey) == (DataCache().GetInt("single-challengeMap-finish") != 0);
}

}

std::shared_ptr<SingleService> SingleService::single()
{
    return ProcessWide<SingleService>::Shared();
}

void SingleService::OnInit()
{
    if (!IsProfileWhole())
        CacheTools::GoBackInData(IsProfileWhole);
    // Read after the check, so that the maps come from the store as GoBackInData leaves it.
    LoadMaps();
    expList.clear();
    for (const Value& threshold : DefineManager::single().GetConfig().AccountXP.Items())
        expList.push_back(threshold.ToInt32());
    InOneSave([this] {
        // No characters means a first run or a profile that lost them. Gold of 12000 then stays,
        // while 500 is raised to 9999.
        if (characterMap.Count() == 0)
        {
            AddCharacter(0, GetCharacterDefaultData());
            SaveCharacter();
            // More than that is left of a damaged profile.
            SetUserAttr("gold", std::max(firstGold, GetUserAttr("gold")));
        }
        CheckLevel();
    });
}

void SingleService::LoadMaps()
{
    characterMap = CacheTools::GetObjVal(characterMapKey);
    challengeMapMap = CacheTools::GetObjVal(challengeMapMapKey);
}

void SingleService::SaveCharacter()
{
    Store(characterMapKey, characterMap.Write());
}

void SingleService::SaveChallengeMap()
{
    Store(challengeMapMapKey, challengeMapMap.Write());
}

void SingleService::InOneSave(const std::function<void()>& change)
{
    // A nested call only runs its change; the outermost one saves. An exception must therefore
    // travel all the way out: if it is caught in between, the half-done change is saved with the
    // rest.
    if (isCollecting)
        return change();
    isCollecting = true;
    try
    {
        change();
    }
    catch (...)
    {
        isCollecting = false;
        unsaved.clear();
        // Clearing unsaved undoes the stored values, but the character and challenge maps are
        // changed in memory directly and have to be read again.
        LoadMaps();
        throw;
    }
    isCollecting = false;
    // At once, since another thread may save the store at any time.
    DataCache().SetObjects(ValueMap(unsaved.begin(), unsaved.end()));
    unsaved.clear();
    CacheTools::SaveData();
}

// Outside a collected change, each call is a save of its own. Wrap several setters in InOneSave
// when they belong together.
void SingleService::Store(std::string key, Value value)
{
    InOneSave([&] { unsaved.insert_or_assign(std::move(key), std::move(value)); });
}

int32_t SingleService::StoredNumber(const std::string& key, int32_t defaultValue) const
{
    const auto changed = unsaved.find(key);
    return changed == unsaved.end() ? CacheTools::GetVal(key, defaultValue) : changed->second.ToInt32();
}

// Unlike StoredNumber, this does not look in unsaved: within a collected change it still gives the
// name from before.
std::string SingleService::GetUserName() const
{
    return CacheTools::GetVal("single-userName", "体验玩家");
}

void SingleService::SetUserName(std::string_view name)
{
    Store("single-userName", name);
}

std::string SingleService::GetUserAvatar() const
{
    return CacheTools::GetVal("single-avatar", "adult_1");
}

void SingleService::SetUserAvatar(std::string_view avatar)
{
    Store("single-avatar", avatar);
}

int32_t SingleService::GetUserAttrId(std::string_view key)
{
    return DefineManager::single().GetRelationGroupId("user", key);
}

int32_t SingleService::GetUserAttr(int32_t id) const
{
    return StoredNumber(UserAttrKey(id), 0);
}

void SingleService::SetUserAttr(int32_t id, int32_t value)
{
    Store(UserAttrKey(id), value);
}

Value SingleService::GetUserData() const
{
    ValueMap data;
    for (const auto& group : DefineManager::single().GetRelationGroupList())
        if (group.Type == "user")
        {
            data.emplace_back(std::to_string(group.Id), GetUserAttr(group.Id));
            LogTools::NotAnError(" User Data: {0} {1}", group.Id, data.back().second);
        }
    return Value::Map(std::move(data));
}

// Fields are known by position alone, so the fillers must stay. In extend, the attributes are at
// index 4 and the last map won at index 10.
Value SingleService::Self() const
{
    const Value none = Value::Map({});
    const ValueArray extend = {
        "", "", 0, none, GetUserData(), none, none, nullptr, "", 0, GetFinishChallengeMapId(), ""};
    return ValueArray{"0", "000000", GetUserName(), GetUserAvatar(), "", extend};
}

void SingleService::RegisterUserChange(std::function<void(const Value& self)> callback)
{
    changeInfoCb.Set(std::move(callback));
}

void SingleService::ChangeInfo() const
{
    if (changeInfoCb)
        changeInfoCb.Call(Self());
}

Value SingleService::GetResult(std::string_view key, int32_t value)
{
    return ValueArray{"user", GetUserAttrId(key), value};
}

// The whole price is worked out before anything is stored, with one running rest for each
// attribute. With 100 gold, parts of 60 and 60 leave 40 and then -20, so the answer is false and
// nothing changes; 60 and 30 store 10. Payment and action share one save, so an action that throws
// takes the payment back. An empty price runs the action and returns true.
bool SingleService::HandleConsume(const Value& price, const std::function<void()>& action)
{
    std::map<int32_t, int64_t> left;
    for (const Value& part : price.Items())
    {
        const int32_t id = part.At(1).ToInt32();
        int64_t& amount = left.try_emplace(id, GetUserAttr(id)).first->second;
        amount -= part.At(2).ToInt32();
        if (amount < 0)
            return false;
    }
    InOneSave([&] {
        for (const auto& [id, amount] : left)
            SetUserAttr(id, Saturated(amount));
        action();
    });
    return true;
}

void SingleService::HandleResult(const Value& results)
{
    InOneSave([&] {
        for (const Value& result : results.Items())
        {
            const int32_t id = result.At(1).ToInt32();
            // Reads the amount anew for each result, so two results for one attribute add up.
            SetUserAttr(id, Saturated(int64_t(GetUserAttr(id)) + result.At(2).ToInt32()));
        }
        CheckLevel();
    });
}

// Needs ascending thresholds; without any, the level is left alone. With 100 and 300, an xp of 50
// gives level 1 and 100 gives level 2. From 300 on no threshold is greater: the level stays 2, the
// number of thresholds, and xp is set to 300.
void SingleService::CheckLevel()
{
    if (expList.empty())
        return;
    const int32_t xp = GetUserAttr("xp");
    const auto next = std::ranges::find_if(expList, [xp](int32_t threshold) { return xp < threshold; });
    InOneSave([&] {
        SetUserAttr("level", static_cast<int32_t>(next - expList.begin()) + (next == expList.end() ? 0 : 1));
        if (next == expList.end())
            SetUserAttr("xp", expList.back());
    });
}

int32_t SingleService::Saturated(int64_t amount)
{
    return static_cast<int32_t>(std::clamp<int64_t>(amount, INT32_MIN, INT32_MAX));
}

}
