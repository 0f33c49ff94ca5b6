/*
 * Runs popups, toasts, tips, loading bars, guides and plots and checks what is shown, where it is
 * and what the page is told. Values in the page's state start and stop the widgets, and time
 * passes by counted frames, so a test can act while a movement is still under way. The fixture's
 * methods paste extra settings into the JSON and give each toast a trigger of its own.
 */
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/graphics/Image.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/core/texts/Localization.h"
#include "framework/ui/feedback/PlotHelper.h"
#include "framework/ui/inputs/ButtonHelper.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

class FeedbackTest : public RunningWidgets
{
protected:
    // The settings are pasted behind the last member of the PopupHelper's object, so they have to
    // be empty or begin with a comma.
    SceneObject* OpenPopup(const std::string& settings, const std::string& state)
    {
        return Open(R"([{"components": [{"Rect": {"size": [1000, 1000]}}, {"PopupHelper": {"dataKey": "open",
            "eventKey": "popup", "Container": "#panel", "waitTime": 0.25)" +
                        settings + R"(}}], "children": [
            {"id": "panel", "components": [{"Rect": {"size": [200, 400]}}, {"Image": {}}]}]}])",
                    state)
            ->Child(0);
    }
    SceneObject* OpenToasts(const std::string& settings, const std::string& delay)
    {
        return Open(R"([{"components": [{"ToastHelper": {"dataKey": "at", "item": "#item")" + settings +
                    R"(}}],
            "children": [{"id": "item", "active": false, "components": [{"ToastItemHelper": {"leaf": false,
                "anim": "#item", "time": )" +
                    delay + R"(}}, {"AnimationHelper": {"time": 1, "autoPlay": false}}],
            "children": [{"components": [{"Label": {}}, {"TextHelper": {"dataKey": "text"}}]}]}]}])");
    }
    void Toast(const std::string& text)
    {
        page.state.Set("text", text);
        // A toast is started by a change of "at", so the counter gives it a new value each time.
        // The text has to be in the state before that.
        Set("at", ++toasts);
        Run(1);
    }

    int toasts = 0;
};

TEST_F(FeedbackTest, APopupThatIsOpenAtTheFirstBindSlidesInAndStays)
{
    const SceneObject* popup = OpenPopup(R"(, "direction": "Bottom")", R"({"open": true})");
    // Half the popup's 1000 plus half the panel's 400 puts the panel at -700, just outside the
    // lower edge. At -300 it rests on that edge from inside.
    EXPECT_THAT(popup->Child(0)->LocalPosition(), IsAt(0, -700));
    Run(4);
    EXPECT_TRUE(popup->IsActive());
    EXPECT_THAT(popup->Child(0)->LocalPosition(), IsAt(0, -300));
    Set("open", false);
    Run(4);
    EXPECT_FALSE(popup->IsActive());
    EXPECT_THAT(popup->Child(0)->LocalPosition(), IsAt(0, -700));
}

TEST_F(FeedbackTest, OnlyTheMaskClosesAndOnlyOnce)
{
    const int& closes = Count("popup", UIEvent::Close);
    OpenPopup("", R"({"open": true})");
    Run(4);
    // The popup is opened again one frame into its closing. If that wired up the mask a second
    // time, one click would report two closes.
    Set("open", false);
    Run(1);
    Set("open", true);
    Run(4);
    // The panel is 200 wide around 500, so this click meets the panel, and the one at 50 meets the
    // mask beside it.
    Click({500, 250});
    EXPECT_EQ(closes, 0);
    Click({50, 250});
    EXPECT_EQ(closes, 1);
}

TEST_F(FeedbackTest, AHiddenPopupTakesNoTouchWhileItFades)
{
    int drawn = 0;
    const SceneObject* popup = OpenPopup("", R"({"open": true})");
    const Connection draws = popup->Child(0)->Find<Button>()->clicked.Add([&] { drawn++; });
    Run(4);
    Click({500, 250});
    EXPECT_EQ(drawn, 1);
    Set("open", false);
    Run(1);
    // One frame into the fade the panel has to miss the click already; after the next opening it
    // counts again.
    Click({500, 250});
    EXPECT_EQ(drawn, 1);
    Set("open", true);
    Run(4);
    Click({500, 250});
    EXPECT_EQ(drawn, 2);
}

