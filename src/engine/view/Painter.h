#pragma once

#include "engine/view/DrawList.h"
#include "engine/view/art/Picture.h"
#include "engine/view/art/RenderTexture.h"
#include "engine/view/scene/SceneView.h"

#include <memory>

// Turns plain data into pixels. This one draws nothing: it serves runs without any picture, in which all data
// stays readable.
class Painter
{
public:
    virtual ~Painter();

    // The painter of the open window; without a window, one that draws nothing.
    static Painter& Current();

    // Without a GPU every pixel costs time.
    virtual bool HasGpu() const { return false; }

    // The picture's size, the part of its pixels that cameras draw, and whether edges are smoothed.
    virtual void BeginFrame(Vec2i /*size*/, Vec2f /*cameraScale*/, bool /*smooth*/) {}
    // To the view's target, or to the picture. The view must be finished.
    virtual void Draw(const SceneView& /*view*/) {}
    // Over everything drawn so far.
    virtual void Draw(const DrawList& /*list*/, RenderTexture* /*target*/ = nullptr) {}
    // The whole image through a material, whose pass, colour and blend state count.
    virtual void Copy(const Texture& /*from*/, RenderTexture& /*to*/, const Material* /*through*/ = nullptr)
    {
    }
    // Fills the pixels of the texture with what was drawn.
    virtual void ReadBack(RenderTexture& /*texture*/) {}
    // What the frame looks like so far; empty when nothing draws.
    virtual Picture ReadPicture() { return {}; }
    // To the window's back buffer.
    virtual void EndFrame(Vec2i /*windowSize*/) {}
    // Waits until everything is drawn.
    virtual void Finish() {}

    // Counts what was copied or drawn into textures by other means than a camera.
    uint32_t TextureEdits() const { return textureEdits; }

protected:
    void MakeCurrent();

    uint32_t textureEdits = 0;
};

// Needs the current context of a window.
std::unique_ptr<Painter> MakeGlPainter();
