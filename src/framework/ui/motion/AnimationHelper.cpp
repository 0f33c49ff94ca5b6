/*
 * Runs a value along a curve by one of two engines and reports it to subclasses through OnValue.
 * Forward and Backward choose the ends, and Play then writes an AnimationData record or starts a
 * script tween. With a record, OnUpdate polls the value and notices the end; a script tween calls
 * back instead. Both routes meet in OnRunStart and OnRunEnd, which tell the notice. The play flag
 * marks a run as current, and Record finds nothing without it.
 */
#include "framework/ui/motion/AnimationHelper.h"

#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"
#include "engine/tree/entities/EntitySystems.h"
#include "engine/view/motion/Tweens.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/ui/WidgetSound.h"
#include "framework/ui/motion/AnimationData.h"

namespace Qel {

const FieldTable& AnimationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AnimationHelper>("AnimationHelper")
            .Add("key", &AnimationHelper::key, "Passed to the owner at the start and the end")
            .Add("debug", &AnimationHelper::debug, "Write each step to the log")
            .Add("valueFrom", &AnimationHelper::valueFrom, "Start value")
            .Add("valueTo", &AnimationHelper::valueTo, "End value")
            .Add("time", &AnimationHelper::time, "Seconds of one run")
            .Add("delay", &AnimationHelper::delay, "Seconds before the value moves")
            .Add("loopType", &AnimationHelper::loopType, "What follows a run")
            .Add("easeType", &AnimationHelper::easeType, "The curve")
            .Add("ignoreTimescale", &AnimationHelper::ignoreTimescale,
                 "Run in real time; only without system")
            .Add("autoPlay", &AnimationHelper::autoPlay, "Run forward at the first activation")
            .Add("fastForward", &AnimationHelper::fastForward, "Forward jumps to the end value")
            .Add("fastBackward", &AnimationHelper::fastBackward, "Backward jumps to the start value")
            .Add("destroy", &AnimationHelper::destroy, "Destroy the object when a run ends")
            .Add("system", &AnimationHelper::system,
                 "Run as an entity record; clear it if the tween must be stopped")
            .Add("clip", &AnimationHelper::clip, "Played at each run, without a soundType")
            .Add("soundType", &AnimationHelper::soundType, "The sound of each run");
    return table;
}

void AnimationHelper::Prepare()
{
    // The flag is set before Init runs, so an Init that shows a value does not call itself again.
    if (!std::exchange(prepared, true))
        Init();
}

void AnimationHelper::ShowValue(float value)
{
    Prepare();
    OnValue(value);
}

void AnimationHelper::OnCreate()
{
    Prepare();
    // If the tween was already played before its first activation, that run is kept.
    if (autoPlay && !play)
        Forward();
}

void AnimationHelper::OnEnable()
{
    // A live run goes on from where OnDisable paused it. With no run, Freeze finds no record and
    // does nothing.
    if (!play || runLife.IsAlive())
        return Freeze(false);
    // The run belongs to the object's last use. Only a loop that plays by itself begins again.
    Cancel();
    if (autoPlay && loopType != TweenLoop::none)
        Forward();
}

void AnimationHelper::Forward()
{
    if (debug)
        Log::NotAnError("Forward");
    forward = true;
    // A jump shows the end value at once, without a sound, a notice or a change to play.
    if (fastForward)
        return ShowValue(valueTo);
    Play(valueFrom, valueTo);
}

void AnimationHelper::Backward()
{
    if (debug)
        Log::NotAnError("Backward");
    forward = false;
    if (fastBackward)
        return ShowValue(valueFrom);
    Play(valueTo, valueFrom);
}

void AnimationHelper::Play(float from, float to)
{
    Prepare();
    play = true;
    runLife = life.GetHandle();
    PlaySound(soundType, clip);
    if (system)
        PlayBySystem(from, to);
    else
        PlayByScript(from, to);
}

// The entity is reused, and a fresh record restarts the tween from its delay. A run begun while
// the object is off starts paused, and OnEnable releases it. OnRunStart is called here at once,
// even if there is a delay.
void AnimationHelper::PlayBySystem(float from, float to)
{
    if (!entity)
        entity = OwnedEntity::Create();
    if (entity)
        EntitySystems::World()->Set(entity, AnimationData{.value = from,
                                                          .from = from,
                                                          .to = to,
                                                          .time = time,
                                                          .delay = delay,
                                                          .loopType = MathTools::ConvertLoopType(loopType),
                                                          .easeType = MathTools::ConvertEaseType(easeType),
                                                          .stop = !IsActive()});
    OnRunStart();
}

// The callbacks are wrapped by life.Guard because they hold a bare this, which the tween could
// otherwise outlive.
void AnimationHelper::PlayByScript(float from, float to)
{
    Tweens::Start(Object(), {.from = from,
                             .to = to,
                             .time = time,
                             .delay = delay,
                             .ease = easeType,
                             .loop = loopType,
                             .ignoreTimeScale = ignoreTimescale,
                             .onStart = life.Guard([this] { OnRunStart(); }),
                             .onStep = life.Guard([this](float value) { OnValue(value); }),
                             .onEnd = life.Guard([this] { OnRunEnd(); })});
}

AnimationData* AnimationHelper::Record() const
{
    return play && entity ? EntitySystems::World()->Find<AnimationData>(entity) : nullptr;
}

void AnimationHelper::Freeze(bool frozen)
{
    if (AnimationData* record = Record())
        record->stop = frozen;
}

void AnimationHelper::OnUpdate()
{
    const AnimationData* record = Record();
    if (!record)
        return;
    if (debug)
        Log::NotAnError("{0}", record->value);
    // The end flag comes one frame after the last value, so that value has already been shown and
    // only the end is left to handle.
    if (!record->end)
        return OnValue(record->value);
    // The record goes first, because the notice may start a new run from OnRunEnd; destroying the
    // entity afterwards would take that run's record away. It also leaves the record pointer
    // unusable from here on.
    Destroy();
    OnRunEnd();
}

void AnimationHelper::OnRunStart()
{
    if (debug)
        Log::NotAnError("OnStart");
    if (notice)
        notice->OnStart(key);
}

void AnimationHelper::OnRunEnd()
{
    if (debug)
        Log::NotAnError("OnEnd");
    // This comes before the notice, so a run started from OnEnd keeps its play flag. Loops stay
    // marked as playing.
    if (loopType == TweenLoop::none)
        play = false;
    if (destroy)
        Object().Destroy();
    if (notice)
        notice->OnEnd(key);
}

void AnimationHelper::End()
{
    Stop();
    // The direction decides the value: with 0 to 1, it shows 1 after Forward and 0 after Backward.
    // Calling Play directly does not change the direction.
    ShowValue(forward ? valueTo : valueFrom);
}

void AnimationHelper::Pause()
{
    Tweens::Pause(Object());
}

void AnimationHelper::Stop()
{
    Tweens::Stop(Object());
}

// Dropping the entity ends a run by record, and OnRunEnd is not called here. Clearing play lets a
// later OnEnable see that nothing is running.
void AnimationHelper::Cancel()
{
    if (!system)
        Stop();
    Destroy();
    play = false;
}

}
