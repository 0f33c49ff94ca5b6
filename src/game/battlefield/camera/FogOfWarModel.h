#pragma once

#include "engine/view/art/Material.h"
#include "engine/view/scene/Camera.h"

// Has a second camera draw the fog scene into a texture as large as the picture of the camera beside it, or
// half as large and blurred.
class FogOfWarModel : public Component
{
public:
    static const FieldTable& Fields();

    Ref<Camera> targetCamera;
    float ratio = 1;
    float size = 1;
    bool blur = false;
    Ref<Material> blurMaterial;

    void Open();
    void Close();
    // Blurs at each call. None before the first late update.
    Texture* texture();
    void CreateTexture();
    void DestroyTexture();

    void OnLateUpdate() override;
    void OnDisable() override;

private:
    Vec2i WantedSize() const;

    std::unique_ptr<RenderTexture> renderTexture;
    std::unique_ptr<RenderTexture> targetTexture;
};
