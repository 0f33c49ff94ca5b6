#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/motion/AnimationHelper.h"

class Rect;

namespace Qel {

enum class ListAnimationType : int32_t
{
    All = 0,
    Horizontal = 1,
    Vertical = 2
};
std::span<const EnumName> NamesOf(ListAnimationType);

// Unfolds its own box: the value is the share of the size that it was authored with.
class ListAnimationHelper : public AnimationHelper
{
public:
    static const FieldTable& Fields();

protected:
    void Init() override;
    void OnValue(float value) override;

private:
    ListAnimationType type = ListAnimationType::All;
    bool init = false;

    Beside<Rect> rect;
    Vec2f fullSize;
};

enum class SimpleUIAnimationType : int32_t
{
    None = 0,
    Rect = 1
};
std::span<const EnumName> NamesOf(SimpleUIAnimationType);

// Tweens a box from one size to another.
class SimpleUIAnimationHelper : public AnimationHelper
{
public:
    static const FieldTable& Fields();

protected:
    void Init() override;
    void OnValue(float value) override;

private:
    SimpleUIAnimationType type = SimpleUIAnimationType::None;
    bool init = false;
    Vec2f start;
    Vec2f end;
    Ref<Rect> rect;

    NeededSettings needed;
};

}
