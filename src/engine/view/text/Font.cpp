/*
 * Opens fonts with FreeType, shapes lines of text with HarfBuzz and draws single glyphs as
 * coverage bitmaps. Read and FromFile fill a Face and call Prepare, after which the font can be
 * used. Shape gives glyph numbers and advances in parts of the em, kept per text; GlyphCorners
 * goes through GlyphAtlas::Get, which calls back into Draw for a glyph that it does not hold yet.
 * A Font without a Face still answers, with fixed measures and empty bitmaps.
 */
#include "engine/view/text/Font.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Text.h"
#include "engine/view/text/GlyphAtlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb-ft.h>

#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace {

// Tried in this order; the first that exists and loads is taken.
constexpr const char* systemFonts[] = {"/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
                                       "/usr/share/fonts/wqy-microhei/wqy-microhei.ttc",
                                       "/usr/local/share/fonts/wqy-microhei.ttc"};
// Up to this size in pixels glyphs are fitted to the pixel rows; above it nobody sees the difference, and the
// fitting takes its time to begin with.
constexpr float fittedSize = 32;
// A page shows some hundred texts; numbers that change leave many more behind.
constexpr size_t keptTexts = 4096;

// Made on first use and shared by faces and strokers. Nothing here releases it, so a font may be
// closed late in the program.
FT_Library Library()
{
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

}

// The argument only picks the overload.
std::span<const EnumName> NamesOf(FontStyle)
{
    static constexpr EnumName names[] = {{int(FontStyle::Regular), "Regular"},
                                         {int(FontStyle::Heavy), "Heavy"}};
    return names;
}

// Owns what the two libraries hold for one font. The pointers start as null because loading may
// fail halfway, and the destructor then clears away just what was made.
struct Font::Face
{
    // FreeType does not copy a font that it opens from memory, so these must outlive the outlines.
    // They stay empty for a font opened by path.
    std::string bytes;
    FT_Face outlines = nullptr;
    FT_Stroker stroker = nullptr;
    hb_font_t* shapes = nullptr;
    hb_buffer_t* buffer = nullptr;
    // Advances are parts of the em, so one entry serves all sizes of a text.
    std::unordered_map<std::string, std::shared_ptr<const ShapedText>> shaped;

    ~Face()
    {
        // HarfBuzz accepts null here. Its face holds its own reference to the outlines.
        hb_buffer_destroy(buffer);
        hb_font_destroy(shapes);
        if (stroker)
            FT_Stroker_Done(stroker);
        if (outlines)
            FT_Done_Face(outlines);
    }

    // Needs open outlines. On false the destructor frees what was already made.
    bool Prepare()
    {
        if (!FT_IS_SCALABLE(outlines) || FT_Stroker_New(Library(), &stroker) != 0)
            return false;
        // The shaper reads the tables itself: sizes set for drawing do not touch it.
        hb_face_t* tables = hb_ft_face_create_referenced(outlines);
        shapes = hb_font_create(tables);
        // The font keeps its own reference to the tables, so this one can go at once.
        hb_face_destroy(tables);
        buffer = hb_buffer_create();
        return true;
    }
};

Font::Font(std::unique_ptr<Face> face) : face(std::move(face))
{
}

Font::~Font()
{
    // The atlas knows fonts by address. Without this, a later font at the same address would be
    // given the glyphs of this one.
    GlyphAtlas::Forget();
}

Result<std::unique_ptr<Asset>> Font::Read(std::string_view, std::string_view bytes)
{
    auto face = std::make_unique<Face>();
    face->bytes = bytes;
    // Opened from the face's own copy, as the caller's bytes may be gone when glyphs are loaded
    // later. Index 0 is the first font of a collection.
    if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(face->bytes.data()),
                           FT_Long(face->bytes.size()), 0, &face->outlines) != 0 ||
        !face->Prepare())
        return Error{"is no scalable font"};
    return std::unique_ptr<Asset>(new Font(std::move(face)));
}

