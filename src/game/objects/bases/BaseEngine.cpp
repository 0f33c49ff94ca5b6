/*
 * Drives a cast through its phases. Ignition leads either straight to ReadyCast or into a wait
 * that Confirm ends; after the cast time, Now sustains the cast or pays and fires it. End and
 * Cancel both finish in Destroy, which hands the object back to EngineService. Hooks and notices
 * may end the cast while a method here is still running, so a method that goes on after one first
 * checks, through Survives or castNumber, that it still has the same cast.
 */
#include "game/objects/bases/BaseEngine.h"

#include "engine/base/Clock.h"
#include "engine/tree/entities/EntityWorld.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/services/EngineService.h"

#include <algorithm>

// The phases of a cast. BaseEngineTargets.cpp has what concerns its targets.
namespace Qel {

const FieldTable& BaseEngine::Fields()
{
    static const FieldTable table = FieldTable::Of<BaseEngine>("BaseEngine")
                                        .Add("key", &BaseEngine::key, "A variant of the skill's effect");
    return table;
}

void BaseEngine::Init(Qel::Cast& caster, std::shared_ptr<const Skill> castSkill, int32_t castTime)
{
    time = castTime;
    Init(caster, std::move(castSkill));
}

void BaseEngine::Init(Qel::Cast& caster, std::shared_ptr<const Skill> castSkill)
{
    skill = std::move(castSkill);
    Init(caster);
}

void BaseEngine::Init(Qel::Cast& caster)
{
    phase = Phase::SetUp;
    self = &caster;
    power = 0;
    targets.clear();
    positions.reset();
    readySince.reset();
    extraReadyTime = 0;
    applying = false;
    if (!entity)
        entity = OwnedEntity::Create();
    // An engine from a template gets its skill later.
    SkillData data = {.time = time, .master = caster.GetEntity()};
    if (skill)
    {
        data.skillId = skill->refInfo.id;
        data.targetRelation = skill->targetRelation;
    }
    ObjectService::EntityManager().Set(entity, data);
    OnInit();
}

template <class Call>
bool BaseEngine::Survives(Call call)
{
    // The phase alone is not enough: if the call ends cast 4 and the object is set up again, the
    // phase is SetUp, which does not count as over. Destroy has raised the number to 5 by then, so
    // the old cast's steps still stop.
    const uint32_t number = castNumber;
    call();
    return number == castNumber && !IsOver();
}

// The lambda holds its own share of the skill, so the reference stays valid even if the listener
// ends the cast and a new Init replaces the member.
void BaseEngine::Notify(void (Notice::*event)(const Skill&)) const
{
    // Guarded, so that a failing listener cannot keep the cast from ending.
    if (notice && (!noticeUse || noticeUse->IsCurrent()))
        RunGuarded("cast notice", [&, held = skill] { (*notice.*event)(*held); });
}

void BaseEngine::UpdateData()
{
    if (!IsOver())
        OnUpdateData();
}

void BaseEngine::Ignition(Notice* engineNotice)
{
    if (phase != Phase::SetUp)
        return;
    notice = engineNotice;
    noticeUse.reset();
    if (const auto* component = dynamic_cast<Component*>(engineNotice))
        noticeUse.emplace(&component->Object());
    Ignition();
}

void BaseEngine::Ignition()
{
    if (phase != Phase::SetUp)
        return;
    // Thrown before the phase changes, so the engine can still be given a skill and ignited.
    if (!skill)
        throw std::logic_error("an engine without a skill was ignited");
    Log("Ignition");
    phase = Phase::Casting;
    if (!Survives([this] { OnInitEffect(); }) || !Survives([this] { OnIgnition(); }))
        return;
    if (skill->castType == SkillCastType::Now || skill->castType == SkillCastType::Sustained)
        ReadyCast();
    else
        Ready();
}

void BaseEngine::Ready()
{
    readySince = Clock::GameTime();
    phase = Phase::Waiting;
    // The phase is already Waiting here, so a listener may confirm at once. The cast is then past
    // this phase, and the second test keeps a late timer from being started.
    if (!Survives([this] { Notify(&Notice::Ready); }) || phase != Phase::Waiting)
        return;
    if (self && self->IsAuto())
        CallLater("ReadyEnd", skill->readyTime, [this] { ReadyEnd(); });
    else
        WatchCaster();
}

// For the phases that only the caster ends: without it they would last for ever.
void BaseEngine::WatchCaster()
{
    constexpr float period = 0.5f;
    CallRepeating("WatchCaster", period, period, [this] {
        if (!self)
            Cancel();
    });
}

void BaseEngine::Confirm()
{
    if (phase != Phase::Waiting)
        return;
    // Either call may be pending. A watch left running would cancel the cast when the caster goes,
    // though from here on it can continue without one.
    CancelCalls("ReadyEnd");
    CancelCalls("WatchCaster");
    phase = Phase::Casting;
    ReadyCast();
}

void BaseEngine::ReadyCast()
{
    Log("ReadyCast");
    // The phase is Casting at this point, so Cancel reports nothing to the listener but still
    // applies the changes.
    if (sign && !CheckTargets())
        return Cancel();
    if (sign && !Survives([this] { SignTargets(); }))
        return;
    if (!Survives([this] { Notify(&Notice::Start); }))
        return;
    if (skill->castTime > 0)
        CallLater("Now", skill->castTime, [this] { Now(); });
    else
        Now();
}

void BaseEngine::Now()
{
    if (phase != Phase::Casting)
        return;
    Log("Now");
    // Without a sustainedTime no end is scheduled for a fired cast; it lasts until Stop, Destroy
    // or Cancel is called.
    if (skill->castType == SkillCastType::Sustained || skill->castType == SkillCastType::ReadyAndSustained)
        Sustain();
    else if (!Pay() || !Survives([this] { Fire(); }))
        return;
    else if (skill->sustainedTime > 0)
        CallLater("End", skill->sustainedTime, [this] { End(); });
}

void BaseEngine::Fire()
{
    if (!multiple)
        return Cast();
    if (skill->intervalTime > 0)
        return CallRepeating("Cast", 0, skill->intervalTime, [this] { Cast(); });
    // Without an interval the shots are fired in one go: a number of 3 casts three times, while 1
    // or 0 casts none.
    const int32_t shots = skill->number >= 2 ? skill->number : 0;
    for (int32_t i = 0; i < shots; i++)
        if (!Survives([this] { Cast(); }))
            return;
}

void BaseEngine::Sustain()
{
    phase = Phase::Sustaining;
    if (!Survives([this] { StartCast(); }))
        return;
    if (skill->intervalTime > 0)
        CallRepeating("SustainedCast", 0, skill->intervalTime, [this] { SustainedCast(); });
    // A cast without a set duration pays at each SustainedCast and lasts until it is ended. One
    // with a duration, say 5 seconds, consumes once below, without OnInspect, and ends by timer.
    if (skill->sustainedTime <= 0)
        return WatchCaster();
    if (self && !Survives([this] { self->OnConsume(*skill, time); }))
        return;
    if (Survives([this] { Cast(); }))
        CallLater("End", skill->sustainedTime, [this] { End(); });
}

void BaseEngine::SustainedCast()
{
    const bool paysEachTime = skill->sustainedTime <= 0;
    if (paysEachTime && !self)
        Cancel();
    else if (!paysEachTime || Pay())
        Cast();
}

// Returns whether the cast goes on. A caster that is gone pays nothing.
bool BaseEngine::Pay()
{
    return Survives([this] {
        bool accepted = true;
        // OnInspect may end the cast itself, and then nothing may be consumed. A refusal cancels,
        // which makes the outer Survives return false too.
        if (self && !Survives([&] { accepted = self->OnInspect(*skill, time); }))
            return;
        if (!accepted)
            Cancel();
        else if (self)
            self->OnConsume(*skill, time);
    });
}

void BaseEngine::Stop()
{
    Log("Stop");
    End();
}

void BaseEngine::End()
{
    if (IsOver())
        return;
    const uint32_t number = castNumber;
    // Moving to Ending first makes a nested End or Cancel from the hook do nothing. Destroy still
    // works from there, and the number checks below then skip the rest.
    if (std::exchange(phase, Phase::Ending) == Phase::Sustaining)
        EndCast();
    if (number == castNumber)
        Notify(&Notice::End);
    if (number == castNumber)
        Destroy();
}

void BaseEngine::Cancel()
{
    if (IsOver())
        return;
    const uint32_t number = castNumber;
    // The earlier phase decides what is owed: a waiting cast only reports, a sustaining one runs
    // EndCast first, and otherwise a signing engine applies its changes unless that is already
    // under way.
    const Phase before = std::exchange(phase, Phase::Ending);
    if (before == Phase::Waiting)
        Notify(&Notice::Stop);
    else if (before == Phase::Sustaining)
    {
        EndCast();
        Notify(&Notice::Cancel);
    }
    else if (sign && !applying)
        HitTargets();
    if (number == castNumber)
        Destroy();
}

void BaseEngine::Destroy()
{
    if (std::exchange(phase, Phase::Ended) == Phase::Ended)
        return;
    // Raised before the hooks run, so that callers further up the stack see that their cast is
    // over.
    castNumber++;
    Log("Destroy");
    OnDestroyEffect();
    OnDestroyEngine();
    UnsignAll();
    ReleaseEntity();
    notice = nullptr;
    targets.clear();
    positions.reset();
    targetChanges.reset();
    EngineService::single()->DestroyEngine(&Object());
}

void BaseEngine::ReleaseEntity()
{
    // Release gives up ownership, so the Reset below leaves the entity alone and the manager
    // destroys it at its next initialisation.
    if (keepEntity && entity)
        ObjectService::EntityManager()
            .At(EntityWorld::Moment::NextInitialisation)
            .Destroy(0, entity.Release());
    entity.Reset();
}

void BaseEngine::UpdatePower()
{
    constexpr float least = 0.15f;
    if (!readySince)
        power = 0;
    else if (skill->readyTime <= 0)
        power = 1;
    else
        power = std::clamp((extraReadyTime + float(Clock::GameTime() - *readySince)) / skill->readyTime,
                           least, 1.0f);
}

}
