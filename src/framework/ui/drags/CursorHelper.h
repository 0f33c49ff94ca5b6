#pragma once

#include "engine/view/scene/Camera.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// Reads out which place of the map lies under the mouse.
class CursorHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

private:
    Ref<::Camera> camera;
    Ref<::Label> text;
    bool Hex = false;

    NeededSettings needed;
};

}
