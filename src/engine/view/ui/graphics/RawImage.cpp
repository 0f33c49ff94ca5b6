/*
 * Draws a texture as one quad over the whole box, tinted with the graphic's colour.
 */
#include "engine/view/ui/graphics/RawImage.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/view/ui/layout/Rect.h"

const FieldTable& RawImage::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RawImage>("RawImage")
            .Base<Graphic>()
            .Add("texture", &RawImage::texture, "The picture, stretched over the box");
    return table;
}

void RawImage::SetPicture(Texture* value)
{
    texture = value;
    Redraw();
}

// One unit for each pixel of the texture; without a texture the base class answers.
Vec2f RawImage::PreferredSize() const
{
    return texture ? Vec2f{float(texture->Width()), float(texture->Height())} : Graphic::PreferredSize();
}

void RawImage::Build(Shape& shape)
{
    shape.AddQuad(Box().Low(), Box().High(), {0, 0}, {1, 1}, PackedColor());
}
