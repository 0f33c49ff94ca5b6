/*
 * These tests draw pages whose contents are clipped or too tall for the screen and check what
 * reaches the draw list or the finished picture. The smaller fixture puts a movable box inside a
 * masked one and counts indices, which needs no painter. The larger one paints at 3840 x 2160 and
 * compares pixels. In both, tests shift the content box and draw again, so the result has to
 * follow each change made since the previous draw.
 */
#include "engine/base/text/Text.h"
#include "engine/view/text/GlyphAtlas.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/graphics/Mask.h"
#include "engine/view/ui/layout/CanvasGroup.h"
#include "tests/engine/view/TestWindow.h"
#include "tests/engine/view/ui/TestPage.h"

namespace {

// Different ideographs, all of which the font has.
std::string Letters(size_t first, size_t count)
{
    // The letters run on from U+4E00 without a repeat, so a text of n letters needs n different
    // glyph pictures.
    std::u32string points;
    for (size_t i = first; i < first + count; i++)
        points.push_back(char32_t(0x4E00 + i));
    return Text::FromPoints(points);
}

class ClippingTest : public TestPage
{
protected:
    ClippingTest()
    {
        // The mask and its content start as the same box, so a local position of zero brings the
        // content back and heights from 0 to 200 within it are what the clip lets through.
        list = Box(canvas, {100, 100}, {400, 200});
        list->Add<Mask>();
        content = Box(list, {0, 0}, {400, 200});
    }
    // Each call draws the interface anew, so asking is itself a step of the test.
    static bool IsEmpty() { return Interface::Draw().Indices().empty(); }

    SceneObject* list;
    SceneObject* content;
};

// The same on a screen of 3840 x 2160, drawn.
class LargeScreenTest : public TestPage
{
protected:
    LargeScreenTest()
    {
        TestPainter();
        Screen::SetSize({3840, 2160});
    }
    static Picture Shoot()
    {
        Painter& painter = TestPainter();
        painter.BeginFrame(Screen::Size(), {1, 1}, false);
        painter.Draw(Interface::Draw());
        return painter.ReadPicture();
    }
    static Label* Write(SceneObject* parent, Vec2f corner, Vec2f size, const std::string& text)
    {
        Label* label = Box(parent, corner, size)->Add<Label>();
        label->SetFontSize(60);
        label->SetText(text);
        return label;
    }
};

}

// Whatever brings a part of a passed-over row into the clip must bring it into the picture.
TEST_F(ClippingTest, ARowShowsAsSoonAsAnythingOfItTouchesTheClip)
{
    // The row spans -500 to -450 in the content, far below the clip. Raised by 500 it lies at 0 to
    // 50, inside it.
    SceneObject* row = Box(content, {0, -500}, {400, 50});
    SceneObject* part = Box(row, {0, 0}, {50, 50});
    part->Add<Image>();
    SceneObject* below = Box(part, {0, 0}, {50, 50});
    below->SetActive(false);
    below->Add<Image>();
    const Vec3f rowPlace = row->LocalPosition();
    const struct
    {
        const char* name;
        std::function<void()> show;
        std::function<void()> hide;
    } cases[] = {
        {"scrolled", [&] { content->SetLocalPosition({0, 500, 0}); }, [&] { content->SetLocalPosition({}); }},
        {"row moved", [&] { row->SetLocalPosition(rowPlace + Vec3f{0, 500, 0}); },
         [&] { row->SetLocalPosition(rowPlace); }},
        {"part grown", [&] { part->Find<Rect>()->SetHeight(2000); },
         [&] { part->Find<Rect>()->SetHeight(50); }},
        {"part scaled", [&] { part->SetLocalScale({1, 40, 1}); }, [&] { part->SetLocalScale({1, 1, 1}); }},
        {"part turned",
         [&] {
             part->Find<Rect>()->SetWidth(2000);
             part->SetLocalRotation(FromEuler({0, 0, 90}));
         },
         [&] {
             part->Find<Rect>()->SetWidth(50);
             part->SetLocalRotation({});
         }},
        {"part of a part",
         [&] {
             below->SetLocalPosition({0, 500, 0});
             below->SetActive(true);
         },
         [&] { below->SetActive(false); }},
        {"put elsewhere", [&] { part->SetParent(content); }, [&] { part->SetParent(row); }},
        {"came back from transparency",
         [&] {
             auto* fade = row->FindOrAdd<CanvasGroup>();
             fade->SetAlpha(0);
             row->SetLocalPosition(rowPlace + Vec3f{0, 500, 0});
             // The row is already in the clip here, and only its alpha keeps it out. Raising the
             // alpha must then be enough to show it at its new place.
             EXPECT_TRUE(IsEmpty());
             fade->SetAlpha(1);
         },
         [&] { row->SetLocalPosition(rowPlace); }},
    };
    for (const auto& one : cases)
    {
        SCOPED_TRACE(one.name);
        // This also proves that the previous case was undone; the check after the loop does so for
        // the last one.
        EXPECT_TRUE(IsEmpty());
        one.show();
        EXPECT_FALSE(IsEmpty());
        // A second draw with nothing changed must still hold the row.
        EXPECT_FALSE(IsEmpty());
        one.hide();
    }
    EXPECT_TRUE(IsEmpty());
}

