/*
 * Connects the game to TapTap's play-time control and translates the kit's codes into RealInfo.
 * Init registers one handler with the kit, and Valid then stores the game's callback and starts
 * the check. The answers come back on the main thread and go to whichever callback is stored at
 * that moment. Exit clears it.
 */
#include "framework/bridges/social/Antiaddiction.h"

#include "engine/tree/ProcessWide.h"
#include "framework/bridges/kits/OnMainThread.h"
#include "framework/core/LogTools.h"

namespace Qel::TapTap::Antiaddiction {

namespace {

enum PlayTimeCode : int32_t
{
    LOGIN_SUCCESS = 500,
    PERIOD_RESTRICT = 1030,
    DURATION_LIMIT = 1050,
    AGE_LIMIT = 1100
};

struct PlayTime
{
    bool isSetUp = false;
    Callback callback;
    Lifetime life;
};

// The four known codes mean an identified player; others give nothing. At an age range of 18, code
// 1030 still sets IsUnderAge, and 1050 sets IsMoreTime.
std::optional<RealInfo> InfoFor(int32_t code)
{
    if (code != LOGIN_SUCCESS && code != PERIOD_RESTRICT && code != DURATION_LIMIT && code != AGE_LIMIT)
        return std::nullopt;
    RealInfo info = Info();
    info.IsUnderAge |= code == PERIOD_RESTRICT || code == AGE_LIMIT;
    info.IsMoreTime = code == DURATION_LIMIT;
    return info;
}

}

void Init(const std::string& clientId)
{
    PlayTime& playTime = ProcessWide<PlayTime>::Get();
    playTime.isSetUp = true;
    const auto handler = [&playTime](int32_t code, const std::string& errorMsg) {
        LogTools::Info("taptap anti code: {0} error Message: {1}", code, errorMsg);
        // Works on a copy, since the callback may itself call Valid or Exit and so replace the
        // stored one while it runs.
        if (const Callback callback = playTime.callback)
            callback(InfoFor(code));
    };
    TapKit::Get().InitPlayTime({.gameId = clientId, .useAgeRange = true},
                               OnMainThread(playTime.life, handler));
}

bool IsSetUp()
{
    return ProcessWide<PlayTime>::Get().isSetUp;
}

void Valid(const TapKit::Profile& profile, Callback callback)
{
    // Stored before the check starts, so that its answer finds the new callback.
    ProcessWide<PlayTime>::Get().callback = std::move(callback);
    TapKit::Get().StartupWithTapTap(profile.unionid);
}

RealInfo Info()
{
    const TapKit& kit = TapKit::Get();
    return {kit.AgeRange() < 16, kit.RemainingTime(), false, kit.RemainingTimeInMinutes()};
}

void Enter()
{
    if (IsSetUp())
        TapKit::Get().EnterGame();
}

void Leave()
{
    if (IsSetUp())
        TapKit::Get().LeaveGame();
}

void Exit()
{
    // What the kit still says concerns no later player.
    ProcessWide<PlayTime>::Get().callback = nullptr;
    if (IsSetUp())
        TapKit::Get().Exit();
}

}
