/*
 * Sets up the game for tests that need it running, and gives them ways to let time pass. The
 * constructor prepares folders, clock, frames and screen before it starts the game, and the
 * destructor ends it while the data folder and the assets still exist. Tests step through a known
 * number of frames with RunFrames, or wait with RunUntil for answers from outside.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/host/Device.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"
#include "engine/view/ViewContent.h"
#include "engine/view/window/Screen.h"
#include "framework/shell/Game.h"
#include "tests/support/TestAssets.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

#include <chrono>
#include <thread>

// A running program without a window: packaged resources, an empty data folder, the root object. Each frame
// lasts a tenth of a second.
class ShellTest : public testing::Test
{
protected:
    static std::vector<PackEntry> Assets()
    {
        return {{"audiomixer", AssetKind::Mixer,
                 R"({"groups": ["BGM", "EFF"], "floats": {"ALL": 0, "BGM": 0, "EFF": 0}})"},
                {"screensettings", AssetKind::Settings, R"({"SizeItems": [{"name": "1280x720"}]})"}};
    }

    explicit ShellTest(std::vector<PackEntry> entries = Assets()) : assets(std::move(entries))
    {
        Folders::SetData(data.Path());
        Clock::SetStep(0.1);
        Frame::Start();
        // The fixture is built anew for each test, but the static makes the registration happen
        // once in the process.
        static const bool isRegistered = (ViewContent::Register(), true);
        (void)isRegistered;
        Screen::SetNative({1920, 1080}, 60);
        Qel::Game::Init();
    }
    ~ShellTest() override
    {
        Frame::Finish();
        Clock::SetStep(0);
    }

    static void RunFrames(int count)
    {
        for (int i = 0; i < count; i++)
            Frame::Run();
    }
    // Lets other threads and servers answer.
    template <class Condition>
    static bool RunUntil(Condition condition)
    {
        // Measured in real time, because the program's own clock moves in fixed steps however long
        // a frame takes.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!condition() && std::chrono::steady_clock::now() < end)
        {
            Frame::Run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Asks once more, so an answer in the last frame still counts. The condition must bear
        // being asked again after it was true.
        return condition();
    }

    // Valid until Frame::Finish, which clears the pointer.
    Qel::Game& game() { return *Qel::Game::single; }

    TestFolder data;
    TestAssets assets;
};
