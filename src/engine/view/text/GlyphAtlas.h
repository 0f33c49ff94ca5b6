#pragma once

#include "engine/base/maths/Vectors.h"

#include <cstdint>

class Font;
class Texture;

// One texture with every glyph on screen, each drawn at its size in pixels. When it is full it starts anew.
// What shows it is then built anew too, but a picture that names the former texture can still be drawn.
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
// Grows with each new texture. Places hold only for the one that they were taken from.
uint32_t Version();
// Runs a step that takes glyphs which are drawn together, again if the texture started anew in its middle.
template <class Step>
void TakeTogether(const Step& step)
{
    const uint32_t before = Version();
    step();
    if (Version() != before)
        step();
}

// The last picture was drawn: its former textures may go.
void BeginPicture();
// Copies what was drawn lately to the renderer; before drawing.
void Apply();
void Forget();

}
