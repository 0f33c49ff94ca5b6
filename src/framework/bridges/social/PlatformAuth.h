#pragma once

#include "engine/run/Task.h"
#include "framework/core/settings/Platforms.h"

#include <map>
#include <string>

namespace Qel::SocialManager {

constexpr int32_t SUCCESS = 200;

// What a platform knows of the player. It may hold secrets and never reaches a log.
using Message = std::map<std::string, std::string>;

struct Answer
{
    int32_t code = 0;
    Message message = {}; // of a sign-in
    std::string errorMsg = {};
};

struct Share
{
    std::string title;
    std::string imagePath;
    std::string description;
    std::string targetUrl;
    std::string videoUrl;
};

// What a platform offers on this machine.
struct Capabilities
{
    bool isInstall = false;
    bool isShared = false;
    bool isLeaderboard = false;
    bool isAchievement = false;
    bool isReal = false;
};

// One platform to sign in with. Main thread. What it does not override answers code 0 and "no support".
class PlatformAuth
{
public:
    virtual ~PlatformAuth() = default;

    // Whether the player is signed in already; asked without any screen.
    virtual Task<Answer> IsAuthorized() = 0;
    virtual Task<Answer> Authorize() = 0;
    virtual Task<Answer> Real();
    virtual Task<Answer> SubmitLeaderboard(std::string key, int32_t value);
    virtual Task<Answer> AddAchievement(std::string key, int32_t value);
    virtual Task<Answer> DirectShare(Share share);
    virtual Task<> Logout() = 0;
};

// Code 0 with this text.
Task<Answer> Refused(std::string errorMsg = {});

}
