/*
 * Builds a sprite as up to nine pieces, so that its corners keep their shape while the rest
 * stretches, or a plain box when there is no texture. Each piece passes through a Fill that
 * measures by the whole box, so a partly filled picture is cut as one. For hits, the built
 * triangles lead from a point back to the texel drawn there, so the answer fits the picture last
 * painted.
 */
#include "engine/view/ui/graphics/Image.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Rounding.h"
#include "engine/view/art/Texture.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

namespace {

struct Cuts
{
    float place[4];
    float uv[4];
};

// Where the columns, or the rows, of a sprite with borders are cut.
Cuts CutAxis(float low, float high, float corner, float size, float before, float after, float unitsPerPixel)
{
    // Places are in units, uv in texels. From 0 to 200, with borders of 8 at 0.5 units per pixel,
    // the places are 0, 4, 196, 200; a sprite that starts at 32 and is 64 long gives uv 32, 40,
    // 88, 96.
    return {{low, low + before * unitsPerPixel, high - after * unitsPerPixel, high},
            {corner, corner + before, corner + size - after, corner + size}};
}

}

const FieldTable& Image::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Image>("Image")
            .Base<Graphic>()
            .Add("sprite", &Image::sprite, "The picture; without one the box is filled with the colour")
            .Add("fill", &Image::fill, "The part that shows, 0 to 1")
            .Add("fillWay", &Image::fillWay,
                 "The side that the part grows to, or Clockwise, CounterClockwise")
            .Add("hitAlpha", &Image::hitAlpha, "The pointer passes where the picture is clearer than this");
    return table;
}

void Image::SetSprite(Sprite* value)
{
    if (sprite.Get() == value)
        return;
    sprite = value;
    Redraw();
}

void Image::SetFill(float value)
{
    if (value == fill)
        return;
    fill = value;
    Redraw();
}

Vec2f Image::PreferredSize() const
{
    return sprite ? sprite->size / sprite->pixelsPerUnit : Graphic::PreferredSize();
}

const Texture* Image::GetTexture() const
{
    return sprite ? sprite->texture.Get() : nullptr;
}

void Image::Build(Shape& shape)
{
    const Vec2f low = Box().Low();
    const Vec2f high = Box().High();
    const uint32_t color = PackedColor();
    const Fill filled = {.way = fillWay, .part = fill, .low = low, .high = high};
    const Texture* texture = GetTexture();
    if (!texture)
        return filled.AddPolygon(shape, {{low, {}, color},
                                         {{high.x, low.y}, {}, color},
                                         {high, {}, color},
                                         {{low.x, high.y}, {}, color}});

    const Vec4f border = sprite->border;
    const Vec2f box = high - low;
    // A picture without rows in the middle, like a pointed bar, keeps its corners' angles at every height;
    // the corners of others shrink only when the box is too small for them.
    const Vec2f corners = {border.x + border.z, border.y + border.w};
    float unitsPerPixel = 1 / sprite->pixelsPerUnit;
    // Borders of 20 and 20 in a sprite 40 high give 2 units per pixel in a box 80 high. In a
    // taller sprite with 1 pixel per unit they stay at 1, and drop to 0.75 in a box 30 high.
    if (corners.y > 0 && corners.y >= sprite->size.y)
        unitsPerPixel = box.y / corners.y;
    else if (corners.y > 0)
        unitsPerPixel = std::min(unitsPerPixel, box.y / corners.y);
    // One measure serves both axes, so corners shrink without being distorted.
    if (corners.x > 0)
        unitsPerPixel = std::min(unitsPerPixel, box.x / corners.x);

    const Cuts x =
        CutAxis(low.x, high.x, sprite->corner.x, sprite->size.x, border.x, border.z, unitsPerPixel);
    const Cuts y =
        CutAxis(low.y, high.y, sprite->corner.y, sprite->size.y, border.y, border.w, unitsPerPixel);
    const Vec2f texel = {1 / float(texture->Width()), 1 / float(texture->Height())};
    const auto corner = [&](int column, int row) -> FlatVertex {
        return {{x.place[column], y.place[row]}, {x.uv[column] * texel.x, y.uv[row] * texel.y}, color};
    };
    // Without borders the outer rows and columns have no extent, and only the middle piece is
    // added.
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
            if (x.place[column + 1] > x.place[column] && y.place[row + 1] > y.place[row])
                filled.AddPolygon(shape, {corner(column, row), corner(column + 1, row),
                                          corner(column + 1, row + 1), corner(column, row + 1)});
}

bool Image::IsHit(Vec2f pixel) const
{
    if (!Graphic::IsHit(pixel))
        return false;
    // AlphaAt needs a texture, so the test for one comes before it; a plain box is hit everywhere.
    return hitAlpha <= 0 || !GetTexture() || AlphaAt(Box().FromPixels(pixel)) >= hitAlpha;
}

// Of the picture as it was last drawn.
float Image::AlphaAt(Vec2f own) const
{
    const Texture& texture = *GetTexture();
    const Shape& shape = Built();
    for (size_t i = 0; i + 2 < shape.order.size(); i += 3)
    {
        const FlatVertex& a = shape.vertices[shape.order[i]];
        const FlatVertex& b = shape.vertices[shape.order[i + 1]];
        const FlatVertex& c = shape.vertices[shape.order[i + 2]];
        const auto area = [](Vec2f p, Vec2f q, Vec2f r) {
            return (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x);
        };
        // Dividing by the whole makes the triangle's winding irrelevant. A triangle without area
        // gives infinities or no number at all, and the negated test below refuses both.
        const float whole = area(a.position, b.position, c.position);
        const float u = area(own, b.position, c.position) / whole;
        const float v = area(a.position, own, c.position) / whole;
        if (!(u >= 0 && v >= 0 && u + v <= 1))
            continue;
        const Vec2f uv = a.uv * u + b.uv * v + c.uv * (1 - u - v);
        // A uv of 1 would fall one past the last texel, so the result is held to the texture.
        const int x = std::clamp(TruncToInt32(uv.x * float(texture.Width())), 0, texture.Width() - 1);
        const int y = std::clamp(TruncToInt32(uv.y * float(texture.Height())), 0, texture.Height() - 1);
        const size_t place = size_t(y) * size_t(texture.Width()) + size_t(x);
        const bool isAlpha = texture.Format() == TextureFormat::Alpha8;
        // Formats other than Alpha8 are read as four bytes a texel with alpha last: at width 64,
        // column 3 of row 2 is texel 131 and byte 527.
        return float(texture.Pixels()[isAlpha ? place : place * 4 + 3]) / 255;
    }
    // Where nothing was drawn, as in the empty part of a bar, the pointer passes.
    return 0;
}
