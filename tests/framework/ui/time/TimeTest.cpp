/*
 * Runs the helpers that show time in labels and bars against a made-up clock and checks the texts,
 * fills and events they give. The tests open a small tree of components written as JSON, bind data
 * to it, run some frames and read the labels back as one string with a bar after each. A frame is
 * an eighth of a second, so Run(8) is one second and the expected values follow from counting
 * frames. The counters are references, which have to be read after the frames that change them.
 */
#include "engine/view/ui/graphics/Image.h"
#include "framework/core/geometry/EaseType.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

using TimeTest = RunningWidgets;

TEST_F(TimeTest, ACountdownTicksAndTimesOutOnce)
{
    const int& timeOuts = Count("clock", UIEvent::TimeOut);
    const SceneObject* root = Open(R"([{"components": [{"Label": {}},
        {"DateHelper": {"dataKey": "left", "eventKey": "clock", "dateAction": "CountDown", "time": true}}]}])",
                                   R"({"left": 3725})");
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds.
    EXPECT_EQ(Texts(root), "01:02:05|");
    Run(8);
    EXPECT_EQ(Texts(root), "01:02:04|");
    Set("left", 2);
    Run(16);
    EXPECT_EQ(Texts(root), "00:00:00|");
    // Zero is on the label after two seconds, but the event comes later than that, and just once
    // in the five seconds that follow.
    EXPECT_EQ(timeOuts, 0);
    Run(40);
    EXPECT_EQ(timeOuts, 1);
}

TEST_F(TimeTest, AfterTheMachineHasSleptTheNextTickIsRight)
{
    const int& timeOuts = Count("clock", UIEvent::TimeOut);
    const SceneObject* root = Open(R"([
        {"components": [{"Label": {}}, {"DateHelper": {"dataKey": "end", "eventKey": "clock",
            "dateAction": "CountDown", "number": true, "end": true}}]},
        {"components": [{"Label": {}}, {"DateHelper": {"all": true, "startKey": "begin", "dateAction": "Timer",
            "number": true}}]}])",
                                   Format(R"({"begin": {0}, "end": {1}})", startTime - 5, startTime + 90));
    EXPECT_EQ(Texts(root), "90|5|");
    // SetStep lets the game's time begin anew, so the second tick needs two seconds.
    Clock::SetStep(0.125, int64_t(startTime + 60) * 1000);
    Run(12);
    // Twelve frames are 1.5 seconds, so the last whole second is startTime + 61: 90 - 61 = 29 are
    // left and 61 + 5 = 66 have passed.
    EXPECT_EQ(Texts(root), "29|66|");
    Clock::SetStep(0.125, int64_t(startTime + 120) * 1000);
    Run(20);
    // It is startTime + 122 by now, past the end. The countdown stops at 0 instead of going on to
    // -32, while the timer reaches 122 + 5 = 127.
    EXPECT_EQ(Texts(root), "0|127|");
    EXPECT_EQ(timeOuts, 1);
}

TEST_F(TimeTest, ACoolDownThatIsBoundInEveryFrameGoesAwayAndComesBack)
{
    const int& timeOuts = Count("clock", UIEvent::TimeOut);
    const SceneObject* root = Open(R"([{"components": [{"Label": {}}, {"DateHelper": {"dataKey": "end",
        "eventKey": "clock", "dateAction": "CountDown", "number": true, "end": true, "hide": true}}]}])");
    EXPECT_EQ(Texts(root), "");
    // Binding again in every frame must neither bring the expired clock back nor send its event a
    // second time.
    page.Round("refresh", [&] { page.RefreshUI(); });
    Set("end", startTime + 3);
    EXPECT_EQ(Texts(root), "3|");
    Run(40);
    // Looked at after every single frame, as a clock that flashes up for one frame would be missed
    // by a look at the end.
    for (int i = 0; i < 24; i++)
    {
        Run(1);
        EXPECT_EQ(Texts(root), "");
    }
    EXPECT_EQ(timeOuts, 1);
    // 40 and 24 frames are 8 seconds, so an end at startTime + 11 leaves 3.
    Set("end", startTime + 11);
    EXPECT_EQ(Texts(root), "3|");
}

