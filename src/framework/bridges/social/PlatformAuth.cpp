/*
 * Gives the optional services of a platform a finished answer with code 0, which is not SUCCESS,
 * so a provider overrides just what it offers.
 */
#include "framework/bridges/social/PlatformAuth.h"

namespace Qel::SocialManager {

Task<Answer> PlatformAuth::Real()
{
    return Refused("no support");
}

Task<Answer> PlatformAuth::SubmitLeaderboard(std::string, int32_t)
{
    return Refused("no support");
}

Task<Answer> PlatformAuth::AddAchievement(std::string, int32_t)
{
    return Refused("no support");
}

Task<Answer> PlatformAuth::DirectShare(Share)
{
    return Refused("no support");
}

Task<Answer> Refused(std::string errorMsg)
{
    co_return Answer{.errorMsg = std::move(errorMsg)};
}

}
