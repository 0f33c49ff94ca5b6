/*
 * Answers for Steam without using it: never running under it, every sign-in refused, nothing to do
 * at a logout.
 */
#include "framework/bridges/social/Steam.h"

namespace Qel::Steam {

bool Steam::In()
{
    return false;
}

void Steam::Init(const std::string& channelId)
{
    LoadSocialAsset<SteamSettings>();
    Log::NotAnError(channelId == "steam" ? "SteamSettings  distable"
                                         : "SteamSettings  channel is error:" + channelId);
}

Task<> User::Logout()
{
    co_return;
}

}
