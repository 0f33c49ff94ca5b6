#pragma once

#include "framework/shell/device/ChannelSettings.h"

#include <memory>
#include <string>

// The platform that also updates the program and keeps minors to their playing times. Main thread.
namespace Qel::TapTap {

// Its kit on a phone. This machine has none: each request is told in the log and does nothing.
class Kit
{
public:
    virtual ~Kit() = default;

    virtual void Init(const ChannelInfo& channel);
    // The player is in the game: times are kept from now on.
    virtual void Login(const std::string& userId);
    virtual void NeedUpdate();
};

Kit& Get();
void Use(std::unique_ptr<Kit> kit);

}
