#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class Camera;

namespace Qel {

// A node that stays over a point of the world, or over an object.
class OverlayHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetTarget(SceneObject* followed) { target = followed; }
    void SetPosition(Vec3f point);

    void OnEnable() override { OnUpdate(); }
    void OnUpdate() override;

private:
    Ref<Camera> camera;
    Vec3f offset;
    Vec3f position;
    Ref<SceneObject> target;

    NeededSettings needed;
};

}
