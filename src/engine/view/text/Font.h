#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"
#include "engine/base/text/EnumNames.h"
#include "engine/tree/assets/Asset.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class FontStyle : uint8_t
{
    Regular,
    Heavy // the same text with a fine outline in its own colour
};
std::span<const EnumName> NamesOf(FontStyle);

// One line of characters as the font sets them, in parts of the font size: good for every size and scale.
struct ShapedText
{
    struct Character
    {
        char32_t point = 0;
        uint32_t glyph = 0; // 0 shows nothing
        float advance = 0;
        Vec2f offset;
    };
    std::vector<Character> characters;
};

// Outlines of characters. A font without a file sets spaces only, so that a machine without it still runs.
class Font : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Font;

    // TrueType and OpenType.
    static Result<std::unique_ptr<Asset>> Read(std::string_view name, std::string_view bytes);
    static Result<std::unique_ptr<Font>> FromFile(const std::string& path);
    // The packaged font "Default", else the system's WenQuanYi Micro Hei.
    static Font& Default();

    // From the baseline up and down, in parts of the font size.
    float Ascent() const;
    float Descent() const;
    // How much further than the regular outline a style reaches, in parts of the font size.
    static float Growth(FontStyle style) { return style == FontStyle::Heavy ? 0.017f : 0; }

    // Kept for texts that were asked for lately.
    std::shared_ptr<const ShapedText> Shape(std::string_view text);
    float Advance(char32_t point, float size) const;

    // Texture coordinates of a character in the glyph texture: lower left, lower right, upper right, upper
    // left; none when the font lacks it. Good until the next rebuild of a text.
    struct Corners
    {
        Vec2f uv[4];
    };
    std::optional<Corners> GlyphCorners(char32_t point, float size, FontStyle style = FontStyle::Regular);

    // What the glyph texture takes: coverage of 0 to 255, the first row on top.
    struct Bitmap
    {
        int width = 0;
        int height = 0;
        // Of the left and the upper edge from the pen on the baseline.
        int left = 0;
        int top = 0;
        std::vector<uint8_t> coverage;
    };
    // Size, growth and shift to the right in pixels.
    Bitmap Draw(uint32_t glyph, float size, float growth, float shift) const;

    ~Font() override;

private:
    struct Face;
    explicit Font(std::unique_ptr<Face> face);
    static Font& SystemFont();

    std::unique_ptr<Face> face;
};
