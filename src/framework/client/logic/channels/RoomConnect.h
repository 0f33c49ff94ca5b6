#pragma once

#include "framework/client/logic/GamePlayerFactory.h"
#include "framework/client/logic/RoomListeners.h"
#include "framework/client/network/Namespace.h"

namespace Qel::Corvane::Logic {

enum class GameRoomStage : int32_t
{
    None,
    Connect,
    Wait,
    Join,
    Ready,
    Init,
    Start,
    Finish
};
std::span<const EnumName> NamesOf(GameRoomStage);

namespace GameBroadcastEvent {

inline constexpr uint8_t Init = 0;

}

// The room of a real-time match, on namespace 2. The game walks it through its stages with the calls below,
// in their order; a call in the wrong stage or without its listener throws std::logic_error. Each listener
// stays bound until a later call replaces it. Offline the calls are answered locally. Main thread.
namespace RoomConnect {

void Init(Network::Namespace& ns);
GameRoomStage Stage();
bool inRoom();
const std::string& Token();
// Grows with each room that has ended.
uint32_t Visit();
// The players of the room.
GamePlayerFactory& factory();

void ConnectGame(const std::string& roomName, GameBeforeListener* listener);
// onSync runs once the sync service is joined, perhaps at once. Returns false when this client comes back
// into a running match: then the stage is Ready, and ReadyGame is left out.
bool JoinGame(bool online, std::function<void()> onSync);
void ReadyGame(GameReadyListener* gameReadyListener);
void StartInitGame(GameListener* gameListener);
void FinishInitGame();
// A message of the game, in the stages Init and Start.
void Process(const Value& data);
// `exit` gives up the seat for good.
void LeaveGame(bool exit, std::function<void()> callback);
// Keeps the seat and waits for no answer, so that the next room may follow. Outside a room it does nothing.
void LeaveAtOnce();

void EmitBroadcastCallback(uint8_t code, const ValueMap& value, Network::Namespace::Callback callback);

}

}
