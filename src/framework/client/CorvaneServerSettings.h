/*
 * Holds the addresses, identity and log levels for the game and center servers as plain data.
 * Fields describes them for loading, and the NamesOf overloads give the enum values their texts.
 */
#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>

namespace Qel::Corvane::Network {

enum class LogLevel : int32_t
{
    Error,
    Info,
    Debug
};
std::span<const EnumName> NamesOf(LogLevel);

}

namespace Qel {

// The game and center servers, and how the program presents itself to them.
struct CorvaneServerSettings
{
    enum class HostingOption : int32_t
    {
        // Counting starts at 1, so a zero is neither option.
        OfflineMode = 1,
        OnlineMode = 2
    };

    std::string AppId;
    std::string Version;
    std::string Token;
    // Offline until the asset or SetAppInfo says otherwise.
    HostingOption HostType = HostingOption::OfflineMode;
    std::string GameServerAddress;
    std::string CenterServerAddress;
    // Put before "://" and the address, so it carries no separator itself.
    std::string ProtocolPrefix = "ws";
    Corvane::Network::LogLevel Logging = Corvane::Network::LogLevel::Error;
    Corvane::Network::LogLevel NetworkLogging = Corvane::Network::LogLevel::Error;
    int32_t PositionXYZ = 2;
    int32_t PositionAccuracy = 0;

    // Goes online as this application.
    void SetAppInfo(std::string appId, std::string version, std::string token);
    std::string ToString() const;

    static const FieldTable& Fields();
};
std::span<const EnumName> NamesOf(CorvaneServerSettings::HostingOption);

}
