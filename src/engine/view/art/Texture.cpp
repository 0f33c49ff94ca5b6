/*
 * Keeps both sides at least 1 and counts changes in a version.
 */
#include "engine/view/art/Texture.h"

#include <algorithm>

namespace {

size_t BytesOf(int width, int height, TextureFormat format)
{
    return size_t(width) * size_t(height) * (format == TextureFormat::Alpha8 ? 1 : 4);
}

}

Texture::Texture(int width, int height, TextureFormat format)
    : width(std::max(width, 1)), height(std::max(height, 1)), format(format),
      pixels(BytesOf(this->width, this->height, format))
{
}

Texture::~Texture() = default;

void Texture::Apply(Rows rows)
{
    lastChange = rows;
    version++;
}

// Leaves the buffer empty instead of resizing it. Apply comes last, as it marks rows up to the new
// height.
void Texture::SetSize(int newWidth, int newHeight)
{
    width = std::max(newWidth, 1);
    height = std::max(newHeight, 1);
    pixels.clear();
    Apply();
}
