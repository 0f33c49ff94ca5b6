#include "framework/shell/developer/ConsoleLog.h"

#include "engine/view/input/InputEvent.h"
#include "tests/framework/shell/ShellTest.h"

using namespace Qel;

TEST_F(ShellTest, TheLogConsoleKeepsTheNewestLinesAndOpensWithItsKey)
{
    auto* console = SceneObject::New("console")->Add<ConsoleLog>();
    console->restrictLogCount = true;
    console->maxLogs = 2;
    for (const char* text : {"one", "two", "three"})
        Log::Warning(text);
    Frame::Run();
    ASSERT_EQ(console->Lines().size(), 2u);
    EXPECT_EQ(console->Lines().front().text, "two");
    for (const bool visible : {true, false})
    {
        Input::Feed({InputEvent::Kind::KeyDown, '`', {}, {}});
        Input::Feed({InputEvent::Kind::KeyUp, '`', {}, {}});
        Input::BeginFrame();
        Frame::Run();
        EXPECT_EQ(console->IsVisible(), visible);
        Input::BeginFrame();
    }
}
