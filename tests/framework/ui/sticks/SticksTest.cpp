#include "framework/core/messages/SystemInput.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

class SticksTest : public RunningWidgets
{
protected:
    SticksTest() { input = {}; }

    static void Finger(InputEvent::Kind kind, int id, Vec2f pixel)
    {
        Input::Feed({kind, id, {pixel.x, pixel.y, 0}, {}});
    }

    SystemInput& input = SystemInput::Get();
};

TEST_F(SticksTest, ARockerFollowsTheFingerAndLetsGoWhenItIsSwitchedOff)
{
    const int& leaves = Count("stick", UIEvent::Leave);
    SceneObject* rocker =
        Open(R"([{"components": [{"Rect": {"size": [1000, 500]}}, {"Image": {}}, {"RockerInputHelper":
        {"dataKey": "on", "eventKey": "stick", "left": true, "size": 200, "body": "#body", "item": "#knob"}}], "children": [
        {"id": "body", "components": [{"Image": {}}], "children": [{"id": "knob", "components": [{"Image": {}}]}]}]}])",
             R"({"on": true})")
            ->Child(0);
    Press({200, 200});
    Move({350, 200});
    EXPECT_TRUE(input.lo);
    EXPECT_THAT((Vec2f{input.lh, input.lv}), IsAt(1, 0));
    EXPECT_THAT(rocker->Child(0)->Position(), IsAt(250, 200));
    Set("on", false);
    EXPECT_FALSE(input.lo);
    Move({360, 200});
    Release({360, 200});
    EXPECT_EQ(input.lh, 0);
    EXPECT_EQ(leaves, 1);

    Set("on", true);
    Press({200, 200});
    Move({200, 250});
    EXPECT_EQ(input.lv, 0.5f);
    rocker->DestroyNow();
    EXPECT_FALSE(input.lo);
    EXPECT_EQ(input.lv, 0);
    Release({200, 250});
}

TEST_F(SticksTest, TheScreenHandlePansGlidesAndPinches)
{
    using enum InputEvent::Kind;
    const int& ends = Count("pan", UIEvent::End);
    SceneObject* root =
        Open(R"([{"components": [{"ScreenHandleHelper": {"eventKey": "pan", "allow": true}}]}])");
    Finger(TouchDown, 1, {100, 100});
    Run(1);
    Finger(TouchUp, 1, {110, 96});
    Run(1);
    EXPECT_THAT((Vec2f{input.sx, input.sy}), IsAt(5, -2));
    Run(14); // 1.75 seconds
    EXPECT_TRUE(input.sm);
    EXPECT_THAT(input.sx, testing::AllOf(testing::Gt(0), testing::Lt(5)));
    Run(1);
    EXPECT_EQ(ends, 1);

    Finger(TouchDown, 1, {100, 100});
    Finger(TouchDown, 2, {200, 100});
    Run(1);
    EXPECT_EQ(input.si, 0);
    Finger(TouchMove, 2, {300, 100});
    Run(1);
    EXPECT_EQ(input.si, 1);
    EXPECT_FALSE(input.sm);
    root->SetActive(false);
    EXPECT_EQ(input.si, 0);
}

}}
