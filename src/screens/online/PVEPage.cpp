/*
 * Drives the page of a battle that the server's script runs, from the first information to the
 * result. OnInit reads the form of the battle and binds the buttons and the script's handlers;
 * once the script connects, the page asks for the map and the group. The answers meet in the
 * page's state: OnInfo sets clock, features and texts, OnEvent moves countdown and rounds, and
 * OnEnd writes the result that the finish button later reads. The countdown and the "start" event
 * both lead to the next round, and the sign of readyTime keeps them from counting it twice.
 */
#include "screens/online/PVEPage.h"

#include "framework/client/Client.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/UIKey.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/core/texts/DateTools.h"
#include "framework/ui/WidgetSound.h"
#include "game/records/maps/MapEnds.h"
#include "game/records/maps/MapRows.h"
#include "game/records/players/OwnedItems.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/requests/PlaybookConnect.h"
#include "game/records/schema/Define.h"
#include "game/rules/things/Account.h"
#include "game/session/CenterManager.h"
#include "screens/CoreSystemEvent.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/hub/BattleEntry.h"
#include "screens/social/ChatComponent.h"

#include <algorithm>

namespace PlaybookConnect = game::Corvane::PlaybookConnect;
namespace LogTools = Qel::LogTools;
using project::core::Component::ChatComponent;
using Qel::UIEvent;

namespace {

// Without an account, or with neither a building nor a unit in it, the player counts as having
// nothing. ApplyFeature then moves the view to the start cell, which it leaves alone for everybody
// else.
bool HasObjects()
{
    const auto& account = Qel::MapData::Strategy::CenterManager::single().Account;
    return account && !(account->Builds.empty() && account->Units.empty());
}

// Nobody wins anything in a defeat.
bool HasPrizes(const Json& results)
{
    // One row with a star or a reward is enough, whosever it is; an empty result has no prizes.
    for (size_t i = 0; i < results.Count(); i++)
        if (results[i]["star"].ToInt() > 0 || results[i]["reward"].Count() > 0)
            return true;
    return false;
}

}

void PVEPage::RegisterRefData()
{
    using namespace project::core::Corvane;
    PageKeys::AddEvents(
        "", {{"showTeach", "显示教学列表"}, {"finishGame", "完成"}, {"readyTimeOut", "准备时间到"}});
    PageKeys::AddPage("PVEPage", "PVE页面",
                      {{"start", "开始"},
                       {"tip", "提示"},
                       {"round", "回合"},
                       {"successShow", "成功显示"},
                       {"failShow", "失败显示"},
                       {"endShow", "结束显示"},
                       {"baseShow", "基地显示"},
                       {"unitShow", "部队显示"},
                       {"playerShow", "玩家显示"},
                       {"chatShow", "聊天显示"},
                       {"ordersShow", ""},
                       {"mapInfo", "地图信息", {}, MapPVEInfo::fields},
                       {"startGame", "开始游戏"},
                       {"startTime", "开始时间"},
                       {"endTime", "结束时间"},
                       {"readyTime", "准备时间"},
                       {"dataShow", "数据显示"},
                       {"timeoutShow", "超时显示"},
                       {"readyEndShow", "准备结束显示"},
                       {"endData", "结束数据"},
                       {"groupData", "Group数据"},
                       {"userData", "User数据"},
                       {"star", "星数"},
                       {"reward", "奖励"},
                       {"currentTime", "当前成绩"},
                       {"historyTime", "历史成绩"},
                       {"newTime", "新成绩"},
                       {"successText", "成功条件"},
                       {"failText", "失败条件"},
                       {"targetText", "目标条件"}});
    // The list holds functions, not schemas, so each is called to get the fields to register.
    for (const auto fields :
         {UserUnitInfo::fields, UserPropInfo::fields, UserEquipInfo::fields, MapPVEInfo::fields,
          MapStepInfo::fields, MapTeachInfo::fields, MapPvePeopleInfo::fields})
        project::core::Define::AddRef(fields());
    Qel::RefData::AddRef(Qel::UIKey::REFRESH_KEY, "refreshUI", "刷新UI");
    RegisterSharedRefData();
    ChatComponent::RegisterRefData();
}

