/*
 * Owns the two server connections, their settings, the offline flag, the traffic counters and the
 * signals for the game, all in one State built at first use. LoadSettings must succeed before
 * Connect, since it supplies the addresses and hands the application's identity to both clients.
 * Connect opens only the game connection and merely prepares the center client's listener. Offline
 * mode and a running connection exclude each other, which SetOffline enforces.
 */
#include "framework/client/logic/ConnectManager.h"

#include "engine/base/files/Resources.h"
#include "framework/client/CorvaneServerSettings.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/client/network/NetworkListener.h"
#include "framework/client/network/Quorrin.h"

#include <vector>

namespace Qel::Corvane::Logic {

namespace {

struct State
{
    State()
    {
        gameClient.ReconnectTimes = 5;
        centerClient.ReconnectTimes = 5;
    }

    Network::Quorrin gameClient;
    Network::Lumbrel centerClient;
    std::unique_ptr<CorvaneServerSettings> settings;
    // Atomic because other threads read it while the main thread may be loading settings; the
    // settings object itself has no such protection.
    std::atomic<int32_t> positionAccuracy = 0;
    bool isOffline = true;
    Stopwatch startup;

    // Not owned: a registered dispatch has to outlive its use here, as nothing removes it.
    std::vector<FrameDispatch*> frames;
    bool frameStatus = false;

    bool isStat = false;
    int64_t inAtStart = 0;
    int64_t outAtStart = 0;
    int64_t inBefore = 0;
    int64_t outBefore = 0;

