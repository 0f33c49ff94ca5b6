/*
 * Checks a file of settings against the class it is named after, then packs its text unchanged.
 * The list classes joins each known class with its field table and a function that tries the
 * settings on it. PackSettings searches this list by class name, and SettingsTables hands out the
 * field tables from the same list, so one new entry serves both.
 */
#include "engine/host/Device.h"
#include "framework/bridges/ads/AdSettings.h"
#include "framework/bridges/kits/KitSettings.h"
#include "framework/bridges/social/SocialSettings.h"
#include "framework/client/CorvaneServerSettings.h"
#include "framework/core/LogSettings.h"
#include "framework/core/settings/BuffTools.h"
#include "framework/core/settings/FormationTools.h"
#include "framework/core/settings/ReplaceTools.h"
#include "framework/core/settings/ScreenTools.h"
#include "framework/core/settings/SoundTools.h"
#include "framework/core/settings/TipTools.h"
#include "framework/shell/content/AppMainifestSettings.h"
#include "framework/shell/device/AnalyticsSettings.h"
#include "framework/shell/device/AppNameSettings.h"
#include "framework/shell/device/ChannelSettings.h"
#include "framework/shell/services/ManagerSettings.h"
#include "framework/shell/services/OfflineDataSettings.h"
#include "screens/start/LinkSettings.h"
#include "tools/packer/FileContext.h"
#include "tools/packer/Steps.h"

#include <algorithm>

namespace {

// Plain function pointers, so that classes with nothing in common fit into one array.
struct SettingsClass
{
    const FieldTable& (*fields)();
    void (*check)(const Json& settings, FieldContext& context);
};

// Reads the settings into a fresh record that is then dropped; what counts is what the reading
// reports to the context. The lambda captures nothing, which lets it become a function pointer.
template <class T>
constexpr SettingsClass Describe = {&T::Fields, [](const Json& settings, FieldContext& context) {
                                        T record;
                                        T::Fields().Read(&record, settings, context);
                                    }};

// All that there are: a file is named after its class.
constexpr SettingsClass classes[] = {
    Describe<Qel::AdSettings>,
    Describe<Qel::AnalyticsSettings>,
    Describe<Qel::AppMainifestSettings>,
    Describe<Qel::AppNameSettings>,
    Describe<Qel::BuffSettings>,
    Describe<Qel::ChannelSettings>,
    Describe<Qel::CorvaneServerSettings>,
    Describe<DeviceSettings>,
    Describe<Qel::FormationSettings>,
    Describe<LinkSettings>,
    Describe<Qel::LogSettings>,
    Describe<Qel::KitSettings>,
    Describe<Qel::ManagerSettings>,
    Describe<Qel::OfflineDataSettings>,
    Describe<Qel::ReplaceSettings>,
    Describe<Qel::ScreenSettings>,
    Describe<Qel::SocialSettings>,
    Describe<Qel::SoundSettings>,
    Describe<Qel::SteamSettings>,
    Describe<Qel::TapTapSettings>,
    Describe<Qel::TipSettings>,
};

}

std::vector<const FieldTable*> SettingsTables()
{
    std::vector<const FieldTable*> tables;
    for (const SettingsClass& known : classes)
        tables.push_back(&known.fields());
    return tables;
}

void PackSettings(SourceFile& file)
{
    // The name comes from the field table, not from the C++ type, so a file must carry the name
    // given there.
    const auto nameOf = [](const SettingsClass& known) { return known.fields().ClassName(); };
    const auto found = std::ranges::find(classes, file.Name(), nameOf);
    if (found == std::end(classes))
    {
        // Collected only for the message, so that the author sees which names would have been
        // right.
        std::vector<std::string_view> valid;
        std::ranges::transform(classes, std::back_inserter(valid), nameOf);
        return file.MistakenName(file.Name(), "is no class of settings", valid);
    }
    FileContext context(file);
    const Json& settings = context.Document();
    if (settings.IsMissing())
        return;
    // Comes before the text is added, though the text is added whatever the check reports.
    found->check(settings, context);
    file.Add(AssetKind::Settings, file.Bytes());
}
