#pragma once

#include "engine/base/values/Value.h"

#include <functional>
#include <string>

// Calls of the game's own Android classes.
namespace Qel::AndroidSdk {

// Calls a static method on the phone's UI thread. A failure is logged, and the callback runs on the main
// thread.
void Post(std::string className, std::string method, ValueArray arguments, std::function<void()> failed = {});
// Before a call that the player would see on a phone: on the desktop, says that a stand-in answers.
void Announce(const std::string& className);

}
