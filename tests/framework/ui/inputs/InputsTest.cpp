/*
 * Feeds pointer, key and text input to widgets and checks what the page hears. The fixture's
 * handlers listen to the one key "w" and append to heard, so that the order and number of reports
 * can be compared as one string. Frames are 0.05 seconds long, which turns frame counts into press
 * times. Show puts a widget where a click at (50, 50) meets it, and a test that clicks a second
 * one there removes the first.
 */
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/controls/DropDown.h"
#include "engine/view/ui/controls/Slider.h"
#include "engine/view/ui/controls/TextField.h"
#include "framework/core/messages/SystemInput.h"
#include "tests/framework/ui/WidgetTest.h"

using namespace Qel;

class InputsTest : public WidgetTest
{
protected:
    InputsTest()
    {
        Clock::SetStep(0.05);
        for (const UIEvent event : {UIEvent::Down, UIEvent::Up, UIEvent::Click, UIEvent::DoubleClick,
                                    UIEvent::LongPress, UIEvent::Confirm})
            page.OnEvent("w", event, [this, event] { heard += std::string(NameOf(event)) + " "; });
        // A gesture is written as "Click" by the handlers above and a plain click as "click" here,
        // so heard tells which way the report came.
        page.OnClick("w", [this] { heard += "click "; });
        page.OnChange("w", [this](int32_t value) { heard += Format("{0} ", value); });
        page.OnChange("w", [this](const std::string& text) { heard += text + " "; });
    }

    // One widget of 100 x 100 pixels at the bottom left of the screen.
    ::SceneObject* Show(const std::string& components, const std::string& state = "{}")
    {
        ::SceneObject* root =
            Open(R"([{"components": [{"Rect": {"size": [100, 100]}}, {"Image": {}}, )" + components + "]}]",
                 state);
        root->Child(0)->Find<::Rect>()->Object().SetPosition({50, 50, 0});
        RunFrame();
        return root->Child(0);
    }
    void Wait(int frames)
    {
        for (int i = 0; i < frames; i++)
            RunFrame();
    }

    std::string heard;
};

TEST_F(InputsTest, GesturesAreToldApart)
{
    ::SceneObject* widget = Show(R"({"ClickHelper": {"eventKey": "w"}})");
    const auto tap = [this](int frames) {
        Press({50, 50});
        Wait(frames);
        Release({50, 50});
    };
    const auto gesture = [&](const std::function<void()>& act) {
        heard.clear();
        act();
        // Half a second for the click that is held back until no second tap can follow.
        Wait(10);
        return heard;
    };
    EXPECT_EQ(gesture([&] { tap(1); }), "Down Up Click ");
    // Two taps one frame apart are told as one DoubleClick without a Click before it, which is why
    // a single click has to wait.
    EXPECT_EQ(gesture([&] {
                  tap(1);
                  Wait(1);
                  tap(1);
              }),
              "Down Up Down Up DoubleClick ");
    // 0.35 seconds are too long for a click and too short for a long press; the 0.6 seconds of the
    // next gesture are enough.
    EXPECT_EQ(gesture([&] { tap(7); }), "Down Up ");
    // Twice: the end of a long press begins nothing new.
    EXPECT_EQ(gesture([&] { tap(12); }), "Down LongPress Up ");
    EXPECT_EQ(gesture([&] { tap(12); }), "Down LongPress Up ");
    // Hidden by its page before the click is told.
    EXPECT_EQ(gesture([&] {
                  tap(1);
                  // The waiting click is dropped with the hidden widget, and showing the widget
                  // again must not bring it back.
                  widget->SetActive(false);
                  Wait(10);
                  widget->SetActive(true);
              }),
              "Down Up ");
}

