#pragma once

#include "engine/base/calls/Slot.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/match/TestPlayer.h"
#include "game/rules/abilities/AbilityCenter.h"

#include <deque>

namespace Qel::MapData::Strategy {
struct ChallengeMap;
struct MapInitConfig;
}

namespace Qel {

// The local match: plays one challenge map with the authority that the map server has online. It owns the
// players and all objects, applies orders, runs the rules, and shows every change at once through
// BigGameService. Each scene has its own. Main thread.
//
// A build's key is its cell as text, "x,y". An order that cannot be carried out does nothing.
class TestService final : public SceneService<TestService>,
                          public MapData::Strategy::AbilityCenter::Core,
                          public UnitNotice
{
public:
    using TestPlayer = Qel::TestPlayer;
    using AreaPtr = std::shared_ptr<MapData::Strategy::Area>;
    using BuildPtr = std::shared_ptr<MapData::Strategy::Build>;
    using UnitPtr = std::shared_ptr<MapData::Strategy::Unit>;
    using NodePtr = std::shared_ptr<MapData::Strategy::Node>;
    using ItemPtr = std::shared_ptr<MapData::Strategy::Item>;
    using UpdateResult = MapData::UpdateResult;
    using Callback = std::function<void(const Value& row)>;

    // The step of the rules that the next frame runs: Build, Unit, Buff, Area, Check, Wait, and again.
    enum class Status : int32_t
    {
        None,
        Build,
        Unit,
        Buff,
        Check,
        End,
        Wait,
        Area
    };

    static constexpr int32_t localId = 1;
    static constexpr float scoreTime = 5;

    // The game time at which the match clock started, which is before the map was loaded.
    float startTime = 0;
    // A row of the design tables.
    const MapData::Strategy::ChallengeMap* map = nullptr;
    // None before Ready.
    TestPlayer* player = nullptr;
    // The local player first. An eliminated one stays.
    std::deque<TestPlayer> pList;
    // What was destroyed stays in these until the next frame.
    std::vector<BuildPtr> bList;
    std::vector<UnitPtr> uList;
    std::vector<AreaPtr> aList;

    void OnInit() override;
    void OnUpdate() override;
    void SetMap(const MapData::Strategy::ChallengeMap& row) { map = &row; }
    // Makes the players and builds, and starts the rules. The map must be set and its roads loaded.
    void Ready();
    Status GetStatus() const { return status; }
    // The end follows within a round of the rules.
    bool IsDecided() const { return IsLost() || otherPlayerNumber == 0; }

    // Sends a share of the garrison, for whoever holds it; without a route, on the shortest one.
    void Move(std::string_view source, std::string_view target, float share, std::vector<Vec2i> route = {});
    // These three need a build of the local player. A base cannot be changed, and nothing into one.
    void MoveOwn(std::string_view source, std::string_view target, float share);
    void UpdateLevel(std::string_view key);
    void ChangeBuild(std::string_view key, std::string_view kind);
    void SelectCard(int32_t id);
    void ExecuteDirect(int32_t id, uint8_t dataType, const Value& param);

    // Draws three cards, which may repeat; none if the table has none to offer.
    std::vector<int32_t> GetLevelUpCard() const;
    std::vector<int32_t> GetCardList() const;
    std::vector<int32_t> GetDirectList() const;
    Value GetSortList() const;
    // Nil before Ready.
    Value GetInfo() const { return player ? player->InfoRow() : Value(); }
    static int32_t RandomCharacterId();

    void RegisterChangeInfo(Callback callback) { changeInfoCb.Set(std::move(callback)); }
    void RegisterChangeMessage(Callback callback) { changeMessageCb.Set(std::move(callback)); }
    // Without one, a win is not recorded.
    void RegisterEnd(Callback callback) { endCb.Set(std::move(callback)); }

    // Composes the stats of the account, its units and its builds again.
    void RefreshPlayer();
    void RefreshPlayer(TestPlayer& owner);
    // None for an id that is no player.
    TestPlayer* FindPlayer(int32_t id);

    // The three encounters. They take their own references, since they change the lists.
    void Attack(BuildPtr build, UnitPtr unit);
    void Battle(UnitPtr a, UnitPtr b);
    void Reach(UnitPtr unit, BuildPtr build);

    // None of these finds a destroyed object.
    UnitPtr FindUnit(const Value& id) override;
    BuildPtr FindBuild(const Value& id) override;
    BuildPtr BuildAt(Vec2i cell) const;
    std::shared_ptr<MapData::Strategy::Account> FindAccount(int32_t id) override;
    std::vector<std::shared_ptr<MapData::Strategy::StrategyObject>> FindTargets(Vec2i position,
                                                                                int32_t distance) override;

    void CreateBuild(const BuildPtr& build) override;
    void CreateUnit(const UnitPtr& unit) override;
    void CreateArea(const AreaPtr& area) override;
    void DestroyBuild(const BuildPtr& build) override;
    void DestroyUnit(const UnitPtr& unit) override;
    void DestroyArea(const AreaPtr& area) override;
    // The rest is only passed on.
    void CreateNode(const NodePtr& node) override { Scene().CreateNode(node); }
    void CreateItem(const ItemPtr& item) override { Scene().CreateItem(item); }
    void DestroyNode(const NodePtr& node) override { Scene().DestroyNode(node); }
    void DestroyItem(const ItemPtr& item) override { Scene().DestroyItem(item); }
    void UpdateNode(const NodePtr& node, const UpdateResult& r) override { Scene().UpdateNode(node, r); }
    void UpdateUnit(const UnitPtr& unit, const UpdateResult& r) override { Scene().UpdateUnit(unit, r); }
    void UpdateBuild(const BuildPtr& build, const UpdateResult& r) override { Scene().UpdateBuild(build, r); }
    void UpdateItem(const ItemPtr& item, const UpdateResult& r) override { Scene().UpdateItem(item, r); }
    void UpdateArea(const AreaPtr& area, const UpdateResult& r) override { Scene().UpdateArea(area, r); }
    void MessageNode(const NodePtr& node, const EventMessage& m) override { Scene().MessageNode(node, m); }
    void MessageUnit(const UnitPtr& unit, const EventMessage& m) override { Scene().MessageUnit(unit, m); }
    void MessageBuild(const BuildPtr& build, const EventMessage& m) override
    {
        Scene().MessageBuild(build, m);
    }
    void MessageItem(const ItemPtr& item, const EventMessage& m) override { Scene().MessageItem(item, m); }
    void MessageArea(const AreaPtr& area, const EventMessage& m) override { Scene().MessageArea(area, m); }

    void JoinUnit(Vec2i, Velkarn::Elements::UnitElement&) override {}
    void LeaveUnit(Vec2i, Velkarn::Elements::UnitElement&) override {}
    void ReachUnit(Vec2i cell, Velkarn::Elements::UnitElement& unit) override;

private:
    static BigGameService& Scene() { return *BigGameService::single(); }

    // TestServicePlayers.cpp
    TestPlayer& MakePlayer(int32_t identity);
    void CreatePlayer();
    void Open();
    void OpenBuild(const MapData::Strategy::MapInitConfig& site);
    void AddBuild(int32_t id, const BuildPtr& build);
    void RemoveBuild(int32_t id, const BuildPtr& build);
    void Eliminate(TestPlayer& loser);
    void AddExp(int32_t id, int32_t amount, Vec2i cell);
    void AddScore();
    void MakeSort();
    void ReportGain(std::string_view type, int32_t value, Vec2i cell) const;

    // TestServiceOrders.cpp
    BuildPtr BuildOf(std::string_view key) const;
    BuildPtr OwnBuildOf(std::string_view key) const;
    void SendTroop(const BuildPtr& source, Vec2i target, float share, std::vector<Vec2i> route);

    // TestServiceRules.cpp
    Status RunStep();
    void StepBuild(BuildPtr build);
    void StepUnit(UnitPtr unit);
    void StepBuffs();
    bool IsLost() const;
    bool CheckEnd();
    void PassThrough(const UnitPtr& unit);
    void MarchOn(const std::vector<Vec2i>& plan, const BuildPtr& captured);

    // TestService.cpp
    bool IsLive(const UnitPtr& unit) const;
    void AddUnitsAt(Vec2i cell, std::vector<UnitPtr>& units) const;
    void SetHealth(const BuildPtr& build, int32_t health);

    MapData::Strategy::AbilityCenter center{*this};
    std::unordered_map<Vec2i, BuildPtr> bMap;
    // Destroyed since the frame began.
    std::vector<BuildPtr> bcList;
    std::vector<UnitPtr> ucList;
    std::vector<AreaPtr> acList;
    Status status = Status::None;
    float lastScoreTime = 0;
    int32_t unitIndex = 0;
    // Computer players that are not eliminated.
    int32_t otherPlayerNumber = 0;
    Slot<const Value&> changeInfoCb;
    Slot<const Value&> changeMessageCb;
    Slot<const Value&> endCb;
};

}
