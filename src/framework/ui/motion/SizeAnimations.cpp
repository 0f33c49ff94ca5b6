/*
 * Resizes boxes in two ways. ListAnimationHelper scales its own box as a share of a size measured
 * at Init, while SimpleUIAnimationHelper blends a referenced box between two fixed sizes.
 */
#include "framework/ui/motion/SizeAnimations.h"

#include "engine/view/ui/layout/Rect.h"

namespace Qel {

std::span<const EnumName> NamesOf(ListAnimationType)
{
    static constexpr EnumName names[] = {{0, "All"}, {1, "Horizontal"}, {2, "Vertical"}};
    return names;
}

const FieldTable& ListAnimationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ListAnimationHelper>("ListAnimationHelper")
            .Base<AnimationHelper>()
            .Add("type", &ListAnimationHelper::type, "Which way it unfolds")
            .Add("init", &ListAnimationHelper::init, "Show the start value at the first activation");
    return table;
}

void ListAnimationHelper::Init()
{
    // Measured before OnValue can shrink the box; otherwise the reduced size would count as the
    // full one. It is needed even without init, since later values multiply it.
    fullSize = rect.FindOrAdd(*this).Size();
    if (init)
        OnValue(valueFrom);
}

void ListAnimationHelper::OnValue(float value)
{
    // All passes both tests. A full size of 200 by 80 at value 0.5 becomes 100 by 40; with
    // Horizontal only the width changes, to 100.
    if (type != ListAnimationType::Vertical)
        rect.Get(*this).SetWidth(fullSize.x * value);
    if (type != ListAnimationType::Horizontal)
        rect.Get(*this).SetHeight(fullSize.y * value);
}

std::span<const EnumName> NamesOf(SimpleUIAnimationType)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Rect"}};
    return names;
}

const FieldTable& SimpleUIAnimationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SimpleUIAnimationHelper>("SimpleUIAnimationHelper")
            .Base<AnimationHelper>()
            .Add("type", &SimpleUIAnimationHelper::type, "Rect changes the size")
            .Add("init", &SimpleUIAnimationHelper::init, "Show the start value at the first activation")
            .Add("start", &SimpleUIAnimationHelper::start, "Size at value 0")
            .Add("end", &SimpleUIAnimationHelper::end, "Size at value 1")
            .Add("rect", &SimpleUIAnimationHelper::rect, "The box");
    return table;
}

void SimpleUIAnimationHelper::Init()
{
    // Without init the box keeps its size until the first value arrives.
    if (init)
        OnValue(valueFrom);
}

void SimpleUIAnimationHelper::OnValue(float value)
{
    // With the type None the reference is not even asked for.
    if (type == SimpleUIAnimationType::Rect && needed.Get(*this, rect, "rect"))
        rect->SetSize(Lerp(start, end, value));
}

}
