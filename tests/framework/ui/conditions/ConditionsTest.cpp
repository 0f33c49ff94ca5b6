/*
 * Checks how values in the page's state decide which objects are active and what is bound below
 * them. The tests open small trees and read the outcome as a string with a digit for each child,
 * so one comparison also catches an object wrongly left on. Where a change matters they bind
 * another state or click, and the OnChange handlers just write down what the page is told.
 */
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/controls/Toggle.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "tests/framework/ui/WidgetTest.h"

using namespace Qel;

class ConditionsTest : public WidgetTest
{
protected:
    // Which of the objects are there, as "1" and "0".
    static std::string Shown(const ::SceneObject& parent)
    {
        std::string shown;
        for (size_t i = 0; i < parent.ChildCount(); i++)
            shown += parent.Child(i)->IsActive() ? '1' : '0';
        return shown;
    }
    // Hidden children and those without a Toggle add no digit, so a digit's place can differ from
    // the child's index.
    static std::string Switched(const ::SceneObject& parent)
    {
        std::string on;
        for (size_t i = 0; i < parent.ChildCount(); i++)
            if (const ::Toggle* toggle = parent.Child(i)->Find<::Toggle>();
                toggle && parent.Child(i)->IsActive())
                on += toggle->IsOn() ? '1' : '0';
        return on;
    }
};

TEST_F(ConditionsTest, EachKindHasItsComparisons)
{
    // Puts the clock at 1'000'000, which the Int rows meet as 1000. A Timer holds for 1001 but not
    // for 1000 itself, a CountDown for 999 but not for 1000, so both comparisons are strict.
    Clock::SetStep(0.1, 1'000'000);
    const struct
    {
        std::string settings;
        std::string value;
        bool holds;
    } cases[] = {
        {R"("judge": "Equal")", "true", true},
        {R"("judge": "UnEqual")", "true", false},
        {R"("judge": "Greater")", "true", false},
        {R"("dataType": "String", "judgeValue": "a")", R"("a")", true},
        {R"("dataType": "String", "judge": "UnEqual", "judgeValue": "a")", R"("a")", false},
        {R"("dataType": "String", "withKey": true, "key": "b")", R"("b")", true},
        {R"("dataType": "Float", "judge": "Less", "judgeValue": "1.5")", "1.25", true},
        {R"("dataType": "Int", "judge": "GreaterOrEqual", "judgeValue": "3")", "3", true},
        {R"("dataType": "Int", "judge": "Greater", "judgeValue": "3")", "3", false},
        {R"("dataType": "Int", "judge": "Timer")", "1001", true},
        {R"("dataType": "Int", "judge": "Timer")", "1000", false},
        {R"("dataType": "Int", "judge": "CountDown")", "1000", false},
        {R"("dataType": "Int", "judge": "CountDown")", "999", true},
        {R"("dataType": "Double", "judge": "Timer")", "1000600", true},
        {R"("dataType": "Double", "judge": "LessOrEqual", "judgeValue": "2")", "2.5", false},
        {R"("dataType": "List", "judgeValue": "2")", "[1, 2]", true},
        {R"("dataType": "Object")", R"({"a": 1})", true},
        {R"("dataType": "Object", "judge": "UnEqual")", "{}", true},
    };
    std::string objects;
    std::string state;
    std::string expected;
    // All cases share one page, each under a key of its own, v0, v1 and so on, so that none reads
    // another's value.
    for (const auto& [settings, value, holds] : cases)
    {
        const size_t i = expected.size();
        // Format fills just the numbered places; the other braces belong to the JSON and have to
        // stay.
        objects += Format(R"({0}{"components": [{"ShowHelper": {"dataKey": "v{1}", {2}}}]})", i ? "," : "", i,
                          settings);
        state += Format(R"({0}"v{1}": {2})", i ? "," : "", i, value);
        expected += holds ? '1' : '0';
    }
    EXPECT_EQ(Shown(*Open("[" + objects + "]", "{" + state + "}")), expected);
}

