/*
 * Runs tweens stored as entity data and writes their results into LocalTransform.
 * AnimationDataSystem first refreshes translation ends from linked entities. AnimationSystem then
 * advances each AnimationData once and uses its value to blend whichever translation, rotation or
 * scale ends the entity has.
 */
#include "framework/ui/motion/AnimationSystem.h"

#include "engine/base/Clock.h"
#include "engine/base/maths/Mat4.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/ui/motion/AnimationData.h"

namespace Qel {

namespace {

void AdvanceTween(AnimationData& tween, float step)
{
    if (tween.end || tween.stop)
        return;
    tween._time += step;
    if (tween._time < tween.delay)
        return;
    tween.start = true;
    // The target itself is assigned below, so exact equality detects a finished run. This is
    // noticed one update later, which lets ApplyTweens write the last value before end is set.
    if (tween.value == (tween._invert ? tween.from : tween.to))
    {
        tween.end = tween.loopType == LoopType::none;
        if (tween.end)
            return;
        tween._invert ^= tween.loopType == LoopType::pingPong;
        // The new round already counts this frame: with a step of 0.02 and no delay, it begins
        // 0.02 in.
        tween._time = step;
    }
    const float origin = tween._invert ? tween.to : tween.from;
    const float target = tween._invert ? tween.from : tween.to;
    // A round that has just begun waits out the delay at its origin.
    const float elapsed = std::max(0.0f, tween._time - tween.delay);
    // A time of 0 goes straight to the target, which also avoids dividing by zero.
    tween.value = elapsed >= tween.time
                      ? target
                      : MathTools::Compute(tween.easeType, origin, target, elapsed / tween.time);
}

template <class Ends, class Write>
void ApplyTweens(EntityWorld& world, Write write)
{
    world.Query<Ends, AnimationData, LocalTransform>().Each(
        [&](const Ends& ends, const AnimationData& tween, LocalTransform& transform) {
            if (!tween.end && !tween.stop)
                write(transform, LerpUnclamped(ends.start, ends.end, tween.value));
        });
}

}

void AnimationDataSystem::OnUpdate(EntityWorld& world)
{
    const auto follow = [&world](Entity entity, Vec3f& point) {
        // An entity without LocalToWorld leaves the point as it was.
        if (const LocalToWorld* place = world.Find<LocalToWorld>(entity))
            point = TransformPoint(place->matrix, {});
    };
    world.Query<AnimationEntityData, AnimationTranslationData>().Each(
        [&](const AnimationEntityData& linked, AnimationTranslationData& ends) {
            follow(linked.start, ends.start);
            follow(linked.end, ends.end);
        });
}

void AnimationSystem::OnUpdate(EntityWorld& world)
{
    const float step = Clock::FrameTime();
    // Values must advance before they are applied, or transforms would lag by a frame.
    world.Query<AnimationData>().Each([step](AnimationData& tween) { AdvanceTween(tween, step); });
    ApplyTweens<AnimationTranslationData>(world, [](LocalTransform& it, Vec3f to) { it.position = to; });
    ApplyTweens<AnimationRotationData>(world,
                                       [](LocalTransform& it, Vec3f to) { it.rotation = FromEuler(to); });
    // The scale is a single number, so y and z are ignored.
    ApplyTweens<AnimationScaleData>(world, [](LocalTransform& it, Vec3f to) { it.scale = to.x; });
}

}
