/*
 * Drives toggles, sliders, text fields, state looks and drop-downs through mouse, text and key
 * events, and checks their values, their focus and what their listeners are told. Simple controls
 * are put together in code, while those that refer to other objects come from scene text, where
 * "#name" points to an id. Text and keys go to the field that has the focus, so most field tests
 * click it first or let it take the focus as it opens.
 */
#include "tests/engine/view/ui/TestPage.h"

#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/controls/DropDown.h"
#include "engine/view/ui/controls/Slider.h"
#include "engine/view/ui/controls/States.h"
#include "engine/view/ui/controls/TextField.h"
#include "engine/view/ui/controls/Toggle.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/LineLayout.h"

class ControlTest : public TestPage
{
protected:
    // The picture gives the control an area that the pointer can hit.
    template <class T>
    T* AddControl(Vec2f corner, Vec2f size)
    {
        SceneObject* object = Box(canvas, corner, size);
        object->Add<Image>();
        return object->Add<T>();
    }

    static void Type(std::string text)
    {
        Input::Feed({InputEvent::Kind::Text, 0, {}, std::move(text)});
        RunFrame();
    }
    // Down and up are fed together, and two frames follow so that both are dealt with before the
    // test goes on.
    static void Hit(Key key)
    {
        Input::Feed({InputEvent::Kind::KeyDown, int32_t(key), {}, {}});
        Input::Feed({InputEvent::Kind::KeyUp, int32_t(key), {}, {}});
        RunFrame();
        RunFrame();
    }
};

TEST_F(ControlTest, OnlyThePlayersChangesAreTold)
{
    std::string log;
    Toggle* toggle = AddControl<Toggle>({0, 0}, {60, 60});
    toggle->changed.Add([&](bool on) { log += on ? "on " : "off "; }).KeepForever();
    Slider* slider = AddControl<Slider>({100, 0}, {200, 60});
    slider->changed.Add([&](float value) { log += Format("{0} ", value); }).KeepForever();
    TextField* field = AddControl<TextField>({400, 0}, {200, 60});
    field->changed.Add([&](const std::string& text) { log += text + " "; }).KeepForever();

    toggle->SetOn(true);
    slider->SetRange(0, 10);
    slider->SetValue(3);
    field->SetText("data");
    RunFrame();
    // Values set by code reach no listener. They are the starting point for what the player does
    // next.
    EXPECT_EQ(log, "");

    Click({30, 30});
    // x = 200 is the middle of the slider from 100 to 300, which gives 5 in a range of 0 to 10.
    Click({200, 30});
    Click({500, 30});
    Type("1");
    EXPECT_EQ(log, "off 5 data1 ");
    EXPECT_FALSE(toggle->IsOn());
    EXPECT_EQ(slider->Value(), 5);
}

TEST_F(ControlTest, AFieldIsEditedWithKeysAndSelection)
{
    TextField* field = AddControl<TextField>({0, 0}, {200, 60});
    // Nothing has the focus yet, so this text must go nowhere.
    Type("nobody listens");
    EXPECT_EQ(field->GetText(), "");
    Click({100, 30});
    Type("六境 map");
    // Backspace takes the "p", and Delete at the start takes a whole character, not one of its
    // bytes.
    Hit(Key::Backspace);
    Hit(Key::Home);
    Hit(Key::Delete);
    EXPECT_EQ(field->GetText(), "境 ma");
    // Control goes down without coming up, so the letters that follow are commands: select
    // everything, cut, and paste twice.
    Input::Feed({InputEvent::Kind::KeyDown, int32_t(Key::Control), {}, {}});
    Hit(static_cast<Key>('a'));
    Hit(static_cast<Key>('x'));
    EXPECT_EQ(field->GetText(), "");
    Hit(static_cast<Key>('v'));
    Hit(static_cast<Key>('v'));
    EXPECT_EQ(field->GetText(), "境 ma境 ma");
    Click({500, 300});
    EXPECT_FALSE(field->HasFocus());
}

TEST_F(ControlTest, ADragSelectsWhatIsTypedOver)
{
    TextField* field = FromContent(R"({"components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0],
        "pivot": [0, 0], "size": [200, 60]}}, {"Image": {}}, {"TextField": {"label": "#text"}}], "children": [
        {"id": "text", "components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [1, 1]}}, {"Label": {}}]}]})")
                           ->Find<TextField>();
    Click({100, 30});
    Type("old");
    // The drag runs from the left edge to the right one and selects the whole word, which the next
    // text replaces. The move to the middle gives it a step on the way.
    Press({1, 30});
    Move({100, 30});
    Move({199, 30});
    Release({199, 30});
    Type("new");
    EXPECT_EQ(field->GetText(), "new");
}

