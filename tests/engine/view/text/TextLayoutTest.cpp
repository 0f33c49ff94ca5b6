/*
 * Checks how text is broken into lines and aligned, how the default font measures and replaces
 * characters, and how the glyph atlas starts anew when it is full. The layout tests feed
 * TextLayout with hand-made characters one em wide, so their results don't depend on a font. The
 * font and atlas tests use the real default font.
 */
#include "engine/view/text/TextLayout.h"

#include "engine/base/text/Text.h"
#include "engine/view/art/Texture.h"
#include "engine/view/text/Font.h"
#include "engine/view/text/GlyphAtlas.h"

#include <gmock/gmock.h>

namespace {

// Every character as wide as the font is high, so that lines can be counted by hand.
ShapedText Square(std::string_view text)
{
    ShapedText shaped;
    for (const char32_t point : Text::Points(text))
        shaped.characters.push_back(
            {.point = point, .glyph = 1, .advance = point == U'\n' ? 0.0f : 1.0f, .offset = {}});
    return shaped;
}

// Gives the text of each line at size 10, where a width of 40 holds four characters. A line runs
// from its first index to that of the next line, or to the end of the text. The indices count
// characters, not bytes, so the text is cut as code points.
std::vector<std::string> Lines(std::string_view text, float width)
{
    TextLayout layout;
    layout.Set(Square(text), {.size = 10, .width = width});
    const std::u32string points = Text::Points(text);
    std::vector<std::string> lines;
    for (size_t i = 0; i < layout.Lines().size(); i++)
    {
        const size_t first = layout.Lines()[i].first;
        const size_t next = i + 1 < layout.Lines().size() ? layout.Lines()[i + 1].first : points.size();
        lines.push_back(Text::FromPoints(std::u32string_view(points).substr(first, next - first)));
    }
    return lines;
}

using testing::ElementsAre;

}

TEST(TextLayout, BreaksLinesAsReadersExpect)
{
    EXPECT_THAT(Lines("The change holds", 80), ElementsAre("The ", "change ", "holds"));
    // Spaces stay with the line they end, even where they stick out: "one  " is five characters in
    // a width of four.
    EXPECT_THAT(Lines("one  two", 40), ElementsAre("one  ", "two"));
    // A hyphen before a number is a minus and stays with it, while the one in "two-fold" allows a
    // break after it.
    EXPECT_THAT(Lines("by -30 now", 40), ElementsAre("by ", "-30 ", "now"));
    EXPECT_THAT(Lines("two-fold", 40), ElementsAre("two-", "fold"));
    EXPECT_THAT(Lines("unbreakable", 40), ElementsAre("unbr", "eaka", "ble"));
    EXPECT_THAT(Lines("a\n\nb", 0), ElementsAre("a\n", "\n", "b"));
    EXPECT_THAT(Lines("", 40), ElementsAre(""));
    // Between ideographs, but a closing mark stays with what it ends and an opening one with what it begins.
    EXPECT_THAT(Lines("每张地图都有效", 40), ElementsAre("每张地图", "都有效"));
    // Four characters would fit, but the comma may not begin a line, so the one before it moves
    // down too.
    EXPECT_THAT(Lines("提升四级，继续", 40), ElementsAre("提升四", "级，继续"));
    EXPECT_THAT(Lines("选择一（卡）", 40), ElementsAre("选择一", "（卡）"));
    // The number moves to a line of its own first, and is cut because five digits are still too
    // many.
    EXPECT_THAT(Lines("有12480金", 40), ElementsAre("有", "1248", "0金"));
}

