#pragma once

#include "framework/bridges/kits/TapKit.h"

// TapTap's play-time control for minors, which China channels need. Main thread.
namespace Qel::TapTap::Antiaddiction {

struct RealInfo
{
    bool IsUnderAge = false;
    int32_t RemainingTime = 0;
    bool IsMoreTime = false;
    int32_t RemainingTimeInMinutes = 0;
};
// Gets nothing when the player has not been identified.
using Callback = std::function<void(const std::optional<RealInfo>& info)>;

void Init(const std::string& clientId);
bool IsSetUp();
// The callback replaces the earlier one and gets every answer of the kit from now on.
void Valid(const TapKit::Profile& profile, Callback callback);
RealInfo Info();

// These do nothing before Init.
void Enter();
void Leave();
void Exit();

}
