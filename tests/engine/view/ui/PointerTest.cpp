/*
 * Feeds mouse events at fixed pixels and checks who hears of them: buttons, triggers and scrolling
 * lists. Listeners add words to a shared log, and Log reads and empties it, so an expectation
 * covers what happened since the last reading. Objects added later lie on top of earlier ones.
 * Tests that depend on time set the clock's step themselves and put it back to 0 at the end; with
 * the helpers of TestPage, a click takes two frames of that step.
 */
#include "tests/engine/view/ui/TestPage.h"

#include "engine/view/ui/EventTriggers.h"
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/controls/ScrollView.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Mask.h"

#include <string>

class PointerTest : public TestPage
{
protected:
    // The corner counts from the lower left of the parent, or of the canvas if none is given. A
    // click writes the button's name into the log.
    Button* AddButton(const std::string& name, Vec2f corner, Vec2f size, SceneObject* parent = nullptr)
    {
        SceneObject* object = Box(parent ? parent : canvas, corner, size);
        object->Add<Image>();
        Button* button = object->Add<Button>();
        button->clicked.Add([this, name] { log += name + " "; }).KeepForever();
        return button;
    }

    EventTriggers* AddTriggers(SceneObject* object, std::initializer_list<TriggerKind> kinds)
    {
        EventTriggers* triggers = object->Add<EventTriggers>();
        for (const TriggerKind kind : kinds)
            triggers->Add(kind,
                          [this, kind](const PointerEvent&) { log += std::string(NameOf(kind)) + " "; });
        return triggers;
    }

    std::string Log() { return std::exchange(log, {}); }

    std::string log;
};

TEST_F(PointerTest, TheTopmostButtonIsClickedAndPanelsSwallow)
{
    AddButton("mask", {0, 0}, {1000, 500});
    SceneObject* panel = &Add<Image>({200, 100}, {400, 300})->Object();
    AddButton("below", {20, 20}, {100, 60}, panel);
    Button* top = AddButton("top", {60, 20}, {100, 60}, panel);
    // The picture covers the whole button but has no listener, so a click on it has to reach the
    // button above it in the tree.
    SceneObject* text = Box(&top->Object(), {0, 0}, {100, 60});
    text->Add<Image>();

    Click({50, 50});
    EXPECT_EQ(Log(), "mask ");
    // The panel has no button, yet it keeps the click from "mask" behind it.
    Click({500, 300}); // the bare panel
    EXPECT_EQ(Log(), "");
    Click({230, 150});
    // Both buttons lie under x = 300: "below" spans 220 to 320 and "top" 260 to 360.
    Click({300, 150});
    EXPECT_EQ(Log(), "below top ");
    // A button that can't be used still covers what is beneath, whereas one that is switched off
    // lets the click through.
    top->SetInteractable(false);
    Click({300, 150});
    EXPECT_EQ(Log(), "");
    top->Object().SetActive(false);
    Click({300, 150});
    EXPECT_EQ(Log(), "below ");
}

TEST_F(PointerTest, APressBelongsToWhereItBegan)
{
    using enum TriggerKind;
    Image* held = Add<Image>({100, 100}, {100, 100});
    AddTriggers(&held->Object(), {Press, DragBegin, Drag, Release, Click, DragEnd});
    AddButton("other", {300, 100}, {100, 100});

    // The trigger names brought in above hide the helpers of the same name, hence the qualified
    // calls.
    TestPage::Press({150, 150});
    Move({350, 150});
    RunFrame();
    TestPage::Release({350, 150});
    // The second Drag comes although the pointer moved no further. Let go over the other button,
    // the press is a click for neither.
    EXPECT_EQ(Log(), "Press DragBegin Drag Drag Release DragEnd ");
    TestPage::Press({150, 150});
    // The jump of 10 pixels comes with the release itself, and still the drag begins before it
    // ends. Released over the same image, it also counts as a click.
    TestPage::Release({160, 150});
    EXPECT_EQ(Log(), "Press DragBegin Drag Release Click DragEnd ");
}

