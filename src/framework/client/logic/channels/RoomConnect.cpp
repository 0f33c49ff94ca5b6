/*
 * Leads a game through the stages of one visit to a room: connect, join, ready, init, start and
 * leave. Most steps first check the stage and throw when called out of turn, then store the new
 * stage and tell the listener, which may go straight on to the next step. RoomState holds the
 * stage, the listeners and the channel. Offline the same steps run without the server, and the
 * listener is called directly.
 */
#include "framework/client/logic/channels/RoomConnect.h"

#include "engine/base/Log.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/RoomState.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/logic/sync/SyncService.h"

namespace Qel::Corvane::Logic {

namespace {

// The pattern takes the present stage.
void RequireOfRoom(bool holds, std::string_view pattern)
{
    // Throws before the caller has changed anything, so a step out of turn leaves the room as it
    // was.
    if (!holds)
        throw std::logic_error(Format(pattern, RoomConnect::Stage()));
}

}

std::span<const EnumName> NamesOf(GameRoomStage)
{
    // The stage messages show these names, so a new stage needs its entry here with the same
    // number.
    static constexpr EnumName names[] = {{0, "None"},  {1, "Connect"}, {2, "Wait"},  {3, "Join"},
                                         {4, "Ready"}, {5, "Init"},    {6, "Start"}, {7, "Finish"}};
    return names;
}

void RoomConnect::Init(Network::Namespace& ns)
{
    RoomState::Get().Init(ns);
}

GameRoomStage RoomConnect::Stage()
{
    return RoomState::Get().stage;
}

bool RoomConnect::inRoom()
{
    return Stage() != GameRoomStage::None;
}

const std::string& RoomConnect::Token()
{
    return RoomState::Get().token;
}

uint32_t RoomConnect::Visit()
{
    return RoomState::Get().number;
}

GamePlayerFactory& RoomConnect::factory()
{
    return RoomState::Get().factory;
}

void RoomConnect::ConnectGame(const std::string& roomName, GameBeforeListener* listener)
{
    RoomState& state = RoomState::Get();
    RequireOfRoom(!inRoom(), "[ Room ] stage {0}, not Connect again");
    RequireOfRoom(listener, "Game Before Delegate empty");
    // All fields are set before the branch below, since offline OnEnterRoom runs before
    // ConnectGame returns and may already call JoinGame.
    state.room = listener;
    state.token = roomName;
    state.stage = GameRoomStage::Connect;
    state.first = true;
    state.factory.SetLocalPlayer(AuthConnect::Player());
    if (ConnectManager::IsOffline())
        listener->OnEnterRoom(true);
    else
        state.Connect("token=" + roomName, Channel::Again::No, {});
}

bool RoomConnect::JoinGame(bool online, std::function<void()> onSync)
{
    RoomState& state = RoomState::Get();
    // Online a first join needs the Wait stage; a later one, with `first` cleared, may come from
    // another stage.
    RequireOfRoom(ConnectManager::IsOffline() || Stage() == GameRoomStage::Wait || !state.first,
                  "[ Room ] stage need wait， now:{0}");
    state.stage = GameRoomStage::Join;
    state.hasJoinedSync = true;
    SyncService::Join(state.factory, online, [&state, onSync = std::move(onSync)](bool success) {
        if (!success)
            state.Fail();
        else if (onSync)
            onSync();
    });
    // On a first join the stage stays Join, and the game goes on with ReadyGame. On a later one
    // the listener is already known and is told here. The stage is tested again because the
    // callback of SyncService::Join may have changed it.
    if (state.first)
        ::Log::Info("[ Room ] join Game first");
    else if (Stage() == GameRoomStage::Join)
    {
        state.stage = GameRoomStage::Ready;
        if (state.ready)
            state.ready->OnReady();
    }
    // True asks the caller for ReadyGame. After a later join that call would throw, as the stage
    // has already moved past Join.
    return state.first;
}

void RoomConnect::ReadyGame(GameReadyListener* gameReadyListener)
{
    RoomState& state = RoomState::Get();
    ::Log::Info("Stage:{0},{1}", Stage(), state.factory.GetLocalPlayer()->ToString());
    RequireOfRoom(gameReadyListener, "Game Ready Delegate empty");
    RequireOfRoom(Stage() == GameRoomStage::Join, "[ Room ] stage need join, now:{0}");
    state.room = gameReadyListener;
    state.ready = gameReadyListener;
    state.stage = GameRoomStage::Ready;
    gameReadyListener->OnReady();
    // Online the server is told that this player is ready. Offline there is nobody to wait for, so
    // OnReadyAll follows at once, unless OnReady has made the state drop its listener.
    if (!ConnectManager::IsOffline())
        state.Request(RoomEvent::Ready);
    else if (state.ready)
        state.ready->OnReadyAll();
}

void RoomConnect::StartInitGame(GameListener* gameListener)
{
    RoomState& state = RoomState::Get();
    RequireOfRoom(gameListener, "Game Delegate empty");
    RequireOfRoom(Stage() == GameRoomStage::Ready, "[ Room ] stage need ready, now:{0}");
    state.room = gameListener;
    state.game = gameListener;
    state.stage = GameRoomStage::Init;
    // The sync service gets the listener before OnInitGame runs, so the game can already use it
    // there.
    SyncService::StartInit(gameListener);
    gameListener->OnInitGame();
    // OnInitGame may have left the room, and then there is no area to switch to.
    if (inRoom())
        SyncService::SwitchArea(state.token, SyncMode::Single);
}

void RoomConnect::FinishInitGame()
{
    RoomState& state = RoomState::Get();
    RequireOfRoom(Stage() == GameRoomStage::Init, "[ Room ] stage need startInitGame, now:{0}");
    // Set before OnStart, which may already ask for the stage.
    state.stage = GameRoomStage::Start;
    if (state.game)
        state.game->OnStart();
}

void RoomConnect::Process(const Value& data)
{
    RequireOfRoom(Stage() == GameRoomStage::Init || Stage() == GameRoomStage::Start,
                  "[ Room ] stage need start or init, now:{0}");
    // The stage is checked offline too, though nothing is sent then.
    if (!ConnectManager::IsOffline())
        RoomState::Get().Request(RoomEvent::Process, {Packed::Write(data)});
}

void RoomConnect::LeaveGame(bool exit, std::function<void()> callback)
{
    RoomState& state = RoomState::Get();
    RequireOfRoom(inRoom(), "[ Room ] not rooming, need Join Room first");
    // The answer may come when another visit has begun. If the number was 3 and is now 4, the new
    // visit is not ended, but the callback still runs.
    const auto end = [&state, number = state.number, callback = std::move(callback)](const Result<Value>&) {
        if (state.number == number)
            state.End();
        if (callback)
            callback();
    };
    // Without a server to tell, or after the finish, the room ends before LeaveGame returns.
    // Otherwise Call runs `end` once, on an error as well, so a failed request cannot keep the
    // player in the room.
    if (ConnectManager::IsOffline() || Stage() == GameRoomStage::Finish || !state.IsConnected())
        end(Value());
    else
        state.Call(exit ? RoomEvent::Exit : RoomEvent::Leave, {}, end);
}

void RoomConnect::LeaveAtOnce()
{
    RoomState& state = RoomState::Get();
    // Unlike LeaveGame this does not throw outside a room, so it may be called at any stage.
    if (!inRoom())
        return;
    // The request leaves before End resets the state, and no answer is awaited.
    if (state.IsConnected() && Stage() != GameRoomStage::Finish)
        state.Request(RoomEvent::Leave);
    state.End();
}

void RoomConnect::EmitBroadcastCallback(uint8_t code, const ValueMap& value,
                                        Network::Namespace::Callback callback)
{
    // No stage is required here. On a channel that is not connected the callback is dropped with
    // the request.
    RoomState::Get().Request(RoomEvent::Broadcast, {code, Packed::Write(Value::Map(value))},
                             std::move(callback));
}

}
