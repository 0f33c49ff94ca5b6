#include "engine/view/text/GlyphAtlas.h"

#include "engine/view/art/Texture.h"
#include "engine/view/text/Font.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <unordered_map>
#include <utility>

namespace GlyphAtlas {

namespace {

constexpr int width = 1024;
constexpr int firstHeight = 1024;
constexpr int lastHeight = 4096;

struct Key
{
    const Font* font;
    uint32_t glyph;
    // In 64ths of a pixel.
    uint32_t size;
    uint16_t growth;
    uint16_t shift;

    bool operator==(const Key&) const = default;
};

struct KeyHash
{
    size_t operator()(const Key& key) const
    {
        const uint64_t kind = uint64_t(key.size) << 32 | uint64_t(key.growth) << 8 | key.shift;
        return (reinterpret_cast<uintptr_t>(key.font) ^ key.glyph * 0x9E3779B97F4A7C15u) +
               kind * 0xC2B2AE3D27D4EB4Fu;
    }
};

struct Sheet
{
    std::unique_ptr<Texture> texture;
    // Batches of the frame before may still point to it.
    std::unique_ptr<Texture> former;
    std::unordered_map<Key, Place, KeyHash> places;
    uint32_t version = 0;
    bool changed = false;
    // Glyphs stand in rows from the bottom up.
    int x = 0;
    int y = 0;
    int rowHeight = 0;

    void Restart(int height)
    {
        former = std::move(texture);
        texture = std::make_unique<Texture>(width, height, TextureFormat::Alpha8);
        places.clear();
        version++;
        x = y = rowHeight = 0;
    }

    // The lower left corner of a free place.
    Vec2i Reserve(int glyphWidth, int glyphHeight)
    {
        if (x + glyphWidth > width)
        {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        if (y + glyphHeight > texture->Height())
            Restart(std::min(texture->Height() * 2, lastHeight));
        const Vec2i place = {x, y};
        x += glyphWidth;
        rowHeight = std::max(rowHeight, glyphHeight);
        return place;
    }
};

Sheet& State()
{
    // Never destroyed: fonts may go later while the program ends.
    static Sheet& sheet = *new Sheet;
    if (!sheet.texture)
        sheet.Restart(firstHeight);
    return sheet;
}

}

Place Get(const Font& font, uint32_t glyph, float size, float growth, int shift)
{
    Sheet& sheet = State();
    // Larger glyphs are blurred by the renderer, as they would take the whole texture.
    const Key key = {&font, glyph, uint32_t(std::lround(std::clamp(size, 1.0f, 400.0f) * 64)),
                     uint16_t(std::lround(std::clamp(growth, 0.0f, 40.0f) * 64)), uint16_t(shift)};
    if (const auto known = sheet.places.find(key); known != sheet.places.end())
        return known->second;

    const Font::Bitmap bitmap =
        font.Draw(glyph, float(key.size) / 64, float(key.growth) / 64, float(shift) / 4);
    Place place;
    if (bitmap.width > 0 && bitmap.width < width - 1 && bitmap.height < lastHeight - 1)
    {
        const Vec2i corner = sheet.Reserve(bitmap.width + 1, bitmap.height + 1);
        Texture& texture = *sheet.texture;
        for (int row = 0; row < bitmap.height; row++)
            std::copy_n(
                &bitmap.coverage[size_t(row) * size_t(bitmap.width)], bitmap.width,
                &texture.Pixels()[size_t(corner.y + bitmap.height - 1 - row) * width + size_t(corner.x)]);
        const Vec2f whole = {float(width), float(texture.Height())};
        place.uvLow = {float(corner.x) / whole.x, float(corner.y) / whole.y};
        place.uvHigh = {float(corner.x + bitmap.width) / whole.x, float(corner.y + bitmap.height) / whole.y};
        place.low = {float(bitmap.left), float(bitmap.top - bitmap.height)};
        place.size = {float(bitmap.width), float(bitmap.height)};
        sheet.changed = true;
    }
    return sheet.places.emplace(key, place).first->second;
}

const Texture& GetTexture()
{
    return *State().texture;
}

uint32_t Version()
{
    return State().version;
}

void Apply()
{
    if (std::exchange(State().changed, false))
        State().texture->Apply();
}

void Forget()
{
    State().Restart(firstHeight);
}

}