TEST_F(ConditionsTest, WhatIsShownIsBound)
{
    // The verdict on the key "on" goes three ways: to the object itself, reversed to note, and to
    // the helpers of mark. The colour's own key is not in the state, so the colour can come from
    // the verdict alone.
    const ::SceneObject* root = Open(R"([
        {"components": [{"ShowHelper": {"dataKey": "on", "leaf": false, "hideItem": "#note", "list": ["#mark"]}}],
         "children": [{"components": [{"Rect": {}}, {"Label": {}}, {"TextHelper": {"dataKey": "name"}}]}]},
        {"id": "note"},
        {"id": "mark", "components": [{"Rect": {}}, {"Image": {}},
            {"SelectColorHelper": {"originColor": "#00FF00", "disableColor": "#FF0000",
                                   "dataKey": "none"}}]}])",
                                     R"({"on": true, "name": "Maren"})");
    const ::Label* label = root->Child(0)->Child(0)->Find<::Label>();
    const ::Image* mark = root->Child(2)->Find<::Image>();
    EXPECT_EQ(Shown(*root), "101");
    EXPECT_EQ(label->GetText(), "Maren");
    EXPECT_EQ(mark->GetColor(), FromHex(0x00FF00));

    Bind(R"({"on": false, "name": "Tansy"})");
    EXPECT_EQ(Shown(*root), "011");
    // What is hidden is not bound, so the label keeps the name from when it was last shown, though
    // the state now says Tansy.
    EXPECT_EQ(label->GetText(), "Maren");
    EXPECT_EQ(mark->GetColor(), FromHex(0xFF0000));
}

// The switch has no dataKey and takes its side from the JudgeHelper. Less is strict: 1 and 2 turn
// it on, 2 and 2 turn it off.
TEST_F(ConditionsTest, AVerdictOnTwoValuesGoesToTheChildren)
{
    const ::SceneObject* root = Open(R"([
        {"components": [{"JudgeHelper": {"dataType": "Int", "judge": "Less", "computeAKey": "a",
                                         "computeBKey": "b", "child": ["#switch"]}}],
         "children": [{"id": "switch", "components": [{"SwitchHelper": {"on": "#on", "off": "#off"}}],
                       "children": [{"id": "on"}, {"id": "off"}]}]}])",
                                     R"({"a": 1, "b": 2})");
    const ::SceneObject& shown = *root->Child(0)->Child(0);
    EXPECT_EQ(Shown(shown), "10");
    Bind(R"({"a": 2, "b": 2})");
    EXPECT_EQ(Shown(shown), "01");
}

TEST_F(ConditionsTest, AnyButtonCanOperateASwitchOfTwoObjects)
{
    std::string heard;
    // The handler leaves the state as it is, so each click asks for the opposite of what was bound
    // last: off while "on" is true, then on after the second Bind.
    page.OnChange("flip", [&](bool wanted) { heard += wanted ? "on;" : "off;"; });
    const ::SceneObject* root = Open(R"([
        {"id": "flip", "components": [{"SwitchHelper": {"dataKey": "on", "eventKey": "flip", "on": "#yes", "off": "#no"}}],
         "children": [{"id": "yes"}, {"id": "no"}]},
        {"components": [{"Rect": {}}, {"Button": {"receiver": "#flip", "method": "Switch"}}]}])",
                                     R"({"on": true})");
    EXPECT_EQ(Shown(*root->Child(0)), "10");
    root->Child(1)->Find<::Button>()->OnClick({});
    Bind(R"({"on": false})");
    root->Child(1)->Find<::Button>()->OnClick({});
    EXPECT_EQ(heard, "off;on;");
}

