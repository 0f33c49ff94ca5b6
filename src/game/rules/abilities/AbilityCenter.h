#pragma once

#include "framework/client/logic/map/EventMessage.h"
#include "game/rules/abilities/AbilityOwner.h"
#include "game/rules/orders/SimulateExecutor.h"
#include "game/rules/payloads/AttackObject.h"
#include "game/rules/payloads/Messages.h"
#include "game/rules/things/MapDataOutput.h"

namespace Qel::MapData::Strategy {

class DirectRelease;
class StrategyObject;

// Plays the rules of a map without the map server. It makes the task that the server would make, resolves it
// on an executor that only records, applies the outcome to the live objects and reports that through its
// Core, so the scene shows a local match as it shows any other. It also composes the objects' stats.
//
// Main thread. Tables that name what is not there throw DataError.
class AbilityCenter final : public Framework::Services::AbilityData
{
public:
    using EventMessage = Corvane::Logic::EventMessage;
    using Snapshot = std::shared_ptr<Strategy::AttackObject>;
    // The recorded outcome of a battle.
    using Outcome = std::unique_ptr<SimulateExecutor>;

    // Each returns null when there is no such object.
    class Tools
    {
    public:
        virtual ~Tools() = default;
        virtual std::shared_ptr<Unit> FindUnit(const Value& id) = 0;
        virtual std::shared_ptr<Build> FindBuild(const Value& id) = 0;
        virtual std::shared_ptr<Account> FindAccount(int32_t id) = 0;
        // The builds and units on the cells within the distance.
        virtual std::vector<std::shared_ptr<StrategyObject>> FindTargets(Vec2i position,
                                                                         int32_t distance) = 0;
    };
    class Core : public Tools, public MapDataOutput
    {
    };

    static constexpr int32_t LevelAbilitySource = 1;
    static constexpr int32_t ScienceAbilitySource = 2;
    static constexpr int32_t PowerAbilitySource = 3;
    static constexpr int32_t InitAccountAbilitySource = 4;
    static constexpr int32_t CardAbilitySource = 5;
    static constexpr int32_t TrickAbilitySource = 6;
    static constexpr int32_t CharacterAbilitySource = 7;
    static constexpr int32_t TransmitAbilitySource = 8;
    static constexpr int32_t TemplateAbilitySource = 9;

    // The core must outlive it.
    explicit AbilityCenter(Core& core) : core(core) {}

    // A player's direct. The parameter is the position bytes of a node, or the id of a unit or a build.
    void ExecuteDirect(std::shared_ptr<Account> account, int32_t id, uint8_t dataType, const Value& param);
    // A direct that `info` releases at `instance`.
    void ExecuteDirect(int32_t id, std::shared_ptr<StrategyObject> info,
                       std::shared_ptr<StrategyObject> instance);
    // One tick of a buff on a build or a unit.
    void ExecuteBuff(const Buff& buff, std::shared_ptr<StrategyObject> self);
    // Ends the buffs of a build or a unit whose time is over.
    void RefreshBuffs(const std::shared_ptr<StrategyObject>& object);
    // The build shoots at the unit, which is destroyed when it falls.
    void Attack(std::shared_ptr<Build> build, std::shared_ptr<Unit> unit);
    // Something has entered the area.
    void TouchArea(std::shared_ptr<Area> area, std::shared_ptr<StrategyObject> data);
    // Lets the area act once for a new interval, and destroys it after its end.
    void RefreshArea(std::shared_ptr<Area> area);

    // A battle by steps: take snapshots, run a task, then apply its outcome to each object. Taking a snapshot
    // leaves "health" and "allHealth" in the object's AttrAbility.
    static Snapshot AttackObject(Unit& unit);
    static Snapshot AttackObject(Build& build);
    static Snapshot AttackObject(const Area& area);
    static Outcome AttackTask(int32_t id, Snapshot self, std::vector<Snapshot> others);
    static Outcome ReachTask(int32_t id, Snapshot first, Snapshot second);
    static Outcome TouchTask(int32_t firstId, Snapshot first, int32_t secondId, Snapshot second);
    void UpdateUnit(std::shared_ptr<Unit> unit, const Snapshot& snapshot, const Outcome& outcome);
    void UpdateBuild(std::shared_ptr<Build> build, const Snapshot& snapshot, const Outcome& outcome);
    void UpdateArea(std::shared_ptr<Area> area, const Snapshot& snapshot, const Outcome& outcome);

    // Attack events that only show a strike.
    static EventMessage MakeAttack(int32_t skillId, int32_t directId, std::vector<ChangeTarget> targets);
    static EventMessage MakeAttack(const Build& attacker, const std::vector<std::shared_ptr<Unit>>& targets);
    static EventMessage MakeAttack(const Unit& attacker, const StrategyObject& target);

    // Compose the stats from the object's level and its account's character, tricks and cards, and report a
    // unit or build as updated. After a change of an account, update it first and then its objects.
    void UpdateEffect(std::shared_ptr<Unit> unit);
    void UpdateEffect(std::shared_ptr<Build> build);
    void UpdateEffect(const std::shared_ptr<Account>& account);

    Framework::Services::AbilityOwner* GetAbilityInstance(const DefineData& data) override;
    Framework::Services::AbilityTargets
    GetSourceEffect(int32_t dataType, const std::string& key, int32_t source,
                    std::span<const Framework::Services::AbilityItem> define) override;
    std::shared_ptr<Framework::Services::AbilityEffect> BaseEffect() override;
    void FillOwner(PropDefineData& instance, Framework::Services::AbilityOwner& owner) override;

private:
    friend DirectRelease;

    // These go by the object's kind, and pass over all but units, builds and areas.
    static Snapshot SnapshotOf(StrategyObject& object);
    void Apply(const std::shared_ptr<StrategyObject>& object, const Snapshot& snapshot,
               const Outcome& outcome);
    void Report(const std::shared_ptr<StrategyObject>& object, const UpdateResult& changes);
    void Report(const std::shared_ptr<StrategyObject>& object, const EventMessage& message);
    // Returns whether it was a unit or a build without health.
    bool DestroyIfFallen(const std::shared_ptr<StrategyObject>& object);
    static EventMessage AttackEvent(const SkillMessage& message);
    void Compose(StrategyObject& object);
    static void TakeSpeed(Unit& unit);
    std::string NextAreaId();

    Core& core;
    int64_t lastAreaId = 0;
};

}
