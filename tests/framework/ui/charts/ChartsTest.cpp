/*
 * Opens charts from JSON data and checks the figures they come to: label texts, the filled part of
 * each bar and the corners of a radar. Bars and slices are bound through the page and read back
 * from the tree, while the radar's shape is built by a direct call.
 */
#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/charts/BarHelper.h"
#include "framework/ui/charts/PieHelper.h"
#include "framework/ui/charts/RadarHelper.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

using ChartsTest = RunningWidgets;
using testing::ElementsAre;

std::vector<float> Fills(const SceneObject* root)
{
    std::vector<float> fills;
    for (const Image* image : root->FindBelow<Image>())
        fills.push_back(image->FillPart());
    return fills;
}

TEST_F(ChartsTest, BarsAreSortedOnAScaleOfWholeHundreds)
{
    const SceneObject* root =
        Open(R"([{"components": [{"BarHelper": {"dataKey": "list", "item": "#bar", "valueKey": "v",
        "totalList": [null, "#one", null, null, null, "#five"]}}], "children": [
        {"id": "one", "components": [{"Label": {}}]}, {"id": "five", "components": [{"Label": {}}]},
        {"id": "bar", "active": false, "components": [{"Image": {}}, {"BarItemHelper": {"bg": "#bar"}}]}]}])",
             R"({"list": [{"v": 120}, {"v": 480}, {"v": 60}]})");
    // The highest value, 480, gives steps of 100, so places 1 and 5 of totalList read 100 and 500.
    // Fills are parts of four steps, highest first: 480 passes 1, 120 / 400 is 0.3 and 60 / 400 is
    // 0.15.
    EXPECT_EQ(Texts(root), "100|500|");
    EXPECT_THAT(Fills(root), ElementsAre(testing::Ge(1), 0.3f, 0.15f));
    // Just over 500 needs the next step, 200.
    Bind(R"({"list": [{"v": 501}]})");
    EXPECT_EQ(Texts(root), "200|1000|");
    Bind(R"({"list": [{"v": 0}, {}]})");
    EXPECT_THAT(Fills(root), ElementsAre(0, 0));
    root->Child(0)->Find<BarHelper>()->Make();
    EXPECT_GT(Fills(root).front(), 0) << "a sample";
}

TEST_F(ChartsTest, SlicesFollowEachOtherRoundTheCircle)
{
    const SceneObject* root =
        Open(R"([{"components": [{"PieHelper": {"dataKey": "list", "item": "#slice", "valueKey": "v"}}],
        "children": [{"id": "slice", "active": false, "components": [{"PieItemHelper": {"text": "#text", "radio": 10}}],
            "children": [{"id": "text", "components": [{"Label": {}}]}]}]}])",
             R"({"list": [{"v": 1}, {"v": 0}, {"v": 1}, {"v": 2}]})");
    EXPECT_EQ(Texts(root), "25%|25%|50%|");
    // The last slice covers the second half of the circle, so its text sits three quarters of the
    // way round, 10 to the left.
    EXPECT_THAT(root->FindBelow<Label>().back()->Object().LocalPosition(), IsAt(-10, 0));
    Bind(R"({"list": [{"v": 0}]})");
    EXPECT_EQ(Texts(root), "");
    root->Child(0)->Find<PieHelper>()->Make();
    EXPECT_THAT(Texts(root), testing::HasSubstr("%|"));
}

TEST_F(ChartsTest, ARadarTakesATextAndFillsInMissingValues)
{
    // The using line lets the test call Build itself.
    struct OpenRadar : RadarHelper
    {
        using RadarHelper::Build;
    };
    SceneObject* object =
        Open(R"([{"components": [{"RadarAgentHelper": {"dataKey": "v", "type": "String"}}]}])")->Child(0);
    OpenRadar* radar = object->Add<OpenRadar>();
    FieldContext context;
    RadarHelper::Fields().Read(static_cast<RadarHelper*>(radar), Json::Object({{"radius", 10}, {"count", 7}}),
                               context);
    Set("v", "0.5,2");
    Shape shape;
    radar->Build(shape);
    ASSERT_EQ(shape.order.size(), 21u);
    // Seven corners are 51 whole degrees apart. Value 0.5 gives a distance of 5, value 2 gives 20,
    // and the values that the text lacks count as 1, so the last corner is 10 away at 6 * 51 = 306
    // degrees.
    EXPECT_THAT(shape.vertices[1].position, IsAt(5, 0));
    EXPECT_THAT(shape.vertices[2].position, IsAt(12.586, 15.543)); // 51 degrees
    EXPECT_THAT(shape.vertices[7].position, IsAt(5.878, -8.090));  // 306 degrees
}

}}