TEST_F(FeedbackTest, APopupWithoutAMaskKeepsItsOwnPicture)
{
    SceneObject* popup = OpenPopup(R"(, "mask": false)", R"({"open": true})");
    // This picture is put on the popup's own object by the test. With the mask switched off,
    // closing has to leave it there.
    popup->Add<Image>();
    Run(4);
    Set("open", false);
    Run(4);
    EXPECT_FALSE(popup->IsActive());
    EXPECT_TRUE(popup->Find<Image>());
}

TEST_F(FeedbackTest, AClickAsksForTheTipOfItsItem)
{
    // The clicked item only reports its tip. The page puts it into the state, where the TipsHelper
    // reads the same key.
    page.OnChange("tip", [this](const Json& tip) { Set("tip", tip); });
    const SceneObject* root = Open(R"([
        {"components": [{"Rect": {"size": [100, 100]}}, {"Image": {}},
            {"TipsItemHelp": {"eventKey": "tip", "localDesc": "tower"}}]},
        {"active": false, "components": [{"Rect": {"size": [100, 100]}}, {"Image": {}},
            {"TipsHelper": {"dataKey": "tip", "tipsItem": "#bubble"}}], "children": [{"id": "bubble", "components":
            [{"NodeHelper": {"leaf": false}}], "children": [{"components": [{"Label": {}}, {"TextHelper": {"dataKey": "desc"}}]}]}]}])");
    Run(1);
    Click({500, 250});
    EXPECT_EQ(page.state["tip"].Write(),
              Json::Object({{"desc", Localization::Instance().GetLocalValue("tower")}}).Write());
    EXPECT_TRUE(root);
}

TEST_F(FeedbackTest, ToastsOfFollowingFramesKeepTheirOwnTexts)
{
    const SceneObject* root = OpenToasts(R"(, "max": 3)", "0.25");
    for (const char* text : {"one", "two", "three"})
        Toast(text);
    Run(2);
    EXPECT_EQ(Texts(root), "one|two|three|");
    // A new text while "at" stays the same makes no toast, and those on show keep the text they
    // were bound with.
    Set("text", "the same trigger");
    Toast("four");
    Run(2);
    EXPECT_EQ(Texts(root), "two|three|four|");
    Run(12);
    EXPECT_EQ(Texts(root), "");
}

TEST_F(FeedbackTest, AToastTakesThePlaceOfOneOfItsKind)
{
    const SceneObject* root = OpenToasts(R"(, "max": 3, "kindKey": "kind")", "0");
    const auto toast = [&](const char* kind, const char* text) {
        page.state.Set("kind", kind);
        Toast(text);
    };
    toast("Error", "too dear");
    toast("Info", "sold");
    toast("Error", "refused");
    Run(2);
    // The second Error takes over the place of the first, so it stands before the Info toast
    // although it came later.
    EXPECT_EQ(Texts(root), "refused|sold|");
}

TEST_F(FeedbackTest, AThousandPopupsAndToastsLeaveNothingBehind)
{
    // Counts the objects after 21 rounds, when whatever is kept for reuse has had time to be made,
    // and holds the count after 1000 rounds against it. The twelve frames before the check let
    // running movements end, so a tween found then was left behind.
    const auto expectSteady = [&](const std::function<void()>& round) {
        size_t objects = 0;
        for (int i = 0; i < 1000; i++)
        {
            round();
            if (i == 20)
                objects = ObjectsBelow(canvas);
        }
        Run(12);
        EXPECT_LE(ObjectsBelow(canvas), objects);
        EXPECT_EQ(TweenEntities(), 0u);
    };
    const SceneObject* popup = OpenPopup("", "{}");
    expectSteady([&] {
        Set("open", true);
        Run(1);
        Set("open", false);
        Run(2);
    });
    EXPECT_FALSE(Tweens::HasAny(*popup));
    OpenToasts("", "0");
    expectSteady([&] { Toast("again"); });
}

TEST_F(FeedbackTest, ALoadingBarCountsDownAndIsHiddenForAPastEnd)
{
    const SceneObject* bar =
        Open(R"([{"id": "bar", "components": [{"Image": {}}, {"ProgressHelper": {"Bar": "#bar"}},
        {"LoadingHelper": {"dataKey": "load", "Progress": "#bar"}}]}])",
             R"({"load": {"time": 2, "direction": -1}})")
            ->Child(0);
    Run(4);
    // Four frames take a quarter off, so the sixteen that follow go past the end, and the bar
    // stays at 0 instead of going below.
    EXPECT_FLOAT_EQ(bar->Find<Image>()->FillPart(), 0.75f);
    Run(16);
    EXPECT_EQ(bar->Find<Image>()->FillPart(), 0);
    for (const char* over : {R"({"load": {"time": 1}})", "{}"})
    {
        // An end that still lies ahead shows the bar again, so that each case has something to
        // hide.
        Bind(R"({"load": {"time": 9}})");
        EXPECT_TRUE(bar->IsActive());
        Bind(over);
        EXPECT_FALSE(bar->IsActive()) << over;
    }
}

