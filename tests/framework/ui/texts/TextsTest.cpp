/*
 * Checks the components that turn bound data into text, sliders and box sizes. Most tests open a
 * widget with a JSON state and read the label next to it; others bind a new state to the same tree
 * or step the clock to follow an animation. The fixture feeds Localization two tiny languages, so
 * translated results do not depend on real language files. The last tests look at geometry:
 * wrapped boxes, underline vertices and badge positions.
 */
#include "engine/base/values/MessagePack.h"
#include "engine/view/ui/controls/Slider.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/core/texts/Localization.h"
#include "framework/ui/texts/AnimTextHelper.h"
#include "framework/ui/texts/TextExtend.h"
#include "framework/ui/texts/TextHelper.h"
#include "tests/framework/ui/WidgetTest.h"

using namespace Qel;

class TextsTest : public WidgetTest
{
protected:
    // Localization is a singleton, so each test sets the loader and goes back to English, even
    // after a test that switched to Chinese. The loader must be in place before Refresh, which
    // asks it for the tables.
    TextsTest()
    {
        Localization& texts = Localization::Instance();
        // Returns key and text pairs packed as MessagePack. Any name other than the English one
        // yields the Chinese table.
        texts.SetLoader([](const std::string& name) {
            const bool isEnglish = name == "language/en";
            return MessagePack::Write(
                ValueArray{ValueArray{"language:ok", isEnglish ? "OK" : "好"},
                           ValueArray{"language:of", isEnglish ? "{0} of {1:MB} MB" : "共 {1:MB} MB, 已 {0}"},
                           ValueArray{"unit:tower", isEnglish ? "Tower" : "塔"}});
        });
        texts.Refresh("English");
    }

    // One widget beside a label.
    ::Label* Show(const std::string& widget, const std::string& state)
    {
        // The text "authored" marks a label that the widget left untouched; several cases expect
        // to find it again.
        return Open(R"([{"components": [{"Rect": {"size": [100, 100]}}, {"Label": {"text": "authored"}}, )" +
                        widget + "]}]",
                    state)
            ->Child(0)
            ->Find<::Label>();
    }
};

