#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

#include <memory>

class Camera;
class RawImage;
class RenderTexture;

namespace Qel {

// Shows the picture that is published in SystemInput under the node's key.
class TextureHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

private:
    Ref<RawImage> image;
    NeededSettings needed;
};

// Lets a camera draw into an image of the interface, at the size of the screen.
class CameraBackgroundHelper : public Component
{
public:
    static const FieldTable& Fields();

    void OnCreate() override { OnLateUpdate(); }
    void OnLateUpdate() override;

private:
    Ref<Camera> targetCamera;
    Ref<RawImage> image;

    std::shared_ptr<RenderTexture> targetTexture;
    NeededSettings needed;
};

}
