/*
 * Places shaped characters in lines and answers where a cursor stands. Set breaks the text, with
 * the first line's top at 0 and later ones below it at negative heights; Align then moves
 * everything into a box. EndLine closes the open line and starts another, so Set removes the last
 * one again. Sizes and spots are read from the finished lines.
 */
#include "engine/view/text/TextLayout.h"

#include "engine/view/text/Font.h"
#include "engine/view/text/LineBreaks.h"

#include <algorithm>

namespace {

// Widths are sums of rounded numbers: a box that was given a text's own width must hold it.
constexpr float tolerance = 0.01f;

}

void TextLayout::Set(const ShapedText& text, Setting newSetting)
{
    setting = newSetting;
    const size_t count = text.characters.size();
    characters.assign(count, {});
    lines.assign(1, {.height = setting.size * lineHeight * (1 + setting.lineSpacing)});

    float x = 0;
    size_t lastBreak = 0;
    for (size_t i = 0; i < count; i++)
    {
        const char32_t point = text.characters[i].point;
        const float width = text.characters[i].advance * setting.size;
        if (i > 0 && MayBreakBetween(text.characters[i - 1].point, point))
            lastBreak = i;
        const size_t first = lines.back().first;
        // A line keeps at least one character, however narrow the box. Spaces may reach beyond the
        // edge.
        if (setting.width > 0 && i > first && point != U' ' && point != U'\n' &&
            x + width > setting.width + tolerance)
        {
            // A word longer than the line is broken where the line ends.
            const size_t next = lastBreak > first ? lastBreak : i;
            EndLine(text, next, next);
            // With characters 10 wide and a width of 50, "aaa bbb" overflows at the second b. The
            // first b moves from 40 to 0, and x goes from 50 to 10.
            const float shift = next < i ? characters[next].x : x;
            for (size_t k = next; k < i; k++)
                characters[k] = {characters[k].x - shift, lines.back().top, characters[k].width};
            x -= shift;
        }
        characters[i] = {x, lines.back().top, width};
        x += width;
        if (point == U'\n')
        {
            // The line feed belongs to the line that it ends but adds nothing to its width. At the
            // end of the text it leaves an empty last line.
            EndLine(text, i, i + 1);
            x = 0;
        }
    }
    EndLine(text, count, count);
    lines.pop_back();
}

// Measures the last line and begins the next.
void TextLayout::EndLine(const ShapedText& text, size_t end, size_t next)
{
    Line& line = lines.back();
    // The spaces keep their places as characters and are left out of the width alone, so they do
    // not disturb alignment.
    while (end > line.first && text.characters[end - 1].point == U' ')
        end--;
    line.width = end > line.first ? characters[end - 1].x + characters[end - 1].width : 0;
    lines.push_back({.first = next, .height = line.height, .top = line.top - line.height});
}

// Adds to the positions that Set left, so each call needs a fresh Set before it.
void TextLayout::Align(Vec2f low, Vec2f high, Vec2f align)
{
    // In a box from 0 to 100, a text 26 high has its top at 100, 63 or 26 for an align.y of 1, 0.5
    // or 0.
    const float top = high.y - (high.y - low.y - Size().y) * (1 - align.y);
    for (size_t i = 0; i < lines.size(); i++)
    {
        Line& line = lines[i];
        const float left = low.x + (high.x - low.x - line.width) * align.x;
        line.top += top;
        line.left = left;
        const size_t end = i + 1 < lines.size() ? lines[i + 1].first : characters.size();
        for (size_t k = line.first; k < end; k++)
        {
            characters[k].x += left;
            characters[k].y = line.top;
        }
    }
}

Vec2f TextLayout::Size() const
{
    Vec2f size;
    for (const Line& line : lines)
        size = {std::max(size.x, line.width), size.y + line.height};
    return size;
}

size_t TextLayout::LineOf(size_t character) const
{
    // The index after the last character gives the last line.
    size_t line = 0;
    while (line + 1 < lines.size() && lines[line + 1].first <= character)
        line++;
    return line;
}

TextLayout::Spot TextLayout::SpotOf(size_t character, Side side) const
{
    const size_t line = LineOf(character);
    if (side == Side::LineEnd && line > 0 && lines[line].first == character)
        return {line - 1, lines[line - 1].left + lines[line - 1].width};
    if (character < characters.size())
        return {line, characters[character].x};
    // True for an empty text or one that ends with a line feed, where no character stands on the
    // last line to measure from.
    const bool isOnNewLine = lines.back().first == characters.size();
    return {line, isOnNewLine ? lines.back().left : characters.back().x + characters.back().width};
}

float TextLayout::BaselineDrop(const Font& font) const
{
    const float height = lines.empty() ? 0 : lines.front().height;
    // Centres ascent and descent in the line: height 13, size 10, ascent 0.9 and descent 0.25 give
    // 9.75.
    return (height + (font.Ascent() - font.Descent()) * setting.size) / 2;
}
