#pragma once

#include "engine/base/maths/Vectors.h"

#include <vector>

class Font;
struct ShapedText;

// Where each character of a text stands: broken into lines and aligned in a box. All values are canvas units.
class TextLayout
{
public:
    // From the top of one line to the top of the next, in parts of the font size.
    static constexpr float lineHeight = 1.3f;

    struct Character
    {
        // The left end of the character on the upper edge of its line.
        float x = 0;
        float y = 0;
        float width = 0;
    };
    struct Line
    {
        size_t first = 0;
        float height = 0;
        float top = 0;
        float left = 0;
        float width = 0; // without the spaces at its end
    };
    // Where a line is broken between two characters, a cursor there is at the end of one line or at the start
    // of the next.
    enum class Side
    {
        LineStart,
        LineEnd
    };
    struct Spot
    {
        size_t line = 0;
        float x = 0;
    };
    struct Setting
    {
        float size = 0;
        // Added to the line height, in parts of it.
        float lineSpacing = 0;
        // Lines are broken there; 0 for only where the text breaks them itself.
        float width = 0;
    };

    void Set(const ShapedText& text, Setting setting);
    // From the upper left corner, which Set leaves at the origin, to a place in the box; [0, 1] is the top
    // left.
    void Align(Vec2f low, Vec2f high, Vec2f align);

    const std::vector<Character>& Characters() const { return characters; }
    const std::vector<Line>& Lines() const { return lines; }
    size_t VisibleCount() const { return characters.size(); }
    Vec2f Size() const;
    size_t LineOf(size_t character) const;
    // Of a cursor before that character, or at the end of the text.
    Spot SpotOf(size_t character, Side side = Side::LineStart) const;
    // Of a line's baseline below its top.
    float BaselineDrop(const Font& font) const;

private:
    void EndLine(const ShapedText& text, size_t end, size_t next);

    std::vector<Character> characters;
    std::vector<Line> lines;
    Setting setting;
};
