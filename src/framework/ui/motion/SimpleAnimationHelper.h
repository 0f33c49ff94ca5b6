/*
 * Declares a tween of one channel and the SetChannel function that MultipleAnimationHelper shares.
 * Derived classes change the path by overriding GetValue, while OnValue keeps the channel and the
 * space.
 */
#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/view/motion/AnimationCurve.h"
#include "framework/ui/motion/AnimationHelper.h"

namespace Qel {

enum class SimpleAnimationType : int32_t
{
    None = 0,
    Scale = 1,
    Position = 2,
    Relation = 3 // the rotation, as Euler angles in degrees
};
std::span<const EnumName> NamesOf(SimpleAnimationType);

void SetChannel(SceneObject& object, SimpleAnimationType channel, bool local, Vec3f value);

// Tweens the scale, position or rotation of its object.
class SimpleAnimationHelper : public AnimationHelper
{
public:
    static const FieldTable& Fields();

    virtual Vec3f GetValue(float value) const;

    // Init may rewrite both, so after it they can differ from the authored values.
    Vec3f start;
    Vec3f end;

protected:
    void Init() override;
    void OnRunStart() override;
    void OnValue(float value) override { SetChannel(Object(), type, local, GetValue(value)); }

private:
    Vec3f Current() const;

    // None by default, so nothing moves until a channel is chosen.
    SimpleAnimationType type = SimpleAnimationType::None;
    AnimationCurve curve;
    bool init = false;
    bool local = true;
    bool autoStart = false;
    bool autoEnd = false;
};

}
