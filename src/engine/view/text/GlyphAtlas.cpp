/*
 * Packs glyph bitmaps of all fonts into one alpha texture and remembers the place of each. Get
 * looks a glyph up, or has the font draw it, reserves room and copies it in. A full sheet is
 * replaced by an empty one and the version grows, which makes earlier places void. A picture
 * starts with BeginPicture, then takes its glyphs, and calls Apply before it is drawn.
 */
#include "engine/view/text/GlyphAtlas.h"

#include "engine/view/art/Texture.h"
#include "engine/view/text/Font.h"
#include "engine/view/window/Screen.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <memory>
#include <unordered_map>
#include <vector>

namespace GlyphAtlas {

namespace {

constexpr int sheetWidth = 2048;
// Also bounds the height of a glyph in Get, so that one fits into any fresh sheet.
constexpr int leastHeight = 2048;
constexpr int mostHeight = 8192; // every graphics card takes it

// Holds rounded whole numbers, so equal requests compare equal exactly.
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
        // A growth of at most 2560 stays below the bits of the size. Overlaps would only cost
        // speed, as equality compares the fields themselves.
        const uint64_t kind = uint64_t(key.size) << 32 | uint64_t(key.growth) << 8 | key.shift;
        return (reinterpret_cast<uintptr_t>(key.font) ^ key.glyph * 0x9E3779B97F4A7C15u) +
               kind * 0xC2B2AE3D27D4EB4Fu;
    }
};

// Room for a screen full of outlined letters, and as much for those of other pages.
int HeightForScreen()
{
    const Vec2i screen = Screen::Size();
    // 1920 x 1080 gives 2025 rows and so 2048; 2560 x 1440 gives 3600 and so 4096.
    const auto rows = uint32_t(2 * int64_t(screen.x) * screen.y / sheetWidth);
    return std::clamp(int(std::bit_ceil(rows)), leastHeight, mostHeight);
}

// Takes memory only as it fills.
struct GlyphTexture : Texture
{
    GlyphTexture() : Texture(1, 1, TextureFormat::Alpha8) { SetSize(sheetWidth, HeightForScreen()); }
};

struct Sheet
{
    std::unique_ptr<Texture> texture;
    // The picture that is being made may show them.
    std::vector<std::unique_ptr<Texture>> former;
    // Also holds empty places, for glyphs that have no picture or are too large.
    std::unordered_map<Key, Place, KeyHash> places;
    uint32_t version = 0;
    Texture::Rows changed;
    // Glyphs stand in rows from the bottom up.
    int x = 0;
    int y = 0;
    int rowHeight = 0;

    void Apply()
    {
        if (changed.end > changed.first)
            texture->Apply(changed);
        changed = {};
    }

    void Restart()
    {
        if (texture)
        {
            // The former texture may still be drawn, so its last glyphs must reach the renderer
            // first.
            Apply();
            former.push_back(std::move(texture));
        }
        texture = std::make_unique<GlyphTexture>();
        places.clear();
        version++;
        x = y = rowHeight = 0;
    }

    // The lower left corner of a free place.
    Vec2i Reserve(int glyphWidth, int glyphHeight)
    {
        if (x + glyphWidth > sheetWidth)
        {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        // A restart sets x and y to 0, so the place below is then the corner of the new sheet.
        if (y + glyphHeight > texture->Height())
            Restart();
        const Vec2i place = {x, y};
        x += glyphWidth;
        rowHeight = std::max(rowHeight, glyphHeight);

        // Memory grows by 256 rows at a time: 300 needed rows take 512.
        constexpr size_t step = 256 * sheetWidth;
        const size_t needed = size_t(y + rowHeight) * sheetWidth;
        if (texture->Pixels().size() < needed)
            texture->Pixels().resize((needed + step - 1) / step * step);
        // An end of 0 means that nothing is pending. Taking the minimum then would start at row 0
        // instead of y.
        changed = {changed.end > 0 ? std::min(changed.first, y) : y, std::max(changed.end, y + glyphHeight)};
        return place;
    }
};

Sheet& State()
{
    // Never destroyed: fonts may go later while the program ends.
    static Sheet& sheet = *new Sheet;
    // Only the first call finds no texture, as Restart puts a new one in place.
    if (!sheet.texture)
        sheet.Restart();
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

    // Drawn from the rounded values of the key, so the picture does not depend on which of several
    // nearly equal sizes came first. A shift of 3 is 0.75 pixels.
    const Font::Bitmap bitmap =
        font.Draw(glyph, float(key.size) / 64, float(key.growth) / 64, float(shift) / 4);
    Place place;
    if (bitmap.width > 0 && bitmap.width < sheetWidth - 1 && bitmap.height < leastHeight - 1)
    {
        // The spare column and row keep neighbours out of filtered edges. This may restart the
        // sheet, so the texture is fetched only afterwards.
        const Vec2i corner = sheet.Reserve(bitmap.width + 1, bitmap.height + 1);
        Texture& texture = *sheet.texture;
        // Bitmaps begin with the top row, the texture with the bottom one: at corner 20 and height
        // 10, row 0 goes to 29.
        for (int row = 0; row < bitmap.height; row++)
            std::copy_n(&bitmap.coverage[size_t(row) * size_t(bitmap.width)], bitmap.width,
                        &texture.Pixels()[size_t(corner.y + bitmap.height - 1 - row) * sheetWidth +
                                          size_t(corner.x)]);
        const Vec2f whole = {float(sheetWidth), float(texture.Height())};
        place.uvLow = {float(corner.x) / whole.x, float(corner.y) / whole.y};
        place.uvHigh = {float(corner.x + bitmap.width) / whole.x, float(corner.y + bitmap.height) / whole.y};
        // A top of 12 and a height of 15 put the lower edge 3 pixels below the baseline.
        place.low = {float(bitmap.left), float(bitmap.top - bitmap.height)};
        place.size = {float(bitmap.width), float(bitmap.height)};
    }
    // Entered only now, because a restart in Reserve clears the places.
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

void BeginPicture()
{
    State().former.clear();
    // A larger screen gets a larger sheet; a smaller one keeps what it has.
    if (State().texture->Height() < HeightForScreen())
        State().Restart();
}

void Apply()
{
    State().Apply();
}

void Forget()
{
    State().Restart();
}

}
