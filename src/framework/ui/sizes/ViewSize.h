#pragma once

#include "engine/view/scene/Camera.h"
#include "framework/ui/sizes/NodeSize.h"

namespace Qel {

// A camera that shows more or less of the scene by the shape of the screen.
class ViewSize : public NodeSize
{
public:
    static const FieldTable& Fields();
    // What buttons may call.
    static void RegisterMethods();

    void UpdateScale();
    void UpdateResolution();
    void Console();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Ref<::Camera> camera;
    float max = 0;
    float min = 0;
    bool proportional = false;
    bool isMain = false;
    float ratio = 1;
    int32_t width = 0;
    int32_t height = 0;
};

}
