#pragma once

#include "engine/base/calls/Signal.h"

#include <functional>
#include <string>

// The running program as the system sees it. Pause, focus and quit are told to all active components, in the
// first step of a frame.
namespace Application {

// Connects it to the frame.
void Start();

// Told in the next frame. On a phone the system does it, here the key F9 or a minimised window.
void Pause(bool paused);
// The frame that follows is the last one. Any thread.
void Quit();
bool HasQuit();
// The player has closed the window. It quits, unless a listener returns true: he has asked the player first.
void Close();
ResultSignal<bool>& Closing();

// The address that opened the program, handed on as text; empty without one. Each one raises the signal in
// the next frame. Any thread.
void OpenLink(std::string address);
const std::string& Link();
Signal<const std::string&>& LinkOpened();

// In the system's browser. Anything but an "http" or "https" address is refused.
bool OpenAddress(const std::string& address);
// In place of the system's browser.
void SetBrowser(std::function<bool(const std::string& address)> browser);

}
