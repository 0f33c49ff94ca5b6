/*
 * Logs three warnings into a console that holds two, then sends it key presses and runs a frame
 * after each to see whether it shows. The rows of the key table depend on each other, since every
 * press starts from the visibility the row before it left behind.
 */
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
    // Each row holds the key, whether text is being typed, and whether the console shows
    // afterwards. Typing stops the key from opening a closed console (third row) but not from
    // closing an open one (second row).
    const std::tuple<Key, bool, bool> presses[] = {{Key('`'), false, true},
                                                   {Key('`'), true, false},
                                                   {Key('`'), true, false},
                                                   {Key('`'), false, true},
                                                   {Key::Escape, false, false}};
    for (const auto& [key, isTyping, visible] : presses)
    {
        isTyping ? Input::StartTextEntry({}) : Input::StopTextEntry();
        Input::Feed({InputEvent::Kind::KeyDown, int32_t(key), {}, {}});
        Input::Feed({InputEvent::Kind::KeyUp, int32_t(key), {}, {}});
        Input::BeginFrame();
        Frame::Run();
        EXPECT_EQ(console->IsVisible(), visible);
        EXPECT_FALSE(Input::IsKeyDown(Key::Escape)) << "the page below would take it too";
        Input::BeginFrame();
    }
}
