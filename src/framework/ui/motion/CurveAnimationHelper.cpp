/*
 * Replaces the single blend of SimpleAnimationHelper with one curve for each axis, and adds a
 * variant with random ends.
 */
#include "framework/ui/motion/CurveAnimationHelper.h"

namespace Qel {

const FieldTable& CurveAnimationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CurveAnimationHelper>("CurveAnimationHelper")
            .Base<SimpleAnimationHelper>()
            .Add("x", &CurveAnimationHelper::x, "Share of the way along x, over the value")
            .Add("y", &CurveAnimationHelper::y, "The same along y")
            .Add("z", &CurveAnimationHelper::z, "The same along z");
    return table;
}

Vec3f CurveAnimationHelper::GetValue(float value) const
{
    // Unclamped blending keeps an overshoot: from 0 to 10, a curve result of 1.2 gives 12.
    return {LerpUnclamped(start.x, end.x, x.Value(value)), LerpUnclamped(start.y, end.y, y.Value(value)),
            LerpUnclamped(start.z, end.z, z.Value(value))};
}

const FieldTable& RandomCurveAnimationHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<RandomCurveAnimationHelper>("RandomCurveAnimationHelper")
                                        .Base<CurveAnimationHelper>()
                                        .Base<RandomEnds>();
    return table;
}

void RandomCurveAnimationHelper::Init()
{
    // The base may rewrite start and end from the object's current value, so they are remembered
    // only afterwards.
    CurveAnimationHelper::Init();
    Remember(start, end);
}

void RandomCurveAnimationHelper::OnRunStart()
{
    CurveAnimationHelper::OnRunStart();
    // Each draw starts from the remembered centres, so ends do not drift from run to run.
    Draw(start, end);
}

}
