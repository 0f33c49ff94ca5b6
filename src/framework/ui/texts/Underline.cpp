/*
 * Puts underlines into a label's mesh as plain quads. The constructor picks one texture point in
 * the font's star glyph, and Add gives that point to all six corners, so the line has one even
 * tone.
 */
#include "framework/ui/texts/Underline.h"

#include "engine/base/Log.h"
#include "engine/view/ui/graphics/Label.h"

namespace Qel {

Underline::Underline(const ::Label& label, Color color) : color(PackColor(color))
{
    // The middle of a star is solid.
    const auto glyph = label.GetFont().GlyphCorners(U'*', label.FontSize(), label.Style());
    if (glyph)
        ink = (glyph->uv[0] + glyph->uv[1] + glyph->uv[2] + glyph->uv[3]) * 0.25f;
    else
        Log::Warning("GetCharacterInfo failed");
}

void Underline::Add(std::vector<FlatVertex>& corners, Vec2f from, Vec2f to) const
{
    // Two triangles that share the diagonal: upper left, upper right, lower right, then upper
    // left, lower right, lower left.
    for (const Vec2f corner : {from, Vec2f{to.x, from.y}, to, from, to, Vec2f{from.x, to.y}})
        corners.push_back({corner, ink, color});
}

}