TEST_F(TimeTest, ACountdownThatIsHiddenAndShownWithinASecondGoesOn)
{
    const SceneObject* root = Open(R"([{"components": [{"Label": {}}, {"DateHelper": {"dataKey": "end",
        "dateAction": "CountDown", "number": true, "end": true}}]}])",
                                   Format(R"({"end": {0}})", startTime + 9));
    // Going off and on must neither stop the ticks nor lose the time that has passed: 1.5 seconds
    // later one second is gone.
    root->Child(0)->SetActive(false);
    root->Child(0)->SetActive(true);
    page.RefreshUI();
    EXPECT_EQ(Texts(root), "9|");
    Run(12);
    EXPECT_EQ(Texts(root), "8|");
}

TEST_F(TimeTest, WhatHasNotBegunStands)
{
    const SceneObject* root = Open(R"([
        {"components": [{"Label": {}}, {"DateHelper": {"all": true, "startKey": "begin", "dateAction": "Timer",
            "number": true}}]},
        {"components": [{"Label": {}}, {"DateHelper": {"all": true, "startKey": "begin", "endKey": "end",
            "dateAction": "CountDown", "number": true}}]}])",
                                   R"({"begin": 0, "end": 90})");
    // While begin is 0 nothing counts. The timer stays at 0 and the countdown shows the whole
    // length, 90 - 0, though two seconds go by.
    Run(16);
    EXPECT_EQ(Texts(root), "0|90|");
    // The end goes in first, so the state holds both when begin is set. A second later it is
    // startTime + 3: 3 - 1 = 2 have passed and 91 - 3 = 88 are left.
    page.state.Set("end", startTime + 91);
    Set("begin", startTime + 1);
    Run(8);
    EXPECT_EQ(Texts(root), "2|88|");
}

// As on a page on which much happens.
TEST_F(TimeTest, TheLastSecondsAreToldAlsoByAClockThatIsBoundInEveryFrame)
{
    const SceneObject* root = Open(Format(R"([{"components": [{"Label": {}}, {"DateHelper": {"all": true,
        "startKey": "begin", "endKey": "end", "dateAction": "Timer", "number": true, "tipTime": 3, "list": ["#late"]}}]},
        {"id": "late", "components": [{"SwitchHelper": {"on": "#sign", "isDisabled": true}}]},
        {"id": "sign", "active": false, "components": [{"Label": {"text": "late"}}]}])"),
                                   Format(R"({"begin": {0}, "end": {1}})", startTime, startTime + 6));
    page.Round("refresh", [&] { page.RefreshUI(); });
    Run(32);
    // After 4 of the 6 seconds the sign is still off. One second later the SwitchHelper of "late"
    // has turned it on, and its label joins the text.
    EXPECT_EQ(Texts(root), "4|");
    Run(8);
    EXPECT_EQ(Texts(root), "5|late|");
}

TEST_F(TimeTest, DatesAndAgesAreWrittenAsSet)
{
    const SceneObject* root = Open(
        R"([
        {"components": [{"Label": {}}, {"DateHelper": {"dataKey": "day"}}]},
        {"components": [{"Label": {}}, {"DateHelper": {"dataKey": "ms", "ms": true, "number": true}}]},
        {"components": [{"Label": {}}, {"DateHelper": {"dataKey": "short", "format": "mm:ss"}}]},
        {"components": [{"Label": {}}, {"DateHelper": {"dataKey": "long", "format": "mm:ss"}}]},
        {"components": [{"Label": {}}, {"DateHelper": {"all": true, "startKey": "then", "endKey": "later",
            "dateAction": "CountDown", "number": true}}]},
        {"components": [{"Label": {}}, {"TimeHelper": {"dataKey": "then", "list": [{"text": "now"},
            {"second": 60, "text": "minutes"}, {"second": 3600, "text": "hours"}]}}]}])",
        R"({"day": 86400, "ms": 2500, "short": 3599, "long": 3661, "then": 1699999910, "later": 1700000010})");
    // 2500 ms are cut to 2 whole seconds, and 3661 gets an hour in front although its format has
    // none. The countdown runs from now, 1700000000, and leaves 10. The age is 90 seconds, which
    // is past the step at 60 but short of the one at 3600, hence "minutes".
    EXPECT_EQ(Texts(root), "1970-01-02 00:00:00|2|59:59|1:01:01|10|minutes|");
}

