#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Decoded pixels, the first row at the bottom. Any thread.
struct Picture
{
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels; // red in the lowest byte

    uint32_t At(int x, int y) const { return pixels[size_t(y) * size_t(width) + size_t(x)]; }
};

// PNG or JPEG. The source is named in errors; pictures larger than 8192 pixels a side are refused.
Result<Picture> ReadPicture(std::string_view bytes, std::string_view source);
std::string WritePng(const Picture& picture);
