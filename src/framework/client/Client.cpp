/*
 * Offers the rest of the program one set of functions over the game client, the center client and
 * ConnectManager, which own all the state but the two listeners. Start comes first: it binds the
 * channels and loads the settings that Connect needs. Connect then opens the game connection, and
 * the state and time queries read mostly from the game client. Offline mode is asked first in many
 * of them, so that the game can run as if connected.
 */
#include "framework/client/Client.h"

#include "framework/client/CorvaneServerSettings.h"
#include "framework/client/logic/DispatchManager.h"
#include "framework/client/logic/channels/AreaConnect.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/ChatService.h"
#include "framework/client/logic/channels/RoomConnect.h"
#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/client/logic/map/ChessService.h"
#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/client/network/Quorrin.h"

namespace Qel::Corvane {

using Logic::ConnectManager::CenterClient;
using Logic::ConnectManager::GameClient;

void Client::Start()
{
    Logic::DispatchManager::Start();
    // The number is the namespace's address on the game connection, so it has to agree with the
    // server's; they are not consecutive, as the last one is 10.
    Logic::AuthConnect::Init(Of(0));
    Logic::SceneConnect::Init(Of(1));
    Logic::RoomConnect::Init(Of(2));
    Logic::TeamConnect::Init(Of(3));
    Logic::CooperateConnect::Init(Of(4));
    Logic::AreaConnect::Init(Of(10));
    // The network thread reads the table of services, so it is filled only once.
    static std::once_flag registered;
    // Unlike the channels above, which a second Start would bind again, the services are
    // registered a single time per process.
    std::call_once(registered, [] {
        Logic::ChatService::Register(CenterClient(), 1);
        Logic::SyncService::Register(CenterClient(), 2);
        Logic::ChessService::Register(CenterClient(), 3);
    });
    DefaultSettings();
}

Network::NetworkListener& Client::Listener()
{
    // Created on first use and never destroyed, so the reference stays valid even while the
    // program shuts down.
    static auto& listener = *new Network::NetworkListener;
    return listener;
}

Network::NetworkListener& Client::CenterListener()
{
    static auto& listener = *new Network::NetworkListener;
    return listener;
}

Network::Namespace& Client::Of(uint8_t number)
{
    return GameClient().Of(number);
}

Network::LumbrelProxy& Client::Register(uint8_t number, Network::ServiceListener& service)
{
    return CenterClient().Register(number, service);
}

CorvaneServerSettings* Client::DefaultSettings(const std::string& file)
{
    return Logic::ConnectManager::LoadSettings(file);
}

void Client::BindCustom(Network::ClientIpCustom* custom)
{
    Logic::ConnectManager::SetCustom(custom);
}

void Client::BindCenter(const std::string& address)
{
    if (const CorvaneServerSettings* settings = Logic::ConnectManager::ServerSettings())
        CenterClient().SwitchConnect(settings->ProtocolPrefix + "://" + address);
}

bool Client::Connect()
{
    // An address given earlier through BindCenter is kept; the one from the settings only fills
    // the gap.
    if (!CenterClient().HasUrl())
        CenterClient().SwitchConnect(Logic::ConnectManager::GetCenterServerAddress());
    return Logic::ConnectManager::Connect(Listener(), CenterListener());
}

void Client::Reconnect()
{
    GameClient().Reconnect();
}

void Client::ReconnectCenter()
{
    CenterClient().Reconnect();
}

void Client::Disconnect()
{
    // Offline there is no connection to close, so leaving the mode is all there is to do; a second
    // call would then close.
    if (OfflineMode())
        SetOfflineMode(false);
    else
        Close();
}

bool Client::OfflineMode()
{
    return Logic::ConnectManager::IsOffline();
}

void Client::SetOfflineMode(bool offline)
{
    Logic::ConnectManager::SetOffline(offline);
}

bool Client::Connected()
{
    return OfflineMode() || GameClient().IsConnected();
}

bool Client::IsRunning()
{
    return OfflineMode() || GameClient().IsRuning();
}

bool Client::IsSilent()
{
    // Either server is enough to report silence, whereas Connected and IsRunning ask the game
    // client alone.
    return !OfflineMode() && (GameClient().IsSilent() || CenterClient().IsSilent());
}

int64_t Client::PingTime()
{
    return GameClient().PingTime;
}

int64_t Client::ServerMillisecond()
{
    // The offline clock counts from the program's start and not from 1970, so times taken before
    // and after a change of mode can't be compared.
    return OfflineMode() ? Logic::ConnectManager::LocalTimestamp() : GameClient().ServerTimestamp();
}

int64_t Client::LocalMillisecond()
{
    return GameClient().LocalTimestamp();
}

int64_t Client::LocalTimestamp()
{
    return LocalMillisecond() / 1000;
}

int64_t Client::LastTimestamp()
{
    return GameClient().LastTimestamp / 1000;
}

int64_t Client::LastPingTimestamp()
{
    return GameClient().LastPingTimestamp / 1000;
}

int64_t Client::FixTimestamp(int64_t seconds)
{
    // The difference is cut to whole seconds toward zero: with 2500 ms, 100 becomes 98.
    // FixMillisecond keeps the rest: 100000 becomes 97500.
    return seconds - GameClient().DiffTimestamp / 1000;
}

int64_t Client::FixMillisecond(int64_t milliseconds)
{
    return milliseconds - GameClient().DiffTimestamp;
}

}
