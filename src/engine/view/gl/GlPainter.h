#pragma once

#include "engine/view/Painter.h"
#include "engine/view/gl/GlCanvas.h"
#include "engine/view/gl/GlScene.h"

// Draws with OpenGL 3.3, also with a software driver: equal things in one call, little work for each pixel.
class GlPainter final : public Painter
{
public:
    GlPainter();

    bool HasGpu() const override { return hasGpu; }
    void BeginFrame(Vec2i size, Vec2f cameraScale, bool smooth) override;
    void Draw(const SceneView& view) override;
    void Draw(const DrawList& list, RenderTexture* target) override;
    void Copy(const Texture& from, RenderTexture& to, const Material* through) override;
    void ReadBack(RenderTexture& texture) override;
    Picture ReadPicture() override;
    void EndFrame(Vec2i windowSize) override;
    void Finish() override;

private:
    static bool FindGpu();
    // The cameras' picture becomes the ground of the interface.
    void Settle();

    const bool hasGpu = FindGpu();
    GlCache cache;
    GlPrograms programs;
    GlFlat flat{cache, programs};
    GlScene scene{cache, programs, flat};
    // Cameras draw to a canvas of their own when it has other pixels than the picture.
    GlCanvas picture;
    GlCanvas cameras;
    bool apart = false;
    bool settled = true;
};
