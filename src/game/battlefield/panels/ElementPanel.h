#pragma once

#include "framework/ui/overlays/OverlayItem.h"

class Json;
class Label;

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

    virtual void SetNum(int32_t num);
    void RefreshBuff(const Json& buffArr);

protected:
    // Sets `point` to where the camera sees that point of the world, mirrored if it lies behind the camera.
    void Project(const Camera& camera, Vec3f position, float height);
};
