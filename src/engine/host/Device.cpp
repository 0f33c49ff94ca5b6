/*
 * Answers questions about the machine from settings, with the real system as a fallback for model
 * and language. Start reads the settings and passes them to Use, which replaces the shared state
 * that the other functions read and write. What a phone would do with permissions, window flags
 * and packages is only recorded, logged or played through here.
 */
#include "engine/host/Device.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/text/Text.h"
#include "engine/host/Application.h"

#include <algorithm>
#include <cstdlib>

namespace {

struct DeviceState
{
    DeviceSettings settings;
    uint32_t windowFlags = 0;
    std::string installedPackage;
};

DeviceState& GetDeviceState()
{
    static DeviceState state;
    return state;
}

}

const FieldTable& DeviceSettings::Fields()
{
    // Built once and then shared. The names are the keys in the settings and may differ from the
    // members: {"reachable": false} sets isReachable.
    static const FieldTable table =
        FieldTable::Of<DeviceSettings>("DeviceSettings")
            .Add("version", &DeviceSettings::version, "Version text of the program")
            .Add("platform", &DeviceSettings::platform, "Name of the platform, as in \"Android\"")
            .Add("model", &DeviceSettings::model, "Device model; empty asks the machine")
            .Add("language", &DeviceSettings::language,
                 "System language, as in \"en\"; empty asks the system")
            .Add("reachable", &DeviceSettings::isReachable, "Whether the network counts as reachable")
            .Add("refusedPermissions", &DeviceSettings::refusedPermissions,
                 "Names of the permissions that are not granted")
            .Add("android", &DeviceSettings::android, "Answers of Android classes; see DesktopAndroid.h");
    return table;
}

void Device::Start()
{
    DeviceSettings settings;
    Resources::ReadSettings("DeviceSettings", DeviceSettings::Fields(), &settings);
    // Read second into the same object, so what device.json sets wins over the asset.
    if (const auto text = Files::Read(Folders::Program() + "/device.json"))
        Resources::ReadSettingsText("device.json", *text, DeviceSettings::Fields(), &settings);
    Use(std::move(settings));
}

void Device::Use(DeviceSettings settings)
{
    // Replaces the whole state: window flags go back to 0 and the installed package is forgotten.
    GetDeviceState() = {std::move(settings), 0, {}};
}

const DeviceSettings& Device::Settings()
{
    return GetDeviceState().settings;
}

std::string Device::Model()
{
    if (!Settings().model.empty())
        return Settings().model;
    // Linux gives the product name with a line break at its end, hence the trimming. A missing or
    // blank name becomes "PC".
    const auto name = Files::Read("/sys/class/dmi/id/product_name");
    const std::string_view trimmed = name ? Text::Trim(*name) : std::string_view();
    return trimmed.empty() ? "PC" : std::string(trimmed);
}

std::string Device::Language()
{
    if (!Settings().language.empty())
        return Settings().language;
    // In the order in which POSIX ranks them. "de_DE.UTF-8" gives "de", while "C.UTF-8" and
    // "POSIX" name no language and give "en". The length check makes sure that there are two
    // letters to cut.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* locale = std::getenv(variable); locale && std::string_view(locale).size() >= 2)
            return locale[0] == 'C' || locale[0] == 'P' ? "en" : Text::Lower({locale, 2});
    return "en";
}

bool Device::HasPermission(std::string_view name)
{
    // Granted unless listed as refused, so an unknown name counts as granted. The names must match
    // exactly.
    return std::ranges::count(Settings().refusedPermissions, name) == 0;
}

void Device::AskPermission(std::string_view name)
{
    Log::Info("This machine asks nobody for the permission {0}", name);
    // Both are queued and told in order in one frame, so components see the program leave and come
    // back as they would around a real request.
    Application::Pause(true);
    Application::Pause(false);
}

uint32_t Device::WindowFlags()
{
    return GetDeviceState().windowFlags;
}

void Device::SetWindowFlags(uint32_t flags)
{
    GetDeviceState().windowFlags = flags;
}

void Device::InstallPackage(const std::string& path)
{
    GetDeviceState().installedPackage = path;
    Log::Info("The package lies at {0}; this machine can't install it", path);
}

const std::string& Device::InstalledPackage()
{
    return GetDeviceState().installedPackage;
}
