/*
 * Reworks the mesh of a label and keeps two objects at the edges of a box. OnTextMesh first
 * spreads the characters, then adds a line per row of text; AddLine repeats the spread that
 * MoveCharacters made, since the layout still holds the old places. The setters ask the label for
 * a redraw to bring a change into the mesh. Refresh is separate and has to be called after the box
 * has changed.
 */
#include "framework/ui/texts/TextExtend.h"

#include "engine/base/text/Text.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/texts/Underline.h"

namespace Qel {

const FieldTable& TextExtend::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TextExtend>("TextExtend")
            .Add("prefix", &TextExtend::prefix, "An object that is kept at the left edge")
            .Add("prefixOffset", &TextExtend::prefixOffset, "Where it goes from there")
            .Add("badge", &TextExtend::badge, "An object that is kept at the upper right corner")
            .Add("badgeOffset", &TextExtend::badgeOffset, "Where it goes from there")
            .Add("rect", &TextExtend::rect, "The box of badge and prefix; else the own one")
            .Add("text", &TextExtend::text, "The label that is changed; else the one beside this")
            .Add("useAlign", &TextExtend::useAlign, "Applies wordSpace and lineSpace")
            .Add("wordSpace", &TextExtend::wordSpace, "Added between two characters")
            .Add("lineSpace", &TextExtend::lineSpace, "Moves each further line up")
            .Add("useUnderline", &TextExtend::useUnderline, "Draws a line below each line of text")
            .Add("ignoreBreakSign", &TextExtend::ignoreBreakSign, "Leaves line feeds without a line")
            .Add("lineHeightJustify", &TextExtend::lineHeightJustify,
                 "The middle of the line lies on its place, not its upper edge")
            .Add("lineOffset", &TextExtend::lineOffset, "How much lower the line is drawn")
            .Add("lineAlignToMiddle", &TextExtend::lineAlignToMiddle, "Strikes the text out instead")
            .Add("lineHeight", &TextExtend::lineHeight, "How thick the line is")
            .Add("lineColor", &TextExtend::lineColor, "Its colour");
    return table;
}

::Label& TextExtend::GetLabel()
{
    return text ? *text : ownText.Get(*this);
}

void TextExtend::SetUnderline(bool value)
{
    // TextHelper calls this with each new text, so an unchanged value should cost no redraw.
    if (value == useUnderline)
        return;
    useUnderline = value;
    GetLabel().Redraw();
}

void TextExtend::SetLineHeight(float value)
{
    lineHeight = value;
    GetLabel().Redraw();
}

void TextExtend::Refresh()
{
    if (!badge && !prefix)
        return;
    const ::Rect& box = rect ? *rect : ownRect.Get(*this);
    const Vec2f low = box.Low();
    const Vec2f high = box.High();
    // A high corner of (100, 20) and an offset of (5, -5) give (105, 15).
    if (badge)
        badge->SetLocalPosition({high.x + badgeOffset.x, high.y + badgeOffset.y, badgeOffset.z});
    // Just x follows the box; y is the offset alone.
    if (prefix)
        prefix->SetLocalPosition({low.x + prefixOffset.x, prefixOffset.y, prefixOffset.z});
}

void TextExtend::OnTextMesh(std::vector<FlatVertex>& corners)
{
    const Vec2f size = ownRect.Get(*this).Size();
    if ((!useUnderline && !useAlign) || size.x <= 0 || size.y <= 0)
        return;
    const TextLayout& layout = GetLabel().Layout();
    // Has to come before the lines are added, because MoveCharacters treats any corner in the list
    // as part of a character.
    if (useAlign)
        MoveCharacters(corners, layout);
    if (!useUnderline || layout.VisibleCount() == 0)
        return;
    const Underline underline(GetLabel(), lineColor);
    for (size_t line = 0; line < layout.Lines().size(); line++)
        AddLine(corners, layout, line, underline);
}

void TextExtend::MoveCharacters(std::vector<FlatVertex>& corners, const TextLayout& layout) const
{
    for (size_t i = 0; i < corners.size(); i++)
    {
        const size_t character = i / 6;
        const size_t line = layout.LineOf(character);
        const size_t place = character - layout.Lines()[line].first;
        // The shift grows along the line: with a wordSpace of 2 the third character has place 2
        // and moves by 4, while the first stays.
        corners[i].position += {wordSpace * float(place), lineSpace * float(line)};
    }
}

void TextExtend::AddLine(std::vector<FlatVertex>& corners, const TextLayout& layout, size_t index,
                         const Underline& underline)
{
    const std::vector<TextLayout::Line>& lines = layout.Lines();
    const TextLayout::Line& line = lines[index];
    size_t end = index + 1 < lines.size() ? lines[index + 1].first : layout.VisibleCount();
    // In "ab\ncd" with the second line starting at 3, point 2 is the line feed, so end becomes 2
    // and the line stops below b. A row that holds nothing but a line feed becomes empty and is
    // skipped below.
    if (ignoreBreakSign && end > line.first && ::Text::Points(GetLabel().GetText())[end - 1] == U'\n')
        end--;
    if (end <= line.first)
        return;

    const TextLayout::Character& last = layout.Characters()[end - 1];
    const float left = layout.Characters()[line.first].x;
    float right = last.x + last.width;
    // y grows upwards: a row with top 0 and height 30 gives -30, or -15 when struck out, before
    // lineOffset.
    float top = line.top - line.height * (lineAlignToMiddle ? 0.5f : 1) - lineOffset;
    if (useAlign)
    {
        // The factor is the last character's place in its line, so the right edge moves as far as
        // that character did.
        right += wordSpace * float(end - 1 - line.first);
        top += lineSpace * float(index);
    }
    // Half the thickness up centres the line: at -30 with a lineHeight of 3 it covers -28.5 to
    // -31.5.
    if (lineHeightJustify)
        top += lineHeight / 2;
    underline.Add(corners, {left, top}, {right, top - lineHeight});
}

}
