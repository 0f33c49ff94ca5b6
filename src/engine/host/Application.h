#pragma once

#include "engine/base/Signal.h"

#include <functional>
#include <string>
#include <string_view>

// The running program as the system sees it.
namespace Application {

// Notices come in the first step of a frame, to the subscribers and then to all active components. Any thread
// may tell them.
void TellPause(bool paused);
void TellFocus(bool focused);
Signal<bool>& Paused();
Signal<bool>& Focused();

// The frame that follows is the last one: everybody is told in it.
void Quit();
Signal<>& Quitting();
bool HasQuit();

// The address that opened the program, handed on as text; empty without one. Later ones also raise the
// signal.
void OpenLink(std::string address);
const std::string& Link();
Signal<const std::string&>& LinkOpened();

// In the system's browser. Anything but an "http" or "https" address is refused.
bool OpenAddress(const std::string& address);
// In place of the system's browser.
void SetBrowser(std::function<bool(const std::string& address)> browser);

// Connects the notices to the frame.
void Start();

}
