/*
 * Gives the server settings their text form: names for the two enums, a line for the log and the
 * table of fields by which the settings are loaded. The struct only holds values;
 * ConnectManager::LoadSettings passes them on to the clients.
 */
#include "framework/client/CorvaneServerSettings.h"

#include "engine/base/text/Format.h"

// The parameter only selects the overload; its value is not read. The numbers must equal those of
// the enum, here 0 to 2.
std::span<const EnumName> Qel::Corvane::Network::NamesOf(LogLevel)
{
    static constexpr EnumName names[] = {{0, "Error"}, {1, "Info"}, {2, "Debug"}};
    return names;
}

namespace Qel {

std::span<const EnumName> NamesOf(CorvaneServerSettings::HostingOption)
{
    // Starts at 1 like the enum, so 0 has no name.
    static constexpr EnumName names[] = {{1, "OfflineMode"}, {2, "OnlineMode"}};
    return names;
}

void CorvaneServerSettings::SetAppInfo(std::string appId, std::string version, std::string token)
{
    // Changes this object only. ConnectManager copies the host type into its own offline flag when
    // it loads, so a later call here does not switch a running program online.
    HostType = HostingOption::OnlineMode;
    AppId = std::move(appId);
    Version = std::move(version);
    Token = std::move(token);
}

std::string CorvaneServerSettings::ToString() const
{
    return Format("ServerSettings: {0} {1}", HostType, GameServerAddress);
}

const FieldTable& CorvaneServerSettings::Fields()
{
    using S = CorvaneServerSettings;
    // Built once, at the first call. A field left out of this table could not be filled by name
    // and would keep its default from the header.
    static const FieldTable table =
        FieldTable::Of<S>("CorvaneServerSettings")
            .Add("AppId", &S::AppId, "Id of the application, sent to both servers")
            .Add("Version", &S::Version, "Its version, sent to both servers")
            .Add("Token", &S::Token, "Its token, sent to both servers")
            .Add("HostType", &S::HostType, "Whether the servers are used at all")
            .Add("GameServerAddress", &S::GameServerAddress, "Host and port of the game server")
            .Add("CenterServerAddress", &S::CenterServerAddress, "Host and port of the center server")
            .Add("ProtocolPrefix", &S::ProtocolPrefix, "ws, or wss for encrypted connections")
            .Add("Logging", &S::Logging, "Debug also logs the user record and each networked object")
            .Add("NetworkLogging", &S::NetworkLogging, "The program does not read it")
            .Add("PositionXYZ", &S::PositionXYZ, "The program does not read it")
            .Add("PositionAccuracy", &S::PositionAccuracy, "Decimal places of positions on the wire");
    return table;
}

}
