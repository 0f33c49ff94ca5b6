#include "framework/bridges/kits/KitSettings.h"

#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/tree/ProcessWide.h"

namespace Qel {

namespace {

// Exists so that ProcessWide can build the settings already loaded, while KitSettings itself stays
// plain data.
struct LoadedKitSettings : KitSettings
{
    LoadedKitSettings()
    {
        // The table describes KitSettings, so the readers get a pointer to that base and not to
        // this type.
        KitSettings* settings = this;
        Resources::ReadSettings("KitSettings", Fields(), settings);
        // Read second, so its values win: a delay of 1 here replaces the asset's delay or the
        // default 0.2. Without the file this step is skipped.
        if (const auto text = Files::Read(Folders::Program() + "/kits.json"))
            Resources::ReadSettingsText("kits.json", *text, Fields(), settings);
    }
};

}

std::span<const EnumName> NamesOf(KitSettings::Ad)
{
    // The numbers must follow the order of the enum, where LoadFails is 3.
    static constexpr EnumName names[] = {{0, "Panel"},     {1, "Reward"},    {2, "Skip"},
                                         {3, "LoadFails"}, {4, "ShowFails"}, {5, "Silent"}};
    return names;
}

std::span<const EnumName> NamesOf(KitSettings::SignIn)
{
    static constexpr EnumName names[] = {{0, "Accept"}, {1, "Cancel"}, {2, "Fail"}, {3, "Silent"}};
    return names;
}

const FieldTable& KitSettings::Fields()
{
    using S = KitSettings;
    static const FieldTable table =
        FieldTable::Of<S>("KitSettings")
            .Add("delay", &S::delay, "Seconds until a kit answers")
            .Add("ad", &S::ad, "How an ad ends; with Panel the player decides")
            .Add("adSeconds", &S::adSeconds, "How long the panel must be watched")
            .Add("signIn", &S::signIn, "How a sign-in with TapTap ends")
            .Add("signedIn", &S::signedIn, "TapTap knows the player from an earlier start")
            .Add("openId", &S::openId, "The player's id there")
            .Add("nickName", &S::nickName, "The player's name there")
            .Add("accessToken", &S::accessToken, "What the stand-in game server takes as proof")
            .Add("playTimeCode", &S::playTimeCode,
                 "The answer of the play-time control; 500 lets the player in")
            .Add("ageRange", &S::ageRange, "The lowest age of the player's age range")
            .Add("minutesLeft", &S::minutesLeft, "Play time that is left today");
    return table;
}

KitSettings& KitSettings::Get()
{
    // The reference is writable, and a change reaches every later reader; an ad already loading
    // keeps the outcome it read.
    return ProcessWide<LoadedKitSettings>::Get();
}

}