TEST_F(ConditionsTest, AKeyChoosesWhatIsShown)
{
    const ::SceneObject* root = Open(R"([
        {"components": [{"SelectShowHelper": {"dataKey": "tab", "list": [{"key": "a", "obj": "#a"},
                                                                       {"key": "b", "obj": "#b"}]}}],
         "children": [{"id": "a"}, {"id": "b", "components": [{"Rect": {}}, {"Label": {}},
                                                              {"TextHelper": {"dataKey": "tab"}}]}]}])",
                                     R"({"tab": "b"})");
    const ::SceneObject& tabs = *root->Child(0);
    EXPECT_EQ(Shown(tabs), "01");
    EXPECT_EQ(tabs.Child(1)->Find<::Label>()->GetText(), "b");
    // No entry has the key c, so the object chosen before is hidden and none takes its place.
    Bind(R"({"tab": "c"})");
    EXPECT_EQ(Shown(tabs), "00");
}

TEST_F(ConditionsTest, TheChosenOnesAreReportedAndShown)
{
    std::string heard;
    page.OnChange("one", [&](int32_t place) { heard += Format("{0};", place); });
    // The second and the third group both read and report the key "some", so this handler hears
    // clicks in either.
    page.OnChange("some", [&](const JsonArray& places) { heard += places.Write() + ";"; });
    const std::string toggles =
        R"({"components": [{"Rect": {}}, {"Toggle": {}}, {"SwitchHelper": {"isToggle": true}}]})";
    const ::SceneObject* root = Open(
        R"([{"components": [{"SelectChildHelper": {"dataKey": "one", "eventKey": "one", "leaf": false}}],
             "children": [)" +
            toggles + "," + toggles + "," + toggles + R"(]},
            {"components": [{"SelectChildHelper": {"dataKey": "some", "eventKey": "some", "leaf": false,
                                                   "dataType": "List"}}],
             "children": [)" +
            toggles + "," + toggles + "," + toggles + R"(]},
            {"components": [{"SelectListHelper": {"dataKey": "items", "eventKey": "some", "selectKey": "some", "item": "#item"}}],
             "children": [{"id": "item", "active": false, "components": [{"Rect": {}}, {"Toggle": {}},
                                                                         {"SwitchHelper": {"isToggle": true}}]}]}])",
        R"({"one": 2, "some": [0, 2], "items": ["a", "b", "c"]})");

    EXPECT_EQ(Switched(*root->Child(0)), "001");
    EXPECT_EQ(Switched(*root->Child(1)), "101");
    // The template is child 0 of this list and inactive, so Switched leaves it out and the digits
    // belong to the three rows.
    EXPECT_EQ(Switched(*root->Child(2)), "101");
    RunFrame();
    root->Child(0)->Child(1)->Find<::Toggle>()->OnClick({});
    root->Child(1)->Child(1)->Find<::Toggle>()->OnClick({});
    root->Child(1)->Child(0)->Find<::Toggle>()->OnClick({});
    // A newly chosen place goes to the end of the array and one clicked again is taken out: [0,2]
    // becomes [0,2,1], then [2,1].
    EXPECT_EQ(heard, "1;[0,2,1];[2,1];");

    // The page's own list was edited; what is no longer chosen goes out.
    page.state.Set("one", 7);
    page.RefreshUI();
    page.Update();
    // Place 7 is beyond the three toggles, so none is on. The list of rows follows [2,1], which
    // the clicks in the second group left in the state.
    EXPECT_EQ(Switched(*root->Child(0)), "000");
    EXPECT_EQ(Switched(*root->Child(2)), "011");
    heard.clear();
    // Child 3 is the row of place 2, as the template comes first, so [2,1] becomes [1].
    root->Child(2)->Child(3)->Find<::Toggle>()->OnClick({});
    EXPECT_EQ(heard, "[1];");
    page.state["items"].Clear();
    page.RefreshUI();
    page.Update();
    // The children are counted after a frame has run; by then the template is all that is left.
    RunFrame();
    EXPECT_EQ(root->Child(2)->ChildCount(), 1u);
}
