/*
 * Moves values over time for scene objects and reports them through callbacks. Start puts a tween
 * into one shared list, and Update goes through it once a frame, where Move adds the frame's time,
 * works out the value and hands it to onStep. Stop, Pause and Resume only set flags on the entries
 * of an object. Finished entries leave the list at the end of Update, so callbacks may call these
 * functions freely.
 */
#include "engine/view/motion/Tweens.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/tree/SceneObject.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

namespace Tweens {

namespace {

struct Running
{
    Ref<SceneObject> object;
    // The object's use number when the tween began. Once the object has another one, the tween
    // counts as over.
    uint32_t use;
    Tween tween;
    float passed = 0; // the delay included
    bool started = false;
    bool paused = false;
    bool over = false;

    // A paused tween still counts as running: it stays in the list and HasAny reports it.
    bool IsRunning() const { return !over && object && object->UseNumber() == use; }
};

std::vector<std::shared_ptr<Running>>& All()
{
    static std::vector<std::shared_ptr<Running>> all;
    return all;
}

template <class Call, class... Args>
void Tell(const Call& call, Args... arguments)
{
    if (call)
        RunGuarded("tween", call, arguments...);
}

void End(Running& one)
{
    // Set before the callbacks, so that HasAny no longer counts this tween when they ask. The last
    // step gets the exact end value, not one from the curve.
    one.over = true;
    Tell(one.tween.onStep, one.tween.to);
    Tell(one.tween.onEnd);
}

void Move(Running& one)
{
    const Tween& tween = one.tween;
    one.passed += tween.ignoreTimeScale ? Clock::RealFrameTime() : Clock::FrameTime();
    if (one.passed < tween.delay)
        return;
    if (!std::exchange(one.started, true))
        Tell(tween.onStart);
    if (!one.IsRunning()) // the callback may have stopped it
        return;
    if (tween.time <= 0)
        return End(one);

    // With a delay of 1 and a time of 2, 4.5 seconds passed give 1.75: round 1, value 0.75. A loop
    // goes on with 0.75, while pingPong runs backwards in odd rounds and takes 0.25.
    float value = (one.passed - tween.delay) / tween.time;
    if (tween.loop == TweenLoop::none && value >= 1)
        return End(one);
    const float round = std::floor(value);
    value -= round;
    if (tween.loop == TweenLoop::pingPong && std::fmod(round, 2.0f) == 1)
        value = 1 - value;
    Tell(tween.onStep, Follow(tween.ease, tween.from, tween.to, value));
}

template <class Change>
void ForEach(const SceneObject& object, Change change)
{
    for (const auto& one : All())
        if (one->object.Get() == &object)
            change(*one);
}

}

void Start(SceneObject& object, Tween tween)
{
    auto one = std::make_shared<Running>(Running{&object, object.UseNumber(), std::move(tween)});
    // With nothing to wait for, all callbacks run within this call and the tween is not listed.
    if (one->tween.time <= 0 && one->tween.delay <= 0)
    {
        Tell(one->tween.onStart);
        return End(*one);
    }
    All().push_back(std::move(one));
}

void Stop(SceneObject& object)
{
    // Stopped tweens get no last step and no onEnd.
    ForEach(object, [](Running& one) { one.over = true; });
}

void Pause(SceneObject& object)
{
    ForEach(object, [](Running& one) { one.paused = true; });
}

void Resume(SceneObject& object)
{
    ForEach(object, [](Running& one) { one.paused = false; });
}

bool HasAny(const SceneObject& object)
{
    return std::ranges::any_of(
        All(), [&object](const auto& one) { return one->IsRunning() && one->object.Get() == &object; });
}

void Update()
{
    // A copy: callbacks start and stop tweens.
    for (const auto& one : std::vector(All()))
        if (one->IsRunning() && !one->paused)
            Move(*one);
    std::erase_if(All(), [](const auto& one) { return !one->IsRunning(); });
}

}
