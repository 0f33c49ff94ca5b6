/*
 * These tests check the geometry that images and labels add to the draw list: how much a partial
 * fill covers, where a sliced sprite is cut, and where glyphs stand after effects and scaling. Two
 * helpers reduce the list's triangles to an area and to a point test, so the checks don't depend
 * on how a shape is split. The last tests ask labels for their sizes and layout directly, without
 * drawing.
 */
#include "tests/engine/view/ui/TestPage.h"

#include "engine/view/art/Sprite.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/graphics/Outline.h"
#include "engine/view/ui/graphics/TextEffect.h"

#include <algorithm>

namespace {

// Adds up half the cross product of two sides for each triangle. Overlapping triangles count
// twice, so a fill that covered a spot twice would show up as too large.
float Area(const DrawList& list)
{
    float sum = 0;
    for (size_t i = 0; i + 2 < list.Indices().size(); i += 3)
    {
        const Vec2f a = list.Vertices()[list.Indices()[i]].position;
        const Vec2f b = list.Vertices()[list.Indices()[i + 1]].position - a;
        const Vec2f c = list.Vertices()[list.Indices()[i + 2]].position - a;
        sum += std::abs(b.x * c.y - b.y * c.x) / 2;
    }
    return sum;
}

// A point is inside a triangle when it lies on the same side of all three edges. Either sign will
// do, so the winding doesn't matter, and the small tolerance counts points on an edge as covered.
bool Covers(const DrawList& list, Vec2f p)
{
    for (size_t i = 0; i + 2 < list.Indices().size(); i += 3)
    {
        float lowest = 1e9f;
        float highest = -1e9f;
        for (int k = 0; k < 3; k++)
        {
            const Vec2f a = list.Vertices()[list.Indices()[i + k]].position;
            const Vec2f b = list.Vertices()[list.Indices()[i + (k + 1) % 3]].position;
            const float side = (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x);
            lowest = std::min(lowest, side);
            highest = std::max(highest, side);
        }
        if (lowest >= -0.01f || highest <= 0.01f)
            return true;
    }
    return false;
}

// Marks the mesh of the label beside it and moves it.
class Mover final : public Component, public TextEffect
{
public:
    void OnTextMesh(std::vector<FlatVertex>& corners) override
    {
        // Keeps the size of the mesh as it was handed over, blanks included.
        count = corners.size();
        for (FlatVertex& corner : corners)
            corner.position.x += 100;
    }
    size_t count = 0;
};

}

using GraphicTest = TestPage;

TEST_F(GraphicTest, FillsGrowTheirWay)
{
    Image* image = Add<Image>({100, 100}, {100, 100});
    struct
    {
        const char* way;
        float part;
        float area;
        Vec2f inside;
        Vec2f outside;
    } const cases[] = {
        {"Right", 0.25f, 2500, {110, 150}, {130, 150}},
        {"Up", 0.6f, 6000, {150, 155}, {150, 165}},
        {"Down", 0.1f, 1000, {150, 195}, {150, 185}},
        {"Clockwise", 0.25f, 2500, {160, 190}, {140, 190}},
        {"Clockwise", 0.75f, 7500, {140, 110}, {140, 190}},
        {"CounterClockwise", 0.5f, 5000, {140, 110}, {160, 150}},
        {"Clockwise", 1.5f, 10000, {140, 190}, {99, 150}},
    };
    for (const auto& one : cases)
    {
        SCOPED_TRACE(one.way);
        FieldContext context;
        // The same image serves all cases, so each one replaces the way and part left by the one
        // before.
        Image::Fields().Read(image, Json::Object({{"fillWay", one.way}, {"fill", one.part}}), context);
        image->OnFieldsSet();
        const DrawList& list = Interface::Draw();
        EXPECT_NEAR(Area(list), one.area, 1);
        EXPECT_TRUE(Covers(list, one.inside));
        EXPECT_FALSE(Covers(list, one.outside));
    }
    image->SetFill(0);
    // An empty fill adds no triangles at all, not even flat ones.
    EXPECT_TRUE(Interface::Draw().Indices().empty());
}

TEST_F(GraphicTest, SlicedSpritesKeepTheirCorners)
{
    Texture texture(64, 64, TextureFormat::Rgba32);
    Sprite sprite;
    sprite.texture = &texture;
    sprite.size = {64, 64};
    sprite.border = {16, 8, 16, 8};
    Image* image = Add<Image>({0, 0}, {200, 100});
    image->SetSprite(&sprite);

    const auto edges = [](const DrawList& list) {
        std::vector<float> places;
        for (const FlatVertex& vertex : list.Vertices())
            places.push_back(vertex.position.x);
        // std::unique drops only neighbours that are equal, so the places must be sorted first.
        std::ranges::sort(places);
        places.erase(std::unique(places.begin(), places.end()), places.end());
        return places;
    };
    // The sprite is drawn at half its pixel size, so a border of 16 becomes 8.
    EXPECT_THAT(edges(Interface::Draw()), testing::ElementsAre(0, 8, 192, 200));

    // A pointed bar has no rows in the middle: its tips keep their angle at every height.
    sprite.border = {16, 32, 16, 32};
    // The sprite was changed in place, which the image isn't told about.
    image->Redraw();
    EXPECT_THAT(edges(Interface::Draw()), testing::ElementsAre(0, 25, 175, 200));
    EXPECT_EQ(image->PreferredSize().x, 32);
}

