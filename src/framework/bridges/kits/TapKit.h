#pragma once

#include "engine/run/Task.h"

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>

namespace Qel {

// The failure of a task of TapKit.
struct TapException : std::runtime_error
{
    static constexpr int32_t cancelled = 80002;

    TapException(int32_t code, const std::string& message) : std::runtime_error(message), code(code) {}
    int32_t code;
};

// What the game calls of TapTap: its sign-in, its update check and its play-time control. Tokens and profiles
// sign a player in and never reach a log.
class TapKit
{
public:
    struct Profile
    {
        std::string name;
        std::string avatar;
        std::string openid;
        std::string unionid;
    };
    struct PlayTimeConfig
    {
        std::string gameId;
        bool showSwitchAccount = false;
        bool useAgeRange = false;
    };
    // Called on any thread, also long after the check that it answers.
    using PlayTimeHandler = std::function<void(int32_t code, std::string errorMsg)>;

    virtual ~TapKit() = default;

    virtual void Init(const std::string& clientId) = 0;
    virtual void Init(const std::string& clientId, bool isCn, bool roundCorner) = 0;
    // Both give the access token as JSON text.
    virtual Task<std::string> Login() = 0;
    virtual Task<std::string> GetAccessToken() = 0;
    // From the service, and as it was stored last.
    virtual Task<std::optional<Profile>> FetchProfile() = 0;
    virtual Task<std::optional<Profile>> GetProfile() = 0;
    virtual void Logout() = 0;

    virtual Task<bool> UpdateGameAndFailToWebInTapTap(std::string appId, std::string webUrl) = 0;
    virtual Task<bool> UpdateGameAndFailToWebInTapGlobal(std::string appId, std::string webUrl) = 0;

    virtual void InitPlayTime(const PlayTimeConfig& config, PlayTimeHandler handler) = 0;
    virtual void StartupWithTapTap(const std::string& userId) = 0;
    virtual void EnterGame() = 0;
    virtual void LeaveGame() = 0;
    virtual void Exit() = 0;
    virtual int32_t AgeRange() const = 0;
    virtual int32_t RemainingTime() const = 0;
    virtual int32_t RemainingTimeInMinutes() const = 0;

    // On this machine, the stand-in.
    static TapKit& Get();
};

}