TEST_F(PointerTest, WhatIsSwitchedOffWhileHeldIsReleasedOnce)
{
    using enum TriggerKind;
    Image* held = Add<Image>({100, 100}, {100, 100});
    AddTriggers(&held->Object(), {Press, Release, Click});
    TestPage::Press({150, 150});
    held->Object().SetActive(false);
    RunFrame();
    held->Object().SetActive(true);
    RunFrame();
    TestPage::Release({150, 150});
    // The log covers the whole course, so losing the image and letting go of the button later add
    // up to a single Release and Click.
    EXPECT_EQ(Log(), "Press Release Click ");

    TestPage::Press({150, 150});
    // A destroyed object hears nothing more, not even the release of its press.
    held->Object().DestroyNow();
    RunFrame();
    TestPage::Release({150, 150});
    EXPECT_EQ(Log(), "Press ");
}

TEST_F(PointerTest, WhatAppearsUnderAHurriedHandTakesNoPress)
{
    // At 0.1 seconds a frame, a click lasts 0.2 seconds and wait(4) is a pause of 0.4.
    Clock::SetStep(0.1);
    const auto wait = [](int frames) {
        for (int i = 0; i < frames; i++)
            RunFrame();
    };
    Button* opener = AddButton("opener", {100, 100}, {100, 100});
    SceneObject* menu = &Add<Image>({100, 100}, {300, 100})->Object();
    AddButton("choice", {0, 0}, {100, 100}, menu);
    AddButton("beside", {200, 0}, {100, 100}, menu);
    menu->SetActive(false);
    // The menu opens right under the pointer, with "choice" where the opener was.
    opener->clicked.Add([&] { menu->SetActive(true); }).KeepForever();

    Click({150, 150});
    // Five more clicks take a whole second, so it is the pause between them that counts and not
    // the time since the menu appeared.
    for (int i = 0; i < 5; i++)
        Click({152, 150});
    EXPECT_EQ(Log(), "opener ") << "not as long as he goes on";
    Click({350, 150});
    EXPECT_EQ(Log(), "beside ") << "a quick hand that moved there has seen it";
    wait(4);
    Click({150, 150});
    Click({150, 150});
    EXPECT_EQ(Log(), "choice choice ");

    // What comes unasked takes no press anywhere.
    wait(4);
    // Held off like this, the menu refuses even "beside", which took a quick click before. A pause
    // opens it again.
    Pointer::HoldOff(*menu);
    Click({350, 150});
    EXPECT_EQ(Log(), "");
    wait(4);
    Click({350, 150});
    EXPECT_EQ(Log(), "beside ");
    Clock::SetStep(0);
}

TEST_F(PointerTest, RaycastTellsAllHitsFromTheTop)
{
    Image* low = Add<Image>({0, 0}, {500, 500});
    Image* high = Add<Image>({100, 100}, {100, 100});
    high->Object().SetLayer(5);
    // Hits run from the top down and carry the layer of their object.
    const std::vector<Pointer::Hit> hits = Pointer::Raycast({150, 150});
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0].object, &high->Object());
    EXPECT_EQ(hits[0].layer, 5);
    EXPECT_EQ(hits[1].object, &low->Object());
    EXPECT_FALSE(Pointer::IsOverInterface({600, 100}));
    // What isn't touchable doesn't count as interface, though it is still shown.
    low->SetTouchable(false);
    EXPECT_FALSE(Pointer::IsOverInterface({50, 50}));
}

