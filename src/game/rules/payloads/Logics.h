/*
 * Defines payloads that are filled field by field or by a factory and flattened by Object into a
 * positional array. The order inside Object is the format, so inserting or moving a value there
 * shifts the slots after it. Some records hold their target by value and others through a DataRef,
 * which has to be set before they are written.
 */
#pragma once

#include "game/mapdata/changes/OperateData.h"
#include "game/rules/props/DefineType.h"

// What the move and touch schedules tell the map server to do. The client only writes them.
namespace Qel::MapData::Strategy {

// The numbers are sent as a byte, so they are part of the format and must not be renumbered.
enum class TargetRange : uint8_t
{
    Distance = 0,
    Position = 1
};

// A direct that an object may use.
struct Behavior : ListedData<Behavior>
{
    Behavior(int32_t id, bool needCool) : Id(id), NeedCool(needCool) {}
    Value Object() const override { return ValueArray{Id, NeedCool}; }

    int32_t Id;
    bool NeedCool;
};

// Built through the factories, which preset the two flags, and then extended with BindBehavior
// where directs are needed.
struct AttackLogic : SubmitData
{
    // Gives the same record as Defend with follow set to true.
    static AttackLogic Defense(TargetRange range) { return Make(true, true, range); }
    static AttackLogic Defend(bool follow, TargetRange range) { return Make(follow, true, range); }
    static AttackLogic AutoAttack(std::vector<Vec2i> pass, TargetRange range);
    static AttackLogic Attack(std::vector<Vec2i> pass, TargetRange range);
    // Gives the same record as Defend with follow set to false: no path and no following.
    static AttackLogic Attack(TargetRange range) { return Make(false, true, range); }
    static AttackLogic Move(std::vector<Vec2i> pass);

    AttackLogic& BindBehavior(const std::vector<Behavior>& behaviors);
    Value Object() const override;

    bool Follow = false;
    bool CanAttack = false;
    TargetRange Range = TargetRange::Distance;
    std::vector<Vec2i> Pass;
    // Written as a nested list, one id and cooling flag per entry; it stays empty unless
    // BindBehavior is called.
    std::vector<Behavior> Behaviors;

private:
    // The default path lets the factories that take only a range leave it empty.
    static AttackLogic Make(bool follow, bool canAttack, TargetRange range, std::vector<Vec2i> pass = {});
};

struct ListenLogic : SubmitData
{
    // For partners, for enemies, and for all.
    static ListenLogic Buffer(std::vector<Vec2i> nodes, std::vector<uint8_t> events, bool switchListen);
    static ListenLogic Defend(std::vector<Vec2i> nodes, std::vector<uint8_t> events, bool switchListen);
    static ListenLogic Recieve(std::vector<Vec2i> nodes, std::vector<uint8_t> events, bool switchListen);

    Value Object() const override;

    std::vector<Vec2i> Nodes;
    // Decides whose events count; it goes out as a 32-bit number between the cells and the events.
    TargetIdentity Identity;
    std::vector<uint8_t> Events;
    bool Switch = false;
};

// The array has a single slot, which holds all the cells together.
struct SearchLogic : SubmitData
{
    static SearchLogic Search(std::vector<Vec2i> nodes);
    Value Object() const override;

    std::vector<Vec2i> Nodes;
};

struct ReturnLogic : SubmitData
{
    Value Object() const override { return ValueArray{BuildId}; }

    // Kept as a Value, so the id goes out in whatever form it was given.
    Value BuildId;
};

struct TauntLogic : SubmitData
{
    Value Object() const override;

    int32_t Distance = 0;
    TargetRange Range = TargetRange::Distance;
    Vec2i Position;
    TargetIdentity Identity;
    std::string LogicKey;
};

// The target is held by value, so the record can be written even with its defaults.
struct RepairLogic : SubmitData
{
    Value Object() const override { return ValueArray{Target.Object(), Repeat, Second, Health}; }

    BaseData Target;
    int32_t Repeat = 0;
    int32_t Second = 0;
    int32_t Health = 0;
};

// The two cells go into separate slots, Position first; swapping them would reverse the teleport.
struct TeleportLogic : SubmitData
{
    Value Object() const override;

    Vec2i Position;
    Vec2i Target;
};

// Object dereferences Target, so it must be set first. The three parameters are always written, as
// 0 when the event does not use them.
struct TargetLogic : SubmitData
{
    Value Object() const override { return ValueArray{Target->Object(), Event, Params1, Params2, Params3}; }

    DataRef Target;
    int32_t Event = 0;
    int32_t Params1 = 0;
    int32_t Params2 = 0;
    int32_t Params3 = 0;
};

struct BuffLogic : SubmitData
{
    Value Object() const override { return ValueArray{Target->Object(), BuffId, Operate}; }

    // Must be set before Object is called, which dereferences it.
    DataRef Target;
    int32_t BuffId = 0;
    // 1 adds the buff, 2 clears it.
    int32_t Operate = 0;
};

// Create is always written, while Success and Destroy may be left empty and then go out as nil.
struct BuildLogic : SubmitData
{
    Value Object() const override;

    uint8_t Type = 0;
    std::vector<Vec2i> Positions;
    int32_t Second = 0;
    int32_t TimeIndex = 0;
    CreateOperateData Create;
    std::optional<EventData> Success;
    std::optional<EventData> Destroy;
    uint8_t DestroyEvent = 0;
    std::string SuccessKey;
};

// Both numbers are always written, the seconds first.
struct DestroyLogic : SubmitData
{
    Value Object() const override { return ValueArray{Second, AttrIndex}; }

    int32_t Second = 0;
    int32_t AttrIndex = 0;
};

}
