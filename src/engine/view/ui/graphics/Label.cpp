/*
 * Turns a string into glyph triangles that fit the box of its object. Layout is the centre: it
 * picks the font size, then the text that shows, then breaks and aligns the lines, and keeps the
 * result until Change drops it or the corners of the box differ. Build takes that result, fetches
 * letters from the glyph atlas, lets effects move them and puts shadow and outline below. Size,
 * shown text and places belong together, so code that reads one of them calls Layout first.
 */
#include "engine/view/ui/graphics/Label.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/base/text/Text.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/text/GlyphAtlas.h"
#include "engine/view/text/TextMesh.h"
#include "engine/view/ui/graphics/Outline.h"
#include "engine/view/ui/graphics/TextEffect.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float leastFittingSize = 12;

}

const FieldTable& Label::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Label>("Label")
            .Base<Graphic>()
            .Add("text", &Label::text, "What it says")
            .Add("font", &Label::font, "Another font than the game's own")
            .Add("size", &Label::size, "Height of the font in canvas units; nothing on screen is below 20")
            .Add("style", &Label::style, "Regular, or Heavy for titles, names, buttons and numbers")
            .Add("lineSpacing", &Label::lineSpacing, "Added between lines, in parts of the line height")
            .Add("align", &Label::align, "Place in the box: [0, 1] upper left, [0.5, 0.5] middle")
            .Add("wrap", &Label::wrap, "Breaks lines that are longer than the box")
            .Add("cut", &Label::cut,
                 "One line, which ends in \"...\" if it is longer than the box; for names of others")
            .Add("fit", &Label::fit, "First makes it smaller, so that no name of 16 letters is cut");
    return table;
}

// Layout only compares corners of the box, so it would miss a new text or size if the flag stayed
// set.
void Label::Change()
{
    isLaidOut = false;
    Redraw();
}

void Label::SetText(std::string_view value)
{
    // The comparison below uses the replaced text, so giving a cut label "A\nB" twice redraws it
    // once.
    std::string changed = cut ? Text::Replace(value, "\n", " ") : std::string(value);
    if (text == changed)
        return;
    text = std::move(changed);
    Change();
}

void Label::SetFontSize(float value)
{
    size = value;
    Change();
}

void Label::SetStyle(FontStyle value)
{
    if (style == value)
        return;
    style = value;
    Change();
}

Font& Label::GetFont() const
{
    return font ? *font : Font::Default();
}

// Gives no width, so nothing is wrapped, and uses the full size rather than the fitted one;
// callers that need the fitted size scale the result.
Vec2f Label::Measure(std::string_view other) const
{
    TextLayout measured;
    measured.Set(*GetFont().Shape(other), {.size = size, .lineSpacing = lineSpacing});
    return measured.Size();
}

float Label::PreferredHeight() const
{
    return Layout().Size().y;
}

// Const for callers, but renews the mutable cache. The reference is to that cache, so its content
// changes with the next new layout.
const TextLayout& Label::Layout() const
{
    const Vec2f low = Box().Low();
    const Vec2f high = Box().High();
    if (isLaidOut && Identical(low, layoutLow) && Identical(high, layoutHigh))
        return layout;
    // Size before text, because TextFor reads layoutSize.
    layoutSize = SizeFor(high.x - low.x);
    shown = TextFor(high.x - low.x);
    layout.Set(*GetFont().Shape(shown),
               {.size = layoutSize, .lineSpacing = lineSpacing, .width = wrap ? high.x - low.x : 0});
    layout.Align(low, high, align);
    layoutLow = low;
    layoutHigh = high;
    isLaidOut = true;
    return layout;
}

float Label::SizeFor(float width) const
{
    const float full = fit ? Measure(text).x : 0;
    // Rounds down to half units: size 22 in a width of 100 with a text 130 long gives 16.5. At a
    // length of 200 it would be 11, which is under the least size, so the full 22 is used. Without
    // fit the length counts as 0 and the size stays.
    const float fitting = full > width ? std::floor(size * width / full * 2) / 2 : size;
    // What is cut all the same stays readable.
    return fitting < leastFittingSize ? size : fitting;
}

