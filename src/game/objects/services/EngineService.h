#pragma once

#include "engine/base/values/Value.h"
#include "framework/core/interfaces/GameServices.h"

#include <map>
#include <memory>
#include <unordered_map>

class SceneObject;
struct ComponentType;

namespace Qel {

class BaseEngine;
class Buff;
class Cast;
class Skill;

// The skills and buffs of the running game, and the engines that carry out casts.
class EngineService final : public SceneService<EngineService>
{
public:
    using SkillMap = std::map<int32_t, std::shared_ptr<const Skill>>;
    using BuffMap = std::map<int32_t, std::shared_ptr<const Buff>>;

    SkillMap skillMap;
    BuffMap buffMap;

    // The plural forms replace all definitions. A repeated id throws std::logic_error, and the first one
    // stays.
    void SetSkills(SkillMap skills) { skillMap = std::move(skills); }
    void SetSkills(const Value& rows);
    void SetSkill(const Value& row);
    void SetBuffs(BuffMap buffs) { buffMap = std::move(buffs); }
    void SetBuffs(const Value& rows);
    void SetBuff(const Value& row);
    // None for an unknown id.
    std::shared_ptr<const Skill> GetSkill(int32_t id) const;
    std::shared_ptr<const Buff> GetBuff(int32_t id) const;

    // The class derives from BaseEngine. A plan keeps its first one.
    void RegisterSkillPlan(int32_t plan, const ComponentType& engine) { planMap.emplace(plan, &engine); }
    // BaseEngine for a plan without a class.
    const ComponentType& GetType(const Skill& skill) const;

    // An engine for one cast. Keep it in a PoolRef, which reads as none once that cast has ended.
    BaseEngine* MakeEngine(Cast& caster, std::shared_ptr<const Skill> skill, int32_t time);
    BaseEngine* MakeEngine(Cast& caster, std::shared_ptr<const Skill> skill);
    // From a template in "Engines"; none if that is missing.
    BaseEngine* MakeEngine(Cast& caster, std::string_view name);
    // For BaseEngine.
    void DestroyEngine(SceneObject* obj);

    // Drops all definitions and plans, so add them after the service was registered.
    void OnInit() override;
    void OnUpdate() override {}

private:
    BaseEngine& TakeEngine(const Cast& caster, const Skill& skill) const;

    std::unordered_map<int32_t, const ComponentType*> planMap;
};

}