Result<std::unique_ptr<Font>> Font::FromFile(const std::string& path)
{
    auto face = std::make_unique<Face>();
    if (FT_New_Face(Library(), path.c_str(), 0, &face->outlines) != 0 || !face->Prepare())
        return Error{path + " is no scalable font"};
    return std::unique_ptr<Font>(new Font(std::move(face)));
}

Font& Font::Default()
{
    // Dead as soon as the packs are closed.
    static Ref<Font> found;
    if (!found)
        found = Assets::Load<Font>("Default");
    if (!found)
        found = &SystemFont();
    return *found;
}

// Never destroyed: texts may go later while the program ends.
Font& Font::SystemFont()
{
    // The release gives up ownership, so no destructor runs at exit. The search and its message
    // happen once, and a font without a face stands in when no file loads.
    static Font& font =
        *[] {
            for (const char* path : systemFonts)
                if (Files::Exists(path))
                    if (auto font = FromFile(path))
                        return std::move(*font);
            Log::Error("No font: install WenQuanYi Micro Hei (fonts-wqy-microhei) to see texts");
            return std::unique_ptr<Font>(new Font(nullptr));
        }()
             .release();
    return font;
}

float Font::Ascent() const
{
    // An ascender of 1800 at 2000 units per em gives 0.9.
    return face ? float(face->outlines->ascender) / float(face->outlines->units_per_EM) : 0.9f;
}

float Font::Descent() const
{
    // FreeType counts below the baseline as negative, so the sign is turned: -500 of 2000 units
    // gives 0.25.
    return face ? -float(face->outlines->descender) / float(face->outlines->units_per_EM) : 0.25f;
}

