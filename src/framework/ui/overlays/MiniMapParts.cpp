/*
 * Turns drags on the map's picture into camera moves, sets the sprite of a marker and passes a
 * bound bool to the map as its full state. A drag stores where pointer and camera stood at its
 * start, and later events are worked out from these two, so clamping at the map's border does not
 * add up.
 */
#include "framework/ui/overlays/MiniMapParts.h"

#include "engine/view/ui/graphics/Image.h"

const FieldTable& MiniMapImage::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MiniMapImage>("MiniMapImage").Add("Map", &MiniMapImage::Map, "The mini-map");
    return table;
}

void MiniMapImage::OnDragBegin(const PointerEvent& event)
{
    // Decided once per drag: one that begins in the small view stays without effect even if the
    // full view opens meanwhile.
    moving = Map && Map->full;
    if (!moving)
        return;
    moveStartPoint = event.position;
    moveStartPosition = Map->CameraPosition();
}

void MiniMapImage::OnDrag(const PointerEvent& event)
{
    constexpr float pixelsPerUnit = 10;
    if (!moving || !Map || !Map->full || Map->switching || Identical(event.delta, {}))
        return;
    // A pointer 50 pixels further along x moves the camera 5 units back along x, so the map seems
    // to stick to the pointer. The screen's y acts on the world's z.
    const Vec2f moved = (event.position - moveStartPoint) / pixelsPerUnit;
    Map->SetCameraPosition(moveStartPosition - Vec3f{moved.x, 0, moved.y});
}

const FieldTable& MiniMapItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MiniMapItem>("MiniMapItem").Add("image", &MiniMapItem::image, "The marker");
    return table;
}

void MiniMapItem::Set(Sprite* sprite)
{
    if (image)
        image->SetSprite(sprite);
}

namespace Qel {

const FieldTable& MiniMapHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<MiniMapHelper>("MiniMapHelper")
                                        .Base<NodeHelper>()
                                        .Add("Map", &MiniMapHelper::Map, "The mini-map");
    return table;
}

void MiniMapHelper::BindBool(bool value)
{
    if (needed.Get(*this, Map, "Map"))
        Map->SetFull(value);
}

}
