#pragma once

#include "engine/view/art/Texture.h"

// A texture that cameras and passes draw into. Pixels() is empty until Painter::ReadBack fills it.
class RenderTexture : public Texture
{
public:
    RenderTexture(int width, int height, int depthBits = 16);

    // None, 16 or 32.
    int DepthBits() const { return depthBits; }
    // What was drawn is lost, unless the size stays the same.
    void Resize(int width, int height);

private:
    int depthBits;
};
