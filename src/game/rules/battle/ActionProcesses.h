#pragma once

#include "framework/attributes/evaluation/ActionProcess.h"
#include "game/rules/battle/AttrExecuteEnv.h"

// What the rule groups of a skill or a buff can do in a battle. A group's type selects the process that is
// named after it.
namespace Qel::MapData::Strategy {

enum class GroupType : uint8_t
{
    Transform = 0,
    Trigger = 1,
    CastChange = 2,
    ServerSchedule = 3,
    MultiCastChange = 4,
    CastChangeMulti = 5,
    MultiCastChangeMulti = 6
};
std::span<const EnumName> NamesOf(GroupType);

// A process that runs in an AttrExecuteEnv, and never asks for a rule to run again.
class BattleProcess : public ActionProcess
{
public:
    bool PreEnv(const AttrEventInfo&, std::span<int32_t> vars, AttrEnv& env) const final
    {
        return MayRun(vars, env);
    }
    bool PreLogic(const AttrEventInfo&, const AttrLogic&, std::span<int32_t> vars, AttrEnv& env) const final
    {
        return Prepare(vars, env);
    }
    bool Process(const AttrEventInfo&, const AttrLogic& logic, std::span<int32_t> vars,
                 AttrEnv& env) const final;

private:
    virtual bool MayRun(std::span<int32_t> vars, const AttrEnv& env) const;
    virtual bool Prepare(std::span<int32_t> vars, AttrEnv& env) const = 0;
    virtual void Act(std::span<const int32_t> param, std::span<int32_t> vars, AttrExecuteEnv& env) const = 0;
};

// Replaces the skill by that in variable 0. Only without a second side, so never in a battle.
class TransformProcess final : public BattleProcess
{
    bool MayRun(std::span<int32_t> vars, const AttrEnv& env) const override;
    bool Prepare(std::span<int32_t> vars, AttrEnv& env) const override;
    void Act(std::span<const int32_t> param, std::span<int32_t> vars, AttrExecuteEnv& env) const override;
};

// Chains the direct in variable 0 on the side that parameter 0 names. Without a side the server finds the
// targets.
class TriggerProcess final : public BattleProcess
{
    bool Prepare(std::span<int32_t> vars, AttrEnv& env) const override;
    void Act(std::span<const int32_t> param, std::span<int32_t> vars, AttrExecuteEnv& env) const override;
};

// Schedules the event in variable 0 on the server, with variables 1 to 3 as its parameters.
class ServerScheduleProcess final : public BattleProcess
{
    bool Prepare(std::span<int32_t> vars, AttrEnv& env) const override;
    void Act(std::span<const int32_t> param, std::span<int32_t> vars, AttrExecuteEnv& env) const override;
};

// The base of those that change a side. The parameters are the side, the ChangeType and a special code.
// Variable 0 is the amount; variable 1 an attribute, a buff or a ChangeHealthMode.
class ChangeProcess : public BattleProcess
{
    bool MayRun(std::span<int32_t> vars, const AttrEnv& env) const final;
    bool Prepare(std::span<int32_t> vars, AttrEnv& env) const final;
    void Act(std::span<const int32_t> param, std::span<int32_t> vars, AttrExecuteEnv& env) const final;
    // The change in the making has its type and index by then.
    virtual void OnChange(SceneObjectAttr& side, std::span<const int32_t> param,
                          std::span<const int32_t> vars, AttrExecuteEnv& env) const = 0;
};

// One change of an attribute, of health or of buffs.
class CastChangeProcess final : public ChangeProcess
{
    void OnChange(SceneObjectAttr& side, std::span<const int32_t> param, std::span<const int32_t> vars,
                  AttrExecuteEnv& env) const override;
};

// A change of health in salvos of several hits. Parameters 3 and 4 name the variables with the two counts.
class MultiCastChangeMultiProcess : public ChangeProcess
{
protected:
    using Salvos = SceneObjectAttr::RuntimeContainer::Salvos;
    // Also sets the result of the run: whether there was a change of health.
    static Salvos Hit(SceneObjectAttr& side, const Change& change, int32_t value, int32_t number,
                      int32_t times, AttrExecuteEnv& env);

private:
    void OnChange(SceneObjectAttr& side, std::span<const int32_t> param, std::span<const int32_t> vars,
                  AttrExecuteEnv& env) const final;
    virtual void Processing(Change change, SceneObjectAttr& side, std::span<const int32_t> param,
                            std::span<const int32_t> vars, AttrExecuteEnv& env) const;
};

// Salvos of one hit each.
class MultiCastChangeProcess final : public MultiCastChangeMultiProcess
{
    void Processing(Change change, SceneObjectAttr& side, std::span<const int32_t> param,
                    std::span<const int32_t> vars, AttrExecuteEnv& env) const override;
};

// One salvo of several hits.
class CastChangeMultiProcess final : public MultiCastChangeMultiProcess
{
    void Processing(Change change, SceneObjectAttr& side, std::span<const int32_t> param,
                    std::span<const int32_t> vars, AttrExecuteEnv& env) const override;
};

}
