/*
 * Holds a framebuffer with colour and depth storage that is made anew when its size or sample
 * count changes, and reads framebuffers back into memory.
 */
#include "engine/view/gl/GlCanvas.h"

#include <epoxy/gl.h>

GlCanvas::~GlCanvas()
{
    Delete();
}

void GlCanvas::Resize(Vec2i newSize, int newSamples)
{
    if (newSize == size && newSamples == samples)
        return;
    // Names that are still 0 are ignored by OpenGL, so the first call needs no check. The old
    // content is lost.
    Delete();
    size = newSize;
    samples = newSamples;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    const auto attach = [this](uint32_t& buffer, uint32_t format, uint32_t place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

void GlCanvas::Delete()
{
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteRenderbuffers(1, &color);
    glDeleteRenderbuffers(1, &depth);
}

// Rows come bottom first. The framebuffer must have no samples, since glReadPixels refuses those
// that do.
Picture GlCanvas::Read(uint32_t framebuffer, Vec2i size)
{
    Picture picture{size.x, size.y, std::vector<uint32_t>(size_t(size.x) * size_t(size.y))};
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    return picture;
}
