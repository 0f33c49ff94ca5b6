#pragma once

#include "engine/base/calls/Slot.h"
#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"
#include "framework/core/interfaces/GameServices.h"

#include <map>

namespace Qel::MapData::Strategy {
struct ChallengeMap;
}

namespace Qel {

// The profile of the offline player: name, attributes, characters and best times, kept in the program's store
// under keys that begin with "single-". It answers in the positional forms of the server's records. A
// leader or a last map won that does not exist counts as not set.
//
// Each operation reaches the disk in one save, so a crash keeps all of a purchase or a win, or none of it.
// The design tables must be loaded first. Main thread.
class SingleService final : public GameService
{
public:
    static std::shared_ptr<SingleService> single();

    // Reads the profile. The first run is granted the first character and some gold.
    void OnInit() override;
    void OnUpdate() override {}
    void OnDestroy() override {}

    std::string GetUserName() const;
    void SetUserName(std::string_view name);
    std::string GetUserAvatar() const;
    void SetUserAvatar(std::string_view avatar);

    // Attributes are the rows of the table "relationGroup", by id or by key.
    static int32_t GetUserAttrId(std::string_view key);
    int32_t GetUserAttr(int32_t id) const;
    int32_t GetUserAttr(std::string_view key) const { return GetUserAttr(GetUserAttrId(key)); }
    void SetUserAttr(int32_t id, int32_t value);
    void SetUserAttr(std::string_view key, int32_t value) { SetUserAttr(GetUserAttrId(key), value); }
    Value GetUserData() const;
    // As UserInfo decodes it.
    Value Self() const;
    // Called with Self after a purchase or an upgrade.
    void RegisterUserChange(std::function<void(const Value& self)> callback);
    void ChangeInfo() const;

    // A character's key is its position in the table. One that is not owned reads as the default data.
    static int32_t GetAttrId(std::string_view attribute);
    static Json GetCharacterDefaultData();
    static Value GetCharacterData(const Json& data);
    Json GetCharacter(int32_t key) const;
    int32_t GetCharacterAttr(int32_t key, std::string_view attribute) const;
    // These two change the memory only, until SaveCharacter.
    void AddCharacter(int32_t key, const Json& data);
    void SetCharacterAttr(int32_t key, std::string_view attribute, int32_t value);
    void SaveCharacter();
    void AddDataCharacter(int32_t key, std::string_view attribute, int32_t amount);
    void AddDataCharacter(std::string_view attribute, int32_t amount);

    void SelectCharacter(int32_t key);
    int32_t GetSelectCharacterId() const;
    // Rows as UserCharacterInfo decodes them.
    Value Characters() const;
    Value CurrentCharacter() const;
    // The id in the table, not the key.
    int32_t CurrentCharacterId() const;
    int32_t CurrentCharacterLevel() const;
    // False, and nothing changes, unless the whole price can be paid and there is something to buy.
    bool BuyCharacter(int32_t key);
    bool UpgradeCharacter(int32_t key);

    // The best time of each map that was won, by the text of its id.
    Value ChallengeMaps() const;
    void SelectChallengeMap(int32_t id);
    int32_t GetSelectChallengeMapId() const;
    void FinishChallengeMap(int32_t id);
    int32_t GetFinishChallengeMapId() const;
    void SaveChallengeMap();
    // Outcomes as MapEndInfo decodes them. A loss pays nothing.
    Value Win(const MapData::Strategy::ChallengeMap& map, int32_t seconds);
    static Value Lose(const MapData::Strategy::ChallengeMap& map);

    // Prices and results are lists of [kind, attribute id, amount].
    static Value GetResult(std::string_view key, int32_t value);
    bool HandleConsume(const Value& price, const std::function<void()>& action);
    void HandleResult(const Value& results);
    // Sets the account's level by its experience, which is capped at the last threshold.
    void CheckLevel();

private:
    // Collects what `change` stores and saves it at its end. They may nest. When it throws, nothing is
    // stored.
    void InOneSave(const std::function<void()>& change);
    void Store(std::string key, Value value);
    int32_t StoredNumber(const std::string& key, int32_t defaultValue) const;
    void LoadMaps();
    static int32_t Saturated(int64_t amount);

    bool IsOwned(int32_t key) const;
    Value CharacterRow(int32_t key, bool owned, bool selected) const;
    bool PayForCharacter(const Value& price, const std::function<void()>& action);
    // Returns the best time before, or 0.
    double KeepBestTime(int32_t mapId, int32_t seconds);

    Json characterMap = Json::Object();
    Json challengeMapMap = Json::Object();
    std::vector<int32_t> expList;
    Slot<const Value&> changeInfoCb;

    std::map<std::string, Value> unsaved;
    bool isCollecting = false;
};

}
