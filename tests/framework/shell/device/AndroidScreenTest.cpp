/*
 * Changes the window one step after another and compares the device's complete flags each time.
 * Showing the status bar adds 0x800 to 0x04000000, and hiding it takes just that away.
 */
#include "framework/shell/device/AndroidScreen.h"

#include "engine/host/Device.h"
#include "engine/run/MainThread.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(AndroidScreen, SetsTheFlagsOfTheWindow)
{
    const std::pair<void (*)(), uint32_t> steps[] = {
        {[] { AndroidScreen::SafeArea(true); }, 0x04000000}, {AndroidScreen::ShowStatusBar, 0x04000800},
        {AndroidScreen::HideStatusBar, 0x04000000},          {AndroidScreen::ShowStatusBar, 0x04000800},
        {[] { AndroidScreen::SafeArea(false); }, 0x100},
    };
    for (const auto& [change, flags] : steps)
    {
        change();
        // The flags change in work posted to the main thread, so they can be compared only after
        // it has run.
        MainThread::RunPosted();
        EXPECT_EQ(Device::WindowFlags(), flags);
    }
    Device::Use({});
}
