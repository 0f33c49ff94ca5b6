/*
 * Shows a part of a texture as a flat quad at the object's place. Show works out size, tint and
 * texture coordinates and passes four corners to AddSeeThrough; without a sprite or texture it
 * draws nothing.
 */
#include "engine/view/renderers/SpriteRenderer.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/SceneView.h"

const FieldTable& SpriteRenderer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SpriteRenderer>("SpriteRenderer")
            .Base<Renderer>()
            .Add("sprite", &SpriteRenderer::sprite, "What is shown")
            .Add("color", &SpriteRenderer::color, "Multiplies the colours of the sprite and its material");
    return table;
}

void SpriteRenderer::Show(SceneView& view)
{
    const Sprite* shown = sprite.Get();
    Texture* texture = shown ? shown->texture.Get() : nullptr;
    if (!texture)
        return;
    const Mat4& place = Object().LocalToWorld();
    // A sprite 64 pixels wide at 32 pixels per unit is 2 units wide. With a pivot of 0.5 it begins
    // at -1, so the pivot lies on the object's origin.
    const Vec2f units = shown->size / shown->pixelsPerUnit;
    const Vec2f low = {-units.x * shown->pivot.x, -units.y * shown->pivot.y};
    const Vec2f pixels = {float(texture->Width()), float(texture->Height())};
    const Color tint = SharedMaterial() ? SharedMaterial()->GetColor() : Color();
    const uint32_t packed =
        PackColor({color.r * tint.r, color.g * tint.g, color.b * tint.b, color.a * tint.a});
    // Takes 0 or 1 for each side and gives the place as well as the part of the texture, whose
    // pixels are divided by its full size.
    const auto corner = [&](float x, float y) -> LooseVertex {
        return {TransformPoint(place, {low.x + units.x * x, low.y + units.y * y, 0}),
                {(shown->corner.x + shown->size.x * x) / pixels.x,
                 (shown->corner.y + shown->size.y * y) / pixels.y},
                packed};
    };
    // In order around the edge, as the quads of a ribbon are.
    const LooseVertex corners[] = {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
    AddSeeThrough(view, corners, texture);
}
