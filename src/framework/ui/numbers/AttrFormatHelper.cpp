/*
 * Fills a template with two attributes of the bound object and colours the label by a separate
 * flag. SetData settles the colour first and then hands the data to the base class, while
 * BindObject writes the text.
 */
#include "framework/ui/numbers/AttrFormatHelper.h"

#include "engine/view/ui/graphics/Label.h"

namespace Qel {

const FieldTable& AttrFormatHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AttrFormatHelper>("AttrFormatHelper")
            .Base<NodeHelper>()
            .Add("disableColor", &AttrFormatHelper::disableColor, "Colour of the text while disabled")
            .Add("originColor", &AttrFormatHelper::originColor, "Colour of the text while enabled")
            .Add("attrKey", &AttrFormatHelper::attrKey, "The attribute for {0}")
            .Add("attrCountKey", &AttrFormatHelper::attrCountKey, "The attribute for {1}")
            .Add("format", &AttrFormatHelper::format, "The template")
            .Add("disabledKey", &AttrFormatHelper::disabledKey, "Path of what disables the text")
            .Add("invert", &AttrFormatHelper::invert, "The value there enables it instead");
    return table;
}

void AttrFormatHelper::SetData(const Json& object)
{
    // With invert off, true at the path gives disableColor; with invert on, true gives
    // originColor. Without a path the colour stays as it is.
    if (!disabledKey.IsEmpty())
        BindBool(disabledKey.Get(DataFor(object)).ToBool() == invert);
    NodeHelper::SetData(object);
}

void AttrFormatHelper::SetColor(Color color)
{
    label.Get(*this).SetColor(color);
}

void AttrFormatHelper::BindObject(const Json& object)
{
    // An attribute with no text shows as 0, so the template has no gaps.
    const auto textOf = [&object](const std::string& name) {
        const std::string text = object[name].ToText();
        return text.empty() ? std::string("0") : text;
    };
    label.Get(*this).SetText(::Format(format, textOf(attrKey), textOf(attrCountKey)));
}

}
