#pragma once

#include "game/objects/bases/BaseEngine.h"
#include "game/objects/bases/BasePart.h"

namespace Qel {

enum class CastResult : int32_t
{
    Success,
    Casting,
    NeedError,
    TimeError,
    NumberError,
    RangeError,
    PowerError,
    TargetRelationError,
    TargetStatusError
};

// Checks the casts of its owner, starts their engines and relays what those report.
class CastPart : public BasePart, public BaseEngine::Notice
{
public:
    // Listeners hear what the engines report. They must be Referable.
    using Notice = BaseEngine::Notice;
    using SkillPtr = std::shared_ptr<const Skill>;

    static const FieldTable& Fields();

    using BasePart::Init;
    void Init(Qel::Cast& owner) { self = &owner; }
    // The engines are then made in the master's name.
    void SetMaster(Qel::Cast* cast) { master = cast; }
    void SetNotice(Notice* listener) { notice = listener; }
    // This one is notified first.
    void SetOther(Notice* listener) { otherNotice = listener; }

    // A refusal changes nothing. An engine may report Start, and even End, before these return.
    CastResult Cast(const SkillPtr& skill);
    CastResult Cast(const SkillPtr& skill, Life* target);
    CastResult Cast(const SkillPtr& skill, std::span<Life* const> targets);
    CastResult Cast(const SkillPtr& skill, Vec3f position);
    CastResult Cast(const SkillPtr& skill, std::span<const Vec3f> positions);

    // These act on the latest cast of the skill, unless that has ended. Without a skill they take the first
    // one that was ever cast.
    template <class Goal>
    void RefreshCast(const Skill& skill, const Goal& targetsOrPositions)
    {
        if (BaseEngine* engine = EngineOf(&skill))
            engine->Set(targetsOrPositions).UpdateData();
    }
    void ConfirmCast(const Skill& skill);
    void CancelCast(const Skill& skill);
    void ConfirmCast();
    void CancelCast();

    // Seconds until the skill may be cast again.
    float GetWaitTime(const Skill& skill) const;
    bool TimeCheck(const Skill& skill) const { return GetWaitTime(skill) <= 0; }
    bool PowerCheck(const Skill& skill, int32_t time) const { return self->OnInspect(skill, time); }
    bool IsInCastRange(Vec3f position) const;
    // From Start to the end of the cast, also if that ends without a notice.
    bool IsCasting(const Skill& skill) const;
    // Whether the latest cast of the skill is still running, in whichever phase.
    bool HasEngine(const Skill& skill) const;

    void Start(const Skill& skill) override;
    void End(const Skill& skill) override;
    void Ready(const Skill& skill) override;
    void Stop(const Skill& skill) override;
    void Cancel(const Skill& skill) override;

private:
    struct SkillState
    {
        SkillPtr skill;
        PoolRef<BaseEngine> engine;
        bool casting = false;
        float blockedUntil = 0; // game time
    };

    CastResult Check(const Skill& skill, int32_t time, std::span<Life* const> targets,
                     std::span<const Vec3f> positions) const;
    CastResult Launch(const SkillPtr& skill, std::span<Life* const> targets,
                      std::span<const Vec3f> positions);
    const SkillState* Find(const Skill* skill) const;
    SkillState* Find(const Skill* skill);
    // Logs an error if the skill was never cast.
    BaseEngine* EngineOf(const Skill* skill) const;
    const Skill* FirstSkill() const { return skills.empty() ? nullptr : skills.front().skill.get(); }
    void SetWaitTime(const Skill& skill);
    void Finish(const Skill& skill, bool restartsWait, void (Notice::*event)(const Skill&));
    void Relay(const Skill& skill, void (Notice::*event)(const Skill&)) const;

    Ref<Qel::Cast> self;
    PoolRef<Qel::Cast> master;
    Ref<Notice> notice;
    Ref<Notice> otherNotice;
    // In the order of their first cast. A unit has few skills.
    std::vector<SkillState> skills;
};

}
