#pragma once

#include "game/mapdata/changes/OperateData.h"
#include "game/rules/payloads/Ability.h"
#include "game/rules/payloads/AttackObject.h"

#include <functional>

namespace Qel::Corvane::Logic {
struct TaskItem;
}

// The work that the map server hands to a client. Reading a record throws DataError.
namespace Qel::MapData::Strategy {

enum class TaskType : uint8_t
{
    Attack,
    DestroyAttack, // the attacker is destroyed afterwards
    Create,
    Update,
    Destroy,
    Direct,
    Buff,
    Reach,
    Touch
};

// A task has a content, which Parse reads, and params, which T reads. Each kind uses one of the two.
class TaskInstance : public DuplexData
{
public:
    using Finished = std::function<void(bool success)>;

    virtual void T(const Value& /*params*/) {}

    // Fill the record from a task of the server, or from params alone.
    void TaskAction(const Corvane::Logic::TaskItem& item, Finished onFinish = {});
    void LocalAction(Finished onFinish, const Value& params);

    // For a task that reports by itself: the report waits for one more Finish for each Alloc.
    void Alloc() { ++holds; }
    void Finish(bool result);

private:
    Finished finish;
    int32_t holds = 0;
};

// A task about one object, carried in the content. The rules also write these, to schedule what follows.
struct ObjectTask : TaskInstance
{
    MapData::DataType DataType;
    Value Id;
    int32_t Identity = 0;
    std::string Key;
    std::optional<Strategy::Ability> Ability;
    Value Params; // key and value in turn, or nil
};

struct PositionTask : ObjectTask
{
    std::optional<PositionInt> GetPosition() const { return Position; }

    std::optional<PositionInt> Position;
};

struct CreateTask : PositionTask
{
    void Parse(const Value& form) override;
    Value Object() const override;

    std::string Name;
    std::vector<DependItem> Depends;
    std::vector<EventItem> Events;
};

struct UpdateTask : PositionTask
{
    void Parse(const Value& form) override;
    Value Object() const override;

    std::vector<DependItem> Depends;
    std::vector<EventItem> Events;
    std::string Scene; // "build", "upgrade", "recovery", "remove" or "unremove"
};

struct DestroyTask : PositionTask
{
    void Parse(const Value& form) override;
    Value Object() const override;

    std::string Scene; // "transfer", "pickup" or none
};

struct DirectTask : ObjectTask
{
    void Parse(const Value& form) override;
    Value Object() const override;

    MapData::DataType TargetDataType;
    Value TargetId; // position bytes for a node
    int32_t DirectId = 0;
};

// A battle, carried in the params. The ids name directs; that of a BuffTask names a buff.
struct BattleTask : TaskInstance
{
    void Parse(const Value&) final {}
    Value Object() const final { return Value::Array(0); }

    Vec2i Center;
};

struct BuffTask : BattleTask
{
    void T(const Value& params) override;

    int32_t Id = 0;
    std::shared_ptr<AttackObject> Self;
};

struct AttackTask : BattleTask
{
    void T(const Value& params) override;

    int32_t Id = 0;
    std::shared_ptr<AttackObject> Self;
    std::vector<std::shared_ptr<AttackObject>> Others;
    std::vector<Vec2i> Positions;
};

struct ReachTask : BattleTask
{
    void T(const Value& params) override;

    int32_t Id = 0;
    std::shared_ptr<AttackObject> First;
    std::shared_ptr<AttackObject> Second;
};

struct TouchTask : BattleTask
{
    void T(const Value& params) override;

    int32_t FirstId = 0;
    int32_t SecondId = 0;
    std::shared_ptr<AttackObject> First;
    std::shared_ptr<AttackObject> Second;
};

}