TEST_F(TextsTest, ShowValuesAsTheirSettingsSay)
{
    // An unknown key such as "no" is shown as it is, and local keys get the "language:" prefix
    // that "unit:tower" does without. A placeholder skips the format, hence "OK" and not "[OK]".
    // Fields without a value stay in the text, as in "[a] {1} {x". FormatTextHelper splits its
    // value at commas, and 2359296 bytes are 2.25 MB, printed with one digit as 2.2.
    const struct
    {
        std::string widget;
        std::string state;
        // Expected text. TimeToSpeed is 60000 / value, so 1500 gives 40, and a missing attribute
        // gives 0 rather than a division by zero. ReplaceValue takes the first entry that is not
        // below the value: 15 passes 10 and lands on 20, while 99 is beyond the list and keeps the
        // last entry. Progress is capped, so 7 of 5 shows "5/5".
        std::string text;
    } cases[] = {
        {R"({"TextHelper": {"dataKey": "a"}})", R"({"a": "plain"})", "plain"},
        {R"({"TextHelper": {"dataKey": "a"}})", R"({"a": 1.5})", "1.5"},
        {R"({"TextHelper": {}})", R"({"a": "unbound"})", "authored"},
        {R"({"TextHelper": {"dataKey": "a", "online": true, "local": true}})", R"({"a": "ok"})", "OK"},
        {R"({"TextHelper": {"dataKey": "a", "online": true, "local": true}})", R"({"a": "no"})", "no"},
        {R"({"TextHelper": {"dataKey": "a", "online": true}})", R"({"a": "unit:tower"})", "Tower"},
        {R"({"TextHelper": {"localText": "ok", "online": true, "local": true}})", "{}", "OK"},
        {R"({"TextHelper": {"dataKey": "a", "placeholder": "ok", "placeholderOnline": true, "format": "[{0}]"}})",
         "{}", "OK"},
        {R"({"TextHelper": {"dataKey": "a", "format": "[{0}] {1} {x"}})", R"({"a": "a"})", "[a] {1} {x"},
        {R"({"FormatTextHelper": {"dataKey": "a", "format": "{0}/{1}"}})", R"({"a": "3,5"})", "3/5"},
        {R"({"FormatTextHelper": {"dataKey": "a", "format": "{0}/{1}"}})", R"({"a": ""})", "authored"},
        {R"({"FormatTextHelper": {"dataKey": "a", "format": "of", "online": true, "local": true}})",
         R"({"a": "1,2359296"})", "1 of 2.2 MB"},
        {R"({"NumberHelper": {"dataKey": "a", "max": 99}})", R"({"a": 120})", "99+"},
        {R"({"NumberHelper": {"dataKey": "a", "min": 3, "placeholder": "few"}})", R"({"a": 2})", "few"},
        {R"({"NumberHelper": {"dataKey": "a"}})", R"({"a": 0})", "authored"},
        {R"({"TextProgressHelper": {"dataKey": "a", "maxKey": "b"}})", R"({"a": 7, "b": 5})", "5/5"},
        {R"({"TextStreamHelper": {"dataKey": "a"}})", R"({"a": "so far"})", "so far"},
        {R"({"AttrFormatHelper": {"dataKey": "a", "attrKey": "x", "attrCountKey": "y", "format": "{0}-{1}"}})",
         R"({"a": {"x": 4}})", "4-0"},
        {R"({"AttrHelper": {"dataKey": "a", "attrKey": "x", "handle": "TimeToSpeed"}})",
         R"({"a": {"x": 1500}})", "40"},
        {R"({"AttrHelper": {"dataKey": "a", "attrKey": "x", "handle": "TimeToSpeed"}})", R"({"a": {}})", "0"},
        {R"({"AttrHelper": {"dataKey": "a", "attrKey": "x", "handle": "ReplaceValue", "list": [
            {"value": 10, "text": "low"}, {"value": 20, "text": "mid"}]}})",
         R"({"a": {"x": 15}})", "mid"},
        {R"({"AttrHelper": {"dataKey": "a", "attrKey": "x", "handle": "ReplaceValue", "list": [
            {"value": 10, "text": "low"}, {"value": 20, "text": "mid"}]}})",
         R"({"a": {"x": 99}})", "mid"},
        {R"({"SuperAttrHelper": {"attrKey": "x", "attrDataKey": "now", "originalAttrDataKey": "was",
            "originalFormat": "{2}", "changeFormat": "{0} {1} {2}"}})",
         R"({"now": {"x": 120}, "was": {"x": 100}})", "100 20 120"},
        {R"({"SuperAttrHelper": {"attrKey": "x", "attrDataKey": "now", "originalAttrDataKey": "was",
            "handle": "TimeToSpeed", "originalFormat": "{2}"}})",
         R"({"now": {"x": 500}, "was": {"x": 500}})", "0"},
        {R"({"TotalNumHelper": {"dataKey": "a", "numKey": "n", "numTotalKey": "t", "compareType":
            "GreaterOrEqual", "successFormat": "{0} ok", "failFormat": "{0}/{1}"}})",
         R"({"a": {"n": 3, "t": 3}})", "3 ok"},
    };
    for (const auto& [widget, state, text] : cases)
    {
        EXPECT_EQ(Show(widget, state)->GetText(), text) << widget << state;
        // Ending the scene removes the old widgets together with the canvas, so the next Open
        // needs a new one to build under.
        ObjectTree::Get().EndScene();
        canvas = SceneObject::New("Canvas");
        canvas->Add<Canvas>();
    }
}

TEST_F(TextsTest, ANewLanguageShowsAtTheNextRefresh)
{
    const std::string state = R"({"a": "ok"})";
    const ::Label* label = Show(R"({"TextHelper": {"dataKey": "a", "online": true, "local": true}})", state);
    // Loading a language does not touch labels already on screen; the text changes when the state
    // is bound again.
    Localization::Instance().Refresh("中文");
    EXPECT_EQ(label->GetText(), "OK");
    Bind(state);
    EXPECT_EQ(label->GetText(), "好");
}

