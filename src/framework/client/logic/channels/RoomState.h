#pragma once

#include "framework/client/logic/channels/Channel.h"
#include "framework/client/logic/channels/RoomConnect.h"

namespace Qel::Corvane::Logic {

// The events of the room's namespace.
namespace RoomEvent {

enum Code : uint8_t
{
    Join,
    Leave,
    Ready,
    ReadyAll,
    Broadcast,
    Exit,
    Process,
    Finish = 126,
    Info
};

}

// The channel behind RoomConnect.
class RoomState final : public Channel
{
public:
    // Never destroyed: the network thread may still hand over work.
    static RoomState& Get();

    // However a room ends, this closes its namespace and leaves its sync area.
    void End();
    void Fail();

    Ref<GameRoomListener> room;
    Ref<GameReadyListener> ready;
    Ref<GameListener> game;
    GamePlayerFactory factory;
    std::string token;
    GameRoomStage stage = GameRoomStage::None;
    bool first = true;
    bool hasJoinedSync = false;
    uint32_t number = 0; // grows when a room ends, so that its late answers leave the next one alone

private:
    RoomState();

    void OnPush(uint8_t event, const Value& parameters) override;
    void OnConnected(bool success) override;
    void OnReconnect(bool success) override;
    void OnDisconnect() override;

    void OnInfo(uint8_t kind);
    void OnPresence(const Value& parameters);
    void OnNewPlayer(const PlayerPtr& player);
    void OnPlayerLeft(const std::string& userId);
    void OnPlayerReady(const std::string& userId);
    void OnProcess(const Value& parameters);
};

}
