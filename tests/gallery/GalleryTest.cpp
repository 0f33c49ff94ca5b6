/*
 * Plays through the scene "Gallery" as a user would, with pointer events fed to a program that
 * opens no display. The fixture loads the scene, and the tests turn its pages, click on labels
 * found by their text and compare the joined texts of all labels. A frame is 0.05 seconds, so 20
 * frames are one second, and each click lets half a second pass. The log is captured all along,
 * and any line beyond plain information counts as a complaint. Pages are reached only by turning
 * them one after the other from the first.
 */
#include "GameClasses.h"
#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/tree/entities/EntitySystems.h"
#include "engine/view/audio/AudioSource.h"
#include "engine/view/input/InputEvent.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/Game.h"
#include "framework/shell/Program.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/media/CustomAnimator.h"
#include "framework/ui/media/EntitySender.h"
#include "framework/ui/overlays/OverlayItem.h"
#include "framework/ui/sticks/Rockers.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

namespace Qel { namespace {

using testing::HasSubstr;
using testing::Not;

// The packed templates of the parts, as the scene "Gallery" uses them.
class GalleryTest : public testing::Test
{
protected:
    GalleryTest()
    {
        Screen::SetSize({1280, 720});
        Scenes::Load("Gallery");
        Run(3);
    }
    // The input is shared by the whole process, so a stick still held at the end would reach into
    // the next test.
    ~GalleryTest() override { SystemInput::Get() = {}; }

    void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
            program->RunFrame(Program::Drawing::Off);
    }
    static SceneObject& Pages() { return Canvas::All().at(0)->Object(); }
    static std::string Texts()
    {
        // The bar after each text lets a test look for a whole label, as "|3|" does, instead of a
        // 3 somewhere in a longer text.
        std::string texts;
        for (const Label* label : Pages().FindBelow<Label>())
            texts += label->GetText() + "|";
        return texts;
    }
    void ClickOn(const SceneObject& object)
    {
        // Both events are fed before a frame runs, at the object's own position, so whatever lies
        // on top of it there may take the click. The ten frames after it let the answer appear.
        for (const auto kind : {InputEvent::Kind::ButtonDown, InputEvent::Kind::ButtonUp})
            Input::Feed({kind, 0, object.Position(), {}});
        Run(10);
    }
    void Click(const std::string& text)
    {
        // The text has to match in full and the first such label wins. The loop is left with the
        // click, since the frames run by it may change the labels that were found.
        for (const Label* label : Pages().FindBelow<Label>())
            if (label->GetText() == text)
                return ClickOn(label->Object());
        // FAIL leaves only this method; the test itself goes on after it.
        FAIL() << text << " is not on the screen";
    }
    // Relies on the button for the next page being the last child of the canvas.
    void NextPage() { ClickOn(*Pages().Child(Pages().ChildCount() - 1)); }
    size_t Complaints() const
    {
        return size_t(std::ranges::count_if(log.Lines(), [](const Log::Line& line) {
            return line.severity != Log::Severity::Info && line.text != "hide status bar";
        }));
    }