void PVEPage::InitComponents()
{
    OnlineBattlePage::InitComponents();
    // The chat is added to every battle of this page. Whether its room is joined is decided later
    // by chatShow, which comes with the map's features.
    PagePanel::Add<ChatComponent>(page);
}

void PVEPage::OnInit()
{
    LogTools::Log("PVE OnInit");
    // Has to be read before HearScript, which chooses the fields of the result by it.
    kind = Qel::CacheTools::GetVal("Scene", "");
    page.OnEvent("readyTimeOut", UIEvent::TimeOut, [this] {
        // Otherwise "start" has counted it.
        if (state["readyTime"].ToInt() > 0)
            state.Set("round", NextRound());
        // Back to 0 in either case. A "start" that comes after this finds no countdown above 0 and
        // leaves the round alone, so whichever of the two comes first counts it.
        Set("readyTime", 0);
        Qel::PlaySound(Qel::SoundType::Round, {});
    });
    page.Round("keepClock", [this] { KeepClock(); });
    BindResult();
    HearScript();
    // Until then OnEvent leaves out the sound of the start.
    page.On(project::core::Component::CommonComponent::Event::Ids().LoadEnd, [this] { loaded = true; });
    OnlineBattlePage::OnInit();
}

// Runs after each attempt to connect, so the map can be told more than once in a battle and OnInfo
// has to bear being repeated.
void PVEPage::OnScriptConnect()
{
    PlaybookConnect::Info();
    // The one below is dropped when the script comes later than the battlefield.
    PlaybookConnect::RefreshGroup();
}

void PVEPage::OnGameConnect()
{
    OnlineBattlePage::OnGameConnect();
    common->SetPage("PVE");
    PlaybookConnect::RefreshGroup();
}

// No message names the round. The first is known by its group, which has not done anything yet; whoever comes
// later sees no number.
int32_t PVEPage::NextRound() const
{
    const int32_t round = state["round"].ToInt();
    const Json done = state["groupData"];
    // With round 2 the answer is 3, whatever the group has done. With round 0, a group of two
    // zeros gives 1, while values 0 and 5 give 0, and so does a group of which nothing is known
    // yet. As 0 is then stored as the round, a latecomer goes on without a number.
    bool isKnown = round > 0 || done.Count() > 0;
    for (size_t i = 0; round == 0 && i < done.Count(); i++)
        isKnown = isKnown && done[i].ToInt() == 0;
    return isKnown ? round + 1 : 0;
}

void PVEPage::BindResult()
{
    // Both handlers below take a copy, as this local is gone by the time they run.
    const auto leave = [this] {
        common->ReadyJump();
        LeaveMap();
    };
    page.OnClick("finishGame", [leave] {
        LogTools::Process("finishGame");
        leave();
    });
    // Closing the result leaves at once if there are no prizes. Otherwise the first closing opens
    // the view of the prizes, and a further one changes nothing while dataShow is set; the click
    // on the button still leaves.
    page.OnEvent("finishGame", UIEvent::Close, [this, leave] {
        LogTools::Process("{0} {1}", "finishGame", "Close");
        if (!HasPrizes(state["endData"]))
            leave();
        else if (!state["dataShow"].ToBool())
            Set("dataShow", true);
    });
    page.OnEvent("finishGame", UIEvent::Confirm, [this] {
        LogTools::Process("{0} {1}", "finishGame", "Confirm");
        Success();
    });
}

void PVEPage::HearScript()
{
    using namespace project::core::Corvane;
    // The handlers capture the page but go to functions that know nothing of it, so each is tied
    // to the page's life before it is handed over.
    const auto heard = [this](auto handler) { return life.Guard(std::function<void(const Json&)>(handler)); };
    PlaybookConnect::OnProcess(
        heard([this](const Json& value) { StoreValue("OnProcess", "groupData", "group", value); }));
    PlaybookConnect::OnSelf(
        heard([this](const Json& value) { StoreValue("OnSelf", "userData", "user", value); }));
    // After the end a text is still stored, but it no longer refreshes the page.
    PlaybookConnect::OnText(heard([this](const Json& text) {
        LogTools::Process("OnText: {0}", text);
        state.Set("tip", text["text"]);
        if (!hasEnded)
            page.RefreshChildUI("refreshUI");
    }));
    PlaybookConnect::OnInfo(heard([this](const Json& map) { OnInfo(map); }));
    PlaybookConnect::OnEvent(heard([this](const Json& event) { OnEvent(event); }));
    // The fields must fit the members that OnEnd reads for the same kind. Any kind but the two
    // named here is read with those of a PVE result.
    HearEnd(kind == "Challenge" ? MapChallengeEndInfo::fields()
            : kind == "Endless" ? MapEndlessEndInfo::fields()
                                : MapPveEndInfo::fields(),
            [this](const Json& record) { OnEnd(record); });
}

