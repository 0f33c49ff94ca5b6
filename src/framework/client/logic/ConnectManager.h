#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"
#include "engine/run/Task.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

namespace Qel {
struct CorvaneServerSettings;
}

namespace Qel::Corvane::Network {
class ClientIpCustom;
class Lumbrel;
class NetworkListener;
class Quorrin;
}

namespace Qel::Corvane::Logic {

class GamePlayer;
struct TeamPlayer;

// What happens at the pace of the sync service.
class FrameDispatch
{
public:
    virtual ~FrameDispatch() = default;

    virtual void BeforeFrame(int64_t time) = 0;
    virtual void UpdateFrame() = 0;
    virtual void AfterFrame(int64_t time) = 0;
};

// Both connections with their settings, and what the game plugs into the channels. Main thread.
namespace ConnectManager {

inline constexpr int32_t frameInterval = 100; // milliseconds between sync ticks
// Synchronised values that differ by less are not sent again.
inline float vectorPrecision = 0.01f; // squared distance
inline float quaternionPrecision = 1; // degrees
inline float floatPrecision = 0.01f;

Network::Quorrin& GameClient();
Network::Lumbrel& CenterClient();

// The packaged settings; none when they are missing.
CorvaneServerSettings* ServerSettings();
CorvaneServerSettings* LoadSettings(const std::string& file);
// Whether the settings ask for the log level Debug.
bool IsDebug();
// Decimal places of positions on the wire. Any thread.
int32_t PositionAccuracy();
// Each text that says something replaces that of the settings.
void UpdateLink(const std::string& gameLink, const std::string& centerLink, const std::string& protocol);
// With the protocol; empty without settings.
std::string GetGameServerAddress();
std::string GetCenterServerAddress();

void SetCustom(Network::ClientIpCustom* custom);
// False, and logged, when it can't be tried now. The result comes to the listener.
bool Connect(Network::NetworkListener& listener, Network::NetworkListener& centerListener);
void Close();

bool IsOffline();
void SetOffline(bool offline);

// Milliseconds since the start, for ids made offline. The clients' own clock counts from 1970.
int64_t LocalTimestamp();

// The traffic with the center server, for the statistics in the log.
void SetStatic(bool on);
void Stat();

void RegisterFrame(FrameDispatch& dispatch);
void SetFrameStatus(bool on);
// Those to be called: none while they are off.
std::span<FrameDispatch* const> Frames();

// Asks for a player's profile; the game answers with Inited.
Signal<std::shared_ptr<GamePlayer>>& OnPlayerInit();
// The same, to be awaited.
ResultSignal<std::optional<Task<>>, std::shared_ptr<GamePlayer>>& OnPlayerInitTask();
// Reads what the game knows of a team member, and of a team.
Signal<std::shared_ptr<TeamPlayer>, Value>& OnTeamChangeInfoPlayer();
ResultSignal<Json, Value>& OnTeamChangeInfo();
// An error of the server that belongs to no request.
Signal<std::string>& OnError();

}

}
