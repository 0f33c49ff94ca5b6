#pragma once

#include "framework/ui/overlays/OverlayItem.h"

class Json;
class Label;
class Rect;

namespace Qel {
class NodeHelper;
}

// What the panels of builds and units share: the number of troops and the icons of the buffs.
class ElementPanel : public Qel::OverlayItem
{
public:
    static const FieldTable& Fields();

    Ref<Label> numText;
    Ref<Qel::NodeHelper> buffList;
    Ref<Rect> plate;

    virtual void SetNum(int32_t num);
    void RefreshBuff(const Json& buffArr);
    Extent PlateBox(Vec2f at) const override;
    void Place() override;
    // Whether its plate is seen at that pixel.
    bool IsAt(Vec2f pixel) const;

protected:
    Extent BoxOf(const Rect& rect, float width, Vec2f at) const;
    // Sets `point` to where the camera sees that point of the world, mirrored if it lies behind the camera.
    void Project(const Camera& camera, Vec3f position, float height);
    // The plate becomes smaller with the land, but not much.
    void Shrink(const Camera& camera);
    // Moves `point` until the plate touches neither the sides of the screen nor the bar at the top. It may go
    // a little below the pixel where its element stands: what lies higher is as good as hidden.
    void KeepInSight(Vec2f foot);
};
