/*
 * Holds the settings of a line round a graphic and, for pictures, draws it by laying shifted,
 * recoloured copies of all triangles under the original. Label reads the same settings and builds
 * its outline from glyphs instead.
 */
#include "engine/view/ui/graphics/Outline.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Graphic.h"

const FieldTable& Outline::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Outline>("Outline")
            .Add("on", &Outline::on, "Whether it shows")
            .Add("color", &Outline::color, "Colour of the line and its shadow")
            .Add("width", &Outline::width, "How far the line reaches beyond the picture")
            .Add("shadow", &Outline::shadow, "How far the shadow lies below; 0 for none");
    return table;
}

void Outline::SetOn(bool value)
{
    if (value == on)
        return;
    on = value;
    if (Graphic* graphic = Object().Find<Graphic>())
        graphic->Redraw();
}

void Outline::Surround(Shape& shape) const
{
    if (!on || shape.vertices.empty())
        return;
    // The copy is the source for everything below, as the shape itself is emptied and refilled.
    const Shape picture = shape;
    shape.Clear();
    const auto addCopy = [&](Vec2f shift, bool inOwnColour) {
        const uint32_t first = uint32_t(shape.vertices.size());
        for (FlatVertex vertex : picture.vertices)
        {
            vertex.position += shift;
            // Takes the line's colour but follows the picture's alpha, so that transparent corners
            // stay transparent.
            if (!inOwnColour)
                vertex.color = WithAlpha(PackColor(color), float(vertex.color >> 24) / 255);
            shape.vertices.push_back(vertex);
        }
        for (const uint32_t corner : picture.order)
            shape.order.push_back(first + corner);
    };
    // Half the square root of 2, which puts diagonal copies as far out as straight ones.
    constexpr float diagonal = 0.7071f;
    constexpr Vec2f directions[] = {{1, 0},  {diagonal, diagonal},   {0, 1},  {-diagonal, diagonal},
                                    {-1, 0}, {-diagonal, -diagonal}, {0, -1}, {diagonal, -diagonal}};
    // Lowest copies first. Without a shadow this ring is the line itself and the second is
    // skipped, so a quad of 4 vertices becomes 36, or 68 with a shadow.
    for (const Vec2f direction : directions)
        addCopy(direction * width - Vec2f{0, shadow}, false);
    if (shadow > 0)
        for (const Vec2f direction : directions)
            addCopy(direction * width, false);
    addCopy({}, true);
}