TEST_F(FeedbackTest, AGuidePointsAtAChildOfAList)
{
    SystemInput::Get().screenSize = {1000, 500};
    SystemInput::Get().scale = 2;
    const SceneObject* root = Open(R"([
        {"id": "list", "children": [{}, {"name": "second", "position": [100, 200, 0],
            "components": [{"GuideTipItemHelper": {"obj": "#point"}}],
            "children": [{"id": "point", "position": [7, 0, 0]}]}]},
        {"components": [{"GuideTipHelper": {"dataKey": "at", "arrow": "#arrow",
            "list": [{"key": "rows", "obj": "#list", "type": "list"}]}}], "children": [{"id": "arrow"}]}])",
                                   R"({"at": "rows:1"})");
    // These settings are shared beyond the page, so they are put back as soon as it is open.
    SystemInput::Get() = {};
    const SceneObject* guide = root->Child(1);
    // "rows:1" is the key of an entry and the place of a child, counted from 0. The guide moves to
    // that child and has it among its own children, behind the arrow.
    EXPECT_THAT(guide->Position(), IsAt(600, 450));
    EXPECT_EQ(guide->Child(1)->Name(), "second");
    EXPECT_THAT(guide->Child(0)->Position(), IsAt(607, 450));
    EXPECT_NEAR(ToEuler(guide->Child(0)->Rotation()).z, 180, 0.1);
    // A place beyond the list, a place that is no number and an unknown key all hide the guide,
    // and the arrow is again its only child.
    for (const char* nothing : {"rows:2", "rows:x", "other", ""})
    {
        Set("at", nothing);
        EXPECT_FALSE(guide->IsActive()) << nothing;
        EXPECT_EQ(guide->ChildCount(), 1u);
    }
}

TEST_F(FeedbackTest, APlotWaitsForItsButtonAndJumpsOverPages)
{
    const int& ends = Count("plot", UIEvent::End);
    const SceneObject* root = Open(R"([{"components": [{"PlotHelper": {"dataKey": "go", "eventKey": "plot",
        "details": ["#a", "#b", "#c"]}}], "children": [
        {"id": "a", "components": [{"PlotItemHelper": {"allowJump": true, "animText": "#words",
            "details": [{"text": "Hello"}, {"task": true, "button": "#ok"}, {"text": "Bye"}]}}]},
        {"id": "b", "active": false, "components": [{"PlotItemHelper": {"allowJump": true, "details": [{}]}}]},
        {"id": "c", "active": false, "components": [{"PlotItemHelper": {"details": [{}]}}]},
        {"id": "words", "components": [{"Label": {}}, {"AnimTextHelper": {}}]},
        {"id": "ok", "active": false, "components": [{"ButtonHelper": {}}]}]}])",
                                   R"({"go": true})");
    const SceneObject* plot = root->Child(0);
    PlotItemHelper& first = *plot->Child(0)->Find<PlotItemHelper>();
    first.Next();
    EXPECT_EQ(Texts(root), "Hello|");
    EXPECT_FALSE(plot->Child(4)->IsActive());
    // However often Next is called, the plot gets no further than the task, which waits for Click.
    for (int i = 0; i < 3; i++)
        first.Next();
    EXPECT_TRUE(plot->Child(4)->IsActive());
    first.Click();
    Run(10);
    EXPECT_EQ(Texts(root), "Bye|");

    // Jump leaves page a and passes over b, which allows jumping too, to stop at c, which does
    // not.
    first.Jump();
    EXPECT_FALSE(plot->Child(0)->IsActive() || plot->Child(1)->IsActive());
    EXPECT_TRUE(plot->Child(2)->IsActive());
    // Page c has a single step, so its Next ends the plot, which is told once.
    plot->Child(2)->Find<PlotItemHelper>()->Next();
    EXPECT_FALSE(plot->IsActive());
    EXPECT_EQ(ends, 1);
}

}}
