/*
 * Drives a relation graph with mouse and key events and checks what comes of them: items and lines
 * are made, moved, locked and deleted, and arrows run along a line. The fixture opens the graph
 * from JSON while it is constructed, so a test starts with a graph without items. Its gestures
 * feed the input and let frames run, and the checks then read the graph's lists and pixel
 * positions.
 */
#include "framework/core/messages/SystemInput.h"
#include "screens/widgets/ScreenWidgets.h"
#include "screens/widgets/relations/RelationManager.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace {

using Kind = InputEvent::Kind;

// The canvas of the graph starts in the middle of the screen, at (500, 250).
class RelationGraphTest : public Qel::RunningWidgets
{
protected:
    // SystemInput is shared by all tests, so a value set in one, as for the zoom, must not reach
    // the next.
    ~RelationGraphTest() override { Qel::SystemInput::Get() = {}; }

    Qel::RelationManager& OpenGraph()
    {
        Qel::SystemInput::Get() = {};
        ScreenWidgets::Register();
        return *Open(
                    R"([{"id": "W", "components": [{"Rect": {}}, {"RelationManager": {"edit": true, "Item": "#Item", "Line": "#Line",
                "body": "#Body", "itemBody": "#Items", "lineBody": "#Lines"}}], "children": [
            {"id": "Body", "components": [{"Rect": {}}], "children": [
                {"id": "Lines", "components": [{"Rect": {}}]}, {"id": "Items", "components": [{"Rect": {}}]}]},
            {"id": "Item", "active": false, "components": [{"Rect": {"size": [40, 40]}}, {"Image": {}}, {"RelationItem": {}}]},
            {"id": "Line", "active": false,
             "components": [{"Rect": {}}, {"Image": {}}, {"RelationLine": {"body": "#Line", "arrow": "#Arrow"}}],
             "children": [{"id": "Arrow", "components": [{"Rect": {}}]}]}]}])")
                    ->Child(0)
                    ->Find<Qel::RelationManager>();
    }
    static void Drag(Vec2f from, Vec2f to, bool withControl = false)
    {
        // A plain drag sends KeyUp, because a control key still down from an earlier drag would
        // make an item or line instead of moving one.
        Input::Feed({withControl ? Kind::KeyDown : Kind::KeyUp, int32_t(Key::Control), {}, {}});
        Move(from);
        Press(from);
        Move(to);
        Release(to);
    }
    static void RightClick(Vec2f pixel)
    {
        for (const Kind kind : {Kind::MouseMove, Kind::ButtonDown, Kind::ButtonUp})
        {
            Input::Feed({kind, 1, {pixel.x, pixel.y, 0}, {}});
            RunFrame();
        }
    }
    void MakeTwoLinkedItems()
    {
        // With control held, a drag on empty ground makes an item, which lands at (300, 250)
        // though the pointer is at (304, 257). From one item to another it makes the line.
        Drag({304, 257}, {304, 257}, true);
        Drag({700, 250}, {700, 250}, true);
        Drag({300, 250}, {700, 250}, true);
    }
    size_t Lines() const { return graph.lineBody->ChildCount(); }

    Qel::RelationManager& graph = OpenGraph();
};

}

TEST_F(RelationGraphTest, ItemsAndLinesAreMadeMovedAndDeleted)
{
    MakeTwoLinkedItems();
    ASSERT_EQ(graph.itemList.size(), 2u);
    EXPECT_THAT(graph.itemList[0]->GetPosition(), IsAt(300, 250));
    Drag({300, 250}, {300, 50}, true);
    ASSERT_EQ(Lines(), 1u) << "a line that ends nowhere is dropped";

    Drag({700, 250}, {600, 450});
    const Rect& line = *graph.lineBody->Child(0)->Find<Rect>();
    EXPECT_THAT(line.ToPixels({0, line.High().y}), IsAt(600, 450));

    graph.itemList[0]->lockFixed = true;
    Drag({300, 250}, {100, 100});
    RightClick({300, 250});
    EXPECT_THAT(graph.itemList[0]->GetPosition(), IsAt(300, 250));

    RightClick({600, 450});
    EXPECT_EQ(graph.itemList.size(), 1u);
    EXPECT_EQ(Lines(), 0u);
    EXPECT_TRUE(graph.itemList[0]->lineList.empty());
}

TEST_F(RelationGraphTest, ArrowsRunAlongTheirLineAlsoAfterAZoom)
{
    MakeTwoLinkedItems();
    Move({10, 10});
    graph.StartUp();
    const SceneObject& arrow = *graph.lineBody->Child(0)->Child(0);
    Run(8);
    EXPECT_THAT(arrow.Position(), IsAt(400, 250));

    Qel::SystemInput::Get().si = 6;
    Run(8);
    EXPECT_FLOAT_EQ(graph.GetScale(), 1.6f) << "a second step would go too far";
    Run(8);
    // The zoom keeps the middle at x = 500: the second item goes to 500 + 200 * 1.6 = 820 and the
    // first to 180. The arrow was a quarter along after the first Run(8), 300 + 400 / 4 = 400;
    // after three of them it is three quarters along, 180 + 640 * 3 / 4 = 660.
    EXPECT_THAT(graph.itemList[1]->GetPosition(), IsAt(820, 250));
    EXPECT_THAT(arrow.Position(), IsAt(660, 250));

    graph.Stop();
    EXPECT_EQ(TweenEntities(), 0u);
    // An item with this set starts a tween when it is switched on.
    graph.itemList[1]->open = true;
    for (const bool active : {false, true})
    {
        graph.itemList[1]->Object().SetActive(active);
        EXPECT_EQ(TweenEntities(), active ? 1u : 0u);
    }
}
