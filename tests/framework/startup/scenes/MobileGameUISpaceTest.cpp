#include "framework/startup/scenes/MobileGameUISpace.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

// Without a page, so that it does not start the program.
struct RecordingSpace : MobileGameUISpace
{
    using MobileGameUISpace::ReadDesktop;

    void OnCreate() override {}
    void LeftRockerEnter() override { heard += "Enter;"; }
    void LeftRocker(float angle, float, float) override
    {
        heard += ::Format("Stick {0};", int(std::round(angle)));
    }
    void LeftRockerExit() override { heard += "Exit;"; }
    void ScreenTouch(float x, float y) override { heard += ::Format("Touch {0} {1};", x, y); }
    void ScreenClick(float x, float y) override { heard += ::Format("Click {0} {1};", x, y); }
    void ScreenRightClick(float x, float y) override { heard += ::Format("Right {0} {1};", x, y); }
    void ScreenDragEnter() override { heard += "DragEnter;"; }
    void ScreenDrag(float, float) override { heard += "Drag;"; }
    void ScreenDragExit() override { heard += "DragExit;"; }
    void ScreenMove(float x, float) override { heard += x != 0 ? ::Format("Move {0};", x) : ""; }
    void ScreenBoundary(float x, float) override { heard += ::Format("Edge {0};", x); }
    void ScreenSize(float size) override { heard += ::Format("Size {0};", size); }
    void ScreenBack() override { heard += "Back;"; }

    std::string heard;
};

struct NotingControl : Referable, MobilePlayerControl
{
    void LeftRockerEnter() override {}
    void LeftRocker(float, float, float) override {}
    void LeftRockerExit() override {}
    void RightRockerEnter() override { heard += "Enter;"; }
    void RightRocker(float, float h, float v) override { heard += ::Format("Stick {0} {1};", h, v); }
    void RightRockerExit() override { heard += "Exit;"; }

    std::string heard;
};

class PlaySpaceTest : public RunningWidgets
{
protected:
    PlaySpaceTest()
    {
        SystemInput::Get() = {};
        space = SceneObject::New("Space")->Add<RecordingSpace>();
        space->leftRocker = space->screenClick = space->screenTouch = space->screenMove = space->screenSize =
            true;
        // The button is in the middle of the screen.
        Open(R"([{"components": [{"ScreenHandleHelper": {"allow": true}}]},
            {"components": [{"Rect": {"size": [100, 100]}}, {"Image": {}}, {"Button": {}}]},
            {"components": [{"Canvas": {}}, {"CanvasSize": {"full": [20, 20, 20, 20]}}]}])");
        Run(1);
    }
    ~PlaySpaceTest() override { SystemInput::Get() = {}; }

    // Plays a record whose frames count from the next one, and returns the hooks that ran.
    std::string Play(const std::string& text)
    {
        InputRecord record = *InputRecord::Read(text, "test");
        for (InputRecord::Entry& entry : record.entries)
            entry.frame += Clock::FrameNumber() + 1;
        Input::Play(std::move(record));
        Run(8);
        return std::exchange(space->heard, "");
    }

    RecordingSpace* space;

private:
    Connection pointer = Frame::At(Frame::Step::Input, [] { SystemInput::Get().ReadPointer(); });
};

TEST_F(PlaySpaceTest, RecordedInputGivesTheHooksOfItsGesture)
{
    const std::pair<std::string, std::string> cases[] = {
        {"0 MouseMove 100 100\n0 Scroll 0 2", "Size -2;"},
        {"0 TouchDown 1 100 100\n2 TouchUp 1 100 100", "Touch 100 100;Click 100 100;"},
        {"0 ButtonDown 0 100 100\n0 ButtonUp 0 100 100", "Touch 100 100;Click 100 100;"},
        {"0 ButtonDown 0 100 100\n3 ButtonUp 0 100 100", "Touch 100 100;"},
        {"0 ButtonDown 0 100 100\n1 MouseMove 140 100\n3 ButtonUp 0 140 100", "Touch 100 100;Move 20;"},
        {"0 ButtonDown 0 500 250\n1 MouseMove 5 250\n2 ButtonUp 0 5 250", "Touch 500 250;"},
        {"0 MouseMove 100 100\n0 Scroll 0 -1", "Size 1;"},
        {"0 MouseMove 500 250\n0 Scroll 0 1", ""},
        {"0 ButtonDown 1 100 100\n1 ButtonUp 1 100 100", "Right 100 100;"},
        {"0 ButtonDown 1 500 250\n1 ButtonUp 1 500 250", ""},
        {"0 TouchDown 1 995 250\n3 TouchUp 1 995 250", "Touch 995 250;Edge -1;Edge -1;Edge -1;"},
        {"0 KeyDown Escape\n4 KeyUp Escape", "Back;"}};
    for (const auto& [record, hooks] : cases)
        EXPECT_EQ(Play(record), hooks) << record;
}

TEST_F(PlaySpaceTest, AClickIsOneAlsoWhenAFrameLastsLonger)
{
    Clock::SetStep(0.5);
    EXPECT_EQ(Play("0 ButtonDown 0 100 100\n0 ButtonUp 0 100 100"), "Touch 100 100;Click 100 100;");
}

TEST_F(PlaySpaceTest, ASecondFingerPausesADrag)
{
    space->screenClick = space->screenSize = false;
    space->screenDrag = true;
    EXPECT_EQ(Play("0 TouchDown 1 100 100\n2 TouchDown 2 200 100\n4 TouchUp 1 100 100\n5 TouchUp 2 200 100"),
              "DragEnter;Drag;Drag;DragExit;");
}

TEST_F(PlaySpaceTest, AStickReportsOnlyDuringPlayAndEntersAndExitsInPairs)
{
    SystemInput& input = SystemInput::Get();
    input.lo = true;
    input.lh = input.lv = -1;
    Run(1);
    space->StartPlay();
    Run(1);
    space->EndPlay();
    input.lo = false;
    Run(1);
    EXPECT_EQ(space->heard, "Enter;Stick 225;Exit;");
}

TEST_F(PlaySpaceTest, TheDesktopReaderSteersWithTheKeys)
{
    space->StartPlay();
    space->Object().SetActive(false);
    const Connection reading = Frame::At(Frame::Step::Tweens, [&] { space->ReadDesktop(); });
    EXPECT_EQ(Play("0 KeyDown d\n1 KeyUp d\n2 ButtonDown 1 100 100\n3 ButtonUp 1 100 100"),
              "Stick 90;Enter;Exit;Right 100 100;");

    // The right stick is the mouse, seen from the middle of the screen.
    NotingControl control;
    space->SetControl(&control);
    space->leftRocker = space->screenClick = false;
    space->rightRocker = true;
    Play("0 MouseMove 750 250\n1 ButtonDown 0 750 250\n2 ButtonUp 0 750 250\n2 MouseMove 500 250");
    EXPECT_EQ(control.heard, "Stick 0.5 0;Stick 0.5 0;Enter;Stick 0.5 0;Exit;");
}

}}
