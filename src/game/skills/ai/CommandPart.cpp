/*
 * Carries out one command at a time by moving and casting, and reports its end through a callback.
 * Begin admits a command, Try asks for the cast, and Refresh repeats an attempt that was put off.
 * Ready and Start note that a cast has begun, and EndCast and End close it. isDoing spans the
 * command and casting the cast, which can outlast it; running is the skill whose engine is
 * watched. Init has to come before the first command.
 */
#include "game/skills/ai/CommandPart.h"

#include "engine/tree/SceneObject.h"

const FieldTable& CommandPart::Fields()
{
    static const FieldTable table = FieldTable::Of<CommandPart>("CommandPart");
    return table;
}

void CommandPart::Init(Qel::Control& obj)
{
    self = &obj;
    // A callback left from earlier use is dropped without being called, so the former command gets
    // no report.
    end = nullptr;
    next.reset();
    running = nullptr;
    isDoing = casting = moving = false;
    if (Caster())
        Caster()->SetOther(this);
    if (Mover())
        Mover()->Set(this);
}

Qel::CastPart* CommandPart::Caster()
{
    if (!castPart)
        castPart = Object().Find<Qel::CastPart>();
    return castPart.Get();
}

Qel::MovePart* CommandPart::Mover()
{
    if (!movePart)
        movePart = Object().Find<Qel::MovePart>();
    return movePart.Get();
}

bool CommandPart::Begin(Callback cb, bool isPossible)
{
    // A second command is turned away at once and the one in progress is not touched. This also
    // holds for a command given from inside a callback, because isDoing is cleared after it.
    if (isDoing)
    {
        cb(ProcessResult::doing);
        return false;
    }
    isDoing = true;
    end = std::move(cb);
    next.reset();
    // The callback is already stored, so an impossible command can report its end like an admitted
    // one. The caller must stop when this returns false.
    if (!isPossible)
        Cancel();
    return isPossible;
}

void CommandPart::Cast(const SkillPtr& skill, Callback cb)
{
    if (Begin(std::move(cb), skill && Caster()))
        Try({skill});
}

void CommandPart::CastTarget(const SkillPtr& skill, Qel::Life* target, Callback cb)
{
    if (Begin(std::move(cb), skill && Caster()))
        Try({skill, target});
}

void CommandPart::CastPosition(const SkillPtr& skill, Vec3f position, Callback cb)
{
    if (Begin(std::move(cb), skill && Caster()))
        Try({skill, position});
}

void CommandPart::MoveCastTarget(const SkillPtr& skill, Qel::Life* target, Callback cb)
{
    if (!Begin(std::move(cb), skill && target && Caster() && Mover()))
        return;
    // This also decides what a range error means in Try: a unit on its way tries again, and one
    // that was already in range gives up.
    moving = !Caster()->IsInCastRange(target->GetPosition());
    if (moving)
        Mover()->MoveTarget(target);
    Try({skill, target});
}

void CommandPart::MoveCastPosition(const SkillPtr& skill, Vec3f position, Callback cb)
{
    if (!Begin(std::move(cb), skill && Caster() && Mover()))
        return;
    // The walk begins before the first attempt, because a cast that starts at once has to find a
    // movement to stop.
    moving = true;
    Mover()->MovePosition(position);
    Try({skill, position});
}

void CommandPart::MoveTarget(Qel::EngineObject* target, Callback cb)
{
    if (!Begin(std::move(cb), Mover() != nullptr))
        return;
    moving = true;
    Mover()->MoveTarget(target);
}

void CommandPart::MovePosition(Vec3f position, Callback cb)
{
    if (!Begin(std::move(cb), Mover() != nullptr))
        return;
    moving = true;
    Mover()->MovePosition(position);
}

