#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>

namespace Qel {

// What the desktop's stand-ins for the platforms' kits answer. Read from the settings asset "KitSettings",
// then from "kits.json" beside the program. The Android classes have their answers in DeviceSettings.
struct KitSettings
{
    enum class Ad : int32_t
    {
        Panel, // the player watches it to its end, or closes it early
        Reward,
        Skip,
        LoadFails,
        ShowFails,
        Silent
    };
    enum class SignIn : int32_t
    {
        Accept,
        Cancel,
        Fail,
        Silent
    };

    float delay = 0.2f;
    Ad ad = Ad::Panel;
    float adSeconds = 5;
    SignIn signIn = SignIn::Accept;
    bool signedIn = false;
    std::string openId = "stand-in";
    std::string nickName = "Stand-in";
    std::string accessToken = "test-token";
    int32_t playTimeCode = 500;
    int32_t ageRange = 18;
    int32_t minutesLeft = 60;

    static const FieldTable& Fields();
    // The ones in force; tests change them.
    static KitSettings& Get();
};
std::span<const EnumName> NamesOf(KitSettings::Ad);
std::span<const EnumName> NamesOf(KitSettings::SignIn);

}