// Keeps the latest value for each id under the given key of the state. A record with id 7 and
// value 3 sets member "7" to 3 and leaves the other ids as they are; the group's values are what
// NextRound looks at.
void PVEPage::StoreValue(const char* name, const char* key, const char* relation, const Json& record)
{
    LogTools::Process("{0}: {1}", name, record);
    if (!state.Has(key))
        state.Set(key, Json::Object());
    state[key].Set(record["id"].ToText(), record["value"].ToInt());
    page.RefreshChildUI("refreshUI");
    // The relation gets all the values gathered so far, not just the one that has come.
    project::core::ConnectDefine::SetRelationData(relation, state[key]);
    LogTools::Info("{0}:{1}", name, state[key]);
}

void PVEPage::OnInfo(const Json& map)
{
    LogTools::Process("onInfo: {0}", map);
    const Json info = map["info"];
    const int32_t begin = map["startTime"].ToInt();
    // Kept without the difference between the clocks, so that KeepClock can apply the one known at
    // its time. Where FixTimestamp(0) gives 5, a startTime of 1005 is kept as 1000; if the
    // difference later turns out to be 8, the battle began at 1008. A 0 stays 0, for it means that
    // the battle has not begun.
    start = begin == 0 ? 0 : begin - int32_t(Qel::Corvane::Client::FixTimestamp(0));
    // The order counts: KeepClock takes countDown from mapInfo, and the feature "readyTime" below
    // takes startTime from KeepClock.
    state.Set("mapInfo", info);
    KeepClock();
    state.Set("start", true);
    const Json features = info["features"];
    for (size_t i = 0; i < features.Count(); i++)
        ApplyFeature(features[i]["key"].ToText(), features[i]["value"]);
    // A battle that can be won shows what wins and what loses it, an endless one only its target.
    // Other modes show none of these texts.
    if (const int32_t mode = info["mode"].ToInt(); mode == BattleEntry::PVE || mode == BattleEntry::Challenge)
    {
        state.Set("successText", true);
        state.Set("failText", true);
    }
    else if (mode == BattleEntry::Endless)
        state.Set("targetText", true);
    page.RefreshUI();
    // Has to follow the features, as one of them sets chatShow. OnEnd leaves the room by the same
    // flag.
    if (state["chatShow"].ToBool())
        page.Send(ChatComponent::Message::Ids().JoinRoom, map["mapNoId"].ToText());
}

// Either clock may be put right during a battle, and what is known of the server's gets better.
void PVEPage::KeepClock()
{
    // Stays 0 before the battle has begun, and endTime is then just the length of the countdown.
    int32_t begin = 0;
    // By a clock that is behind the server's, it would begin in the future.
    if (start != 0)
        begin = std::min(int32_t(Qel::Corvane::Client::FixTimestamp(start)), Qel::DateTools::GetNowTime());
    // With a begin of 1005 by this device, a present time of 1003 and a countDown of 600, begin
    // becomes 1003 and finish 1603.
    const int32_t finish = begin + state["mapInfo"]["countDown"].ToInt();
    // Nothing has moved, so the page is spared a refresh.
    if (begin == state["startTime"].ToInt() && finish == state["endTime"].ToInt())
        return;
    // Written without a refresh; the one that comes with endTime shows both.
    state.Set("startTime", begin);
    Set("endTime", finish);
}

