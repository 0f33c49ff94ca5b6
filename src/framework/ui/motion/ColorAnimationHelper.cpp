/*
 * Blends between two colours and gives the result to one target, chosen by type. Init and the
 * running tween both go through OnValue, so the first display follows the same rules as later
 * ones. With the type None no branch matches and nothing is coloured.
 */
#include "framework/ui/motion/ColorAnimationHelper.h"

#include "engine/base/maths/ColorBlend.h"
#include "engine/view/renderers/Renderer.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/CanvasGroup.h"

namespace Qel {

std::span<const EnumName> NamesOf(ColorAnimationType)
{
    // The numbers must agree with ColorAnimationType, since they tie each name to its enum value.
    static constexpr EnumName names[] = {{0, "None"},    {1, "Image"},    {2, "Text"},
                                         {3, "TextPro"}, {4, "Material"}, {5, "Group"}};
    return names;
}

const FieldTable& ColorAnimationHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ColorAnimationHelper>("ColorAnimationHelper")
            .Base<AnimationHelper>()
            .Add("type", &ColorAnimationHelper::type, "Which of the targets is coloured")
            .Add("image", &ColorAnimationHelper::image, "Target of the type Image")
            .Add("text", &ColorAnimationHelper::text, "Target of the type Text")
            .Add("textPro", &ColorAnimationHelper::textPro, "Target of the type TextPro")
            .Add("renderer", &ColorAnimationHelper::renderer, "Target of the type Material")
            .Add("group", &ColorAnimationHelper::group,
                 "Target of the type Group, which takes only the alpha")
            .Add("materialColorText", &ColorAnimationHelper::materialColorText,
                 "The material's colour, by name")
            .Add("curve", &ColorAnimationHelper::curve, "Bends the value when the ease is linear")
            .Add("init", &ColorAnimationHelper::init, "Show the start value at the first activation")
            .Add("start", &ColorAnimationHelper::start, "At value 0")
            .Add("end", &ColorAnimationHelper::end, "At value 1");
    return table;
}

void ColorAnimationHelper::Init()
{
    // Without init the target keeps its own colour until the first value arrives.
    if (init)
        OnValue(valueFrom);
}

void ColorAnimationHelper::OnValue(float value)
{
    // The curve is used only with the linear ease; with another ease the value goes into the blend
    // unchanged. If the curve gives 0.25 for 0.5, a linear tween is a quarter of the way to end at
    // that point.
    const Color color = Lerp(start, end, easeType == TweenEase::linear ? curve.Value(value) : value);
    // The type is tested first, so only the reference that the chosen type needs is asked for.
    if (type == ColorAnimationType::Image && needed.Get(*this, image, "image"))
        image->SetColor(color);
    else if (type == ColorAnimationType::Text && needed.Get(*this, text, "text"))
        text->SetColor(color);
    else if (type == ColorAnimationType::TextPro && needed.Get(*this, textPro, "textPro"))
        textPro->SetColor(color);
    else if (type == ColorAnimationType::Material && needed.Get(*this, renderer, "renderer"))
        renderer->OwnMaterial()->SetColor(materialColorText, color);
    else if (type == ColorAnimationType::Group && needed.Get(*this, group, "group"))
        group->SetAlpha(color.a);
}

}
