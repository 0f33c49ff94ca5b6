/*
 * Drives position, rotation and scale from one shared value, each with its own switch and pair of
 * ends. SetChannel does the writing, so the channels follow the same rules as in
 * SimpleAnimationHelper. The random variant replaces only the ends of the position.
 */
#include "framework/ui/motion/MultipleAnimationHelper.h"

#include "framework/ui/motion/SimpleAnimationHelper.h"

namespace Qel {

const FieldTable& MultipleAnimationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MultipleAnimationHelper>("MultipleAnimationHelper")
            .Base<AnimationHelper>()
            .Add("init", &MultipleAnimationHelper::init, "Jump to the first value when a run starts")
            .Add("local", &MultipleAnimationHelper::local, "Within the parent, not in the world")
            .Add("position", &MultipleAnimationHelper::position, "The position changes")
            .Add("positionStart", &MultipleAnimationHelper::positionStart, "At value 0")
            .Add("positionEnd", &MultipleAnimationHelper::positionEnd, "At value 1")
            .Add("rotation", &MultipleAnimationHelper::rotation, "The rotation changes")
            .Add("rotationStart", &MultipleAnimationHelper::rotationStart, "Degrees at value 0")
            .Add("rotationEnd", &MultipleAnimationHelper::rotationEnd, "Degrees at value 1")
            .Add("scale", &MultipleAnimationHelper::scale, "The scale changes")
            .Add("scaleStart", &MultipleAnimationHelper::scaleStart, "At value 0")
            .Add("scaleEnd", &MultipleAnimationHelper::scaleEnd, "At value 1");
    return table;
}

void MultipleAnimationHelper::OnRunStart()
{
    // A forward run begins at value 0 and a backward one at 1, so the jump goes to the end that
    // the run leaves from.
    if (init)
        OnValue(forward ? 0 : 1);
    AnimationHelper::OnRunStart();
}

void MultipleAnimationHelper::OnValue(float value)
{
    // Channels that are switched off are not written, so other code can move them meanwhile.
    if (position)
        SetChannel(Object(), SimpleAnimationType::Position, local, Lerp(positionStart, positionEnd, value));
    // The angles are blended before they become a rotation, so the path follows the numbers: from
    // 350 to 10 the halfway point is 180, not 0.
    if (rotation)
        SetChannel(Object(), SimpleAnimationType::Relation, local, Lerp(rotationStart, rotationEnd, value));
    if (scale)
        SetChannel(Object(), SimpleAnimationType::Scale, local, Lerp(scaleStart, scaleEnd, value));
}

const FieldTable& RandomMultipleAnimationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RandomMultipleAnimationHelper>("RandomMultipleAnimationHelper")
            .Base<MultipleAnimationHelper>()
            .Base<RandomEnds>();
    return table;
}

void RandomMultipleAnimationHelper::OnRunStart()
{
    MultipleAnimationHelper::OnRunStart();
    // Rotation and scale ends stay as authored.
    Draw(positionStart, positionEnd);
}

}