TEST_F(TimeTest, ATimerReportsOneAndThenEndWithEveryCurve)
{
    std::vector<float> heard;
    page.OnChange("timer", [&](float value) { heard.push_back(value); });
    // End goes into the same list as a value no curve is expected to give, so that the list also
    // proves the order of the two.
    page.OnEvent("timer", UIEvent::End, [&] { heard.push_back(-100); });
    for (const EnumName& ease : NamesOf(EaseType()))
        for (const float seconds : {0.3f, -1.0f})
        {
            SceneObject* root =
                Open(R"([{"components": [{"TimerHelper": {"dataKey": "end", "eventKey": "timer",
                "dataType": "Float", "easeType": ")" +
                     std::string(ease.name) + R"("}}]}])");
            // Drops whatever opening the widget may have reported, so that only the run to the new
            // end is counted.
            heard.clear();
            Set("end", float(Clock::GameTime()) + seconds);
            Run(6);
            // An end 0.3 seconds ahead is passed at the third step, 0.375: two values on the way,
            // then 1 and End. An end that is already past gives just 1 and End.
            ASSERT_EQ(heard.size(), seconds > 0 ? 4u : 2u) << ease.name;
            EXPECT_THAT(std::span(heard).last(2), testing::ElementsAre(1, -100)) << ease.name;
            // The handlers stay on the page for the next round, so the old timer must be gone
            // before another one reports to the same key.
            root->DestroyNow();
        }
}

TEST_F(TimeTest, BarsShowTheirValueOrTheirTime)
{
    const int& ends = Count("bar", UIEvent::End);
    const SceneObject* root = Open(R"([
        {"id": "a", "components": [{"Image": {}}, {"ProgressHelper": {"dataKey": "done", "Bar": "#a", "ProgressText": "#t"}}]},
        {"id": "b", "components": [{"Image": {}}, {"ProgressHelper": {"dataKey": "end", "eventKey": "bar", "Bar": "#b",
            "anim": true, "type": "One", "easeType": "easeInQuad"}}]},
        {"components": [{"Image": {}}, {"CoolTimeHelper": {"dataKey": "end"}}]},
        {"id": "t", "components": [{"Label": {}}, {"ProgressTextHelper": {}}]},
        {"id": "s", "components": [{"Label": {}}, {"ProgressTextHelper": {"dataKey": "bytes", "size": true}}]},
        {"components": [{"ProgressHelper": {"dataKey": "half", "ProgressText": "#s"}}]}])",
                                   R"({"done": 45, "half": 50, "end": 1, "bytes": 3145728})");
    // Goes by the place among the root's children, so the order of the objects in the JSON
    // matters.
    const auto fill = [root](size_t i) { return root->Child(i)->Find<Image>()->FillPart(); };
    EXPECT_FLOAT_EQ(fill(0), 0.45f);
    // 3145728 bytes are 3 MB, and the 50 percent of the last object make 1.5 MB of them.
    EXPECT_EQ(Texts(root), "45%|1.5MB / 3MB 3145728|");
    // Binding the same data again must give the same texts, not work on the text already written.
    Bind(R"({"done": 45, "half": 50, "end": 1, "bytes": 3145728})");
    EXPECT_EQ(Texts(root), "45%|1.5MB / 3MB 3145728|");
    Run(4);
    // Half of the second has passed. easeInQuad makes 0.5 * 0.5 = 0.25 of it, while the cool time
    // runs evenly.
    EXPECT_FLOAT_EQ(fill(1), 0.25f);
    EXPECT_FLOAT_EQ(fill(2), 0.5f);
    Run(8);
    EXPECT_EQ(fill(1), 1);
    // After 1.5 seconds the cool time has taken its object off the screen, while the bar stays
    // full.
    EXPECT_FALSE(root->Child(2)->IsActive());
    EXPECT_EQ(ends, 1);
}

}}
