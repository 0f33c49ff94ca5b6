/*
 * Turns laid-out text into six vertices per character. Positions are worked out in pixels, rounded
 * there and divided by the scale again, so the corners come out in the units of the layout.
 * Spaces, letters out of sight and characters without a glyph add their six vertices too, so
 * character i of this call begins 6 * i after the old end of the list.
 */
#include "engine/view/text/TextMesh.h"

#include "engine/view/text/Font.h"
#include "engine/view/text/GlyphAtlas.h"
#include "engine/view/text/TextLayout.h"

#include <cmath>

Extent AddGlyphs(std::vector<FlatVertex>& corners, Font& font, const ShapedText& text,
                 const TextLayout& layout, const GlyphStyle& style)
{
    // How far a letter may reach beyond its place in the line.
    const float overhang = style.size / 2 + style.growth;
    // The first line's height serves for all of them, so the layout needs at least one line, also
    // for empty text.
    const float height = layout.Lines().front().height;
    Extent leftOut;
    const float scale = style.pixelsPerUnit;
    const float drop = layout.BaselineDrop(font);
    for (size_t i = 0; i < text.characters.size(); i++)
    {
        const ShapedText::Character& character = text.characters[i];
        const TextLayout::Character& place = layout.Characters()[i];
        // Up and down whole pixels keep the baseline sharp, quarters of one the gaps between letters even.
        const float x =
            std::round(((place.x + character.offset.x * style.size) * scale + style.pixelOffset.x) * 4) / 4;
        const float y =
            std::round((place.y - drop + character.offset.y * style.size) * scale + style.pixelOffset.y);
        // The quad starts at a whole pixel and the atlas is asked for the remaining quarters: x =
        // 10.75 gives column 10 and step 3.
        const float column = std::floor(x);
        const Extent cell = {{place.x - overhang, place.y - height - overhang},
                             {place.x + place.width + overhang, place.y + overhang}};
        const bool shows = cell.Touches(style.seen);
        if (!shows)
            leftOut.Include(cell);
        GlyphAtlas::Place glyph;
        if (shows && character.point > U' ' && character.glyph != 0)
            glyph = GlyphAtlas::Get(font, character.glyph, style.size * scale, style.growth * scale,
                                    int((x - column) * 4));
        const Vec2f low = (Vec2f{column, y} + glyph.low) / scale;
        const Vec2f high = low + glyph.size / scale;
        const FlatVertex upperLeft = {{low.x, high.y}, {glyph.uvLow.x, glyph.uvHigh.y}, style.color};
        const FlatVertex upperRight = {high, glyph.uvHigh, style.color};
        const FlatVertex lowerRight = {{high.x, low.y}, {glyph.uvHigh.x, glyph.uvLow.y}, style.color};
        const FlatVertex lowerLeft = {low, glyph.uvLow, style.color};
        corners.insert(corners.end(), {upperLeft, upperRight, lowerRight, upperLeft, lowerRight, lowerLeft});
    }
    return leftOut;
}
