/*
 * Fills a bound list of values into a template and shows it on the label. BindText forgets the
 * remembered list if the language or the judged value has changed, then stops if the list is the
 * old one; otherwise GetTemplate picks the template and Refresh fits the box and its neighbours.
 * isSuccess must be set before GetTemplate reads it.
 */
#include "framework/ui/texts/FormatTextHelper.h"

#include "engine/base/text/Text.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/sizes/AdaptiveSize.h"
#include "framework/ui/texts/TextExtend.h"

namespace Qel {

const FieldTable& FormatTextHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FormatTextHelper>("FormatTextHelper")
            .Base<NodeHelper>()
            .Add("judgeKey", &FormatTextHelper::judgeKey, "Path of what chooses between two templates")
            .Add("successFormatKey", &FormatTextHelper::successFormatKey, "Path of the one for true")
            .Add("failFormatKey", &FormatTextHelper::failFormatKey, "Path of the one for false")
            .Add("formatKey", &FormatTextHelper::formatKey, "Path of the template without judgeKey")
            .Add("successFormat", &FormatTextHelper::successFormat, "The template for true")
            .Add("failFormat", &FormatTextHelper::failFormat, "The template for false")
            .Add("format", &FormatTextHelper::format, "The template without judgeKey: {0}, {1}, {1:F} ...")
            .Add("local", &FormatTextHelper::local, "The template is a key of the group \"language\"")
            .Add("online", &FormatTextHelper::online, "Look the template up in the current language")
            .Add("auto", &FormatTextHelper::autoSize, "Give the box the size of the text")
            .Add("textExtend", &FormatTextHelper::textExtend, "The label's TextExtend")
            .Add("adaptiveSize", &FormatTextHelper::adaptiveSize, "Sized anew after each change")
            .Add("rectTransform", &FormatTextHelper::rectTransform,
                 "The box that auto sizes; else the own one");
    return table;
}

std::string FormatTextHelper::GetTemplate() const
{
    // A template set in the fields wins; the path into the data counts when that one is empty.
    const auto choose = [this](const std::string& authored, const SelectKey& path) {
        return authored.empty() ? path.Get(data).ToText() : authored;
    };
    const std::string found = judgeKey.IsEmpty() ? choose(format, formatKey)
                              : isSuccess        ? choose(successFormat, successFormatKey)
                                                 : choose(failFormat, failFormatKey);
    return online ? LookUp(found, local ? TextGroup::Language : TextGroup::InKey) : found;
}

void FormatTextHelper::BindText(std::string_view text)
{
    if (language.HasChanged())
        shown.clear();
    if (!judgeKey.IsEmpty())
    {
        const bool judged = judgeKey.Get(data).ToBool();
        // The same values need a new text when the other template applies.
        if (judged != isSuccess)
            shown.clear();
        isSuccess = judged;
    }
    if (shown == text)
        return;
    shown = text;
    // An empty list leaves the label as it is.
    if (shown.empty())
        return;

    std::vector<FormatArgument> values;
    // "3,5" gives two arguments, so "{0} of {1}" becomes "3 of 5".
    for (const std::string& part : ::Text::Split(shown, ','))
        values.push_back(FormatArgument::FromText(part));
    label.Get(*this).SetText(FormatList(GetTemplate(), values));
    Refresh();
}

void FormatTextHelper::Refresh()
{
    if (autoSize)
    {
        const ::Label& text = label.Get(*this);
        ::Rect& box = rectTransform ? *rectTransform : *Object().FindOrAdd<::Rect>();
        // One line high whatever the text, as "0" is measured for the height. A width of 120
        // pixels and a height of 40 at 2 pixels per unit give 60 by 20.
        box.SetSize(Vec2f{text.PreferredWidth(), text.Measure("0").y} / text.PixelsPerUnit());
    }
    // Follows the new box size, since badge and prefix are placed by the edges of a box.
    if (textExtend)
        textExtend->Refresh();
    if (adaptiveSize)
        adaptiveSize->Refresh();
}

}
