#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/view/art/RenderTexture.h"

#include <cstdint>

// The GPU's copy of a texture.
struct GlTexture
{
    // Smaller versions, for textures that are drawn at a fraction of their size.
    enum class Smaller
    {
        None,
        All
    };

    uint32_t id = 0;
    // Of render textures only.
    uint32_t framebuffer = 0;
    uint32_t depth = 0;

    // Without pixels their content is undefined.
    void Upload(Vec2i size, TextureFormat format, const uint8_t* pixels, Smaller smaller);
    // Of an uploaded texture; the pixels begin with the first of these rows.
    void UploadRows(int width, Texture::Rows rows, TextureFormat format, const uint8_t* pixels) const;
    void MakeTarget(const RenderTexture& texture);
    void Delete() const;
};
