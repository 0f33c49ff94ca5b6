/*
 * Leads a frame from the cameras to the window. BeginFrame decides whether cameras draw straight
 * into the picture or into a canvas of their own, which Settle then copies to the picture once.
 * The first interface list, ReadPicture, EndFrame or Finish brings that copy about, and scenes
 * drawn later go straight to the picture. Scissors are on only while a list is drawn, because they
 * would also cut clears and copies.
 */
#include "engine/view/gl/GlPainter.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <utility>

namespace {

constexpr int smoothSamples = 4;

}

std::unique_ptr<Painter> MakeGlPainter()
{
    return std::make_unique<GlPainter>();
}

GlPainter::GlPainter()
{
    MakeCurrent();
}

// Looks for the names of known software renderers. It runs while hasGpu is initialised, before the
// constructor's body, so the context must be current before a painter is made.
bool GlPainter::FindGpu()
{
    const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return renderer.find("llvmpipe") == std::string_view::npos &&
           renderer.find("softpipe") == std::string_view::npos &&
           renderer.find("SwiftShader") == std::string_view::npos;
}

void GlPainter::BeginFrame(Vec2i size, Vec2f cameraScale, bool smooth)
{
    cache.DropDead();
    // At least one pixel stays: 3 pixels at a scale of 0.1 round to 0 and become 1.
    const Vec2i reduced = {std::max(1, int(std::lround(float(size.x) * cameraScale.x))),
                           std::max(1, int(std::lround(float(size.y) * cameraScale.y)))};
    const bool scaled = reduced != size;
    apart = scaled || smooth;
    settled = !apart;
    picture.Resize(size, 0);
    // Samples can be gathered only into as many pixels.
    if (apart)
        cameras.Resize(reduced, scaled ? 0 : smoothSamples);

    // Only the canvas that cameras draw to is cleared; when that is not the picture, Settle
    // overwrites the whole picture anyway.
    glBindFramebuffer(GL_FRAMEBUFFER, apart ? cameras.Framebuffer() : picture.Framebuffer());
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void GlPainter::Settle()
{
    if (settled)
        return;
    settled = true;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, cameras.Framebuffer());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, picture.Framebuffer());
    glBlitFramebuffer(0, 0, cameras.Size().x, cameras.Size().y, 0, 0, picture.Size().x, picture.Size().y,
                      GL_COLOR_BUFFER_BIT, cameras.Samples() ? GL_NEAREST : GL_LINEAR);
}

void GlPainter::Draw(const SceneView& view)
{
    const GlCanvas& canvas = apart && !settled ? cameras : picture;
    const uint32_t framebuffer =
        view.target ? cache.GetTarget(*view.target).framebuffer : canvas.Framebuffer();
    const Vec2i size = view.target ? Vec2i{view.target->Width(), view.target->Height()} : canvas.Size();
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, size.x, size.y);
    glDisable(GL_SCISSOR_TEST);

    // Clearing depth obeys the depth mask, so it must be on. Depth is cleared for each view, so a
    // later view covers earlier ones whatever their distance.
    glDepthMask(GL_TRUE);
    const Color ground = view.sky.empty() ? Color{0, 0, 0, 0} : view.sky.front();
    glClearColor(ground.r, ground.g, ground.b, ground.a);
    glClear(GL_DEPTH_BUFFER_BIT | (view.backdrop == Backdrop::None ? 0 : GL_COLOR_BUFFER_BIT));
    scene.Draw(view);
}

void GlPainter::Draw(const DrawList& list, RenderTexture* target)
{
    if (target)
        textureEdits++;
    else
        Settle();
    // The target is not cleared, so the list is added to what it holds.
    const Vec2i size = target ? Vec2i{target->Width(), target->Height()} : picture.Size();
    glBindFramebuffer(GL_FRAMEBUFFER, target ? cache.GetTarget(*target).framebuffer : picture.Framebuffer());
    glViewport(0, 0, size.x, size.y);
    glEnable(GL_SCISSOR_TEST);
    flat.Draw(list, size);
    glDisable(GL_SCISSOR_TEST);
}

void GlPainter::Copy(const Texture& from, RenderTexture& to, const Material* through)
{
    static const Material plain;
    textureEdits++;
    // The source must not be the target too: OpenGL leaves reading a texture while drawing into it
    // undefined.
    glBindFramebuffer(GL_FRAMEBUFFER, cache.GetTarget(to).framebuffer);
    glViewport(0, 0, to.Width(), to.Height());
    flat.Cover(from, through ? *through : plain);
}

void GlPainter::ReadBack(RenderTexture& texture)
{
    const Picture read =
        GlCanvas::Read(cache.GetTarget(texture).framebuffer, {texture.Width(), texture.Height()});
    const auto* bytes = reinterpret_cast<const uint8_t*>(read.pixels.data());
    texture.Pixels().assign(bytes, bytes + read.pixels.size() * 4);
}

Picture GlPainter::ReadPicture()
{
    Settle();
    return GlCanvas::Read(picture.Framebuffer(), picture.Size());
}

void GlPainter::EndFrame(Vec2i windowSize)
{
    // Without any interface list the cameras' image would still be missing from the picture.
    Settle();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.Framebuffer());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, picture.Size().x, picture.Size().y, 0, 0, windowSize.x, windowSize.y,
                      GL_COLOR_BUFFER_BIT, picture.Size() == windowSize ? GL_NEAREST : GL_LINEAR);
}

void GlPainter::Finish()
{
    Settle();
    glFinish();
}