TEST_F(GraphicTest, TextsHaveSixCornersForEveryCharacter)
{
    Label* label = Add<Label>({100, 100}, {300, 100});
    Mover* mover = label->Object().Add<Mover>();
    label->SetText("a b\n战");
    Interface::Draw();
    // Five characters, the blank and the line break among them, with six corners each.
    EXPECT_EQ(mover->count, 30u);
    const float left = Interface::Draw().Vertices().front().position.x;
    // The box begins at 100 and the mover adds 100.
    EXPECT_GE(left, 200);

    // An outline lies below and follows the characters that were moved.
    label->Object().Add<Outline>();
    label->Redraw();
    const DrawList& list = Interface::Draw();
    // Three visible characters of six indices, once for the outline and once for the text.
    EXPECT_EQ(list.Indices().size(), 36u) << "nothing is drawn for blanks";
    EXPECT_NEAR(list.Vertices().front().position.x, left - 2.5f, 1);
}

TEST_F(GraphicTest, GlyphsStandOnWholePixelsAtEveryScale)
{
    Label* label = Add<Label>({100.3f, 100.7f}, {300, 100});
    label->SetText("Victory");
    for (const float scale : {1.0f, 1.37f})
    {
        canvas->SetLocalScale({scale, scale, 1});
        Interface::Draw();
        Interface::Draw();
        // Only the third draw after a change of scale is checked.
        const DrawList& list = Interface::Draw();
        for (const FlatVertex& vertex : list.Vertices())
        {
            EXPECT_NEAR(vertex.position.x, std::round(vertex.position.x), 0.01f);
            EXPECT_NEAR(vertex.position.y, std::round(vertex.position.y), 0.01f);
        }
    }
}

TEST_F(GraphicTest, MeasuresBeforeAnythingIsDrawn)
{
    SceneObject* hidden = Box(canvas, {0, 0}, {110, 30});
    hidden->SetActive(false);
    Label* label = hidden->Add<Label>();
    label->SetFontSize(20);
    label->SetText("每张地图都有效");
    // The width is that of seven signs of 20 on one line. The height takes the box into account:
    // 110 holds five signs, so there are two lines of 26.
    EXPECT_FLOAT_EQ(label->PreferredWidth(), 140);
    EXPECT_FLOAT_EQ(label->PreferredHeight(), 52);
    EXPECT_FLOAT_EQ(label->Measure("0").y, 26);
}

TEST_F(GraphicTest, ALongNameIsCutToItsBox)
{
    Label* label = FromContent(R"({"components": [{"Rect": {"size": [110, 30]}},
        {"Label": {"size": 20, "wrap": false, "cut": true}}]})")
                       ->Find<Label>();
    label->SetText("五个汉字吧");
    EXPECT_EQ(label->Layout().VisibleCount(), 5u);
    label->SetText("七十五个字的名字");
    // Four signs of 20, and the three dots.
    EXPECT_EQ(label->Layout().VisibleCount(), 7u);
    EXPECT_LE(label->Layout().Size().x, 110);
    EXPECT_EQ(label->GetText(), "七十五个字的名字");
    label->SetText("رسالة عربية");
    EXPECT_GT(label->Layout().Size().x, 60) << "boxes stand for letters that the font lacks";
    label->SetText("A\nda");
    // With wrapping off, even a line break in the text starts no second line.
    EXPECT_EQ(label->Layout().Lines().size(), 1u);

    Label* fitting = FromContent(R"({"components": [{"Rect": {"size": [110, 30]}},
        {"Label": {"size": 20, "wrap": false, "cut": true, "fit": true}}]})")
                         ->Find<Label>();
    fitting->SetText("七十五个字的名字");
    // Eight signs fit into 110 at a size of 13.75. The twelve below would need about 9, which is
    // smaller than the label will go, so it returns to 20 and shows four signs and three dots.
    EXPECT_EQ(fitting->Layout().VisibleCount(), 8u) << "it is smaller";
    fitting->SetText("七十五个字的名字要长得多");
    EXPECT_EQ(fitting->Layout().VisibleCount(), 7u) << "it is cut at its full size";
}
