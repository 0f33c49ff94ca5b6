#pragma once

#include "engine/base/maths/Extent.h"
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
    // The pixels that the plate takes if the panel stands at that one.
    virtual Extent PlateBox(Vec2f at) const;

protected:
    Extent BoxOf(const Rect& rect, float width, Vec2f at) const;
    // Sets `point` to where the camera sees that point of the world, mirrored if it lies behind the camera.
    void Project(const Camera& camera, Vec3f position, float height);
};
