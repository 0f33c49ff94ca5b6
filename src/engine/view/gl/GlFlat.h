#pragma once

#include "engine/view/DrawList.h"
#include "engine/view/gl/GlCache.h"
#include "engine/view/gl/GlProgram.h"

// Draws flat triangles into the current framebuffer.
class GlFlat
{
public:
    GlFlat(GlCache& cache, GlPrograms& programs);
    ~GlFlat();
    GlFlat(const GlFlat&) = delete;
    GlFlat& operator=(const GlFlat&) = delete;

    // The size that the positions in the list count in. Clips hold only while scissors are on.
    void Draw(const DrawList& list, Vec2i size);
    // Stretches the image over the whole viewport, through the material's pass.
    void Cover(const Texture& image, const Material& material);

private:
    void Prepare(const DrawList& list, const Material::Surface& surface);

    GlCache& cache;
    GlPrograms& programs;
    uint32_t array = 0;
    uint32_t vertices = 0;
    uint32_t indices = 0;
};
