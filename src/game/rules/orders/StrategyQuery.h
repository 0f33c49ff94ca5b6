/*
 * Defines the numbers of the map server's commands and the class that sends them. An instance
 * keeps a reference to an executor, which supplies the map, and an account and a side that stay 0
 * until they are bound. The command methods are const and do not depend on each other, so after
 * binding they can be called in any order. The callback type of a method shows how much of the
 * reply its caller gets to see.
 */
#pragma once

#include "game/mapdata/wire/BaseData.h"
#include "game/mapdata/wire/PositionInt.h"
#include "game/rules/props/DefineType.h"

#include <functional>

namespace Qel::MapData {
// Declared only, since the class holds just a reference; the source file includes the full type.
class StandardExecutor;
}

namespace Qel::MapData::Strategy {

// The fixed underlying type lets the enum be passed by value without its enumerators. The
// definition must name uint8_t as well.
enum class BehaviorPattern : uint8_t;

// Sent as a byte, so the position in the list is the value: Normal is 0, AutoAttack 1, Force 2. A
// mode inserted in the middle would renumber those after it.
enum class MoveMode : uint8_t
{
    Normal,
    AutoAttack,
    Force,
    Defense,
    Patrol,
    Follow,
    Assist,
    Final
};

// The numbers go out as they stand, cast to one byte by Send. Adding an entry inside a run shifts
// the rest of that run, and no value may pass 255.
enum class QueryEvent : uint8_t
{
    // Takes 0, so that the commands start with Create at 1. No method here sends it.
    first,
    Create,
    Update,
    Upgrade,
    Destroy,
    UseDirect,
    CreateUnit,
    MoveUnit,
    FlyUnit,
    CreateBuild,
    RobotUnit,
    ResetNode,
    PutUnit,
    DownUnit,
    DependUpdate,
    ChangeTargetMode,
    ChangeAi,
    ChangeBehaviorPattern,
    TrainUnit,
    RepairUnit,
    // Starts a second run: counting on from RepairUnit, which is 19, would have given 20.
    // RandomPosition is then 200 and the last entry 203.
    ValidPosition = 199,
    RandomPosition,
    RandomPositionWithNode,
    TriggerEvent,
    CreateUnitGroupToTargetQuery
};

// A player's commands to the map server, on the executor's current map. They change nothing here: what they
// bring about comes back as changes of the map. Callbacks are optional. They run on the main thread, or at
// once when there is no connection.
class StrategyQuery
{
public:
    // Called after a failure too.
    using Done = std::function<void()>;
    using Ok = std::function<void(bool success)>;
    // None after a failure.
    using Positions =
        std::function<void(const std::optional<std::vector<std::optional<PositionInt>>>& cells)>;
    using UnitIds = std::span<const std::string>;
    using Reply = std::function<void(const Value& reply)>;

    // The executor must outlive it.
    explicit StrategyQuery(const StandardExecutor& executor);

    // Both return the object itself, so they can be chained before a command.
    StrategyQuery& BindAccount(int32_t id);
    StrategyQuery& BindIdentity(int32_t side);

    void Create(uint8_t type, const Value& id, std::string_view key, const Value& data,
                Done callback = {}) const;
    void Update(uint8_t type, const Value& id, std::string_view scene, Done callback = {}) const;
    void Upgrade(uint8_t type, const Value& id, Done callback = {}) const;
    void Destroy(uint8_t type, const Value& id, Done callback = {}) const;
    void UseDirect(uint8_t type, const Value& id, int32_t directId, const Value& param,
                   Done callback = {}) const;
    // For a use aimed at a target and a cell; the overload without them leaves those two places
    // empty.
    void UseDirect(uint8_t type, const Value& id, int32_t directId, uint8_t target, Vec2i position,
                   const Value& param, Done callback = {}) const;
    void CreateUnit(std::string_view key, Vec2i position, std::string_view name, int32_t level,
                    std::string_view templateKey, Done callback = {}) const;
    void CreateUnit(std::string_view key, std::optional<PositionInt> position, std::string_view name,
                    int32_t level, std::string_view templateKey, Done callback = {}) const;
    void MoveUnit(const std::string& unitId, MoveMode moveMode, DataType dataType, const Value& id,
                  int32_t distance, Ok callback = {}) const;
    // The span only views the ids, so they must stay alive during the call.
    void MoveUnit(UnitIds unitIds, MoveMode moveMode, DataType dataType, const Value& id, int32_t distance,
                  Ok callback = {}) const;
    void FlyUnit(std::string_view unitId, Vec2i position, Ok callback = {}) const;
    void CreateBuild(std::string_view key, Vec2i position, Done callback = {}) const;
    void RobotUnit(std::string_view unitId, Vec2i position, bool flag, Ok callback = {}) const;
    void ResetNode(std::string_view key, Vec2i position, Done callback = {}) const;
    // Success is judged differently from the other Ok commands: a reply other than nil can count
    // as success too.
    void PutUnit(UnitIds unitIds, std::optional<PositionInt> position, Ok callback = {}) const;
    void DownUnit(UnitIds unitIds, Ok callback = {}) const;
    void DependUpdate(uint8_t type, const Value& id, std::span<const uint8_t> targetTypes,
                      std::span<const std::string> targetKeys, std::string_view scene) const;
    void ChangeTargetMode(std::string_view unitId, TargetMode targetMode, Ok callback = {}) const;
    void ChangeAi(std::string_view unitId, TargetMode aiMode, Ok callback = {}) const;
    void ChangeBehaviorPattern(std::string_view unitId, BehaviorPattern pattern, Ok callback = {}) const;
    void TrainUnit(std::string_view unitId, bool isAd, bool speed, Ok callback = {}) const;
    void RepairUnit(std::string_view unitId, bool isAd, bool speed, Ok callback = {}) const;
    void GetValidPositions(std::span<const Vec2i> positions, int32_t canType, bool canFix, bool canSeat,
                           Positions callback = {}) const;
    // The callback may get a list with empty entries, so each position has to be tested before it
    // is used.
    void GetRandomPositions(int32_t canType, bool canFix, bool canSeat, int32_t number,
                            Positions callback = {}) const;
    void GetRandomPositionsWithNode(Vec2i center, int32_t radius, int32_t canType, bool canFix, bool canSeat,
                                    int32_t number, Positions callback = {}) const;
    // The source may be null, for an event that nobody in particular causes; the target is
    // required.
    void TriggerEvent(const DefineData& target, int32_t event, int32_t value, const DefineData* from,
                      Done callback = {}) const;
    void CreateUnitGroupToTarget(int32_t groupId, Vec2i startPosition, Vec2i targetPosition,
                                 Done callback = {}) const;

    // Sends a command; the cooperation channel's QueryMap, unless it is replaced.
    std::function<void(const std::string& mapNoId, int32_t accountId, int32_t identity, uint8_t event,
                       Value params, Reply reply)>
        QueryFunc;

private:
    void Send(QueryEvent event, ValueArray params, Reply reply) const;

    // Being a reference, it cannot be pointed at another executor later, and it makes the class
    // copyable but not assignable.
    const StandardExecutor& executor;
    int32_t accountId = 0;
    int32_t identity = 0;
};

}
