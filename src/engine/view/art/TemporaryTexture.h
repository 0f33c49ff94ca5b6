#pragma once

#include "engine/view/art/RenderTexture.h"

#include <memory>

// A render texture on loan from a pool, for the steps between image passes. It goes back when this ends, and
// may come with the picture of its last user. Main thread.
class TemporaryTexture
{
public:
    TemporaryTexture(int width, int height, int depthBits = 0);
    TemporaryTexture(TemporaryTexture&&) = default;
    TemporaryTexture& operator=(TemporaryTexture&&) = default;
    ~TemporaryTexture();

    RenderTexture& operator*() const { return *texture; }
    RenderTexture* operator->() const { return texture.get(); }

private:
    std::unique_ptr<RenderTexture> texture;
};
