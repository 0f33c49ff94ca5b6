#pragma once

#include "game/objects/parts/CastPart.h"
#include "game/objects/parts/MovePart.h"

// Runs one command at a time through the cast and move parts beside it, and reports the outcome once. A cast
// that cannot go off yet is tried again at each Refresh.
class CommandPart : public Qel::BasePart, public Qel::CastPart::Notice, public Qel::MovePart::Notice
{
public:
    enum class ProcessResult : int32_t
    {
        success,
        doing, // another command is in progress
        cancel,
        error
    };
    using Callback = std::function<void(ProcessResult)>;
    using SkillPtr = Qel::CastPart::SkillPtr;

    // Hears when a cast binds the unit. Must be Referable.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        virtual void Lock() = 0;
        virtual void UnLock() = 0;
    };

    static const FieldTable& Fields();

    using BasePart::Init;
    void Init(Qel::Control& obj);
    void Set(Notice* listener) { notice = listener; }

    // A command is cancelled when its skill, its target or a part that it needs is missing.
    void Cast(const SkillPtr& skill, Callback cb);
    void CastTarget(const SkillPtr& skill, Qel::Life* target, Callback cb);
    void CastPosition(const SkillPtr& skill, Vec3f position, Callback cb);
    void MoveCastTarget(const SkillPtr& skill, Qel::Life* target, Callback cb);
    void MoveCastPosition(const SkillPtr& skill, Vec3f position, Callback cb);
    void MoveTarget(Qel::EngineObject* target, Callback cb);
    void MovePosition(Vec3f position, Callback cb);

    bool IsDoing() const { return isDoing; }
    // Retries the cast and takes a step of the walk.
    void Refresh();
    void Cancel() { Abort(ProcessResult::cancel); }
    void End(ProcessResult result = ProcessResult::success);

    void Ready(const Qel::Skill& skill) override;
    void Start(const Qel::Skill& skill) override;
    void End(const Qel::Skill& /*skill*/) override { EndCast(ProcessResult::success); }
    void Stop(const Qel::Skill& /*skill*/) override { EndCast(ProcessResult::cancel); }
    void Cancel(const Qel::Skill& /*skill*/) override { EndCast(ProcessResult::cancel); }
    void StopWithError() override { End(ProcessResult::cancel); }
    void StopWithSuccess() override { End(); }

private:
    struct Attempt
    {
        SkillPtr skill;
        std::variant<std::monostate, Qel::PoolRef<Qel::Life>, Vec3f> goal = {};
    };

    Qel::CastPart* Caster();
    Qel::MovePart* Mover();
    // Returns whether the command may go on.
    bool Begin(Callback cb, bool isPossible);
    void Try(const Attempt& attempt);
    Qel::CastResult Request(const Attempt& attempt);
    void Abort(ProcessResult result);
    void EndCast(ProcessResult result);
    void WatchCast();

    Ref<Qel::CastPart> castPart;
    Ref<Qel::MovePart> movePart;
    Ref<Notice> notice;
    Ref<Qel::Control> self;
    Callback end;
    std::optional<Attempt> next;
    const Qel::Skill* running = nullptr; // the skill whose engine has not ended; the cast part keeps it
    bool isDoing = false;
    bool casting = false; // that engine has readied or started
    bool moving = false;
};
