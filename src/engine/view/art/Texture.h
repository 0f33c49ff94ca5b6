#pragma once

#include "engine/tree/assets/Asset.h"

#include <cstdint>
#include <vector>

enum class TextureFormat : uint8_t
{
    Alpha8,
    Rgba32
};

// Pixels as plain data, the first row at the bottom; the renderer copies them to the GPU when they changed.
class Texture : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Texture;

    Texture(int width, int height, TextureFormat format);
    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }
    TextureFormat Format() const { return format; }

    // Edit the pixels, then Apply. There may be none above a row, where nothing is to be seen.
    std::vector<uint8_t>& Pixels() { return pixels; }
    const std::vector<uint8_t>& Pixels() const { return pixels; }
    void Apply() { Apply({0, height}); }
    struct Rows
    {
        int first = 0;
        int end = 0;
    };
    // Only these have changed.
    void Apply(Rows rows);
    Rows LastChange() const { return lastChange; }
    uint32_t Version() const { return version; }

protected:
    void SetSize(int newWidth, int newHeight);

private:
    int width;
    int height;
    TextureFormat format;
    std::vector<uint8_t> pixels;
    uint32_t version = 1;
    Rows lastChange;
};