TEST_F(TextsTest, NumbersCountAndTextsAreTyped)
{
    // Half a second per frame makes the two-second count take four steps of (110 - 10) / 4 = 25.
    // The first frame still shows the starting value, so five frames reach the end.
    Clock::SetStep(0.5);
    std::string heard;
    page.OnEvent("count", UIEvent::End, [&] { heard += "end;"; });
    const ::Label* label =
        Show(R"({"AnimNumberHelper": {"dataKey": "a", "eventKey": "count", "before": 10, "time": 2}})",
             R"({"a": 110})");
    std::string seen;
    for (int i = 0; i < 5; i++)
    {
        RunFrame();
        seen += label->GetText() + " ";
    }
    EXPECT_EQ(seen, "10 35 60 85 110 ");
    Bind(R"({"a": 5})");
    RunFrame();
    // The lower value 5 is there after a single frame, without counting down, and brings a second
    // End.
    EXPECT_EQ(label->GetText() + heard, "5end;end;");

    ::Label* typed = Show(R"({"AnimTextHelper": {"time": 2}})", "{}");
    AnimTextHelper* typing = typed->Object().Find<AnimTextHelper>();
    typing->SetValue(std::string_view("六境 map"));
    RunFrame();
    RunFrame();
    // One of two seconds has passed, so three of the six characters show. The count is in
    // characters, not bytes: the two Chinese ones take three bytes each in UTF-8.
    EXPECT_EQ(typed->GetText(), "六境 ");
    typing->Over();
    EXPECT_EQ(typed->GetText(), "六境 map");
}

TEST_F(TextsTest, ExperienceFillsItsLevel)
{
    const ::SceneObject* root = Open(R"([
        {"components": [{"Rect": {}}, {"SuperXPHelper": {"dataKey": "level", "attrKey": "attrs", "xpKey": "xp",
            "xpInfoKey": "levels", "format": "{0} of {1}", "Text": "#text", "Slider": "#bar"}}],
         "children": [{"id": "text", "components": [{"Rect": {}}, {"Label": {}}]},
                      {"id": "bar", "components": [{"Rect": {}}, {"Slider": {}}]}]}])");
    const ::Label* text = root->FindBelow<::Label>()[0];
    const ::Slider* bar = root->FindBelow<::Slider>()[0];
    // The level table holds running totals. At level 2 with 150 points, 150 - 100 = 50 are earned
    // of the 300 - 100 = 200 needed, a quarter of the bar. Level 4 lies past the table: 700 - 600
    // = 100 points are left over, the need is 0 and the bar is full instead of being divided by
    // zero.
    const struct
    {
        int level;
        int xp;
        std::string text;
        float part;
    } cases[] = {{1, 50, "50 of 100", 0.5f}, {2, 150, "50 of 200", 0.25f}, {4, 700, "100 of 0", 1}};
    for (const auto& [level, xp, shown, part] : cases)
    {
        Bind(Format(R"({"level": {0}, "attrs": {"xp": {1}}, "levels": [100, 300, 600]})", level, xp));
        EXPECT_EQ(text->GetText(), shown);
        EXPECT_FLOAT_EQ(bar->Value(), part);
    }
}

TEST_F(TextsTest, WhatTwoValuesMakeGoesToTheChildren)
{
    const std::pair<std::string, float> cases[] = {
        {"Add", 6}, {"Subtract", 2}, {"Multiply", 8}, {"Divide", 2}};
    for (const auto& [compute, result] : cases)
    {
        // The slider's helper has no data key of its own; it receives the result from its parent.
        // A maximum of 10 leaves room for the largest result, 8.
        const ::SceneObject* root = Open(
            R"([{"components": [{"ComputeHelper": {"leaf": false, "computeAKey": "a", "computeBKey": "b", "compute": ")" +
                compute + R"("}}], "children": [{"components": [{"Rect": {}}, {"Slider": {"max": 10}},
                {"SliderHelper": {"dataType": "Float"}}]}]}])",
            R"({"a": 4, "b": 2})");
        EXPECT_EQ(root->Child(0)->Child(0)->Find<::Slider>()->Value(), result) << compute;
    }
}

