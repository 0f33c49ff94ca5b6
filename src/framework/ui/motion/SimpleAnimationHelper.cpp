/*
 * Tweens one channel of an object. Init can replace the authored ends using the object's current
 * value, GetValue turns the tween's value into a vector, and SetChannel writes it. Current reads
 * the same channel in the same space, so what it returns can serve as an end.
 */
#include "framework/ui/motion/SimpleAnimationHelper.h"

#include "engine/tree/SceneObject.h"

namespace Qel {

std::span<const EnumName> NamesOf(SimpleAnimationType)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Scale"}, {2, "Position"}, {3, "Relation"}};
    return names;
}

// Writes one channel; rotations arrive as Euler angles and are converted here. The local flag has
// no effect on the scale, which is set within the parent in both cases, and None writes nothing.
void SetChannel(SceneObject& object, SimpleAnimationType channel, bool local, Vec3f value)
{
    switch (channel)
    {
    case SimpleAnimationType::Scale:
        return object.SetLocalScale(value);
    case SimpleAnimationType::Position:
        return local ? object.SetLocalPosition(value) : object.SetPosition(value);
    case SimpleAnimationType::Relation:
        return local ? object.SetLocalRotation(FromEuler(value)) : object.SetRotation(FromEuler(value));
    case SimpleAnimationType::None:
        return;
    }
}

const FieldTable& SimpleAnimationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SimpleAnimationHelper>("SimpleAnimationHelper")
            .Base<AnimationHelper>()
            .Add("type", &SimpleAnimationHelper::type, "What changes; Relation is the rotation")
            .Add("curve", &SimpleAnimationHelper::curve, "Bends the value when the ease is linear")
            .Add("init", &SimpleAnimationHelper::init, "Jump to the first value when a run starts")
            .Add("local", &SimpleAnimationHelper::local, "Within the parent, not in the world")
            .Add("autoStart", &SimpleAnimationHelper::autoStart,
                 "Start at the object's own value; end is added to it")
            .Add("autoEnd", &SimpleAnimationHelper::autoEnd,
                 "End at the object's own value; it is subtracted from start")
            .Add("start", &SimpleAnimationHelper::start, "At value 0")
            .Add("end", &SimpleAnimationHelper::end, "At value 1");
    return table;
}

Vec3f SimpleAnimationHelper::Current() const
{
    if (type == SimpleAnimationType::Scale)
        return Object().LocalScale();
    if (type == SimpleAnimationType::Position)
        return local ? Object().LocalPosition() : Object().Position();
    // Reached for any type other than Scale and Position, which is why Init turns None away before
    // calling this.
    return ToEuler(local ? Object().LocalRotation() : Object().Rotation());
}

void SimpleAnimationHelper::Init()
{
    if (type == SimpleAnimationType::None)
        return;
    // Read once, before either end is changed.
    const Vec3f current = Current();
    if (autoStart)
    {
        start = current;
        // The authored end acts as an offset: a current x of 10 and an end of 5 give a run from 10
        // to 15.
        end = end + current;
    }
    if (autoEnd)
    {
        end = current;
        start = start - current;
    }
}

Vec3f SimpleAnimationHelper::GetValue(float value) const
{
    return Lerp(start, end, easeType == TweenEase::linear ? curve.Value(value) : value);
}

void SimpleAnimationHelper::OnRunStart()
{
    // A backward run leaves from end, so that is its first value.
    if (init)
        SetChannel(Object(), type, local, forward ? start : end);
    AnimationHelper::OnRunStart();
}

}