    Signal<std::shared_ptr<GamePlayer>> onPlayerInit;
    ResultSignal<std::optional<Task<>>, std::shared_ptr<GamePlayer>> onPlayerInitTask;
    Signal<std::shared_ptr<TeamPlayer>, Value> onTeamChangeInfoPlayer;
    ResultSignal<Json, Value> onTeamChangeInfo;
    Signal<std::string> onError;
};

State& Manager()
{
    // Never destroyed: the network thread may still hand over work.
    static State& state = *new State;
    return state;
}

std::string WithProtocol(std::string CorvaneServerSettings::* address)
{
    const CorvaneServerSettings* settings = ConnectManager::ServerSettings();
    return settings ? settings->ProtocolPrefix + "://" + settings->*address : "";
}

void ReplaceBy(std::string& setting, const std::string& text)
{
    // An empty text or the literal "NULL" means no change, so a caller can replace one value and
    // leave the others.
    if (!text.empty() && text != "NULL")
        setting = text;
}

}

Network::Quorrin& ConnectManager::GameClient()
{
    return Manager().gameClient;
}

Network::Lumbrel& ConnectManager::CenterClient()
{
    return Manager().centerClient;
}

CorvaneServerSettings* ConnectManager::ServerSettings()
{
    return Manager().settings.get();
}

CorvaneServerSettings* ConnectManager::LoadSettings(const std::string& file)
{
    State& manager = Manager();
    // Destroys the former settings, even when the load fails, so pointers from ServerSettings must
    // not be kept across this call.
    manager.settings =
        Resources::Settings<CorvaneServerSettings>(file.empty() ? "CorvaneServerSettings" : file);
    const CorvaneServerSettings* loaded = manager.settings.get();
    // A failed load leaves the clients' identity, the accuracy and the offline flag as they were,
    // but Connect refuses from then on.
    if (!loaded)
        return nullptr;
    manager.gameClient.SetApp(loaded->AppId, loaded->Version, loaded->Token);
    manager.centerClient.SetApp(loaded->AppId, loaded->Version, loaded->Token);
    manager.positionAccuracy = loaded->PositionAccuracy;
    manager.isOffline = loaded->HostType == CorvaneServerSettings::HostingOption::OfflineMode;
    return manager.settings.get();
}

bool ConnectManager::IsDebug()
{
    return ServerSettings() && ServerSettings()->Logging == Network::LogLevel::Debug;
}

int32_t ConnectManager::PositionAccuracy()
{
    return Manager().positionAccuracy;
}

void ConnectManager::UpdateLink(const std::string& gameLink, const std::string& centerLink,
                                const std::string& protocol)
{
    // Only the stored texts change; a connection already open stays as it is, and the next Connect
    // reads the new game address. With the protocol "wss" and both links "NULL", just the prefix
    // changes.
    CorvaneServerSettings* settings = ServerSettings();
    if (!settings)
        return;
    ReplaceBy(settings->ProtocolPrefix, protocol);
    ReplaceBy(settings->GameServerAddress, gameLink);
    ReplaceBy(settings->CenterServerAddress, centerLink);
}

std::string ConnectManager::GetGameServerAddress()
{
    return WithProtocol(&CorvaneServerSettings::GameServerAddress);
}

std::string ConnectManager::GetCenterServerAddress()
{
    return WithProtocol(&CorvaneServerSettings::CenterServerAddress);
}

void ConnectManager::SetCustom(Network::ClientIpCustom* custom)
{
    GameClient().Custom = custom;
    CenterClient().Custom = custom;
}

bool ConnectManager::Connect(Network::NetworkListener& listener, Network::NetworkListener& centerListener)
{
    if (!ServerSettings())
    {
        ::Log::Error("Connect refused, settings asset missing: CorvaneServerSettings");
        return false;
    }
    // Any state but Disconnected refuses, so a second call during an attempt can't start another
    // one.
    if (const auto state = GameClient().State(); state != Network::ConnectionState::Disconnected)
    {
        ::Log::Warning("Connect refused, client state: {0}", state);
        return false;
    }
    // Offline counts as success, but no listener is set and no event will follow.
    if (IsOffline())
        return true;
    // The listeners go in before the connection is opened, or its first events could be missed.
    CenterClient().listener = &centerListener;
    GameClient().listener = &listener;
    GameClient().Connect(GetGameServerAddress());
    return true;
}

void ConnectManager::Close()
{
    GameClient().Close();
    CenterClient().Disconnect(Network::Lumbrel::Force::Yes);
}

bool ConnectManager::IsOffline()
{
    return Manager().isOffline;
}

void ConnectManager::SetOffline(bool offline)
{
    if (offline == IsOffline())
        return;
    // Going offline never cuts a running connection: the caller has to close it first. The flag
    // then stays unchanged.
    if (offline && GameClient().IsRuning())
    {
        ::Log::Error("Offline mode refused: still connected");
        return;
    }
    // Covers a client that is neither running nor fully disconnected; it is closed before the flag
    // changes.
    if (GameClient().State() != Network::ConnectionState::Disconnected)
        GameClient().Close();
    Manager().isOffline = offline;
}

int64_t ConnectManager::LocalTimestamp()
{
    return Manager().startup.Milliseconds();
}

void ConnectManager::SetStatic(bool on)
{
    State& manager = Manager();
    manager.isStat = on;
    // The same reading starts both the total and the step, so traffic from before the call is not
    // counted. Switching off resets them too.
    manager.inAtStart = manager.inBefore = CenterClient().InData();
    manager.outAtStart = manager.outBefore = CenterClient().OutData();
}

void ConnectManager::Stat()
{
    State& manager = Manager();
    if (!manager.isStat)
        return;
    // Each line shows the total since SetStatic and the traffic since the previous line. With
    // starts of 1000 in and 500 out, readings of 1300 and 700 log 500, 300 and 200; readings of
    // 1400 and 700 after that log 600, 100 and 0.
    const int64_t in = CenterClient().InData();
    const int64_t out = CenterClient().OutData();
    ::Log::Info("All: {0}, in: {1}, out: {2}", in - manager.inAtStart + out - manager.outAtStart,
                in - std::exchange(manager.inBefore, in), out - std::exchange(manager.outBefore, out));
}

void ConnectManager::RegisterFrame(FrameDispatch& dispatch)
{
    Manager().frames.push_back(&dispatch);
}

void ConnectManager::SetFrameStatus(bool on)
{
    Manager().frameStatus = on;
}

std::span<FrameDispatch* const> ConnectManager::Frames()
{
    // Registered dispatches stay in the list while switched off. The returned span looks into that
    // vector, so a RegisterFrame during a loop over it could leave it dangling.
    if (!Manager().frameStatus)
        return {};
    return Manager().frames;
}

Signal<std::shared_ptr<GamePlayer>>& ConnectManager::OnPlayerInit()
{
    return Manager().onPlayerInit;
}

ResultSignal<std::optional<Task<>>, std::shared_ptr<GamePlayer>>& ConnectManager::OnPlayerInitTask()
{
    return Manager().onPlayerInitTask;
}

Signal<std::shared_ptr<TeamPlayer>, Value>& ConnectManager::OnTeamChangeInfoPlayer()
{
    return Manager().onTeamChangeInfoPlayer;
}

ResultSignal<Json, Value>& ConnectManager::OnTeamChangeInfo()
{
    return Manager().onTeamChangeInfo;
}

Signal<std::string>& ConnectManager::OnError()
{
    return Manager().onError;
}

}
