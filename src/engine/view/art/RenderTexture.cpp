/*
 * Starts from a one-pixel base, because SetSize drops the pixels anyway and keeps only the size.
 */
#include "engine/view/art/RenderTexture.h"

RenderTexture::RenderTexture(int width, int height, int depthBits)
    : Texture(1, 1, TextureFormat::Rgba32), depthBits(depthBits)
{
    SetSize(width, height);
}

void RenderTexture::Resize(int width, int height)
{
    if (width != Width() || height != Height())
        SetSize(width, height);
}