std::string Label::TextFor(float width) const
{
    constexpr std::string_view dots = "...";
    const float scale = layoutSize / size;
    if (!cut || Measure(text).x * scale <= width)
        return text;
    // The dots are paid for first. If the box is narrower than they are, room starts below 0, no
    // letter is kept and the dots stand alone.
    float room = width - Measure(dots).x * scale;
    // As they show: beside the dots, letters that the font lacks would be blank.
    std::u32string kept;
    const auto shaped = GetFont().Shape(text);
    for (const ShapedText::Character& character : shaped->characters)
    {
        // Advances are in parts of the font size: 0.5 at size 20 takes 10 units.
        room -= character.advance * layoutSize;
        if (room < 0)
            break;
        kept += character.point;
    }
    // Trimmed so that a cut right after a space gives "Anna..." and not "Anna ...".
    return std::string(Text::Trim(Text::FromPoints(kept))) + std::string(dots);
}

const Texture* Label::GetTexture() const
{
    return &GlyphAtlas::GetTexture();
}

bool Label::IsOutdated() const
{
    return glyphVersion != GlyphAtlas::Version();
}

Extent Label::AddText(std::vector<FlatVertex>& corners, float growth, uint32_t color,
                      const Extent& where) const
{
    // Has to come before the call below, which reads shown and layoutSize.
    const TextLayout& places = Layout();
    return AddGlyphs(corners, GetFont(), *GetFont().Shape(shown), places,
                     {.size = layoutSize,
                      .pixelsPerUnit = PixelScale(),
                      .pixelOffset = PixelOffset(),
                      .growth = growth,
                      .color = color,
                      .seen = where});
}

void Label::Build(Shape& shape)
{
    // May renew layoutSize, which the growth is computed from.
    Layout();
    const float growth = Font::Growth(style) * layoutSize;
    const Outline* outline = Object().Find<Outline>();
    const std::vector<TextEffect*> effects = Object().FindAll<TextEffect>();
    // An effect may move any letter to where it shows.
    const Extent where = effects.empty() ? Seen() : Extent::Everything();
    std::vector<FlatVertex> below;
    // The function starts from empty vectors and notes the atlas version anew, so it can run again
    // without doubling letters. IsOutdated later compares with that version.
    GlyphAtlas::TakeTogether([&] {
        glyphVersion = GlyphAtlas::Version();
        mesh.clear();
        below.clear();
        shape.leftOut = AddText(mesh, growth, PackedColor(), where);
        if (outline && outline->IsOn())
        {
            Color color = outline->GetColor();
            // A half transparent label gets an outline that is half as solid too.
            color.a *= GetColor().a;
            AddText(below, growth + outline->Width(), PackColor(color), where);
            // Outline corners become offsets from the first corner of their letter, found by i / 6
            // * 6: corner 8 belongs to the letter that starts at 6. This has to happen before the
            // effects run, while both meshes still lie in the same place.
            for (size_t i = 0; i < below.size(); i++)
                below[i].position -= mesh[i / 6 * 6].position;
        }
        // Corners that an effect appends come after all letters, so the outline's indices still
        // meet the right ones.
        for (TextEffect* effect : effects)
            effect->OnTextMesh(mesh);
    });

    const auto add = [&shape](const std::vector<FlatVertex>& corners, const auto& shiftOf) {
        for (size_t i = 0; i + 2 < corners.size(); i += 3)
        {
            // Spaces, and letters that don't show.
            if (Identical(corners[i].position, corners[i + 2].position))
                continue;
            for (size_t k = i; k < i + 3; k++)
            {
                shape.order.push_back(uint32_t(shape.vertices.size()));
                shape.vertices.push_back({corners[k].position + shiftOf(k), corners[k].uv, corners[k].color});
            }
        }
    };
    // The outline follows letters that an effect moved.
    const auto addBelow = [&](float drop) {
        // Adds back the first corner, now where the effects left it; y grows upwards here, so the
        // drop is subtracted.
        add(below, [&](size_t i) { return mesh[i / 6 * 6].position - Vec2f{0, drop}; });
    };
    if (outline && outline->Shadow() > 0)
        addBelow(outline->Shadow());
    // Shadow, outline and letters are added in this order, so that later ones cover earlier ones.
    // With the outline absent or off, below is empty and nothing is added.
    addBelow(0);
    add(mesh, [](size_t) { return Vec2f(); });
}
