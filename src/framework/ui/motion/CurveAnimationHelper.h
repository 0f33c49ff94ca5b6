/*
 * Only GetValue changes here; applying the result to the object stays with
 * SimpleAnimationHelper::OnValue.
 */
#pragma once

#include "framework/ui/motion/RandomEnds.h"
#include "framework/ui/motion/SimpleAnimationHelper.h"

namespace Qel {

// Each axis follows its own curve, which may overshoot.
class CurveAnimationHelper : public SimpleAnimationHelper
{
public:
    static const FieldTable& Fields();

    Vec3f GetValue(float value) const override;

private:
    AnimationCurve x;
    AnimationCurve y;
    AnimationCurve z;
};

// Takes its ends from RandomEnds, which needs Init to run before the first draw.
class RandomCurveAnimationHelper : public CurveAnimationHelper, public RandomEnds
{
public:
    static const FieldTable& Fields();

protected:
    void Init() override;
    void OnRunStart() override;
};

}
