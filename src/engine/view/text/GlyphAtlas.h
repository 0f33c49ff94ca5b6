#pragma once

#include "engine/base/maths/Vectors.h"

#include <cstdint>

class Font;
class Texture;

// One texture with every glyph on screen, each drawn at its size in pixels.
namespace GlyphAtlas {

struct Place
{
    Vec2f uvLow;
    Vec2f uvHigh;
    // The lower left corner from the pen on the baseline, and the size; whole pixels.
    Vec2f low;
    Vec2f size;
};

// Sizes in pixels. The growth is an outline drawn round the glyph; the shift, in quarters of a pixel, moves
// it to the right.
Place Get(const Font& font, uint32_t glyph, float size, float growth, int shift);

const Texture& GetTexture();
// A full texture starts anew, larger: places taken before the last change no longer hold.
uint32_t Version();
// Copies what was drawn lately to the renderer; before drawing.
void Apply();
void Forget();

}
