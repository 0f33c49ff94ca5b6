#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "engine/view/input/Input.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Label.h"

#include <vector>

namespace Qel {

// One line for developers: device, screen, camera and the times of the last frame.
class DeviceInfo final : public Component
{
public:
    static const FieldTable& Fields();

    Ref<Label> text;
    std::vector<Ref<Camera>> list; // the first active one is measured; all of the scene when it is empty
    Key toggleKey = Key::F8;

    void OnUpdate() override;

private:
    void FindCamera();
    std::string Describe() const;

    Ref<Camera> current;
};

}