TEST(TextLayout, AlignsEveryLineInItsBox)
{
    TextLayout layout;
    layout.Set(Square("ab c"), {.size = 10, .width = 25});
    // The space at the break doesn't count, so "ab " is 20 wide. Two lines of 13 make 26.
    EXPECT_FLOAT_EQ(layout.Size().x, 20);
    EXPECT_FLOAT_EQ(layout.Size().y, 26);
    layout.Align({0, 0}, {100, 100}, {0.5f, 0.5f});
    // Lines are centred one by one: (100 - 20) / 2 = 40 for "ab" and (100 - 10) / 2 = 45 for "c".
    // The block of 26 starts 13 above the middle, at 63, and the second line follows at 50.
    EXPECT_FLOAT_EQ(layout.Characters()[0].x, 40);
    EXPECT_FLOAT_EQ(layout.Characters()[3].x, 45);
    EXPECT_FLOAT_EQ(layout.Lines()[0].top, 63);
    EXPECT_FLOAT_EQ(layout.Characters()[3].y, 50);
    EXPECT_EQ(layout.LineOf(3), 1u);
}

TEST(Font, MeasuresAndFindsGlyphs)
{
    Font& font = Font::Default();
    EXPECT_FLOAT_EQ(font.Advance(U'战', 20), 20);
    EXPECT_GT(font.Advance(U'W', 20), font.Advance(U'i', 20));
    const auto shaped = font.Shape("fi 战\n");
    // f and i stay two characters, and the line break counts as the fifth.
    ASSERT_EQ(shaped->characters.size(), 5u);
    EXPECT_FLOAT_EQ(shaped->characters[3].advance, 1);
    EXPECT_EQ(shaped, font.Shape("fi 战\n"));

    const auto star = font.GlyphCorners(U'*', 22);
    ASSERT_TRUE(star);
    EXPECT_GT(star->uv[2].x, star->uv[0].x);
    EXPECT_FALSE(font.GlyphCorners(char32_t(0x10FFFD), 22));

    // What the font lacks takes no room, unless the text would be blank.
    const auto shown = [&](std::string_view text) {
        std::string letters;
        for (const ShapedText::Character& character : font.Shape(text)->characters)
            letters += character.advance > 0 ? Text::FromPoints({&character.point, 1}) : "";
        return letters;
    };
    EXPECT_EQ(shown("Hi 😀"), "Hi ");
    // With nothing else to see, a box stands for each missing picture. The heart's variation
    // selector gets none of its own.
    EXPECT_EQ(shown("😀 ❤️\n"), "□ □");
    EXPECT_EQ(shown("  "), "  ");
}

TEST(GlyphAtlas, StartsAnewWhenItIsFullAndKeepsWhatAPictureNames)
{
    GlyphAtlas::BeginPicture();
    // This reference doesn't keep the texture alive, so it tells whether the atlas still does.
    const Ref<const Texture> first = &GlyphAtlas::GetTexture();
    const auto shaped = Font::Default().Shape("一二三四五六七八九十百千万");
    // Asks for glyphs in growing sizes until the version changes, which means the atlas has begun
    // anew. The size lives on between calls, so the second round asks for new glyphs again.
    auto fill = [&, size = 100.0f]() mutable {
        for (const uint32_t version = GlyphAtlas::Version(); GlyphAtlas::Version() == version; size++)
            for (const auto& character : shaped->characters)
                EXPECT_GT(GlyphAtlas::Get(Font::Default(), character.glyph, size, 0, 0).size.x, 0);
    };
    fill();
    fill();
    // Two new starts later the old texture is still there, as the current picture may name it. The
    // next picture lets it go.
    EXPECT_TRUE(first);
    GlyphAtlas::BeginPicture();
    EXPECT_FALSE(first);

    // What is drawn together comes from one texture.
    int runs = 0;
    // A new start in the middle would split the glyphs over two textures, so the work is run
    // again. Forgetting in the first run alone lets the second one succeed.
    GlyphAtlas::TakeTogether([&] {
        if (runs++ == 0)
            GlyphAtlas::Forget();
    });
    EXPECT_EQ(runs, 2);
}

TEST(Font, RefusesWhatIsNoFont)
{
    EXPECT_FALSE(Font::Read("font", "no font"));
    EXPECT_FALSE(Font::FromFile("/nowhere.ttf"));
}
