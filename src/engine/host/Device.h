#pragma once

#include "engine/base/fields/FieldTable.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// What this machine answers in place of a phone. Read from the settings asset "DeviceSettings", then from
// "device.json" beside the program.
struct DeviceSettings
{
    std::string version = "1.0.0";
    std::string platform = "Linux";
    std::string model;
    std::string language;
    bool isReachable = true;
    std::vector<std::string> refusedPermissions;
    Json android;

    static const FieldTable& Fields();
};

// The machine that the program runs on.
namespace Device {

void Start();
// In place of what was read.
void Use(DeviceSettings settings);
const DeviceSettings& Settings();

std::string Model();
// Two lower-case letters, as in "en".
std::string Language();

bool HasPermission(std::string_view name);
// Shows the system's request, which takes the front from the program; it comes back with the answer. Here
// nobody is asked.
void AskPermission(std::string_view name);

// The flags of the phone's window; here they are only kept.
uint32_t WindowFlags();
void SetWindowFlags(uint32_t flags);

// Hands a stored package to the system's installer; here its path is kept and told.
void InstallPackage(const std::string& path);
const std::string& InstalledPackage();

}
