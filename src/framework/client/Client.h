#pragma once

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/network/Namespace.h"
#include "framework/client/network/NetworkListener.h"

#include <cstdint>
#include <string>

namespace Qel::Corvane::Network {
class LumbrelProxy;
class ServiceListener;
}

// The game's servers as the rest of the program uses them. Main thread, but for the conversions of time.
//
// Below `network` are the two connections, below `logic` the messages that go over them: in `channels`
// account, lobby, team, room, world area and chat; in `map` the map server and the subscription to its
// blocks; in `sync` networked objects, whose remote calls run on every client and keep the data in step,
// while the data itself only brings a late comer up to date; and in `views` the components that put a
// transform, an animator or a body into an object's info. The owner of a namespace is called on the network
// thread, a Channel on the main thread.
namespace Qel::Corvane::Client {

// Once at the start, with the packaged resources open: binds the channels and starts the pump.
void Start();

// The connection events of the game and the center server.
Network::NetworkListener& Listener();
Network::NetworkListener& CenterListener();

Network::Namespace& Of(uint8_t number);
Network::LumbrelProxy& Register(uint8_t number, Network::ServiceListener& service);

// Loads the settings; an empty name stands for the usual ones. None when they are missing.
CorvaneServerSettings* DefaultSettings(const std::string& file = {});
using Logic::ConnectManager::UpdateLink;
void BindCustom(Network::ClientIpCustom* custom);
void BindCenter(const std::string& address);

// False when it can't be tried now.
bool Connect();
// Both act only while that connection is lost: they try again at once, with a fresh budget.
void Reconnect();
void ReconnectCenter();
using Logic::ConnectManager::Close;
// Offline this only leaves the offline mode.
void Disconnect();

bool OfflineMode();
void SetOfflineMode(bool offline);
// Always, offline.
bool Connected();
bool IsRunning();
// The lines stand, but one of the servers owes an answer for some seconds.
bool IsSilent();

int64_t PingTime(); // milliseconds one way; any thread
int64_t ServerMillisecond();
int64_t LocalMillisecond();
// Seconds.
int64_t LocalTimestamp();
int64_t LastTimestamp();
int64_t LastPingTimestamp();
// A time of the server by the local clock. Any thread.
int64_t FixTimestamp(int64_t seconds);
int64_t FixMillisecond(int64_t milliseconds);

// The traffic in the log.
using Logic::ConnectManager::SetStatic;

}
