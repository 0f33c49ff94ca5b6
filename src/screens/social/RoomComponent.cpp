/*
 * Takes the player from the queue for a match into a room and tells the caller of Join when it is
 * complete. Join asks for a lobby and keeps the callback; the messages in HearLobby show or end
 * the wait, and those in HearRoom seat the players. Seat compares the taken seats with people, the
 * number that the room expects, and Complete calls back when they agree, or earlier where RoomJoin
 * allows it.
 */
#include "screens/social/RoomComponent.h"

#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/texts/DateTools.h"
#include "framework/shell/Game.h"
#include "game/records/schema/Define.h"
#include "game/records/schema/FieldKinds.h"
#include "screens/dialogs/CommonComponent.h"

namespace project::core::Component {

namespace {

constexpr int32_t fullRoom = 2;

const Schema& RoomPlayerFields()
{
    static const Schema schema("roomPlayer", "房间成员信息", {String("User_id", "ID")});
    return schema;
}

// An empty seat is an object without User_id, which is what Seat looks for.
Json EmptySeats()
{
    return Json::Array({Json::Object(), Json::Object(), Json::Object()});
}

const StateKeys& RoomKeys()
{
    static const StateKeys keys = {{"list", "列表", EmptySeats(), RoomPlayerFields},
                                   {"totalPeople", "总人数", fullRoom},
                                   {"people", "当前人数"},
                                   {"time", "倒计时"},
                                   {"waitShow", "等待显示"}};
    return keys;
}

}

RoomComponent::RoomComponent(Qel::BasePage& page, CommonComponent& common)
    : PagePanel(page, "room", RoomKeys()), common(common)
{
}

void RoomComponent::RegisterRefData()
{
    PageKeys::AddPanel("room", "Room组件", RoomKeys());
    PageKeys::AddEvents("", {{"cancelOnline", "取消排队"}});
    Define::AddRef(RoomPlayerFields());
}

void RoomComponent::OnInit()
{
    HearLobby();
    HearRoom();
    page.OnEvent("cancelOnline", Qel::UIEvent::Close, [this] {
        Qel::LogTools::Action("CANCEL_ONLINE");
        Cancel("关闭房间");
    });
    page.OnEvent("cancelOnline", Qel::UIEvent::TimeOut, [this] {
        Qel::LogTools::Action("CANCEL_ONLINE");
        // A time-out that comes after LobbyLeft finds both flags cleared and does nothing, whereas
        // closing cancels in any case.
        if (waiting && online)
            Cancel("房间超时");
    });
}

void RoomComponent::HearLobby()
{
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    page.Receive(ids.TeamJoinLobby, [this](int32_t members) {
        waiting = true;
        ShowWait(people = members);
        Qel::LogTools::Action("Team join lobby: {0}", members);
    });
    page.Receive(ids.SceneJoinLobby, [this](bool success) {
        waiting = success;
        if (!success)
            return common.Error("matchRefused");
        if (!online)
            return;
        ShowWait(startPeople);
        Qel::LogTools::Action("SceneJoinLobby");
    });
    page.Receive(ids.TeamLeaveLobby, [this] { LobbyLeft("Team leave lobby"); });
    page.Receive(ids.SceneLeaveLobby,
                 [this](bool success) { LobbyLeft(Format("Scene leave lobby: {0}", success)); });
}

void RoomComponent::HearRoom()
{
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    page.Receive(ids.SceneJoinRoom, [this](const Json& room) {
        Qel::LogTools::Action("SceneJoinRoom");
        // Set before the event, since the handlers below compare the seats with it. A room with
        // number 0 seats nobody and goes straight to ReplaceScene.
        people = room["number"].ToInt();
        page.Trigger(Qel::SystemEvent::Ids().RoomJoin, room["token"].ToText());
        if (people == 0)
            page.Trigger(Qel::SystemEvent::Ids().ReplaceScene);
        else
            state.Set("list", EmptySeats());
    });
    page.Receive(ids.RoomJoin, [this](bool first) {
        Qel::LogTools::Action("RoomJoin");
        const std::string own = Qel::Corvane::Logic::AuthConnect::Player()->UserId();
        // Seat stands first so that it runs in each case and the player gets his place. If two are
        // expected and he is the first, Complete waits for RoomJoinPlayer; alone, or when first is
        // false, it does not wait.
        if (Seat(Json::Object({{"User_id", own}})) || people == 1 || !first)
            Complete();
    });
    page.Receive(ids.RoomLeave, [] { Qel::LogTools::Action("RoomLeave"); });
    page.Receive(ids.RoomJoinPlayer, [this](const Json& player) {
        Qel::LogTools::Action("RoomJoinPlayer");
        Qel::LogTools::Info("[ SOCKET ] Scene Room Join player{0}", player);
        if (*Qel::Corvane::Logic::AuthConnect::Player() != player["User_id"].ToText() && Seat(player))
            Complete();
    });
    page.Receive(ids.RoomLeavePlayer, [this](const Json& player) {
        Qel::LogTools::Action("RoomLeavePlayer");
        const Json list = state["list"];
        // The seat is emptied in place: the others keep theirs, and Seat can give this one away
        // again.
        for (size_t slot = 0; slot < list.Count(); slot++)
            if (list.At(slot)["User_id"].ToText() == player["User_id"].ToText())
                list.SetAt(slot, Json::Object());
    });
}

void RoomComponent::Join(int32_t wanted, const std::string& map, int32_t seconds,
                         std::function<void(int32_t)> callback)
{
    // These members are set before the event, because the lobby's and the room's answers read
    // them. A new call replaces the callback of the last one.
    online = wanted == fullRoom && wanted != startPeople;
    joinCb = std::move(callback);
    waitTime = seconds;
    page.Trigger(Qel::SystemEvent::Ids().SceneJoinLobby, Json::Object({{"mapId", map},
                                                                       {"mode", map},
                                                                       {"people", wanted},
                                                                       {"difficulty", 1},
                                                                       {"lobby", "one"},
                                                                       {"seconds", seconds}}));
}

void RoomComponent::ShowWait(int32_t found)
{
    // The key time holds the moment when the wait ends, not its length: at 1000 with a waitTime of
    // 30 it is 1030.
    Set({{"people", found}, {"waitShow", true}, {"time", Qel::DateTools::GetNowTime() + waitTime}});
    // This changes only the number in the state, not the member people that Seat compares.
    if (found == 1)
        Qel::Game::single->WaitSeconds(5, life.Guard([this] { Set("people", 2); }));
}

void RoomComponent::LobbyLeft(const std::string& logged)
{
    online = waiting = false;
    CancelWait();
    Qel::LogTools::Action(logged);
}

void RoomComponent::Cancel(std::string_view toast)
{
    // Only asks to leave; the flags and the wait change in LobbyLeft, when the answer comes.
    page.Trigger(Qel::SystemEvent::Ids().SceneLeaveLobby, true);
    common.Toast(toast);
}

// True when this player fills the room. With people at 2 and A seated, B takes the second seat,
// taken goes from 1 to 2 and the result is true. A second report of B finds him seated and gives
// false, so it does not complete the room again.
bool RoomComponent::Seat(const Json& player)
{
    const Json list = state["list"];
    int32_t taken = 0;
    std::optional<size_t> free;
    for (size_t slot = 0; slot < list.Count(); slot++)
    {
        const Json seated = list.At(slot)["User_id"];
        if (seated.ToText() == player["User_id"].ToText())
            return false;
        taken += !seated.IsMissing();
        if (seated.IsMissing() && !free)
            free = slot;
    }
    if (free)
    {
        list.SetAt(*free, player);
        taken++;
    }
    Qel::LogTools::Info("Room num: {0}, {1}", taken, people);
    return taken == people;
}

void RoomComponent::Complete() const
{
    // Empty until Join has handed one over.
    if (joinCb)
        joinCb(people);
}

}