TEST_F(PointerTest, ListsScrollUnderTheFingerAndSpareTheirButtons)
{
    SceneObject* view = FromContent(R"({"components": [
        {"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "position": [100, 100],
                  "size": [200, 200]}},
        {"Image": {}}, {"Mask": {}}, {"ScrollView": {"content": "#content"}}],
        "children": [{"id": "content", "components": [
            {"Rect": {"anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1], "size": [0, 400]}}]}]})");
    ASSERT_TRUE(view);
    // The content is 400 high and hangs from the view's top at y = 300, so the row lies at 240 to
    // 300, the first thing in sight.
    AddButton("row", {0, 340}, {200, 60}, view->Child(0));
    ScrollView* scroll = view->Find<ScrollView>();
    scroll->dragEnded.Add([this] { log += "end "; }).KeepForever();

    EXPECT_FLOAT_EQ(scroll->NormalisedPosition().y, 1);
    Click({150, 280});
    EXPECT_EQ(Log(), "row ");
    Press({150, 280});
    Move({150, 290});
    Move({150, 380});
    // 100 pixels of drag out of the 200 that can be scrolled take the position from 1 at the top
    // to 0.5.
    EXPECT_FLOAT_EQ(scroll->NormalisedPosition().y, 0.5f);
    Release({150, 280});
    // The press began on the row's button, but once the list is dragged it no longer counts as a
    // click.
    EXPECT_EQ(Log(), "end ");
    // Scrolled out of the mask, the row can't be reached.
    Click({150, 320});
    EXPECT_EQ(Log(), "");

    scroll->SetNormalisedPosition({0, 1});
    Press({150, 200});
    Move({150, 180});
    Move({150, 100});
    // Pulled down from the top, the list goes past its end while it is held. The 40 frames, two
    // seconds, give it time to spring back.
    EXPECT_GT(scroll->NormalisedPosition().y, 1);
    Release({150, 100});
    Clock::SetStep(0.05);
    for (int i = 0; i < 40; i++)
        RunFrame();
    EXPECT_FLOAT_EQ(scroll->NormalisedPosition().y, 1);

    // A press stops what rolls.
    Press({150, 150});
    Move({150, 165});
    Move({150, 180});
    Release({150, 180});
    const float released = scroll->NormalisedPosition().y;
    RunFrame();
    const float rolling = scroll->NormalisedPosition().y;
    EXPECT_LT(rolling, released);
    Click({150, 150});
    RunFrame();
    // The click is over and a frame has passed, yet the list stays where the press caught it.
    EXPECT_FLOAT_EQ(scroll->NormalisedPosition().y, rolling);
    Clock::SetStep(0);

    // Only a turn that begins at the end pulls.
    scroll->SetNormalisedPosition({0, 0.2f});
    // Drops what the drags above have logged.
    Log();
    scroll->OnWheel({}, {0, -1});
    EXPECT_FLOAT_EQ(scroll->NormalisedPosition().y, 0);
    EXPECT_EQ(Log(), "");
    scroll->OnWheel({}, {0, -1});
    EXPECT_LT(scroll->NormalisedPosition().y, 0);
    EXPECT_EQ(Log(), "end ");

    view->SetActive(false);
    view->SetActive(true);
    EXPECT_FLOAT_EQ(scroll->NormalisedPosition().y, 1) << "it begins anew";
}

TEST_F(PointerTest, AWheelThatOnlyTurnsUpAndDownMovesARow)
{
    SceneObject* view = FromContent(R"({"components": [
        {"Rect": {"size": [200, 200]}}, {"ScrollView": {"content": "#row", "horizontal": true, "vertical": false}}],
        "children": [{"id": "row", "components": [
            {"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 1], "pivot": [0, 1], "size": [400, 0]}}]}]})");
    ASSERT_TRUE(view);
    ScrollView* scroll = view->Find<ScrollView>();
    EXPECT_FLOAT_EQ(scroll->NormalisedPosition().x, 0);
    scroll->OnWheel({}, {0, -1});
    // The row can move 400 - 200 = 200 units, so one notch is worth 60.
    EXPECT_FLOAT_EQ(scroll->NormalisedPosition().x, 0.3f);
}

TEST_F(PointerTest, ClearPartsOfAPictureLetThePointerThrough)
{
    Texture texture(2, 1, TextureFormat::Alpha8);
    // Stretched over 100 pixels, the clear texel covers x = 100 to 150 and the full one 150 to
    // 200. With a threshold of 0.5, just the right half is hit.
    texture.Pixels() = {0, 255};
    Sprite sprite;
    sprite.texture = &texture;
    sprite.size = {2, 1};
    Image* image = Add<Image>({100, 100}, {100, 100});
    FieldContext context;
    Image::Fields().Read(image, Json::Object({{"hitAlpha", 0.5}}), context);
    image->SetSprite(&sprite);
    RunFrame();
    EXPECT_FALSE(Pointer::IsOverInterface({120, 150}));
    EXPECT_TRUE(Pointer::IsOverInterface({180, 150}));
}
