/*
 * Opens small widget trees from JSON text, gives their size components a screen shape and compares
 * the boxes, positions, scales and visibility that result. Most tests hand the shape straight to
 * Refresh; the popup test resizes Screen instead and lets a running frame carry the change through
 * the canvas. The paging test keeps the screen as it is and checks where a scroll view comes to
 * rest after button steps and a drag.
 */
#include "engine/view/art/Sprite.h"
#include "engine/view/ui/controls/ScrollView.h"
#include "engine/view/ui/graphics/Image.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/sizes/NodeSize.h"
#include "framework/ui/sizes/ScrollRectHelper.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

using ScreenSizesTest = RunningWidgets;

TEST_F(ScreenSizesTest, EachRuleFitsItsBoxToAWideScreen)
{
    // The shape passed below is 2400 by 1200 pixels at scale 2, so 1200 by 600 units with a ratio
    // of 2. A height limit of 500 less the offset of 20 gives 480, and a width ratio of 1.5 gives
    // 600 * 1.5 = 900. The location rules move the box and must leave its 10 by 10 size alone.
    const struct
    {
        std::string rule;
        Vec2f size;
        Vec2f position;
    } cases[] = {{R"("MaxRectSize": {"maxHeight": 500, "offsetHeight": 20})", {10, 480}, {}},
                 {R"("MaxRectSize": {"maxWidthRatio": 1.5, "maxHeightRation": 1.5})", {900, 600}, {}},
                 {R"("MaxRectSize": {"maxWidthRatio": 3, "maxHeightRation": 3})", {1200, 900}, {}},
                 {R"("RectSize": {"min": [1, 2], "max": [3, 4]})", {3, 4}, {}},
                 {R"("LocationSize": {"max": [5, 6, 0]})", {10, 10}, {5, 6}},
                 {R"("MaxLocationSize": {"maxWidthRatio": 1.5, "maxPosition": [7, 0, 0]})", {10, 10}, {7, 0}},
                 {R"("MaxLocationSize": {"maxHeightRation": 1.5, "maxPosition": [7, 0, 0]})", {10, 10}, {}},
                 {R"("MaxLocationSize": {"maxHeightRation": 1.5, "maxPosition": [7, 0, 0], "anchor": true})",
                  {10, 10},
                  {7, 0}}};
    for (const auto& [rule, size, position] : cases)
    {
        const SceneObject* box =
            Open(R"([{"components": [{"Rect": {"size": [10, 10]}}, {)" + rule + "}]}]")->Child(0);
        box->Find<NodeSize>()->Refresh({{1280, 720}, {2400, 1200}, 2});
        EXPECT_THAT(box->Find<Rect>()->Size(), IsAt(size.x, size.y)) << rule;
        EXPECT_THAT(box->LocalPosition(), IsAt(position.x, position.y)) << rule;
    }
}

TEST_F(ScreenSizesTest, PicturesCoverTheScreenAndSlotsShareIt)
{
    const ScreenShape screen = {{1280, 720}, {2400, 1200}, 2};
    const SceneObject* root = Open(R"([
        {"id": "a", "components": [{"Rect": {}}, {"Image": {}}, {"ImageSize": {"image": "#a"}}]},
        {"id": "slot", "active": false, "components": [{"Rect": {}}, {"DragItemHelper": {}}]},
        {"id": "row", "components": [{"Rect": {}}, {"DragListSize": {"dragList": "#row", "maxWidth": 620}},
            {"DragListHelper": {"dataKey": "list", "horizontal": true, "isFull": true, "num": 3, "space": 10,
                                "item": "#slot", "empty": "#slot"}}]},
        {"id": "box", "components": [{"Rect": {}}, {"RectHelper": {"dataKey": "full", "rect": "#box", "showRect": [3, 4],
                                                     "hideRect": [5, 6]}}]}])",
                                   R"({"list": [{}], "full": true})");
    // The picture must cover 1200 by 600 units without distortion, so the wider side decides: 200
    // * 6 = 1200 both ways.
    Sprite square;
    square.size = {200, 200};
    root->Child(0)->Find<Image>()->SetSprite(&square);
    // Children 0 and 2 carry the size rules; 1 is the inactive slot template and 3 follows bound
    // data.
    for (const size_t i : {0, 2})
        root->Child(i)->Find<NodeSize>()->Refresh(screen);
    EXPECT_THAT(root->Child(0)->Find<Rect>()->Size(), IsAt(1200, 1200));
    // The list holds one entry, yet isFull pads the row up to num. Each slot is then (620 - 2 *
    // 10) / 3 = 200 wide.
    EXPECT_EQ(root->Child(2)->ChildCount(), 3u);
    EXPECT_FLOAT_EQ(root->Child(2)->Child(0)->Find<Rect>()->Width(), 200);

    EXPECT_THAT(root->Child(3)->Find<Rect>()->Size(), IsAt(3, 4));
    Set("full", false);
    EXPECT_THAT(root->Child(3)->Find<Rect>()->Size(), IsAt(5, 6));
}

