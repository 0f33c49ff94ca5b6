#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/attributes/Change.h"
#include "framework/core/interfaces/GameObjects.h"

#include <span>

namespace Qel {
class BaseEngine;
}

namespace Qel::MapData {
struct BaseData;
}

namespace Qel::MapData::Strategy {
struct Direct;
struct SkillMessage;
}

namespace Velkarn::Elements {

// The part of a build, unit or area that plays its attacks. The rules have worked out the results already, so
// a cast costs nothing and is never refused. The direct is only logged, and may be none.
class ElementCaster : public virtual Qel::Cast
{
public:
    using SkillPtr = std::shared_ptr<const Qel::Skill>;
    using Direct = Qel::MapData::Strategy::Direct;
    using SkillMessage = Qel::MapData::Strategy::SkillMessage;
    using Changes = std::vector<Qel::LifeChange>;
    using Points = std::span<const Vec3f>;
    using Targets = std::span<Qel::Life* const>;

    // Leaves out the targets that are gone; without any, and without positions, it casts nothing.
    void Attack(const SkillMessage& message);
    void Cast(const SkillPtr& skill, const Direct* direct, Points positions, Changes targetChanges);
    void Cast(const SkillPtr& skill, const Direct* direct, Changes targetChanges);
    void Cast(const SkillPtr& skill, const Direct* direct, Points positions, float time);
    void Cast(const SkillPtr& skill, const Direct* direct, Targets targets, float time);

    float GetCastTime(const Qel::Skill&) const override { return 0; }
    float GetCoolTime(const Qel::Skill&) const override { return 0; }
    float GetCastRadius() const override { return 0; }
    bool OnInspect(const Qel::Skill&, int32_t) override { return true; }
    void OnConsume(const Qel::Skill&, int32_t) override {}
    void OnHit(const Qel::Skill&, int32_t) override {}
    void OnChange(Qel::Change&) override {}
    bool OnCheckChange(Qel::Change&) override { return true; }

protected:
    // Ignites the engine, whose inputs are set.
    virtual void OnCast(Qel::BaseEngine& engine, const Qel::Skill& skill, const Direct* direct);
    // Whether an attack is logged as an error, whatever `debug` is.
    virtual bool LogsEveryAttack() const { return false; }

    // The steps of an attack; `step` names their log lines. FindSkill gives none for an unknown id.
    SkillPtr FindSkill(std::string_view step, int32_t skillId, int32_t directId) const;
    Qel::Life* FindLiveTarget(std::string_view step, const Qel::MapData::BaseData& target) const;
    Changes CollectChanges(std::string_view step, const SkillMessage& message) const;
    void LogCounts(size_t kept, size_t targets, size_t positions, const Qel::Skill& skill) const;
    Qel::BaseEngine& MakeEngine(const SkillPtr& skill, Points positions);
    Qel::BaseEngine& MakeEngine(const SkillPtr& skill, Targets targets);
    Qel::BaseEngine& MakeEngine(const SkillPtr& skill, Changes targetChanges);

    static SkillMessage ReadSkillMessage(const Value& content);

private:
    Qel::BaseEngine& MakeEngine(const SkillPtr& skill, std::string_view logFormat, size_t count);
};

}
