/*
 * Lays out a chat message from the inside out: the text gives the size of its box, that gives the
 * bubble, and the bubble gives the height of the item. SetData and Refresh both end in BindText,
 * which does this work. ChatTextHelper changes only the text that goes in, by overriding TextOf.
 */
#include "framework/ui/rows/ChatItemHelper.h"

#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"

namespace Qel {

const FieldTable& ChatItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ChatItemHelper>("ChatItemHelper")
            .Base<NodeHelper>()
            .Add("rect", &ChatItemHelper::rect, "The item's box; else the own one")
            .Add("imageRect", &ChatItemHelper::imageRect, "The bubble")
            .Add("textRect", &ChatItemHelper::textRect, "The text's box")
            .Add("text", &ChatItemHelper::text, "Shows the message")
            .Add("maxWidth", &ChatItemHelper::maxWidth, "A wider text is broken into lines")
            .Add("lineHeight", &ChatItemHelper::lineHeight, "Height of a line")
            .Add("minHeight", &ChatItemHelper::minHeight, "Least height of the item")
            .Add("offsetHeight", &ChatItemHelper::offsetHeight, "What the item needs beside the bubble")
            .Add("horizontalPadding", &ChatItemHelper::horizontalPadding, "Left and right of the text")
            .Add("verticalPadding", &ChatItemHelper::verticalPadding, "Above and below it")
            .Add("textKey", &ChatItemHelper::textKey, "Path of the message");
    return table;
}

Rect& ChatItemHelper::Box() const
{
    // Without a set box, this can add a Rect to the object, even though the method is const.
    return rect ? *rect : *Object().FindOrAdd<Rect>();
}

void ChatItemHelper::SetData(const Json& object)
{
    NodeHelper::SetData(object);
    BindText(TextOf(object));
}

void ChatItemHelper::Refresh()
{
    // Copied first, because BindText writes to the label that the text comes from.
    if (text)
        BindText(std::string(text->GetText()));
}

void ChatItemHelper::BindText(std::string_view message)
{
    if (!needed.Get(*this, text, "text"))
        return;
    text->SetText(message);
    if (!needed.Get(*this, textRect, "textRect"))
        return;
    const float width = text->PreferredWidth() / text->PixelsPerUnit();
    // The width has to be set before the lines are counted, as the breaks depend on it. A maxWidth
    // of 0 or less means no limit.
    textRect->SetSize({maxWidth > 0 ? std::min(width, float(maxWidth)) : width, float(lineHeight)});
    // Long words leave room at the ends of their lines, so the width alone does not tell how many there are.
    const size_t lines = std::max<size_t>(text->Layout().Lines().size(), 1);
    // With a maxWidth of 200 and a lineHeight of 20, a text 500 wide that breaks into 4 lines gets
    // a box of 200 by 80. An empty layout counts as one line.
    const Vec2f size = {textRect->Width(), float(lineHeight) * float(lines)};
    textRect->SetSize(size);
    // The padding counts on both sides: 200 by 80 with paddings of 10 and 5 makes a bubble of 220
    // by 90.
    if (needed.Get(*this, imageRect, "imageRect"))
        imageRect->SetSize(size + Vec2f{horizontalPadding, verticalPadding} * 2);
    // Comes last, since GetHeight reads the bubble's new height.
    Box().SetHeight(GetHeight());
}

float ChatItemHelper::GetHeight() const
{
    // A bubble of 90 with an offsetHeight of 12 gives 102, unless minHeight is more. Without a
    // bubble only the two settings count.
    return std::max((imageRect ? imageRect->Height() : 0) + float(offsetHeight), float(minHeight));
}

const FieldTable& ChatTextHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ChatTextHelper>("ChatTextHelper")
            .Base<ChatItemHelper>()
            .Add("tagKey", &ChatTextHelper::tagKey, "Path of the tag")
            .Add("format", &ChatTextHelper::format, "The line, with {0} for the tag and {1} for the message");
    return table;
}

std::string ChatTextHelper::TextOf(const Json& object) const
{
    return ::Format(format, tagKey.Get(object).ToText(), ChatItemHelper::TextOf(object));
}

}
