/*
 * Keeps one kit for the process, starting with the base Kit, so Get has something to return before
 * Use is called.
 */
#include "framework/bridges/TapTap.h"

#include "framework/core/LogTools.h"

namespace Qel::TapTap {

namespace {

std::unique_ptr<Kit>& Current()
{
    static std::unique_ptr<Kit> kit = std::make_unique<Kit>();
    return kit;
}

}

void Kit::Init(const ChannelInfo& channel)
{
    if (channel.channel == "taptap")
        LogTools::Warn("[ TAPTAP ] this machine has no kit of the platform");
}

void Kit::Login(const std::string& /*userId*/)
{
}

void Kit::NeedUpdate()
{
    LogTools::Warn("[ TAPTAP ] this machine can't ask for an update");
}

Kit& Get()
{
    return *Current();
}

void Use(std::unique_ptr<Kit> kit)
{
    // Ends the old kit and any reference to it from Get. The new one must not be null, as Get
    // dereferences it.
    Current() = std::move(kit);
}

}
