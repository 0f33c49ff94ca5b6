#pragma once

#include "engine/view/Painter.h"
#include "engine/view/gl/GlCache.h"
#include "engine/view/gl/GlProgram.h"
#include "engine/view/gl/GlStamps.h"

#include <array>
#include <memory>

// Draws with OpenGL 3.3, also with a software driver: equal things in one call, little work for each pixel.
class GlPainter final : public Painter
{
public:
    GlPainter();
    ~GlPainter() override;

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
    // What frames are drawn into before they reach the window.
    struct Canvas
    {
        uint32_t framebuffer = 0;
        uint32_t color = 0;
        uint32_t depth = 0;
        Vec2i size;
        int samples = 0;

        void Resize(Vec2i newSize, int newSamples);
        void Delete();
    };

    void DrawBackdrop(const SceneView& view);
    void DrawRuns(const SceneView& view, Vec2i size);
    void DrawSolid(const SceneView::Run& run);
    void UploadQuads(const std::vector<LooseVertex>& corners);
    void DrawQuads(uint32_t first, uint32_t count);
    // Draws what stamps do better, and tells which runs that were.
    GlStamps::Runs DrawCrowds(const SceneView& view, Vec2i size);
    void DrawFlat(const DrawList& list, Vec2i size, const Material::Surface& surface);
    const GlProgram& Use(GlProgram::Kind kind);
    // The program for a run, with all it has to know.
    const GlProgram& UseFor(const SceneView& view, const SceneView::Run& run);
    // The cameras' picture becomes the ground of the interface.
    void Settle();

    const bool hasGpu;
    GlCache cache;
    GlStamps stamps;
    std::array<std::unique_ptr<GlProgram>, GlProgram::kinds> programs; // made when first needed
    const GlProgram* ready = nullptr;                                  // knows the view that is being drawn
    // Cameras draw to a canvas of their own when it has other pixels than the picture.
    Canvas picture;
    Canvas cameras;
    bool apart = false;
    bool settled = false;

    uint32_t instances = 0;
    uint32_t looseArray = 0;
    uint32_t looseVertices = 0;
    uint32_t quadIndices = 0;
    size_t quadCount = 0;
    uint32_t flatArray = 0;
    uint32_t flatVertices = 0;
    uint32_t flatIndices = 0;
};
