#pragma once

#include "engine/base/maths/Extent.h"
#include "engine/view/DrawList.h"

#include <vector>

class Font;
class TextLayout;
struct ShapedText;

struct GlyphStyle
{
    float size = 0;
    float pixelsPerUnit = 1;
    // Of the origin from the whole pixel that it will be drawn on.
    Vec2f pixelOffset;
    // An outline drawn round every glyph, in units.
    float growth = 0;
    uint32_t color = 0;
    // Where letters show. Others ask for no glyph.
    Extent seen = Extent::Everything();
};

// Six corners for every character, from the upper left clockwise, on whole pixels of the screen. Characters
// without a picture have their corners in one point. Answers where those are that don't show.
Extent AddGlyphs(std::vector<FlatVertex>& corners, Font& font, const ShapedText& text,
                 const TextLayout& layout, const GlyphStyle& style);
