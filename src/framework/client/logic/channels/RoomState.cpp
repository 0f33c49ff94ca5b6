/*
 * Turns what the server reports about a match room into state and listener calls. A push enters at
 * OnPush, which drops it outside a room and otherwise hands it to a handler; the stage and the
 * players are brought up to date before the bound listener hears of it. End resets the state for
 * the next room and raises number, by which a profile that loads late is recognised as belonging
 * to a room already over.
 */
#include "framework/client/logic/channels/RoomState.h"

#include "engine/base/Log.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/logic/sync/SyncService.h"

// What happens in the room.
namespace Qel::Corvane::Logic {

RoomState::RoomState() : factory(AuthConnect::Player())
{
}

RoomState& RoomState::Get()
{
    static RoomState& state = *new RoomState;
    return state;
}

void RoomState::End()
{
    number++;
    stage = GameRoomStage::None;
    // End also runs from OnDisconnect, where the namespace is no longer wanted and there is
    // nothing to close.
    if (IsWanted())
        Ns().Disconnect();
    // The flag is cleared as it is read, so a second End for the same room does not leave the sync
    // service twice.
    if (std::exchange(hasJoinedSync, false))
        SyncService::Leave(true);
    // Left true, this could make OnPresence take the own player for a returning one in the next
    // room and call OnPlayerRejoin instead of OnPlayerJoin.
    factory.GetLocalPlayer()->IsInactive = false;
    factory.Clear();
}

void RoomState::Fail()
{
    // The room is ended first, so the listener already finds the stage at None.
    End();
    if (room)
        room->OnFailConnect();
}

void RoomState::OnConnected(bool success)
{
    if (stage == GameRoomStage::None)
        ::Log::Error("[ Room ] connect is error, need in room");
    else if (!success)
        Fail();
}

void RoomState::OnReconnect(bool success)
{
    // Unlike Fail, this leaves the stage and the players as they are.
    if (!success && room)
        room->OnFailConnect();
}

void RoomState::OnDisconnect()
{
    // When the namespace is wanted again, this only confirms the end of the room before.
    if (!IsWanted())
        End();
}

void RoomState::OnPush(uint8_t event, const Value& parameters)
{
    if (stage == GameRoomStage::None)
        return ::Log::Info("[ Room ] connect is error, need in room => {0}", event);
    switch (event)
    {
    case RoomEvent::Join:
        return OnPresence(parameters);
    case RoomEvent::Leave:
        return OnPlayerLeft(parameters.At(0).ToText());
    case RoomEvent::Ready:
        return OnPlayerReady(parameters.At(0).ToText());
    case RoomEvent::ReadyAll:
        if (ready)
            ready->OnReadyAll();
        return;
    case RoomEvent::Broadcast:
        // No broadcast code has a meaning yet.
        return ::Log::Info("[ Room ] Broadcast event is error:");
    case RoomEvent::Process:
        return OnProcess(parameters);
    case RoomEvent::Finish:
    {
        const Value& result = parameters.At(0);
        stage = GameRoomStage::Finish;
        if (game)
            game->OnFinish(result);
        return;
    }
    case RoomEvent::Info:
        return OnInfo(parameters.At(1).ToByte());
    default:
        ::Log::Info("[ Room ] GameEvent is error:{0}", event);
    }
}

void RoomState::OnInfo(uint8_t kind)
{
    constexpr uint8_t comesBack = 1;
    constexpr uint8_t isOver = 2;
    // Kind 1 enters with first false, kind 2 ends the room without OnEnterRoom, and another kind,
    // such as 0, enters with first true.
    first = kind != comesBack && kind != isOver;
    if (kind == isOver)
        return End();
    stage = GameRoomStage::Wait;
    if (room)
        room->OnEnterRoom(first);
}

void RoomState::OnPresence(const Value& parameters)
{
    const std::string userId = parameters.At(0).ToText();
    const bool isOnline = parameters.At(1).ToBool();
    const bool isReady = parameters.At(2).ToBool();
    // Looked up before OnJoin, so that the earlier state decides. OnNewPlayer sets IsInactive once
    // a remote profile has loaded, so true here means already present.
    const PlayerPtr known = factory.GetPlayer(userId);
    const bool wasPresent = known && known->IsInactive;
    const PlayerPtr player = factory.OnJoin(userId);
    if (wasPresent && room)
        room->OnPlayerRejoin(player);
    else if (!wasPresent)
        OnNewPlayer(player);
    // One presence can carry several facts, taken in this order: offline and ready both true to
    // report means join, then leave, then ready.
    if (!isOnline)
        OnPlayerLeft(userId);
    if (isReady)
        OnPlayerReady(userId);
}

void RoomState::OnNewPlayer(const PlayerPtr& player)
{
    // The own profile came with the sign-in, and comes again with each later one.
    if (player->IsLocal)
    {
        if (room)
            room->OnPlayerJoin(player);
        return;
    }
    // The player keeps the callback, so it must not keep the player. A late profile runs it once more.
    player->Init([this, weak = std::weak_ptr(player), joined = number, isNew = std::make_shared<bool>(true)] {
        const PlayerPtr loaded = weak.lock();
        // A room joined at number 3 that has ended since finds at least 4 here and stops. The flag
        // is shared, so it stays false when the profile callback runs again.
        if (!loaded || joined != number || !std::exchange(*isNew, false))
            return;
        loaded->IsInactive = true;
        if (room)
            room->OnPlayerJoin(loaded);
    });
}

void RoomState::OnPlayerLeft(const std::string& userId)
{
    if (const PlayerPtr player = factory.OnLeave(userId); player && room)
        room->OnPlayerLeave(player);
}

void RoomState::OnPlayerReady(const std::string& userId)
{
    if (const PlayerPtr player = factory.GetPlayer(userId); player && ready)
        ready->OnReadyPlayer(player);
}

void RoomState::OnProcess(const Value& parameters)
{
    ::Log::Info("{0}=>{1}", parameters.Size(), parameters.MaskedText());
    const Value data = Packed::Read(parameters.At(0));
    // The game's handler runs guarded, unlike the other listener calls here.
    if (room)
        RunGuarded("room process", [&] { room->OnProcessRoom(data); });
}

}
