#include "framework/startup/link/ServerLink.h"

#include "engine/base/Clock.h"
#include "engine/run/Tasks.h"
#include "framework/client/Client.h"
#include "framework/client/CorvaneServerSettings.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/client/network/Quorrin.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Game.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/shell/services/AddressService.h"
#include "framework/shell/services/Manager.h"
#include "framework/shell/services/ServerAddresses.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectUpdate.h"
#include "framework/startup/StartupFlow.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/link/ServerPushes.h"
#include "framework/startup/link/Subscriptions.h"

namespace Qel::Project {

namespace Client = Corvane::Client;
using Corvane::Logic::ConnectManager::ServerSettings;

namespace {

struct LinkState
{
    // Being repaired, or given up. The page hears of a good end when both links are well.
    bool isGameLost = false;
    bool isCenterLost = false;
    // The client's state does not tell this from an attempt that is under way.
    bool isGameGivenUp = false;
    Subscriptions heard;
};

LinkState& GetLinkState()
{
    static LinkState state;
    return state;
}

class Resolver final : public Corvane::Network::ClientIpCustom
{
public:
    std::optional<Uri> GetAddress(const std::string& host) override
    {
        return AddressService::KeptAddress(host);
    }
};

std::string HostOf(const std::string& address)
{
    const auto uri = Uri::Parse("http://" + address);
    return uri ? uri->host : "";
}

Task<> ConnectFirst()
{
    Client::DefaultSettings();
    if (const auto& setting = Environment())
        Client::UpdateLink(setting->gameLink, setting->centerLink, setting->protocol);
    if (const CorvaneServerSettings* settings = ServerSettings())
    {
        const std::string game = HostOf(settings->GameServerAddress);
        const std::string center = HostOf(settings->CenterServerAddress);
        constexpr double patience = 3;
        std::vector asked = {AddressService::GetAddress(game)};
        if (center != game)
            asked.push_back(AddressService::GetAddress(center));
        co_await Tasks::WithLimit(Tasks::All(std::move(asked)), patience).Ended();
        for (const std::string& host : {game, center})
        {
            // If the service gave none, each connection asks again.
            std::optional<Uri> address;
            ServerAddresses::Get().Find(host, address);
            Log::Info("auto:{0}->{1}", host, address ? address->text : "");
        }
    }
    if (!Client::Connect())
        FailConnect();
}

Task<> TellServiceStatus()
{
    const CorvaneServerSettings* settings = ServerSettings();
    if (!settings)
        co_return;
    const auto status = co_await AddressService::GetServiceStatus(HostOf(settings->GameServerAddress));
    if (status)
        Tell(SystemMessage::Ids().ServiceStatus, *status);
}

void OnConnect(bool success)
{
    AnalyticsManager::Event(success ? "clientConnectSuccess" : "clientConnectFail");
    if (success)
    {
        Tell(SystemMessage::Ids().ConnectSuccess);
        ResumeLogin();
        FinishConnect();
        return;
    }
    Tell(SystemMessage::Ids().ConnectFail);
    FailConnect();
    TellServiceStatus().Detach();
    LogTools::Error("Server connect fail");
}

void OnReconnect(bool success)
{
    if (success)
    {
        Tell(SystemMessage::Ids().ReconnectSuccess);
        ResumeLogin();
        FinishConnect();
        return;
    }
    Tell(SystemMessage::Ids().ReconnectFail);
    FailConnect();
    LogTools::Error("Server connect fail");
}

// Others may go on under the name of a server that was given up.
void LeaveServer(std::string CorvaneServerSettings::* address)
{
    const CorvaneServerSettings* settings = ServerSettings();
    if (!settings)
        return;
    const std::string host = HostOf(settings->*address);
    // Where both servers have one name, the game's link chooses: a second choice might lead back.
    if (address == &CorvaneServerSettings::CenterServerAddress && host == HostOf(settings->GameServerAddress))
        return;
    std::optional<Uri> known;
    if (ServerAddresses::Get().Find(host, known))
        AddressService::GetAddress(host).Detach();
}

// The step may use the client, which is at work while it tells.
void Queue(void (*step)(bool), bool success)
{
    ProjectUpdate::Get().Call([step, success] { step(success); });
}

void BindAddresses(Subscriptions& heard)
{
    const auto leave = [&heard](Corvane::Network::NetworkListener& link, auto address) {
        for (auto* event : {&link.OnConnectEvent, &link.OnReconnectEvent})
            heard.Add(*event, [address](bool success) {
                if (!success)
                    LeaveServer(address);
            });
    };
    leave(Client::Listener(), &CorvaneServerSettings::GameServerAddress);
    leave(Client::CenterListener(), &CorvaneServerSettings::CenterServerAddress);
}

void BindGame(Subscriptions& heard)
{
    auto& link = Client::Listener();
    heard.Add(link.OnConnectEvent, [](bool success) {
        LogTools::Info("[ SOCKET ] connect:{0}", success);
        GetLinkState().isGameLost = GetLinkState().isCenterLost = false;
        Queue(OnConnect, success);
    });
    heard.Add(link.OnReconnectingEvent, [] {
        LogTools::Info("[ SOCKET ] reconnecting");
        GetLinkState().isGameLost = true;
        GetLinkState().isGameGivenUp = false;
        ProjectUpdate::Get().Send(SystemMessage::Ids().Reconnecting);
    });
    heard.Add(link.OnReconnectEvent, [](bool success) {
        LogTools::Info("[ SOCKET ] reconnect:{0}", success);
        Log::NotAnError("reconnect 1->{0}", success);
        GetLinkState().isGameLost = GetLinkState().isGameGivenUp = !success;
        if (!success || !GetLinkState().isCenterLost)
            Queue(OnReconnect, success);
    });
}

void BindCenter(Subscriptions& heard)
{
    auto& link = Client::CenterListener();
    heard.Add(link.OnConnectEvent, [](bool success) {
        LinkState& state = GetLinkState();
        LogTools::Info("[ SOCKET ] Lumbrel connect:{0}", success);
        Log::NotAnError("center reconnect {0}:{1}->{2}", state.isCenterLost, state.isGameLost, success);
        // A first connection is no concern of the page, and a lost game link speaks for both.
        if (state.isCenterLost && !state.isGameLost)
            Queue(OnReconnect, success);
        state.isCenterLost = !success && (state.isCenterLost || state.isGameLost);
    });
    const auto onLost = [] {
        LogTools::Info("[ SOCKET ] Lumbrel reconnecting");
        // Only once: a battle that goes on without the link is not to be left at each attempt.
        const bool isKnown = std::exchange(GetLinkState().isCenterLost, true);
        if (!isKnown && !GetLinkState().isGameLost)
            ProjectUpdate::Get().Send(SystemMessage::Ids().Reconnecting);
    };
    heard.Add(link.OnReconnectingEvent, onLost);
    heard.Add(link.OnReconnectEvent, [](bool success) {
        LogTools::Info("[ SOCKET ] Lumbrel reconnect:{0}", success);
        Log::NotAnError("reconnect 2->{0}", success);
        GetLinkState().isCenterLost = !success;
        if (!success || !GetLinkState().isGameLost)
            Queue(OnReconnect, success);
    });
    const auto onWell = [] {
        if (std::exchange(GetLinkState().isCenterLost, false) && Client::Connected())
            Queue(OnReconnect, true);
    };
    // A lost link that its last service has left never reconnects, so the page must not wait for it.
    heard.Add(link.OnDisconnectEvent, onWell);
    // Of a restart without a pause only the services hear. To a game with shared objects it is a lost link.
    auto& objects = Corvane::Logic::SyncService::Listener();
    heard.Add(objects.OnReconnectingEvent, onLost);
    heard.Add(objects.OnReconnectEvent, [onWell](bool success) {
        if (success)
            onWell();
    });
}

}

void BindGameServerEvent()
{
    Client::Start();
    // After a maintenance answers may take 20 seconds. Who hears too early that a deed has failed does it
    // again and pays twice, and a guest's only valid token may be in the answer to his sign-in.
    Corvane::Logic::ConnectManager::GameClient().Timeout = 25000;
    Client::SetOfflineMode(Single());
    Subscriptions& heard = GetLinkState().heard;
    heard.Add(Game::single->LanguageChanged, ChangeLocation);
    BindGame(heard);
    BindCenter(heard);
    BindAddresses(heard);
    BindServerPushes(heard);
}

void UseAddressService()
{
    static Resolver resolver;
    Client::BindCustom(&resolver);
}

void AutoIp()
{
    if (ServerAddresses::Get().Begin())
        ConnectFirst().Detach();
}

void ConnectAgain()
{
    using Corvane::Network::ConnectionState;
    if (Corvane::Logic::ConnectManager::GameClient().State() == ConnectionState::Disconnected)
        Client::Connect();
    else if (GetLinkState().isGameGivenUp)
        Reconnect();
}

void Reconnect()
{
    Client::Reconnect();
    Client::ReconnectCenter();
}

void SwitchServer()
{
    if (Environment())
        Manager::SetDomain(Environment()->gameLink);
    Client::Close();
}

void ChangeLocation()
{
    Corvane::Logic::AuthConnect::Location(std::string(Localization::Instance().GetLanguageAbbreviation()),
                                          Clock::LocalOffset() / 3600);
}

}
