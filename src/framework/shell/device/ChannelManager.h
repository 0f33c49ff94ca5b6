#pragma once

#include "engine/run/Task.h"
#include "framework/shell/device/ChannelSettings.h"

// The channel by which the program reached this device. Main thread.
namespace Qel::ChannelManager {

// Asks the device. Done when Info holds the answer, after 5 seconds at the latest.
Task<> Init();
// The record of the settings, with the id that the device told; an empty one for an unknown channel or when
// the device tells none.
const ChannelInfo& Info();

}
