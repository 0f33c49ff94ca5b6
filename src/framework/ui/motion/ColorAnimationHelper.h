/*
 * Declares a tween whose value selects a colour between start and end. One target reference is
 * used at a time, according to type, and the others may stay unset.
 */
#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/motion/AnimationCurve.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/motion/AnimationHelper.h"

class CanvasGroup;
class Image;
class Label;
class Renderer;

namespace Qel {

enum class ColorAnimationType : int32_t
{
    // A new value also needs an entry in NamesOf and a branch in OnValue.
    None = 0,
    Image = 1,
    Text = 2,
    TextPro = 3,
    Material = 4,
    Group = 5 // only the alpha, for everything below a CanvasGroup
};
std::span<const EnumName> NamesOf(ColorAnimationType);

// Tweens a colour.
class ColorAnimationHelper : public AnimationHelper
{
public:
    static const FieldTable& Fields();

    Color start;
    Color end;

protected:
    void Init() override;
    void OnValue(float value) override;

private:
    Ref<Image> image;
    Ref<Label> text;
    Ref<Label> textPro;
    Ref<Renderer> renderer;
    Ref<CanvasGroup> group;
    // Read only for the type Material.
    std::string materialColorText = "_Color";
    ColorAnimationType type = ColorAnimationType::None;
    AnimationCurve curve;
    bool init = false;

    NeededSettings needed;
};

}
