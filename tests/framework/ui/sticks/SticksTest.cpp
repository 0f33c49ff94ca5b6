/*
 * Drives on-screen sticks, pan and pinch areas and turnable models with simulated presses and
 * touches. The helpers publish their state in the shared SystemInput or turn a model, and send
 * events that the tests count. Much of what is checked is the letting go: switching off,
 * destroying or deactivating a helper in mid-gesture must not leave old input behind.
 */
#include "engine/tree/Classes.h"
#include "engine/view/scene/Camera.h"
#include "engine/world/Collider.h"
#include "framework/core/messages/SystemInput.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

class SticksTest : public RunningWidgets
{
protected:
    // The reference member is bound before this body runs, so the assignment clears the shared
    // state itself.
    SticksTest() { input = {}; }

    // Only queues the touch; the caller runs a frame to have it handled.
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
        {"id": "body", "scale": [2, 2, 1], "components": [{"Image": {}}], "children": [{"id": "knob", "components": [{"Image": {}}]}]}]}])",
             R"({"on": true})")
            ->Child(0);
    // The stick reaches 200 / 2 = 100 pixels. At 150 the value is capped at 1 and the body is
    // pulled along by the other 50, from 200 to 250.
    Press({200, 200});
    Move({350, 200});
    EXPECT_TRUE(input.lo);
    EXPECT_THAT((Vec2f{input.lh, input.lv}), IsAt(1, 0));
    EXPECT_THAT(rocker->Child(0)->Position(), IsAt(250, 200));
    // At the finger, however large the interface is drawn.
    EXPECT_THAT(rocker->Child(0)->Child(0)->Position(), IsAt(350, 200));
    Set("on", false);
    EXPECT_FALSE(input.lo);
    Move({360, 200});
    Release({360, 200});
    EXPECT_EQ(input.lh, 0);
    // Switching off already sent Leave; the later release must not send it again.
    EXPECT_EQ(leaves, 1);

    Set("on", true);
    Press({200, 200});
    Move({200, 250});
    EXPECT_EQ(input.lv, 0.5f);
    // Destroyed while still held, so the helper has to clear the input on its way out.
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
    // Half of the (10, -4) pixels that the finger moved.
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
    // The gap between the fingers grows from 100 to 200 pixels, which reads as 1; fingers at rest
    // read as 0.
    Finger(TouchMove, 2, {300, 100});
    Run(1);
    EXPECT_EQ(input.si, 1);
    EXPECT_FALSE(input.sm);
    root->SetActive(false);
    EXPECT_EQ(input.si, 0);
}

TEST_F(SticksTest, AModelTurnsWithADragOnItsPictureAndGlidesToRest)
{
    const int& ends = Count("turn", UIEvent::End);
    const SceneObject* model =
        Open(R"([{"id": "model"}, {"components": [{"Rect": {"size": [1000, 500]}}, {"Image": {}},
        {"CanvasHandleItemHelper": {"eventKey": "turn", "allow": true, "motion": true, "item": "#model"}}]}])")
            ->Child(0);
    Press({200, 200});
    Move({230, 200});
    Move({250, 200});
    // Angles come back between 0 and 360, so a turn of -20 reads as 340.
    EXPECT_NEAR(ToEuler(model->Rotation()).y, 340, 0.01);
    Release({250, 200});
    EXPECT_EQ(ends, 1);
    Run(100);
    // The release sends one End and the glide sends another when it stops.
    EXPECT_EQ(ends, 2);
    EXPECT_GT(std::abs(ToEuler(model->Rotation()).y - 340), 1);
}

TEST_F(SticksTest, AModelInTheWorldTurnsOnlyWhenThePressHitsIt)
{
    Classes::AddComponent<Camera>();
    SceneObject* root =
        Open(R"([{"id": "eye", "components": [{"Camera": {}}]}, {"name": "Tower", "components":
        [{"ScreenHandleItemHelper": {"allow": true, "name": "Tower", "camera": "#eye"}}],
        "children": [{}]}])");
    SceneObject* model = root->Child(1);
    // The collider is on the child, so a hit below the model has to count for the model.
    model->Child(0)->Add<Collider>();
    model->SetPosition(root->Child(0)->Position() + Vec3f{0, 0, 10});
    // The miss comes first, while the rotation is still zero. The remainder below folds 340 back
    // to -20.
    for (const auto& [x, turns] : {std::pair{100.0f, false}, {500.0f, true}})
    {
        Press({x, 250});
        Move({x + 10, 250});
        Move({x + 20, 250});
        Release({x + 20, 250});
        EXPECT_NEAR(std::remainder(ToEuler(model->Rotation()).y, 360), turns ? -20 : 0, 0.01);
    }
}

}}