TEST_F(ControlTest, ABoxTakesLinesAndTheCursorMovesBetweenThem)
{
    TextField* field = FromContent(R"({"components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0],
        "pivot": [0, 0], "size": [200, 120]}}, {"Image": {}}, {"TextField": {"label": "#text"}}], "children": [
        {"id": "text", "components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [1, 1]}},
            {"Label": {"align": [0, 1]}}]}]})")
                           ->Find<TextField>();
    Click({100, 60});
    Type("one");
    // This field names no button for Enter, so the key starts a new line.
    Hit(Key::Enter);
    Type("two");
    // The cursor stands after the third character of "two" and so arrives after the third of
    // "one".
    Hit(Key::Up);
    Type("!");
    EXPECT_EQ(field->GetText(), "one!\ntwo");
    // The text hangs from the top at 120, so the second line lies between 91.4 and 62.8. x = 1 is
    // left of its first letter.
    Click({1, 85}); // the second line is 28.6 lower than the first
    Type(">");
    EXPECT_EQ(field->GetText(), "one!\n>two");
    EXPECT_TRUE(field->HasFocus());
}

TEST_F(ControlTest, TheCursorStandsAtTheEndOfALineThatBreaksWithoutASpace)
{
    TextField* field = FromContent(R"({"components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0],
        "pivot": [0, 0], "size": [120, 120]}}, {"Image": {}}, {"TextField": {"label": "#text"}}], "children": [
        {"id": "text", "components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [1, 1]}},
            {"Label": {"size": 20, "align": [0, 1]}}]}]})")
                           ->Find<TextField>();
    Click({1, 110});
    // At size 20, six of these characters fill the width of 120, so twelve make two lines.
    Type("一二三四五六七八九十甲乙");
    // Index 6 is both the end of the first line and the start of the second. The click means the
    // end of the first, and after going down and up again the cursor must be back there, between 六
    // and 七, and not a line lower.
    Click({118, 110});
    Hit(Key::Down);
    Hit(Key::Up);
    Type("!");
    EXPECT_EQ(field->GetText(), "一二三四五六!七八九十甲乙");
}

TEST_F(ControlTest, AFieldThatOpensTakesKeysFasterThanFramesInTheirOrder)
{
    using enum InputEvent::Kind;
    TextField* field = FromContent(R"({"components": [{"Rect": {}},
        {"TextField": {"autoFocus": true, "text": "typed over"}}]})")
                           ->Find<TextField>();
    // The field takes the focus as it opens, with its text selected, so the first typing replaces
    // it.
    RunFrame();
    EXPECT_TRUE(field->HasFocus());
    Input::Feed({InputEvent::Kind::Text, 0, {}, "0123456789"});
    // Five rounds of down and repeat make ten backspaces, just enough for the ten digits. If the
    // last text overtook one of them, a digit would be left or the "!" erased.
    for (int i = 0; i < 5; i++)
        for (const InputEvent::Kind kind : {KeyDown, KeyRepeat, KeyUp})
            Input::Feed({kind, int32_t(Key::Backspace), {}, {}});
    Input::Feed({InputEvent::Kind::Text, 0, {}, "!"});
    for (int i = 0; i < 12; i++)
        RunFrame();
    EXPECT_EQ(field->GetText(), "!");
}

TEST_F(ControlTest, EnterPressesTheButtonOfAFieldUnlessItIsOffOrCovered)
{
    const SceneObject* form =
        FromContent(R"({"components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [1, 1]}}],
        "children": [
        {"components": [{"Rect": {}}, {"TextField": {"autoFocus": true, "enter": "#send"}}]},
        {"id": "send", "components": [{"Rect": {"size": [60, 60]}}, {"Image": {}}, {"Button": {}}]},
        {"active": false, "components": [{"Rect": {"size": [60, 60]}}, {"Image": {}}]}]})");
    int sent = 0;
    Button* send = form->Child(1)->Find<Button>();
    send->clicked.Add([&] { sent++; }).KeepForever();
    RunFrame();
    // The last value is the running total: Enter counts when the button is on and free, adds
    // nothing when it is off or covered, and counts again afterwards.
    for (const auto& [isOn, isCovered, all] :
         {std::tuple{true, false, 1}, {false, false, 1}, {true, true, 1}, {true, false, 2}})
    {
        send->SetInteractable(isOn);
        // The third child has the size and place of the button and lies on top of it, so a pointer
        // couldn't reach the button either.
        form->Child(2)->SetActive(isCovered);
        Hit(Key::Enter);
        EXPECT_EQ(sent, all) << isOn << isCovered;
        // Whether or not Enter had an effect, the player can go on typing.
        EXPECT_TRUE(form->Child(0)->Find<TextField>()->HasFocus());
    }
}