TEST_F(ClippingTest, OnlyLettersThatShowAskForTheirPicture)
{
    // The text is far higher than its box.
    Label* label = Box(content, {0, 100}, {400, 20})->Add<Label>();
    label->SetFontSize(20);
    label->SetText(Letters(0, 2000));
    // A letter is two triangles, hence six indices.
    const auto shown = [] { return Interface::Draw().Indices().size() / 6; };
    // Eight lines of 20 letters fit, and a part of another above and below.
    EXPECT_NEAR(double(shown()), 200, 40);
    EXPECT_EQ(label->Layout().Lines().size(), 100u);
    // The 100 lines of 26 are centred on the box at height 110, from -1190 to 1410. Raised by
    // 1350, the text ends at 160, which leaves 40 of it below the clip's top at 200. Raised by
    // 1700, it ends at 510 and is gone.
    content->SetLocalPosition({0, 1350, 0});
    EXPECT_NEAR(double(shown()), 50, 20) << "the end of the text";
    content->SetLocalPosition({0, 1700, 0});
    EXPECT_EQ(shown(), 0u);
}

TEST_F(LargeScreenTest, AMessageOfTwelveThousandLettersLosesNone)
{
    constexpr size_t count = 12000, inLine = 60;
    // Letters are 60 wide at this size, so 60 fill the width of 3600 and 12000 make 200 lines. The
    // message hangs below the content, its top edge on the content's lower edge.
    constexpr float lineHeight = 78, bottom = -float(count / inLine) * lineHeight;
    SceneObject* content = Box(canvas, {0, 0}, {3600, 2160});
    Label* message = Write(content, {0, bottom}, {3600, -bottom}, Letters(0, count));
    for (const size_t line : {0u, 90u, 172u})
    {
        SCOPED_TRACE(line);
        // This line comes to the top of the screen.
        content->Find<Rect>()->MoveCornerTo(canvas->Find<Rect>()->Low() +
                                            Vec2f{0, 2160 + float(line) * lineHeight});
        message->Object().SetActive(true);
        const Picture whole = Shoot();
        message->Object().SetActive(false);
        constexpr size_t lines = 28;
        Label* alone = Write(canvas, {0, 2160 - lines * lineHeight}, {3600, lines * lineHeight},
                             Letters(line * inLine, lines * inLine));
        const bool isSame = whole.pixels == Shoot().pixels;
        EXPECT_TRUE(isSame);
        // It must go before the next round, or it would be drawn into the picture of the whole
        // message.
        alone->Object().DestroyNow();
    }
}

TEST_F(LargeScreenTest, EightHundredMessagesLeaveTheOtherTextsAlone)
{
    Write(canvas, {0, 2060}, {3840, 100}, "Messages 消息");
    SceneObject* list = Box(canvas, {0, 0}, {3840, 2060});
    list->Add<Mask>();
    SceneObject* content = Box(list, {0, 0}, {3840, 2060});
    constexpr size_t count = 800, letters = 50;
    // Each message starts 20 letters after the one before, so neighbours share 30 letters and
    // every screenful brings new ones.
    for (size_t i = 0; i < count; i++)
        Write(content, {0, -100 * float(i)}, {3840, 100}, Letters(i * 20, letters));
    const auto title = [](const Picture& picture) {
        // Rows are stored from the bottom up, so the last 100 rows are the strip above the list.
        return std::vector(picture.pixels.end() - 100 * 3840, picture.pixels.end());
    };
    const auto first = title(Shoot());
    // Without this, an empty title would equal itself at every step.
    EXPECT_GT(std::ranges::count_if(first, [](uint32_t pixel) { return pixel != 0xFF000000; }), 1000);
    // A step of 9000 skips far past the 2060 that show, so no message is visible at two stops.
    for (float place = 0; place < 100 * count; place += 9000)
    {
        content->SetLocalPosition({0, place, 0});
        EXPECT_TRUE(title(Shoot()) == first) << place;
    }
}
