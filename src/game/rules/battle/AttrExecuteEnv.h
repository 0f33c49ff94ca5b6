#pragma once

#include "framework/attributes/evaluation/AttrEnv.h"
#include "game/mapdata/builders/OperateBuilder.h"
#include "game/rules/battle/SceneObjectAttr.h"
#include "game/rules/payloads/Messages.h"

#include <deque>

// The places of the events in a buff's and in a skill's list.
namespace BUFF_ATTR_EVENT {
inline constexpr uint8_t BeAttack = 0;
inline constexpr uint8_t Attack = 1;
inline constexpr uint8_t BeSupport = 2;
inline constexpr uint8_t Support = 3;
inline constexpr uint8_t Add = 4;
inline constexpr uint8_t Remove = 5;
inline constexpr uint8_t Trigger = 6;
}

namespace SKILL_ATTR_EVENT {
inline constexpr uint8_t Before = 0;
inline constexpr uint8_t Hit = 1;
inline constexpr uint8_t After = 2;
inline constexpr uint8_t Die = 3;
}

namespace Qel {
struct AttrEventList;
}

namespace Qel::MapData::Strategy {

class RulesExecutor;
struct Direct;

enum class AttrTarget : uint8_t
{
    None = 0,
    First = 1,
    Second = 2
};
std::span<const EnumName> NamesOf(AttrTarget);

// A strike that waits for its turn.
struct ChangeAction
{
    int32_t skillId = 0;
    SceneObjectAttr* first = nullptr;
    SceneObjectAttr* second = nullptr;
};

// One battle between two sides, which must outlive it.
//
// Conditions and operands always read the sides as they were given, through the base. The processes act on
// Acting and Struck, which differ from those while a chained action runs.
class AttrExecuteEnv final : public AttrEnv
{
public:
    // Buff ticks have no direct.
    AttrExecuteEnv(RulesExecutor& executor, SceneObjectAttr& first, SceneObjectAttr& second,
                   const Strategy::Direct* direct);

    // Runs the message's skill and all that it chains, and adds a target to the message for each.
    void Attack(SkillContainer& message);
    // Runs one tick of the message's buff on the first side.
    void Attack(BuffMessage& message);
    // Moves the field changes of both sides into the batch.
    void Merge(OperateBuilder& batch);

    SceneObjectAttr& Acting() const { return *acting; }
    SceneObjectAttr& Struck() const { return *struck; }
    // Null for anything but First and Second.
    SceneObjectAttr* GetObject(AttrTarget target) const;
    SceneObjectAttr& Other(const SceneObjectAttr& side) const { return &side == acting ? *struck : *acting; }
    OperateBuilder& GetBuilder(const SceneObjectAttr& side) { return &side == &sideA ? builderA : builderB; }
    // Adds a change of that side to the message.
    void Record(Change change, const SceneObjectAttr& side);
    void Enqueue(ChangeAction action) { actionQueue.push_back(action); }

    RulesExecutor& Executor;
    const Strategy::Direct* const Direct;

private:
    void Resolve(const Skill& skill, bool enemy);
    void ApplyBuffs(bool enemy);
    void AddBuffEffect(const AttrEffectList& effects, SceneObjectAttr& side);
    void ResolveDeaths(const Skill& skill);
    void RunEvent(const AttrEventList& events, uint8_t index);
    void WriteChanges(SceneObjectAttr& side, const SceneObjectAttr& from);

    SceneObjectAttr& sideA;
    SceneObjectAttr& sideB;
    OperateBuilder builderA;
    OperateBuilder builderB;
    SceneObjectAttr* acting = &sideA;
    SceneObjectAttr* struck = &sideB;
    std::deque<ChangeAction> actionQueue;
    // Of the action that runs.
    std::vector<ChangeInfo> changeList;
    std::vector<std::pair<const AttrEffectList*, SceneObjectAttr*>> buffEffects;
};

}