TEST_F(InputsTest, ButtonsReportWhatTheyAreSetTo)
{
    ::Button* button = Show(R"({"ButtonHelper": {"eventKey": "w", "dataKey": "busy", "invert": true}})",
                            R"({"busy": false})")
                           ->Find<::Button>();
    // With invert set, busy blocks the button: this click counts while busy is false, the next one
    // is lost.
    Click({50, 50});
    Bind(R"({"busy": true})");
    Click({50, 50});
    EXPECT_EQ(heard, "click ");
    EXPECT_FALSE(button->IsInteractable());
    // Has to be gone before the next button takes the same place, or the click could meet the old
    // one.
    button->Object().Destroy();
    RunFrame();

    Show(R"({"ButtonHelper": {"eventKey": "w", "uiEvent": "Confirm"}})");
    Wait(10); // a new button takes no hurried second click
    Click({50, 50});
    EXPECT_EQ(heard, "click Confirm ");
}

TEST_F(InputsTest, APageMayFailOrCloseInItsOwnClick)
{
    page.OnClick("fail", [] { throw std::runtime_error("broken page"); });
    page.OnClick("close", [&] {
        // The tree and the page both go while their click is still being handled, so the code that
        // called this must not touch them afterwards. From here on the reference page is dangling,
        // and the test looks at owner only.
        page.Root->Object().DestroyNow();
        owner.reset();
    });
    ::SceneObject* root = Open(R"([
        {"components": [{"Rect": {"size": [100, 100]}}, {"Image": {}}, {"ButtonHelper": {"eventKey": "fail"}}]},
        {"components": [{"Rect": {"size": [100, 100]}}, {"Image": {}}, {"ButtonHelper": {"eventKey": "close"}}]}])");
    root->Child(0)->SetPosition({50, 50, 0});
    root->Child(1)->SetPosition({250, 50, 0});
    RunFrame();

    const Log::Capture log;
    Click({50, 50});
    // The exception is caught on the way and logged once, and the other button still works.
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(log.Count("broken page"), 1u);
    Click({250, 50});
    EXPECT_EQ(owner, nullptr);
    // Nothing is left to click here; the failing handler must not run and log a second line.
    Click({50, 50});
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(InputsTest, FieldsSlidersAndDropDownsReportOnlyThePlayer)
{
    ::SceneObject* object =
        Show(R"({"TextField": {}}, {"InputHelper": {"eventKey": "w", "dataKey": "name"}})",
             R"({"name": "Maren"})");
    EXPECT_EQ(object->Find<::TextField>()->GetText(), "Maren");
    Click({50, 50});
    Input::Feed({InputEvent::Kind::Text, 0, {}, "!"});
    RunFrame();
    // One report, for the typed character: the name that came from the state was not reported.
    EXPECT_EQ(heard, "Maren! ");
    object->DestroyNow();

    heard.clear();
    object = Show(R"({"Slider": {}}, {"SliderHelper": {"eventKey": "w", "dataKey": "value", "max": "most"}})",
                  R"({"value": 5, "most": 10})");
    EXPECT_EQ(object->Find<::Slider>()->Value(), 5);
    // 37 of 100 pixels on a scale up to 10 lies between 3 and 4 and is reported as the whole
    // number below.
    Click({37, 50});
    EXPECT_EQ(heard, "3 ");
    object->DestroyNow();

    object =
        Open(
            R"([{"components": [{"DeepHelper": {"dataKey": "row", "leaf": false}}], "children": [{"components":
        [{"Rect": {}}, {"Slider": {}}, {"SliderHelper": {"withRoot": true, "dataKey": "value", "max": "most"}}]}]}])",
            R"({"value": 7, "most": 10, "row": {"value": 1}})")
            ->Child(0);
    // withRoot makes the slider read the page's state and not the row of the DeepHelper around it:
    // 7, not 1.
    EXPECT_EQ(object->Child(0)->Find<::Slider>()->Value(), 7);

    heard.clear();
    object = Open(R"([{"id": "box", "components": [{"Rect": {}}, {"DropDown": {}},
        {"DropdownHelper": {"eventKey": "w", "dataKey": "value", "select": "names", "dropdown": "#box"}}]}])",
                  R"({"value": 1, "names": ["a", "b"]})")
                 ->Child(0);
    RunFrame();
    EXPECT_EQ(object->Find<::DropDown>()->Options().size(), 2u);
    EXPECT_EQ(object->Find<::DropDown>()->Value(), 1);
    // Stands for the player's choice. The value 1 that came from the state is not in heard.
    object->Find<::DropDown>()->changed.Raise(0);
    EXPECT_EQ(heard, "0 ");
}

