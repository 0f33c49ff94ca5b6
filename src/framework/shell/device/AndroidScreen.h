#pragma once

// The phone's window: its status bar and the room around the camera.
namespace Qel::AndroidScreen {

void HideStatusBar();
void ShowStatusBar();
// Whether the picture reaches below the camera.
void SafeArea(bool isSetNotchScreen);

}