std::shared_ptr<const ShapedText> Font::Shape(std::string_view text)
{
    std::string key(text);
    if (face)
        if (const auto known = face->shaped.find(key); known != face->shaped.end())
            return known->second;

    // Character i of the result is code point i of the text, whatever the shaper does.
    const std::u32string points = Text::Points(text);
    auto shaped = std::make_shared<ShapedText>();
    shaped->characters.resize(points.size());
    // Without a face these values are the result: three characters are 1.5 em wide and have no
    // glyphs.
    for (size_t i = 0; i < points.size(); i++)
        shaped->characters[i] = {.point = points[i], .advance = 0.5f, .offset = {}};
    if (!face)
        return shaped;
    // One glyph for every character: who edits the mesh of a text counts on it.
    static const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)},
                                            {HB_TAG('c', 'l', 'i', 'g'), 0, 0, unsigned(-1)}};
    hb_buffer_clear_contents(face->buffer);
    // Keeps the cluster of a glyph equal to the index of its code point, which the loop below uses
    // to find the character.
    hb_buffer_set_cluster_level(face->buffer, HB_BUFFER_CLUSTER_LEVEL_CHARACTERS);
    hb_buffer_add_utf32(face->buffer, reinterpret_cast<const uint32_t*>(points.data()), int(points.size()), 0,
                        -1);
    // Set before the guess, which fills in only what is still open: script and language.
    hb_buffer_set_direction(face->buffer, HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(face->buffer);
    hb_shape(face->shapes, face->buffer, features, std::size(features));

    const float em = float(face->outlines->units_per_EM);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(face->buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(face->buffer, &count);
    // The half em was for fonts without a face. A character that gets no glyph of its own must
    // take no room.
    for (ShapedText::Character& character : shaped->characters)
        character.advance = 0;
    for (unsigned i = 0; i < count; i++)
    {
        ShapedText::Character& character = shaped->characters[glyphs[i].cluster];
        // What the font lacks takes no room either: emoji would stand there as boxes.
        if (character.point < U' ' || glyphs[i].codepoint == 0)
            continue;
        character.glyph = glyphs[i].codepoint;
        // The shaper's scale is that of the font units, so 1024 of 2048 units become 0.5.
        character.advance = float(places[i].x_advance) / em;
        character.offset = Vec2f{float(places[i].x_offset), float(places[i].y_offset)} / em;
    }
    // But a name or a message must not be blank.
    const auto shows = [](const ShapedText::Character& one) { return one.point > U' ' && one.advance > 0; };
    // Two emoji that the font lacks become two boxes; beside a visible letter they are left out. A
    // text of spaces alone stays as it is.
    if (std::ranges::none_of(shaped->characters, shows))
        for (ShapedText::Character& character : shaped->characters)
            if (character.point > U' ' && character.glyph == 0)
            {
                // Size 1 gives the advance in parts of the em. If the font lacks the box too,
                // advance and glyph stay 0.
                character = {.point = U'□', .glyph = 0, .advance = Advance(U'□', 1), .offset = {}};
                hb_font_get_nominal_glyph(face->shapes, character.point, &character.glyph);
            }
    // All are dropped at once; whoever still holds a shaped text keeps it alive through the shared
    // pointer.
    if (face->shaped.size() >= keptTexts)
        face->shaped.clear();
    return face->shaped[std::move(key)] = std::move(shaped);
}

float Font::Advance(char32_t point, float size) const
{
    // The same half em as in Shape. A character that the font lacks has no width, also as there.
    // Kerning is not included, since nothing is shaped.
    if (!face)
        return size * 0.5f;
    hb_codepoint_t glyph = 0;
    if (!hb_font_get_nominal_glyph(face->shapes, point, &glyph))
        return 0;
    return size * float(hb_font_get_glyph_h_advance(face->shapes, glyph)) /
           float(face->outlines->units_per_EM);
}

std::optional<Font::Corners> Font::GlyphCorners(char32_t point, float size, FontStyle style)
{
    hb_codepoint_t glyph = 0;
    if (!face || !hb_font_get_nominal_glyph(face->shapes, point, &glyph))
        return std::nullopt;
    const GlyphAtlas::Place place = GlyphAtlas::Get(*this, glyph, size, Growth(style) * size, 0);
    // Also the case for glyphs without a picture, such as a space, and for those too large for the
    // atlas.
    if (place.size.x == 0)
        return std::nullopt;
    const Vec2f low = place.uvLow;
    const Vec2f high = place.uvHigh;
    return Corners{{low, {high.x, low.y}, high, {low.x, high.y}}};
}

Font::Bitmap Font::Draw(uint32_t glyph, float size, float growth, float shift) const
{
    Bitmap bitmap;
    const FT_Int32 fitting = size <= fittedSize ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING;
    // At 72 dpi a point is a pixel, and FreeType counts in 64ths: size 32 is passed as 2048.
    // Embedded bitmaps are skipped because the stroker needs outlines.
    if (!face || FT_Set_Char_Size(face->outlines, FT_F26Dot6(std::lround(size * 64)), 0, 72, 72) != 0 ||
        FT_Load_Glyph(face->outlines, glyph, FT_LOAD_NO_BITMAP | fitting) != 0)
        return bitmap;
    // A copy that belongs to this method. The steps below replace it and free the one before, so a
    // single release at the end is enough, even when rendering fails.
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face->outlines->glyph, &shape) != 0)
        return bitmap;
    if (growth > 0)
    {
        // The outside border alone replaces the outline. Filled, it gives the letter together with
        // its rim: a growth of 0.5 pixels is a radius of 32.
        FT_Stroker_Set(face->stroker, FT_Fixed(std::lround(growth * 64)), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&shape, face->stroker, false, true);
    }
    FT_Vector origin = {FT_Pos(std::lround(shift * 64)), 0};
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &origin, true) == 0)
    {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        bitmap = {.width = int(drawn->bitmap.width),
                  .height = int(drawn->bitmap.rows),
                  .left = drawn->left,
                  .top = drawn->top,
                  .coverage = {}};
        for (int row = 0; row < bitmap.height; row++)
        {
            // Rows lie a pitch apart, which need not equal the width; only the visible part is
            // copied.
            const uint8_t* start = drawn->bitmap.buffer + row * drawn->bitmap.pitch;
            bitmap.coverage.insert(bitmap.coverage.end(), start, start + bitmap.width);
        }
    }
    FT_Done_Glyph(shape);
    return bitmap;
}
