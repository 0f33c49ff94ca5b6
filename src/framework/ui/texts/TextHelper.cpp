/*
 * Shows a text that depends on a state, the language and a template. The texts of both states and
 * the fixed text go through UpdateText, which drops a repeated one, looks it up, applies the
 * template or the placeholder and hands the result to SetText. CheckLanguage has to run before
 * them, as it forgets the remembered text and so forces a rebuild.
 */
#include "framework/ui/texts/TextHelper.h"

#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/sizes/AdaptiveSize.h"
#include "framework/ui/texts/TextExtend.h"

#include <cmath>

namespace Qel {

std::span<const EnumName> NamesOf(TextHelper::UnderlineType)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Always"}, {2, "Exist"}};
    return names;
}

const FieldTable& TextHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TextHelper>("TextHelper")
            .Base<NodeHelper>()
            .Add("disableColor", &TextHelper::disableColor, "Colour of the text while disabled")
            .Add("originColor", &TextHelper::originColor, "Colour of the text while enabled")
            .Add("disableText", &TextHelper::disableText, "Text that being disabled brings; empty keeps it")
            .Add("originText", &TextHelper::originText, "Text that being enabled brings; empty keeps it")
            .Add("localText", &TextHelper::localText, "A fixed text, shown anew in each language")
            .Add("placeholder", &TextHelper::placeholder, "Stands there while the bound text is empty")
            .Add("placeholderOnline", &TextHelper::placeholderOnline, "Look the placeholder up")
            .Add("online", &TextHelper::online, "Look the text up in the current language")
            .Add("auto", &TextHelper::autoSize, "Give the box the size of the text")
            .Add("local", &TextHelper::local, "The text is a key of the group \"language\"")
            .Add("format", &TextHelper::format, "Template with the text as {0}")
            .Add("formatOnline", &TextHelper::formatOnline, "Look the template up")
            .Add("wrap", &TextHelper::wrap, "With auto: keep the width and grow by whole lines")
            .Add("underlineType", &TextHelper::underlineType, "When the text is underlined")
            .Add("textExtend", &TextHelper::textExtend, "The label's TextExtend")
            .Add("adaptiveSize", &TextHelper::adaptiveSize, "Sized anew after each change")
            .Add("rectTransform", &TextHelper::rectTransform, "The box that auto sizes; else the own one")
            .Add("disabledKey", &TextHelper::disabledKey, "Path of what disables the text")
            .Add("invert", &TextHelper::invert, "The value there enables it instead");
    return table;
}

void TextHelper::SetData(const Json& object)
{
    CheckLanguage();
    // Comes before the base class, so that what is bound there comes later than the text of the
    // state. Without invert, a true value gives true == false and disables; with invert, it
    // enables.
    if (!disabledKey.IsEmpty())
        BindBool(disabledKey.Get(DataFor(object)).ToBool() == invert);
    NodeHelper::SetData(object);
}

void TextHelper::BindBool(bool value)
{
    // Coming from SetData this finds no further change, as the watch reports one once. It precedes
    // the text of the state, which may replace localText.
    CheckLanguage();
    if (value)
        Enabled();
    else
        Disabled();
}

void TextHelper::Enabled()
{
    SetColor(originColor);
    if (!originText.empty())
        UpdateText(originText);
}

void TextHelper::Disabled()
{
    SetColor(disableColor);
    if (!disableText.empty())
        UpdateText(disableText);
}

void TextHelper::CheckLanguage()
{
    if (!language.HasChanged())
        return;
    // Otherwise UpdateText would take the same key for old and keep the words of the former
    // language.
    shown.reset();
    if (!localText.empty())
        UpdateText(localText);
}

void TextHelper::UpdateText(std::string_view text)
{
    if (shown == text)
        return;
    // Kept as it was before look-up and template, so that the next text is compared like with
    // like.
    shown = text;
    std::string built = GetText(*shown);
    // Decided before the placeholder steps in, so with Exist a placeholder is not underlined.
    const bool isUnderlined =
        underlineType == UnderlineType::Always || (underlineType == UnderlineType::Exist && !built.empty());
    if (textExtend)
        textExtend->SetUnderline(isUnderlined);
    // The template is for real texts; a placeholder is shown without it.
    if (built.empty())
        built = GetPlaceholder();
    else if (!format.empty())
        built = ::Format(GetFormat(), built);
    SetText(built);
}

std::string TextHelper::GetText(const std::string& text) const
{
    if (!online || text.empty())
        return text;
    const std::string found = LookUp(text, local ? TextGroup::Language : TextGroup::InKey);
    // A text that is not a known key is shown as it stands.
    return found.empty() ? text : found;
}

std::string TextHelper::GetPlaceholder() const
{
    // Unlike GetText, this does not fall back to the key: without a text for it, the placeholder
    // is empty.
    return placeholderOnline && !placeholder.empty() ? LookUp(placeholder, TextGroup::Language) : placeholder;
}

std::string TextHelper::GetFormat() const
{
    return formatOnline ? LookUp(format, TextGroup::Language) : format;
}

void TextHelper::SetText(const std::string& text)
{
    label.Get(*this).SetText(text);
    // The box is fitted before the others are refreshed, as they may go by its size.
    if (autoSize)
        Auto();
    if (textExtend)
        textExtend->Refresh();
    if (adaptiveSize)
        adaptiveSize->Refresh();
}

void TextHelper::SetColor(Color color)
{
    label.Get(*this).SetColor(color);
}

void TextHelper::Auto()
{
    const ::Label& text = label.Get(*this);
    ::Rect& box = rectTransform ? *rectTransform : *Object().FindOrAdd<::Rect>();
    float width = text.PreferredWidth() / text.PixelsPerUnit();
    // A "0" 36 pixels high, at 2 pixels per unit and a line spacing of 0.2, gives 36 / 2 / 1.2 =
    // 15.
    float height = text.Measure("0").y / text.PixelsPerUnit() / (text.LineSpacing() + 1);
    // A box without width cannot serve as a divisor and gets the size of one line.
    if (wrap && box.Width() > 0)
    {
        // A text 250 wide in a box of 100 takes ceil(2.5) = 3 lines, so a height of 15 becomes 45;
        // an empty text still counts as one line.
        height *= std::max(std::ceil(width / box.Width()), 1.0f);
        width = box.Width();
    }
    box.SetSize({width, height});
}

}
