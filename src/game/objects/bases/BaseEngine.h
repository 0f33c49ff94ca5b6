#pragma once

#include "engine/tree/Component.h"
#include "engine/tree/entities/OwnedEntity.h"
#include "framework/attributes/Change.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/shell/pool/PoolUse.h"
#include "game/objects/bases/ObjectLog.h"
#include "game/objects/entities/EntityData.h"

#include <optional>

class FieldTable;

namespace Qel {

// Carries one cast of one skill from ignition to its end: a ready phase for the types that have one, the cast
// time, the cast itself, and back to the pool. EngineService makes it; derived engines fill in the hooks.
//
// The same object serves later casts, so hold it in a PoolRef. A caster or target that went back to the pool
// reads as none; the cast goes on without it.
class BaseEngine : public Component
{
public:
    // Must be Referable. If it is a component, it hears nothing more once it went back to the pool.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        // The cast begins, after any ready phase.
        virtual void Start(const Skill& skill) = 0;
        virtual void End(const Skill& skill) = 0;
        virtual void Ready(const Skill& skill) = 0;
        // Cancelled in the ready phase.
        virtual void Stop(const Skill& skill) = 0;
        // Cancelled while sustaining. A cancel at any other time is not reported.
        virtual void Cancel(const Skill& skill) = 0;
    };

    static const FieldTable& Fields();

    // A variant of the skill's effect.
    std::string key;
    std::shared_ptr<const Skill> skill;
    // Only handed on to the caster.
    int32_t time = 0;

    void Init(Qel::Cast& caster, std::shared_ptr<const Skill> castSkill, int32_t castTime);
    void Init(Qel::Cast& caster, std::shared_ptr<const Skill> castSkill);
    void Init(Qel::Cast& caster);

    BaseEngine& Set(Life* target) { return Set(std::span(&target, 1)); }
    BaseEngine& Set(std::span<Life* const> newTargets);
    BaseEngine& Set(Vec3f position) { return Set(std::span(&position, 1)); }
    BaseEngine& Set(std::span<const Vec3f> newPositions);
    // Seconds that count as charged already.
    BaseEngine& Set(float readySeconds);
    // The results of the cast, which are applied when it lands.
    BaseEngine& Set(LifeChange change);
    BaseEngine& Set(std::vector<LifeChange> changes);
    // Call it after replacing the targets or positions of a running cast.
    void UpdateData();

    bool HasPosition() const { return positions.has_value(); }
    bool HasTarget() const { return !targets.empty() || HasTargetChanges(); }
    // The first one, or zero.
    Vec3f GetPosition() const;
    // The first target, else that of the first target change.
    Life* GetTarget() const;

    // A cast is ignited once; later calls do nothing.
    void Ignition(Notice* engineNotice);
    void Ignition();
    // Both end the ready phase, and do nothing outside it.
    void ReadyEnd() { Confirm(); }
    void Confirm();
    // The cast moment.
    void Now();
    // A signing engine that is neither ready nor sustaining still applies its changes.
    void Cancel();

    template <class... Args>
    void DebugLog(std::string_view text, std::string_view format, const Args&... arguments) const
    {
        if (const Qel::Cast* caster = Caster())
            ObjectLog::Write(LogTools::Level::Error, *caster, text, Format(format, arguments...));
    }

protected:
    // Any hook may end the cast.
    virtual void OnInit() {}
    virtual void OnInitEffect() {}
    virtual void OnIgnition() {}
    virtual void OnUpdateData() {}
    virtual void StartCast() {}
    virtual void Cast() {}
    virtual void SustainedCast();
    virtual void EndCast() {}
    // At the end of every cast, in this order; also of one that was never ignited.
    virtual void OnDestroyEffect() {}
    virtual void OnDestroyEngine() {}

    Qel::Cast* Caster() const { return self.Get(); }
    std::span<const PoolRef<Life>> Targets() const { return targets; }
    std::span<const Vec3f> Positions() const;
    bool HasTargetChanges() const { return targetChanges && !targetChanges->empty(); }
    // 0 once the caster is gone.
    int32_t GetNumber() const;
    int32_t GetTotal() const;
    // Where the skill is launched from, and where it aims. Each may be none.
    SceneObject* GetOrigin() const;
    SceneObject* GetOrigin(int32_t member) const;
    SceneObject* GetHit() const;
    SceneObject* GetHit(int32_t member) const;
    // The skill's effect from the pool, below the parent or this engine. None if the skill has none.
    SceneObject* GetEffect(SceneObject* parent) const;

    void UpdatePower();
    // Stops the repeated cast moments of a multiple cast.
    void Over() { CancelCalls("Cast"); }
    // Ends the cast normally.
    void Stop();
    // Ends the cast without a notice.
    void Destroy();

    // Whether every target change still has its target.
    bool CheckTargets() const;
    void SignTargets();
    void SignTarget() { SignTargets(); }
    // Applies all changes. Both may end the cast, through what the targets and the caster do.
    void HitTargets();
    void HitTarget() { HitTargets(); }
    // Applies the change with this index of each target, for one shot of several.
    void HitTarget(int32_t index, bool hit);

    // Requests to the hit and skill systems, on this engine's entity.
    void CastTarget(Vec3f position);
    void CastTarget(Vec3f start, Vec3f end);
    void CastTarget(std::span<const Entity> entities);
    void CastTarget(Entity target);
    void CastTarget(const Life& target) { CastTarget(target.GetEntity()); }
    EntityType CheckEntity(Entity other) const;

    template <class... Args>
    void Log(std::string_view text, const Args&... formatAndArguments) const
    {
        ObjectLog::Debug(Caster(), text, formatAndArguments...);
    }

    OwnedEntity entity;
    // 0 until UpdatePower runs in the ready phase, then 0.15 to 1.
    float power = 0;

    // A derived engine sets these in OnInit.
    bool multiple = false;   // the cast moment fires several casts
    bool sign = false;       // the targets of the changes are told that a cast is on its way
    bool keepEntity = false; // the entity outlives the cast until its requests were answered

private:
    enum class Phase
    {
        SetUp,
        Waiting,
        Casting, // from ignition on, unless waiting or sustaining
        Sustaining,
        Ending, // nothing can be asked any more, but notices and hooks still run
        Ended
    };
    struct TargetChange
    {
        PoolRef<Life> target;
        std::vector<Change::Holder> changes;
    };

    bool IsOver() const { return phase >= Phase::Ending; }
    // Runs a hook or notice, and returns whether this cast is still running afterwards.
    template <class Call>
    bool Survives(Call call);
    void Notify(void (Notice::*event)(const Skill&)) const;
    void Ready();
    void ReadyCast();
    void Sustain();
    void Fire();
    bool Pay();
    void End();
    void WatchCaster();
    void Unsign(size_t index);
    void UnsignAll();
    void ReleaseEntity();

    Phase phase = Phase::Ended;
    uint32_t castNumber = 0;
    PoolRef<Qel::Cast> self;
    Ref<Notice> notice;
    std::optional<PoolUse> noticeUse;
    std::vector<PoolRef<Life>> targets;
    std::optional<std::vector<Vec3f>> positions;
    // Shared, so that a loop over them survives the end of the cast.
    std::shared_ptr<const std::vector<TargetChange>> targetChanges;
    std::vector<bool> isSigned; // by target change
    bool applying = false;
    std::optional<double> readySince;
    float extraReadyTime = 0;
};

}
