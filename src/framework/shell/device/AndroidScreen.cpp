/*
 * Sets the window's flags on the UI thread, so the change may come after the call has returned.
 */
#include "framework/shell/device/AndroidScreen.h"

#include "engine/base/Log.h"
#include "engine/host/Android.h"
#include "engine/host/Device.h"

namespace Qel::AndroidScreen {

// The numbers are the phone's.
constexpr uint32_t forceNotFullScreen = 0x800;
constexpr uint32_t translucentStatus = 0x04000000;
constexpr uint32_t layoutInScreen = 0x100;

void HideStatusBar()
{
    Android::Get().RunOnUiThread([] {
        // The flags are read here, just before they are written, and the other bits stay: 0x900
        // becomes 0x100.
        Device::SetWindowFlags(Device::WindowFlags() & ~forceNotFullScreen);
        Log::Info("hide status bar");
    });
}

void ShowStatusBar()
{
    Android::Get().RunOnUiThread([] {
        Device::SetWindowFlags(Device::WindowFlags() | forceNotFullScreen);
        Log::Info("show status bar");
    });
}

void SafeArea(bool isSetNotchScreen)
{
    Android::Get().RunOnUiThread([isSetNotchScreen] {
        Device::SetWindowFlags(isSetNotchScreen ? translucentStatus : layoutInScreen);
    });
}

}