    // The order of these members matters. The program gets the folder's path, so the folder is
    // made before it and outlives it, and the log is captured only once the program is open, which
    // keeps the lines of the start out of the count.
    const TestFolder data;
    const std::unique_ptr<Program> program = *Program::Open({.registerClasses = RegisterGameClasses,
                                                             .display = Program::Display::None,
                                                             .seed = 1,
                                                             .step = 0.05,
                                                             .data = data.Path(),
                                                             .packaged = BUILD_FOLDER "/packaged"});
    const Log::Capture log;
};

TEST_F(GalleryTest, DialogCoverToastAndCountdownComeAndGo)
{
    NextPage();
    Click("Dialog");
    EXPECT_THAT(Texts(), HasSubstr("Leave this battle?"));
    Click("Cancel");
    EXPECT_THAT(Texts(), Not(HasSubstr("Leave this battle?")));
    Click("Error");
    // The cover is opened while the error is still showing, so both have to be there at once. The
    // 45 frames after that, 2.25 seconds, are enough for both to go.
    Click("Cover");
    EXPECT_THAT(Texts(), testing::AllOf(HasSubstr("No connection"), HasSubstr("Loading")));
    Run(45);
    EXPECT_THAT(Texts(), Not(testing::AnyOf(HasSubstr("No connection"), HasSubstr("Loading"))));
    Click("Countdown");
    // The first look comes half a second after the click and the others 1.1 seconds apart, at 0.5,
    // 1.6, 2.7 and 3.8 seconds, so each falls within its own second.
    for (const char* step : {"|3|", "|2|", "|1|", "|START!|"})
    {
        EXPECT_THAT(Texts(), HasSubstr(step));
        Run(22);
    }
    EXPECT_EQ(Complaints(), 0u);
}

TEST_F(GalleryTest, EveryPageWorksAndLogsDataOfAWrongKindOnlyOnce)
{
    NodeHelper& root = *Pages().Find<NodeHelper>();
    // A Json shares its content with its copies, so state follows the page number as the pages
    // turn, and the loop ends when the gallery is back at page 1.
    const Json state = root.GetData();
    do
    {
        const size_t before = Complaints();
        NextPage();
        // With its proper data a page must not complain at all.
        EXPECT_EQ(Complaints(), before) << "page " << state["page"].ToInt();
        for (const char* value : {"null", "0", "\"text\"", "[]", "[0, {}]", "{}"})
        {
            const Json wrong = Json::Object();
            for (size_t i = 0; i < state.Count(); i++)
                wrong.Set(state.NameAt(i), Json::ParseOrMissing(value));
            // The page number stays right, or the wrong data would lead away from the page under
            // test.
            wrong.Set("page", state["page"]);
            root.SetData(wrong);
            const size_t once = Complaints();
            // The first binding may complain. The same data a second time, and the frames after
            // it, must add nothing.
            root.SetData(wrong);
            Run(2);
            EXPECT_EQ(Complaints(), once) << "page " << state["page"].ToInt() << ": " << value;
        }
        root.SetData(state);
        Run(8);
    }
    while (state["page"].ToInt() > 1);
}

TEST_F(GalleryTest, TheScoutWalksWithHisCameraAndHisTextsComeAndGo)
{
    for (int page = 1; page < 8; page++)
        NextPage();
    for (const char* button : {"Hit", "Reward", "Heal", "Talk"})
        Click(button);
    EXPECT_THAT(Texts(), HasSubstr("All quiet here."));
    Click("Hit");
    EXPECT_THAT(Texts(), HasSubstr("-12"));
    const SceneObject& plate = Pages().FindBelow<OverlayItem>().at(0)->Object();
    const Element& scout = *plate.Find<OverlayItem>()->element;
    // A copy, as the scout moves on in the frames below.
    const Vec3f before = scout.GetPosition();
    std::set<std::string> clips;
    for (int i = 0; i < 100; i++)
    {
        Run(1);
        clips.emplace(scout.GetSceneObject()->Child(0)->Find<CustomAnimator>()->Playing());
        // The plate stays within 200 pixels of the middle of the 1280 by 720 screen in every
        // frame, so the camera has to keep up with the scout.
        EXPECT_LT(Distance(plate.Position(), Vec3f{640, 360, 0}), 200);
    }
    EXPECT_GT(Distance(scout.GetPosition(), before), 0.5f);
    // A set is sorted, so the order here is that of the alphabet and not of playing. Any third
    // clip, or a frame without one, would fail.
    EXPECT_THAT(clips, testing::ElementsAre("Bow", "Hop"));
    EXPECT_TRUE(EntitySystems::World()->Has<SentEntity>(scout.GetEntity()));
    // Five seconds have passed since the last hit, and its text has left the list.
    EXPECT_THAT(plate.Find<OverlayItem>()->list, testing::IsEmpty());
    EXPECT_EQ(Complaints(), 0u);
}

TEST_F(GalleryTest, TheScreenRockerPublishesItsAxesAndTheMusicPlaysOn)
{
    for (int page = 1; page < 7; page++)
        NextPage();
    const Vec3f pad = Pages().FindBelow<ScreenRockerInputHelper>().at(0)->Object().Position();
    Input::Feed({InputEvent::Kind::ButtonDown, 0, pad, {}});
    // The press gets a frame of its own, so that the move after it comes as a drag that began on
    // the pad.
    Run(1);
    Input::Feed({InputEvent::Kind::MouseMove, 0, pad + Vec3f{40, 0, 0}, {}});
    Run(2);
    EXPECT_TRUE(SystemInput::Get().so);
    EXPECT_EQ(SystemInput::Get().sh, 0.5f);
    Input::Feed({InputEvent::Kind::ButtonUp, 0, pad, {}});
    Run(1);
    EXPECT_FALSE(SystemInput::Get().so);

    NextPage();
    // Asks for a looping source with a clip, so that a short sound, such as one for a click, is
    // not taken for the music.
    const auto isPlaying = [] {
        return std::ranges::any_of(
            Game::single->Object().FindBelow<AudioSource>(),
            [](const AudioSource* source) { return source->loop && source->clip && source->IsPlaying(); });
    };
    Run(20); // the sound starts a second after the program
    EXPECT_FALSE(isPlaying());
    // The second click must not stop the music.
    for (int click = 0; click < 2; click++)
    {
        Click("Music");
        EXPECT_TRUE(isPlaying());
    }
}

}}