TEST_F(ScreenSizesTest, AnOpenPopupFollowsAResizedWindowInTheSameFrame)
{
    const SceneObject* root =
        Open(R"([{"id": "popup", "components": [{"Rect": {}}, {"PopupSize": {"popup": "#popup"}},
        {"PopupHelper": {"dataKey": "open", "direction": "Top", "waitTime": 0, "Container": "#panel"}}],
        "children": [{"id": "panel", "components": [{"Rect": {"size": [10, 100]}}]}]},
        {"components": [{"Canvas": {}}, {"CanvasSize": {"sizeList": ["#popup"]}}]}])",
             R"({"open": true})");
    // Opens the popup at the old size first, so the single frame after the resize has to correct
    // it.
    Run(1);
    Screen::SetSize({800, 600});
    Run(1);
    // This state outlives the test, so what the resized canvas wrote is cleared.
    SystemInput::Get() = {};
    const SceneObject* panel = root->Child(0)->Child(0);
    EXPECT_EQ(panel->Find<Rect>()->Width(), 800);
    // The panel touches the top edge: 600 / 2 - 100 / 2 = 250 from the centre.
    EXPECT_THAT(panel->LocalPosition(), IsAt(0, 250));
}

TEST_F(ScreenSizesTest, APartlyFilledLastPageCanBeReached)
{
    const SceneObject* pager = Open(R"([{"components": [{"Rect": {"size": [400, 100]}}, {"Image": {}},
        {"ScrollView": {"content": "#strip", "horizontal": true, "vertical": false}},
        {"ScrollRectHelper": {"itemCount": 10, "pageCount": 4}}],
        "children": [{"id": "strip", "components": [{"Rect": {"size": [1000, 100]}}]}]}])")
                                   ->Child(0);
    const auto restsAt = [pager] {
        Run(24);
        return pager->Find<ScrollView>()->NormalisedPosition().x;
    };
    EXPECT_NEAR(restsAt(), 0, 0.01);
    // The strip can scroll 1000 - 400 = 600 units and a page of four items is 400, hence 400 / 600
    // = 0.667. The next page would start at 800 and is held at the end, where a further step
    // changes nothing.
    for (const float expected : {0.667f, 1.0f, 1.0f})
    {
        pager->Find<ScrollRectHelper>()->BtnRightGo();
        EXPECT_NEAR(restsAt(), expected, 0.01);
    }
    Press({400, 250});
    Move({500, 250});
    Move({560, 250});
    Release({560, 250});
    EXPECT_NEAR(restsAt(), 0.667, 0.01);
}

TEST_F(ScreenSizesTest, ScaleAndShowFollowTheShapeOfTheScreen)
{
    const SceneObject* root =
        Open(R"([{"components": [{"ScaleSize": {"min": [1, 1, 1], "max": [2, 2, 1], "sizeList": ["#wide"]}}]},
        {"id": "wide", "components": [{"ShowHelper": {"dataType": "Bool"}},
        {"ShowSize": {"showHelper": "#wide", "maxWidthRatio": 1.5}}]}])");
    for (const bool wide : {true, false})
    {
        // Only the first object is refreshed; its sizeList passes the shape on to the second.
        // Ratio 2 exceeds the limit of 1.5 and ratio 1 does not.
        root->Child(0)->Find<NodeSize>()->Refresh({{1280, 720}, {wide ? 2400.0f : 1200.0f, 1200}, 2});
        EXPECT_EQ(root->Child(0)->LocalScale().x, wide ? 2 : 1);
        EXPECT_EQ(root->Child(1)->IsActive(), wide);
    }
}

}}
