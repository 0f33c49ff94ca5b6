/*
 * Declares a tween of up to three channels and a variant that draws its position ends at random.
 */
#pragma once

#include "framework/ui/motion/AnimationHelper.h"
#include "framework/ui/motion/RandomEnds.h"

namespace Qel {

// Tweens the position, rotation and scale of its object together.
class MultipleAnimationHelper : public AnimationHelper
{
public:
    static const FieldTable& Fields();

    // Public, unlike the other ends, and passed by the random variant to Remember and Draw, which
    // overwrites them.
    Vec3f positionStart;
    Vec3f positionEnd;

protected:
    void OnRunStart() override;
    void OnValue(float value) override;

private:
    bool init = false;
    bool local = true;
    // All three channels are off by default, so an unconfigured tween changes nothing.
    bool position = false;
    bool rotation = false;
    Vec3f rotationStart;
    Vec3f rotationEnd;
    bool scale = false;
    Vec3f scaleStart;
    Vec3f scaleEnd;
};

class RandomMultipleAnimationHelper : public MultipleAnimationHelper, public RandomEnds
{
public:
    static const FieldTable& Fields();

protected:
    void Init() override { Remember(positionStart, positionEnd); }
    void OnRunStart() override;
};

}