Qel::CastResult CommandPart::Request(const Attempt& attempt)
{
    // The reference is resolved anew for each request, since an attempt may be repeated many
    // frames after it was made.
    if (const auto* target = std::get_if<Qel::PoolRef<Qel::Life>>(&attempt.goal))
        return Caster()->Cast(attempt.skill, target->Get());
    if (const auto* position = std::get_if<Vec3f>(&attempt.goal))
        return Caster()->Cast(attempt.skill, *position);
    return Caster()->Cast(attempt.skill);
}

void CommandPart::Try(const Attempt& attempt)
{
    if (!self || !self->IsExist() || !Caster())
        return;
    // Set first: the cast may end before the request returns.
    const Qel::Skill* before = std::exchange(running, attempt.skill.get());
    const Qel::CastResult result = Request(attempt);
    // A refused request starts no cast, so the watch goes back to the skill that was followed
    // before.
    if (result != Qel::CastResult::Success)
        running = before;

    using enum Qel::CastResult;
    // Refusals that can pass with time, or by coming closer, keep the attempt for the next
    // Refresh. The second group ends as an error, after which AiPart's command is not chosen
    // again. The third ends as a cancel, which leaves it open for later. Other results change
    // nothing here.
    if (result == Casting || result == TimeError || result == PowerError || (result == RangeError && moving))
        next = attempt;
    else if (result == NeedError || result == TargetRelationError)
        Abort(ProcessResult::error);
    else if (result == RangeError || result == TargetStatusError)
        Cancel();
}

void CommandPart::Refresh()
{
    // Comes first so that a cast that is over closes its command, which also drops the attempt
    // that was put off.
    WatchCast();
    // Taken out before the try, because Try stores it again if it has to wait. Left in place, it
    // would be repeated after a success.
    if (const std::optional<Attempt> due = std::exchange(next, std::nullopt))
        Try(*due);
    if (moving && Mover())
        Mover()->Step();
}

// An engine that is cancelled at ignition, in its cast time or in flight ends without a notice.
void CommandPart::WatchCast()
{
    if (running && !(Caster() && Caster()->HasEngine(*running)))
        EndCast(ProcessResult::cancel);
}

// May run twice for one cast, since Start calls it too. The exchange on casting keeps the
// repeating watch from being set up a second time.
void CommandPart::Ready(const Qel::Skill& skill)
{
    constexpr float watchPeriod = 0.5f;
    running = &skill;
    // A cast can outlast its command, and nobody refreshes a unit that has none.
    if (!std::exchange(casting, true))
        CallRepeating("WatchCast", watchPeriod, watchPeriod, [this] { WatchCast(); });
    if (notice)
        notice->Lock();
}

void CommandPart::Start(const Qel::Skill& skill)
{
    Ready(skill);
    // The walk has served its purpose once the cast has begun.
    if (moving && Mover())
        Mover()->Cancel();
}

void CommandPart::EndCast(ProcessResult result)
{
    // Cleared before the notice and the callback, so that code called from them finds no cast
    // under way. If the command ended earlier, End has no callback left and this just unlocks the
    // unit.
    running = nullptr;
    casting = false;
    CancelCalls("WatchCast");
    if (notice)
        notice->UnLock();
    End(result);
}

void CommandPart::Abort(ProcessResult result)
{
    // Without a cast the command can end at once. With one, the engine is cancelled first and
    // WatchCast ends the command when the engine is gone. If it is still there, the repeating
    // watch finds its end later.
    if (!casting)
    {
        running = nullptr;
        return End(result);
    }
    if (Caster())
        Caster()->CancelCast(*running);
    WatchCast();
}

// The moving flag and the callback are taken out before they are used, so an End called from
// inside this one finds neither: the mover is not cancelled twice and the callback runs once.
void CommandPart::End(ProcessResult result)
{
    if (std::exchange(moving, false) && Mover())
        Mover()->Cancel();
    next.reset();
    // The command counts as in progress until its callback has returned.
    if (const Callback report = std::exchange(end, nullptr))
    {
        RunGuarded("command", report, result);
        isDoing = false;
    }
}