TEST_F(TextsTest, BoxesFollowTheirTexts)
{
    const ::SceneObject* root = Open(R"([
        {"components": [{"Rect": {"size": [100, 10]}}, {"Label": {"size": 20}},
            {"TextHelper": {"dataKey": "a", "auto": true, "wrap": true}}]},
        {"components": [{"Rect": {}}, {"ContentTextHelper": {"dataKey": "a", "text": "#text", "textRect": "#text",
            "imageRect": "#bubble", "maxWidth": 120, "lineHeight": 30, "horizontalPadding": 10,
            "verticalPadding": 5}}],
         "children": [{"id": "bubble", "components": [{"Rect": {}}]},
                      {"id": "text", "components": [{"Rect": {}}, {"Label": {"size": 20}}]}]}])");
    Bind(R"({"a": "a sentence that is longer than a hundred"})");
    // The preferred width is that of the text on one line, so dividing it by the 100 units
    // available gives the number of rows.
    const float width = root->Child(0)->Find<::Label>()->PreferredWidth();
    const float rows = std::ceil(width / 100);
    // With a single row the heights below would not show that the text wraps.
    ASSERT_GT(rows, 1);
    EXPECT_THAT(root->Child(0)->Find<::Rect>()->Size(), IsAt(100, rows * 26));
    // The side padding leaves 120 - 2 * 10 = 100 for the text, hence the same rows as above. The
    // height adds the padding twice: five rows would make 5 * 30 + 2 * 5 = 160.
    EXPECT_THAT(root->Child(1)->Child(0)->Find<::Rect>()->Size(), IsAt(120, rows * 30 + 10));
}

TEST_F(TextsTest, UnderlinesFollowTheCharacters)
{
    const ::Label* label = Show(R"({"TextExtend": {"useAlign": true, "wordSpace": 2, "lineSpace": 5,
                                    "lineHeight": 4}})",
                                "{}");
    ::Label* changed = label->Object().Find<::Label>();
    TextExtend* extend = label->Object().Find<TextExtend>();
    changed->SetText("ab\ncde");
    // Six vertices per character, all at zero, so that any position found later is the shift
    // itself.
    std::vector<FlatVertex> corners(6 * 6);
    extend->OnTextMesh(corners);
    ASSERT_EQ(corners.size(), 8 * 6u); // six characters, two lines
    // The last character is third in its line and on the second line: 2 * 2 = 4 across and 1 * 5 =
    // 5 up.
    EXPECT_THAT(corners[5 * 6].position, IsAt(4, 5));

    const TextLayout& layout = label->Layout();
    const TextLayout::Character& last = layout.Characters()[5];
    // Underline quads follow the six character quads, one per line, so index 7 is the second
    // line's.
    const FlatVertex& lowerRight = corners[7 * 6 + 2];
    EXPECT_FLOAT_EQ(lowerRight.position.x, last.x + last.width + 4);
    // The underline is centred on the bottom of its line, so half of its height of 4 lies below;
    // the 5 is the line spacing.
    EXPECT_FLOAT_EQ(lowerRight.position.y, layout.Lines()[1].top - layout.Lines()[1].height + 5 - 2);
    // The line feed has no line below it.
    EXPECT_FLOAT_EQ(corners[6 * 6 + 1].position.x,
                    layout.Characters()[1].x + layout.Characters()[1].width + 2);

    const float before = lowerRight.position.y;
    extend->SetLineHeight(10);
    // OnTextMesh both shifts and appends, so each call needs a fresh mesh of six characters.
    corners.assign(6 * 6, {});
    extend->OnTextMesh(corners);
    // Half of the height grows from 2 to 5, which puts the lower edge 3 further down.
    EXPECT_FLOAT_EQ(corners[7 * 6 + 2].position.y, before - 3);

    extend->SetUnderline(false);
    corners.assign(6 * 6, {});
    extend->OnTextMesh(corners);
    EXPECT_EQ(corners.size(), 6 * 6u);
}

TEST_F(TextsTest, ABadgeKeepsToTheCornerOfItsBox)
{
    const ::SceneObject* box = Open(R"([{"components": [{"Rect": {"size": [100, 40]}}, {"Label": {}},
        {"TextExtend": {"badge": "#badge", "badgeOffset": [3, 2, 0], "prefix": "#prefix"}}],
        "children": [{"id": "badge"}, {"id": "prefix"}]}])")
                                   ->Child(0);
    box->Find<TextExtend>()->Refresh();
    // Positions count from the centre of the box: the upper right corner is (50, 20), and the
    // offset of (3, 2) gives (53, 22). The prefix goes to the left edge at -50.
    EXPECT_THAT(box->Child(0)->LocalPosition(), IsAt(53, 22));
    EXPECT_THAT(box->Child(1)->LocalPosition(), IsAt(-50, 0));
}
