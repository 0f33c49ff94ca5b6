/*
 * Fills textures on the GPU, works out their smaller levels on the processor and makes render
 * textures into framebuffers. Upload creates the texture and has to come before UploadRows and
 * MakeTarget, which use its id. The calls that fill it leave it bound to the active texture unit.
 */
#include "engine/view/gl/GlTexture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>
#include <vector>

namespace {

// Rounds down but stays at 1 or more, as OpenGL expects of each next level: 5 by 1 becomes 2 by 1.
Vec2i HalfOf(Vec2i size)
{
    return {std::max(size.x / 2, 1), std::max(size.y / 2, 1)};
}

// Each pixel is the mean of four.
std::vector<uint8_t> Halve(const uint8_t* pixels, Vec2i size)
{
    const Vec2i half = HalfOf(size);
    // Along a side of one pixel the step is 0, so that pixel counts twice instead of one beyond
    // the end being read.
    const ptrdiff_t right = size.x > 1 ? 4 : 0;
    const ptrdiff_t up = size.y > 1 ? ptrdiff_t(size.x) * 4 : 0;
    std::vector<uint8_t> result(size_t(half.x) * size_t(half.y) * 4);
    uint8_t* to = result.data();
    for (int y = 0; y < half.y; y++)
    {
        const uint8_t* from = pixels + y * 2 * up;
        // An odd last column is left out. The 2 rounds the mean: 10, 10, 11 and 11 give 44 / 4 =
        // 11.
        for (int x = 0; x < half.x; x++, from += 2 * right)
            for (const uint8_t* one = from; one < from + 4; one++)
                *to++ = uint8_t((one[0] + one[right] + one[up] + one[up + right] + 2) / 4);
    }
    return result;
}

// glGenerateMipmap would draw them. A software driver first compiles shaders for that, which takes longer
// than all else at the start.
void UploadSmaller(const uint8_t* pixels, Vec2i size)
{
    std::vector<uint8_t> half;
    // Goes on down to 1 by 1, since a texture with missing levels is incomplete: 8 by 2 gets 4 by
    // 1, 2 by 1 and 1 by 1.
    for (int level = 1; size != Vec2i{1, 1}; level++)
    {
        // The pixels may lie in half itself. Halve fills a vector of its own, and the old one is
        // let go only after it was read.
        half = Halve(pixels, size);
        pixels = half.data();
        size = HalfOf(size);
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    }
}

}

void GlTexture::Upload(Vec2i size, TextureFormat format, const uint8_t* pixels, Smaller smaller)
{
    if (id == 0)
        glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    // Set first, or the driver would make room for one level and copy it later.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    smaller == Smaller::All ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Rows come without padding. By default OpenGL expects each to begin at a multiple of four
    // bytes, which would slant one-channel images of other widths.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (format == TextureFormat::Rgba32)
    {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        // The levels are worked out from the pixels, so here they must not be null.
        if (smaller == Smaller::All)
            UploadSmaller(pixels, size);
        return;
    }
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, size.x, size.y, 0, GL_RED, GL_UNSIGNED_BYTE, pixels);
    // A stored 128 reads as white with alpha 0.5, so shaders need no case for one channel.
    constexpr int whiteWithAlpha[] = {GL_ONE, GL_ONE, GL_ONE, GL_RED};
    glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, whiteWithAlpha);
}

// The end of the rows is exclusive: 10 to 14 are four rows. Smaller levels are not touched.
void GlTexture::UploadRows(int width, Texture::Rows rows, TextureFormat format, const uint8_t* pixels) const
{
    glBindTexture(GL_TEXTURE_2D, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.first, width, rows.end - rows.first,
                    format == TextureFormat::Alpha8 ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

void GlTexture::MakeTarget(const RenderTexture& texture)
{
    // It may first be shown, or have got a new size, in the middle of drawing something else.
    int drawn = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &drawn);
    if (framebuffer == 0)
        glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id, 0);
    if (texture.DepthBits() > 0)
    {
        if (depth == 0)
            glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        // Made anew on each call, because all attachments have to follow the size of the texture.
        glRenderbufferStorage(GL_RENDERBUFFER,
                              texture.DepthBits() > 16 ? GL_DEPTH_COMPONENT32F : GL_DEPTH_COMPONENT16,
                              texture.Width(), texture.Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    }
    // This binds for reading too, so afterwards both point to what was being drawn.
    glBindFramebuffer(GL_FRAMEBUFFER, uint32_t(drawn));
}

void GlTexture::Delete() const
{
    // Names that are 0 are ignored, so plain textures need no check. The numbers stay in the
    // struct, which must not be used afterwards.
    glDeleteTextures(1, &id);
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteRenderbuffers(1, &depth);
}