TEST_F(InputsTest, KeysClickWhenTheyAreTapped)
{
    Show(R"({"InputKeyHelper": {"eventKey": "w", "code": "Escape"}})");
    // Held for 0.15 seconds the key counts as a click, for 0.4 seconds it does not.
    for (const int frames : {3, 8})
    {
        Input::Feed({InputEvent::Kind::KeyDown, int32_t(Key::Escape), {}, {}});
        Wait(frames);
        Input::Feed({InputEvent::Kind::KeyUp, int32_t(Key::Escape), {}, {}});
        Wait(2);
    }
    EXPECT_EQ(heard, "click ");
}

TEST_F(InputsTest, WhatIsDraggedFollowsThePointerAndGoesHome)
{
    const ::SceneObject* object = Open(R"([{"components": [{"Rect": {}}, {"DragHelper": {"dataKey": "held"}},
        {"DragArrowHelper": {"dataKey": "held", "arrow": "#arrow"}}],
        "children": [{"id": "arrow", "components": [{"Rect": {}}]}]}])")
                                      ->Child(0);
    object->Find<::Rect>()->Object().SetPosition({50, 50, 0});
    RunFrame();
    SystemInput::Get().cp = {50, 250};
    Bind(R"({"held": true})");
    const ::SceneObject& arrow = *object->Child(0);
    // The arrow spans the way from the object at height 50 to the pointer at 250: 200 long, with
    // its centre at 150. This has to be checked before the next frame, which moves the object
    // itself to the pointer.
    EXPECT_THAT(arrow.Find<::Rect>()->Size(), IsAt(35, 200));
    EXPECT_THAT(arrow.Position(), IsAt(50, 150));
    RunFrame();
    EXPECT_THAT(object->Position(), IsAt(50, 250));
    Bind(R"({"held": false})");
    EXPECT_THAT(object->Position(), IsAt(50, 50));
    EXPECT_FALSE(arrow.IsActive());
    // The pointer position is kept outside the page and would reach the next test.
    SystemInput::Get().cp = {};
}

TEST_F(InputsTest, APressIsReportedStepByStepAndMarked)
{
    page.OnEvent("w", UIEvent::Move, [this] { heard += "Move "; });
    const ::SceneObject* root = Open(R"([
        {"components": [{"Rect": {"size": [100, 100]}}, {"Image": {}}, {"ActionHelper": {"eventKey": "w", "dataKey": "on"}},
            {"TouchHelper": {"touchItemHelper": "#mark"}}, {"ModelHandleHelper": {"obj": "#model"}}]},
        {"id": "mark", "components": [{"Rect": {}}, {"TouchItemHelper": {"item": "#dot"}}],
         "children": [{"id": "dot", "active": false}]},
        {"id": "model"}])",
                                     R"({"on": true})");
    const ::SceneObject& mark = *root->Child(1);
    SystemInput::Get().cp = {500, 250};
    RunFrame();
    Press({500, 250});
    EXPECT_TRUE(mark.Child(0)->IsActive());
    SystemInput::Get().cp = {520, 250};
    Move({520, 250});
    Move({530, 250});
    // The pointer in SystemInput stayed at 520 while the last event went on to 530, and the mark
    // follows the former.
    EXPECT_THAT(mark.Position(), IsAt(520, 250));
    Release({530, 250});
    EXPECT_FALSE(mark.Child(0)->IsActive());
    EXPECT_EQ(heard, "Down Move Move Up ");
    // 350 is a turn by minus 10 degrees.
    EXPECT_NEAR(ToEuler(root->Child(2)->Rotation()).y, 350, 0.01);
    SystemInput::Get().cp = {};
}
