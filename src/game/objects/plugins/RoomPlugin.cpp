/*
 * Drives the room's phases from flags in StatusService, which this plugin, DataPlugin and
 * callbacks set. Room messages and events only record what has happened; OnUpdate compares the
 * flags and takes the next step. Waits named "init" and "start" are kept until their conditions
 * hold, then confirmed by id. The visit number ties the plugin to the room it joined, so that
 * OnDestroy leaves that one and no other.
 */
#include "game/objects/plugins/RoomPlugin.h"

#include "framework/attributes/AttrService.h"
#include "framework/client/Client.h"
#include "framework/client/logic/channels/RoomConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/scenes/BaseUISpace.h"
#include "framework/ui/BasePage.h"
#include "game/objects/space/InfoKey.h"
#include "game/objects/space/StatusService.h"

namespace Qel {

namespace {

namespace RoomConnect = Corvane::Logic::RoomConnect;

void ConfirmWait(const Value& id)
{
    // Process takes a list of entries, so the single confirmation is wrapped in an array of one.
    RoomConnect::Process(ValueArray(1, ProcessEntry(InfoKey::Confirm, id)));
}

}

void RoomPlugin::OnInit(BaseGameSpace& gameSpace)
{
    PagePlugin::OnInit(gameSpace);
    uiFinished = gameSpace.UiSpace->OnUiFinishEvent.Add([] { StatusService::single()->uiFinish = true; });
}

GamePlugin::ServiceList RoomPlugin::GetRequireService() const
{
    return {StatusService::single()};
}

void RoomPlugin::OnDestroy()
{
    uiFinished.Disconnect();
    // An empty visit compares unequal, so a scene that took no visit leaves no room.
    if (visit == RoomConnect::Visit())
        RoomConnect::LeaveAtOnce();
}

// Not in OnInit: flags written there are lost when the status service is registered.
void RoomPlugin::Begin()
{
    if (!RoomConnect::inRoom())
        return;
    Page().On(SystemEvent::Ids().RoomStart, space->UntilDestroyed([this](bool online) { JoinGame(online); }));
    StatusService::single()->init = true;
    // A room that is entered in this scene is joined from OnEnterRoom.
    const bool joinsOnEnter = visit || (RoomConnect::Stage() == Corvane::Logic::GameRoomStage::Connect &&
                                        Page().param["online"].ToBool());
    // Must follow the line above, which reads the old visit to learn whether OnEnterRoom has
    // already joined.
    visit = RoomConnect::Visit();
    // With "start" set, joining is left to the RoomStart event registered above.
    if (!joinsOnEnter && !Page().param["start"].ToBool())
        JoinGame(Page().param["online"].ToBool());
}

void RoomPlugin::JoinGame(bool online)
{
    visit = RoomConnect::Visit();
    const auto onSync = space->UntilDestroyed([] { StatusService::single()->sync = true; });
    if (RoomConnect::JoinGame(online, onSync))
        return RoomConnect::ReadyGame(space.Get());
    // Who comes back into a running game has missed the ready phase.
    RoomConnect::StartInitGame(space.Get());
    // With startInitGame set, OnUpdate does not start the phase a second time; with finishInitGame
    // cleared, it finishes the phase once data and map are ready.
    const auto status = StatusService::single();
    status->readyAll = true;
    status->startInitGame = true;
    status->finishInitGame = false;
}

void RoomPlugin::OnUpdate()
{
    if (!std::exchange(hasBegun, true))
        Begin();
    const auto status = StatusService::single();
    // At most one branch runs per update, so the init wait is confirmed no sooner than the update
    // after FinishInitGame. The exchange empties the stored id, so each wait is confirmed once.
    // The start wait depends on uiFinish and readyAll, not on the init flags.
    if (!status->startInitGame && initWait)
    {
        RoomConnect::StartInitGame(space.Get());
        status->startInitGame = true;
    }
    else if (status->startInitGame && !status->finishInitGame && status->dataEnd && status->mapEnd)
    {
        // First: the stage has changed even if a plugin throws in OnStart.
        status->finishInitGame = true;
        RoomConnect::FinishInitGame();
    }
    else if (initWait && status->finishInitGame && status->sync)
        ConfirmWait(*std::exchange(initWait, std::nullopt));
    else if (startWait && status->uiFinish && status->readyAll)
        ConfirmWait(*std::exchange(startWait, std::nullopt));
}

void RoomPlugin::OnEnterRoom(bool)
{
    JoinGame(Page().param["online"].ToBool());
}

void RoomPlugin::OnReadyAll()
{
    Corvane::Client::SetStatic(true);
    StatusService::single()->readyAll = true;
}

void RoomPlugin::OnProcessRoom(const Value& data)
{
    ForEachProcessEntry(data, [this](InfoKey code, const Value& payload) {
        if (code == InfoKey::Wait)
            OnWait(payload);
        else if (code == InfoKey::MasterKey)
            StatusService::single()->isMaster = true;
    });
}

void RoomPlugin::OnWait(const Value& payload)
{
    // Slot 0 holds the id and slot 1 the name. A wait with a name other than these two has no
    // condition here and is confirmed at once.
    const std::string name = payload.At(1).ToText();
    if (name == "init")
    {
        initWait = payload.At(0);
        Services::AttrService::single()->End();
    }
    else if (name == "start")
        startWait = payload.At(0);
    else
        ConfirmWait(payload.At(0));
}

void RoomPlugin::OnStart()
{
    Page().Send(SystemMessage::Ids().Start);
    space->UiSpace->StartPlay();
}

void RoomPlugin::OnFinish(const Value& result)
{
    Log::Info("[ SOCKET ] Game finish:{0}", result);
    Corvane::Client::SetStatic(false);
    // The callback may run after this call returns, so it holds its own copy of the result.
    RoomConnect::LeaveGame(false, space->UntilDestroyed([this, result] {
        Page().Send(SystemMessage::Ids().End, result.ToInt32());
        space->UiSpace->EndPlay();
    }));
}

}