// Applies one feature of the map. The first four only switch a part of the page on, "base" setting
// baseShow, and their value is not read. For "readyTime" the value counts from the start of the
// battle: 30 with a startTime of 1000 leaves 18 seconds at 1012 and 0 at 1040. After a "start" it
// is ignored, or information that is asked for again would bring back a countdown that is over.
void PVEPage::ApplyFeature(const std::string& key, const Json& value)
{
    if (key == "base" || key == "unit" || key == "player" || key == "chat")
        state.Set(key + "Show", true);
    else if (key == "start" && !HasObjects())
        LookAt(value.ToText());
    else if (key == "readyTime" && start != 0 && !hasStarted)
        state.Set("readyTime",
                  std::max(value.ToInt() + state["startTime"].ToInt() - Qel::DateTools::GetNowTime(), 0));
}

void PVEPage::LookAt(std::string cell)
{
    // The cell moves into the task, which thus does not depend on the caller's text.
    page.Sync([this, cell = std::move(cell)] { page.Trigger(CoreSystemEvent::Ids().ToCenter, cell); });
}

// Three texts matter: "start" opens a round, "end" only moves the view to its position, and
// "timedown" sets a new countdown. The result does not come this way but through OnEnd.
void PVEPage::OnEvent(const Json& event)
{
    LogTools::Process("OnEvent: {0}", event);
    // A late event must not change the page under the result.
    if (hasEnded)
        return;
    const std::string text = event["text"].ToText();
    if (text == "start")
    {
        hasStarted = true;
        // The information came before the battle began and had no time of the start, so it is
        // asked for again.
        if (start == 0)
            PlaybookConnect::Info();
        if (loaded)
            page.Sync([] { Qel::PlaySound(Qel::SoundType::Start, {}); });
        // The countdown lags behind after the device has slept. Below 0 it shows "START!" for a second.
        if (state["readyTime"].ToInt() > 0)
        {
            // The round is counted here because the countdown was cut short. The -1 that follows
            // tells the handler of readyTimeOut not to count it again.
            state.Set("round", NextRound());
            Set("readyTime", -1);
        }
    }
    else if (text == "end")
        LookAt(event["position"].ToText());
    else if (text == "timedown")
        Set("readyTime", event["param"].ToInt());
}

// Writes the result into the state and shows it with one refresh at the end. Dialogs are closed
// first. For a kind other than the three, no result is filled in and only the verdict is played.
void PVEPage::OnEnd(const Json& record)
{
    LogTools::Process("OnEnd: {0}", record);
    common->Needs({});
    common->CancelModal();
    if (kind == "PVE" || kind == "Challenge")
    {
        const Json rows = record["result"];
        const bool success = record["success"].ToBool();
        state.Set(success ? "successShow" : "failShow", true);
        if (!success)
            common->NextTip();
        // HasPrizes reads these rows when the player closes the result.
        state.Set("endData", rows);
        if (kind == "PVE")
            state.Set("star", rows[0]["star"].ToInt());
        // Only the first row's reward is shown here; an endless result looks for the player's own
        // row instead.
        if (rows.Count() > 0)
            state.Set("reward", rows[0]["reward"]);
    }
    else if (kind == "Endless")
        ShowEndlessResult(record);
    // An endless battle is never won; there a new best time counts.
    Qel::PlayVerdict(record["success"].ToBool() || state["newTime"].ToBool());
    page.RefreshUI();
    if (state["chatShow"].ToBool())
        page.Send(ChatComponent::Message::Ids().LeaveRoom);
}

// Has to run before the verdict in OnEnd, which reads newTime. If no row belongs to the player,
// his reward and times stay unset.
void PVEPage::ShowEndlessResult(const Json& record)
{
    const Json rows = record["result"];
    state.Set("endShow", true);
    state.Set("endData", rows);
    state.Set("currentTime", record["time"].ToInt());
    for (size_t i = 0; i < rows.Count(); i++)
        if (rows[i]["userid"].ToText() == common->GetUser()["userId"].ToText())
        {
            state.Set("reward", rows[i]["reward"]);
            state.Set("historyTime", rows[i]["time"].ToInt());
            // The longer time is the better one: 120 after a best of 90 is new, and an equal time
            // is not.
            state.Set("newTime", rows[i]["time"].ToInt() < record["time"].ToInt());
        }
}