TEST_F(ControlTest, AFieldKeepsTheFocusWhileItsOwnButtonIsPressed)
{
    const SceneObject* form =
        FromContent(R"({"components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [1, 1]}}],
        "children": [
        {"components": [{"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [200, 60]}},
                        {"Image": {}}, {"TextField": {"enter": "#send"}}]},
        {"id": "send", "components": [
            {"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "position": [300, 0],
                      "size": [60, 60]}},
            {"Image": {}}, {"Button": {}}]}]})");
    TextField* field = form->Child(0)->Find<TextField>();
    Click({100, 30});
    Type("one");
    // This is the button the field names for Enter, so pressing it leaves the focus where it was
    // and the "!" still arrives.
    Click({330, 30});
    Type("!");
    EXPECT_EQ(field->GetText(), "one!");
    // x = 250 lies in the gap between the field, which ends at 200, and the button, which begins
    // at 300.
    Click({250, 30});
    EXPECT_FALSE(field->HasFocus());
}

TEST_F(ControlTest, StatesShowWhatContentSays)
{
    SceneObject* object = FromContent(R"({"components": [
        {"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [200, 64]}},
        {"Image": {}}, {"Button": {}},
        {"States": {"parts": [{"part": "#face", "rest": {"color": "#FFC24A"}, "hover": {"color": "#FFD071"},
            "pressed": {"color": "#E9A52F", "shift": [0, -4]}, "disabled": {"alpha": 0.5}}]}}],
        "children": [{"id": "face", "components": [
            {"Rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "margins": [0, 5, 0, 0]}},
            {"Image": {"touchable": false}}]}]})");
    ASSERT_TRUE(object);
    Button* button = object->Find<Button>();
    SceneObject* face = object->Child(0);
    Image* image = face->Find<Image>();
    // A lower margin of 5 leaves the face y = 5 to 64 of the 64 units, with its centre at 34.5.
    EXPECT_THAT(face->Position(), IsAt(100, 34.5));
    EXPECT_EQ(image->GetColor(), FromHex(0xFFC24A));

    // Looks change over time, so 20 frames of 0.02 seconds give them 0.4 seconds to arrive.
    const auto settle = [] {
        for (int i = 0; i < 20; i++)
            RunFrame();
    };
    Clock::SetStep(0.02);
    Move({100, 30});
    settle();
    EXPECT_EQ(image->GetColor(), FromHex(0xFFD071));
    const float home = face->LocalPosition().y;
    Press({100, 30});
    settle();
    EXPECT_EQ(image->GetColor(), FromHex(0xE9A52F));
    EXPECT_FLOAT_EQ(face->LocalPosition().y, home - 4);
    Release({100, 30});
    button->SetInteractable(false);
    settle();
    // The disabled state names neither a colour nor a shift, so both go back to rest. Its alpha
    // isn't part of the image's own colour.
    EXPECT_EQ(image->GetColor(), FromHex(0xFFC24A));
    EXPECT_FLOAT_EQ(face->LocalPosition().y, home);
    Clock::SetStep(0);
}

TEST_F(ControlTest, ADropDownOpensChoosesAndCloses)
{
    SceneObject* object = FromContent(R"({"components": [
        {"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "position": [100, 300],
                  "size": [200, 60]}},
        {"Image": {}}, {"DropDown": {"list": "#list", "row": "#row"}}],
        "children": [{"id": "list", "active": false, "components": [
            {"Rect": {"anchorMin": [0, 0], "anchorMax": [1, 0], "pivot": [0.5, 1], "size": [0, 180]}},
            {"VerticalLayout": {}}],
            "children": [{"id": "row", "active": false, "components": [
                {"Rect": {"size": [200, 60]}}, {"Image": {}}, {"Button": {}}],
                "children": [{"components": [{"Rect": {}}, {"Label": {}}]}]}]}]})");
    ASSERT_TRUE(object);
    DropDown* box = object->Find<DropDown>();
    SceneObject* list = object->Child(0);
    // The canvas gets a parent, so the list has to open and close properly even where the canvas
    // isn't the root.
    canvas->SetParent(SceneObject::New("Scene"), SceneObject::Keep::World);
    box->SetOptions({"English", "中文"});
    std::string log;
    box->changed.Add([&](int32_t value) { log += Format("{0} ", value); }).KeepForever();

    Click({200, 330});
    ASSERT_TRUE(box->IsOpen());
    // The row from the content stays as a hidden pattern and comes first, followed by one row for
    // each of the two options.
    EXPECT_EQ(list->ChildCount(), 3u);
    EXPECT_EQ(list->Child(2)->FindBelow<Label>()[0]->GetText(), "中文");
    // The list hangs from the box's lower edge at 300 and its rows are 60 high, so the second lies
    // at 180 to 240. The hidden pattern takes no room.
    Click({200, 210}); // the second row
    EXPECT_EQ(log, "1 ");
    EXPECT_FALSE(list->IsActive());

    Click({200, 330});
    // A click elsewhere closes the list without choosing. Together with the value set by code
    // below, it must leave the log as it was.
    Click({800, 100});
    EXPECT_FALSE(box->IsOpen());
    box->SetValue(0);
    EXPECT_EQ(log, "1 ");
}
