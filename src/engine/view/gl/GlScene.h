#pragma once

#include "engine/view/gl/GlCache.h"
#include "engine/view/gl/GlFlat.h"
#include "engine/view/gl/GlProgram.h"
#include "engine/view/scene/SceneView.h"

// Draws what a camera shows into the current framebuffer: equal things in one call.
class GlScene
{
public:
    GlScene(GlCache& cache, GlPrograms& programs, GlFlat& flat);
    ~GlScene();
    GlScene(const GlScene&) = delete;
    GlScene& operator=(const GlScene&) = delete;

    void Draw(const SceneView& view);

private:
    void DrawBackdrop(const SceneView& view);
    void DrawSolid(const SceneView::Run& run);
    void UploadQuads(const std::vector<LooseVertex>& corners);
    void DrawQuads(uint32_t first, uint32_t count);
    // The program for a run, with all it has to know.
    void UseFor(const SceneView& view, const SceneView::Run& run);

    GlCache& cache;
    GlPrograms& programs;
    GlFlat& flat;
    const GlProgram* ready = nullptr; // knows the view that is being drawn

    uint32_t instances = 0;
    uint32_t looseArray = 0;
    uint32_t looseVertices = 0;
    uint32_t quadIndices = 0;
    size_t quadCount = 0;
};
