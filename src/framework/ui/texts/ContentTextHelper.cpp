/*
 * Shows a text and sizes two nested boxes to it. A bound value goes through BindText, which looks
 * it up if asked, sets the label and calls Auto to measure what now stands there. SetData forgets
 * the remembered value when the language has changed, so that the same value is built again.
 */
#include "framework/ui/texts/ContentTextHelper.h"

#include "engine/base/text/Text.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/sizes/AdaptiveSize.h"

#include <algorithm>
#include <cmath>

namespace Qel {

const FieldTable& ContentTextHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ContentTextHelper>("ContentTextHelper")
            .Base<NodeHelper>()
            .Add("imageRect", &ContentTextHelper::imageRect, "The box of the bubble")
            .Add("textRect", &ContentTextHelper::textRect, "The box of the text")
            .Add("text", &ContentTextHelper::text, "The label")
            .Add("local", &ContentTextHelper::local, "The text is a key of the group \"language\"")
            .Add("online", &ContentTextHelper::online, "Look the text up in the current language")
            .Add("autoWidth", &ContentTextHelper::autoWidth, "As wide as the longest line, without limits")
            .Add("maxWidth", &ContentTextHelper::maxWidth, "Of the bubble")
            .Add("minWidth", &ContentTextHelper::minWidth, "Of the bubble")
            .Add("minHeight", &ContentTextHelper::minHeight, "Of the bubble without a text")
            .Add("lineHeight", &ContentTextHelper::lineHeight, "Of each line")
            .Add("localText", &ContentTextHelper::localText, "A fixed text, shown anew in each language")
            .Add("horizontalPadding", &ContentTextHelper::horizontalPadding, "Left and right of the text")
            .Add("verticalPadding", &ContentTextHelper::verticalPadding, "Below and above the text")
            .Add("adaptiveSize", &ContentTextHelper::adaptiveSize, "Sized anew after each change");
    return table;
}

void ContentTextHelper::SetData(const Json& object)
{
    if (language.HasChanged())
    {
        shown.reset();
        if (!localText.empty())
            BindText(localText);
    }
    NodeHelper::SetData(object);
}

void ContentTextHelper::Text()
{
    BindText(std::string(Required(text, "text").GetText()));
}

void ContentTextHelper::BindText(std::string_view value)
{
    // An unset shown differs from an empty text too, so the first binding sizes the bubble even
    // without words.
    if (shown == value)
        return;
    shown = value;
    Required(text, "text")
        .SetText(online && !value.empty() ? LookUp(value, local ? TextGroup::Language : TextGroup::InKey)
                                          : *shown);
    // Measures the label's new text, so it must follow SetText; adaptiveSize then works with the
    // new boxes.
    Auto();
    if (adaptiveSize)
        adaptiveSize->Refresh();
}

void ContentTextHelper::Auto()
{
    const std::vector<std::string> lines = ::Text::Split(text->GetText(), '\n');
    float widest = 0;
    for (const std::string& line : lines)
        widest = std::max(widest, text->Measure(line).x / text->PixelsPerUnit());

    float width = widest;
    float rows = float(lines.size());
    if (!autoWidth)
    {
        // At least 1, as it is a divisor below.
        const float room = std::max(float(maxWidth) - 2 * horizontalPadding, 1.0f);
        // The room wins if minWidth asks for more than maxWidth.
        width = std::min(room, std::max({widest, float(minWidth) - 2 * horizontalPadding, 0.0f}));
        // With a maxWidth of 200 and a padding of 10 the room is 180: a widest line of 400 takes
        // ceil(2.22) = 3 rows. Other lines are counted as just as long, so two lines reserve 6.
        rows *= std::ceil(widest / room);
    }
    const float height =
        widest > 0 ? rows * float(lineHeight) : std::max(0.0f, float(minHeight) - 2 * verticalPadding);
    Required(textRect, "textRect").SetSize({width, height});
    // A height of 0 gets no padding, so a bubble with neither text nor minHeight has no height.
    Required(imageRect, "imageRect")
        .SetSize({width + 2 * horizontalPadding, height > 0 ? height + 2 * verticalPadding : 0});
}

}
