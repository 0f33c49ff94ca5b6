#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/view/art/Picture.h"

// What frames are drawn into before they reach the window.
class GlCanvas
{
public:
    GlCanvas() = default;
    ~GlCanvas();
    GlCanvas(const GlCanvas&) = delete;
    GlCanvas& operator=(const GlCanvas&) = delete;

    void Resize(Vec2i newSize, int newSamples);
    uint32_t Framebuffer() const { return framebuffer; }
    Vec2i Size() const { return size; }
    int Samples() const { return samples; }

    // The pixels of any framebuffer.
    static Picture Read(uint32_t framebuffer, Vec2i size);

private:
    void Delete();

    uint32_t framebuffer = 0;
    uint32_t color = 0;
    uint32_t depth = 0;
    Vec2i size;
    int samples = 0;
};
