/*
 * Runs the hub's raffle, daily check-in and timed supply, each with a view flag and its data in
 * the "activity" state. A click asks the server, and the answer fills the data and opens the view
 * if the player still wants it; other reloads leave a closed view closed. A draw locks the raffle
 * through `raffling` from the request until the wheel has landed, and notices and user changes are
 * held back meanwhile. Prizes leave through the event ShowReceive, which MainPage passes to its
 * modal.
 */
#include "screens/hub/online/ActivityComponent.h"

#include "engine/run/TimedCalls.h"
#include "framework/core/texts/DateTools.h"
#include "game/records/players/Rewards.h"
#include "game/records/players/Tasks.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/schema/Define.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/widgets/Banner.h"
#include "screens/widgets/Raffle.h"

namespace project::core::Component {

using Qel::UIEvent;
namespace CoreConnect = Corvane::CoreConnect;

namespace {

// Added to the time of the answer to give "rewardTime": a supply that arrives at 1000 is due again
// at 1060.
constexpr int32_t supplyRefreshSeconds = 60;

// Used by the constructor and by RegisterRefData alike. The three data keys also name the schema
// of the record they hold; their start value is left empty.
StateKeys ActivityKeys()
{
    return {
        {"raffleShow", "抽奖显示"},
        {"checkShow", "签到显示"},
        {"rewardShow", "奖励显示"},
        {"raffleData", "抽奖数据", {}, Corvane::UserActivityInfo::fields},
        {"checkData", "签到数据", {}, Corvane::SignTaskWrap::fields},
        {"rewardData", "奖励数据", {}, Corvane::UserSupplyInfo::fields},
        {"rewardTime", "奖励刷新时间"},
    };
}

}

const ActivityComponent::Event& ActivityComponent::Event::Ids()
{
    static const Event ids;
    return ids;
}

ActivityComponent::ActivityComponent(Qel::BasePage& page, CommonComponent& common)
    : PagePanel(page, "activity", ActivityKeys()), common(common)
{
}

void ActivityComponent::RegisterRefData()
{
    PageKeys::AddEvents("活动", {{"activityShowRaffle", "显示抽奖"},
                                 {"activityShowCheck", "显示签到"},
                                 {"activityShowReward", "显示奖励"}});
    PageKeys::AddPanel("activity", "Activity组件", ActivityKeys());
    for (const SchemaOf fields : {Corvane::SignTaskWrap::fields, Corvane::SignTaskInfo::fields,
                                  Corvane::UserActivityInfo::fields, Corvane::UserSupplyInfo::fields})
        Define::AddRef(fields());
}

void ActivityComponent::OnInit()
{
    BindRaffle();
    BindCheck();
    BindSupply();
    FollowDay();
    // Notices that arrive during a draw wait in heldNotices until SetRaffling(false) pushes them
    // in the order they came.
    CoreConnect::OnQueueNotice(life.Guard([this](const JsonArray& notices) {
        if (raffling)
            heldNotices.push_back(notices);
        else
            page.Trigger(BannerEvent::Ids().Push, notices);
    }));
}

// Reloads only what is open. A raffle in the middle of a draw is left alone, since OnLanded
// reloads it anyway.
void ActivityComponent::OnUserRefresh()
{
    if (state["raffleShow"].ToBool() && !raffling)
        LoadRaffle(state["raffleData"]["activity"]["key"].ToText());
    if (state["checkShow"].ToBool())
        LoadCheck();
    if (state["rewardShow"].ToBool())
        LoadSupply();
}

// Works the shown raffle out again from its schema, without asking the server.
void ActivityComponent::OnUserUpdate()
{
    if (state["raffleShow"].ToBool())
        Set("raffleData", Define::Refresh(Corvane::UserActivityInfo::fields(), state["raffleData"]));
}

// A new day, with something new in each of the views, may begin while one is open.
void ActivityComponent::FollowDay()
{
    constexpr double pause = 60;
    // `seen` is the time of the previous tick, and the exchange replaces it with the present one.
    // If it was 23:59:30 and the tick comes at 00:00:30, the old time is no longer today and the
    // open views reload; the next tick finds 00:00:30 and does nothing. The lambda is mutable
    // because it keeps `seen` between ticks.
    TimedCalls::Repeat(life, "day", pause, pause, [this, seen = Qel::DateTools::GetNowTime()]() mutable {
        if (!Qel::DateTools::IsToday(std::exchange(seen, Qel::DateTools::GetNowTime())))
            OnUserRefresh();
    });
}

void ActivityComponent::BindRaffle()
{
    const char* eventKey = "activityShowRaffle";
    page.OnClick(eventKey, [this] { OpenRaffle(); });
    page.OnEvent(eventKey, UIEvent::Switch, [this](const std::string& key) {
        if (IsRaffleFree())
            LoadRaffle(key, requests.UntilNextClick("raffle"));
    });
    page.OnEvent(eventKey, UIEvent::Close, [this] {
        if (IsRaffleFree())
            Set("raffleShow", false);
    });
    // Click and Free share one handler and differ only in the flag that Draw sends on.
    for (const UIEvent event : {UIEvent::Click, UIEvent::Free})
        page.OnEvent(eventKey, event, [this, event](const std::string& key) {
            if (IsRaffleFree())
                Draw(key, event == UIEvent::Free);
        });
    page.OnEvent(eventKey, UIEvent::Ad, [this](const std::string& key) {
        if (!IsRaffleFree())
            return;
        // The raffle is locked while the ad runs, so it cannot be closed, switched or drawn from.
        // The lock is lifted before Draw, which takes it again once its own request is accepted;
        // after an ad that was not watched it stays lifted.
        SetRaffling(true);
        common.ShowAd(AdPlane::Raffle, life.Guard([this, key](bool isWatched) {
            SetRaffling(false);
            if (isWatched)
                Draw(key, false);
        }));
    });
    page.Receive(RaffleMessage::Ids().ShowReward, [this](const Json& prize) { OnLanded(prize); });
}

void ActivityComponent::OpenRaffle()
{
    page.Send(GuideComponent::Message::Ids().Clear, "raffle");
    // Only the server knows when the next free draw is due.
    const Json known = state["raffleData"];
    // The known data is shown without a request only if it still offers a free draw and was loaded
    // today. A spent free draw, data from yesterday or no data at all leads to the server.
    if (!known["isFree"].ToBool() || !Qel::DateTools::IsToday(raffleTime))
    {
        if (const auto isWanted = requests.UntilNextClick("raffle"))
            LoadRaffle(known.IsObject() ? known["activity"]["key"].ToText() : DEFAULT_RAFFLE, isWanted);
        return;
    }
    Set("raffleShow", true);
    // What the player can afford may have changed.
    OnUserUpdate();
}

// `opens` tells whether the click that asked still counts. Without it, as in a reload, the view
// keeps its state: if the player has closed it meanwhile, the data is stored and the view stays
// closed. LoadCheck and LoadSupply follow the same rule.
void ActivityComponent::LoadRaffle(const std::string& key, const Opens& opens)
{
    const auto ask = [key](const auto& reply) { CoreConnect::GetActivity(key, reply); };
    requests.Insist<Json>("raffle", ask, [this, opens](const Json& raffle) {
        raffleTime = Qel::DateTools::GetNowTime();
        Set({{"raffleData", raffle}, {"raffleShow", (opens && opens()) || state["raffleShow"].ToBool()}});
    });
}

// Not a mere query: it also shows a toast when a draw is under way, so call it only in answer to
// the player.
bool ActivityComponent::IsRaffleFree() const
{
    if (raffling)
        common.Toast("抽奖中");
    return !raffling;
}

void ActivityComponent::SetRaffling(bool value)
{
    raffling = value;
    common.HoldUserChanges(value);
    // The exchange empties heldNotices before the first push, so the loop runs over its own list
    // and a later draw starts with none.
    if (!value)
        for (const JsonArray& notices : std::exchange(heldNotices, {}))
            page.Trigger(BannerEvent::Ids().Push, notices);
}

void ActivityComponent::Draw(const std::string& key, bool isFree)
{
    const auto spin = [this, isFree](const JsonArray& prizes) {
        // The server tells it too, but perhaps late.
        if (isFree)
            state["raffleData"].Set("isFree", false);
        Spin(prizes);
    };
    // Without a reply no draw was started, so the lock is left as it is. The last callback lifts
    // the lock when the request ends without prizes.
    const auto reply = requests.Once<JsonArray>("draw", spin, [this] { SetRaffling(false); });
    if (!reply)
        return;
    // Raised before the request goes out, so that the answer finds the lock in place however soon
    // it comes.
    SetRaffling(true);
    CoreConnect::ExecActivity(key, isFree, *reply);
}

// Start gets the candidates, or an empty array if the state has none, and End the first prize. The
// lock then stays until the wheel reports its landing to OnLanded. If the first entry is no
// object, nothing will land, so the lock is lifted here.
void ActivityComponent::Spin(const JsonArray& prizes)
{
    const Json candidates = state["raffleData"]["activity"]["receive"];
    page.Trigger(RaffleEvent::Ids().Start, JsonArray(candidates.IsArray() ? candidates : Json::Array()));
    if (prizes[0].IsObject())
        return page.Trigger(RaffleEvent::Ids().End, prizes[0]);
    SetRaffling(false);
    page.Trigger(RaffleEvent::Ids().Error);
    common.Toast("抽奖系统出错");
}

// Lifting the lock first lets the held notices and user changes through before the prize is shown.
// The reload then fetches the raffle as the server has it after the draw.
void ActivityComponent::OnLanded(const Json& prize)
{
    SetRaffling(false);
    page.Trigger(Event::Ids().ShowReceive, JsonArray(Json::Array({prize})));
    LoadRaffle(state["raffleData"]["activity"]["key"].ToText());
}

void ActivityComponent::BindCheck()
{
    const char* eventKey = "activityShowCheck";
    page.OnClick(eventKey, [this] { OpenCheck(); });
    page.OnEvent(eventKey, UIEvent::Click, [this] {
        // The days are loaded again after a refusal too, so the view shows what the server holds.
        const auto reload = [this](bool isReceived) {
            if (!isReceived)
                requests.ShowError("refused");
            LoadCheck();
        };
        if (const auto reply = requests.Once<bool>("sign", reload))
            CoreConnect::ReceiveTask(state["checkData"]["id"].ToText(), *reply);
    });
    page.OnEvent(eventKey, UIEvent::Close, [this] { Set("checkShow", false); });
}

void ActivityComponent::OpenCheck()
{
    page.Send(GuideComponent::Message::Ids().Clear, "sign");
    if (const auto isWanted = requests.UntilNextClick("check"))
        LoadCheck(isWanted);
}

void ActivityComponent::LoadCheck(const Opens& opens)
{
    requests.Insist<Json>("check", CoreConnect::GetSignTask, [this, opens](const Json& days) {
        Set({{"checkData", days}, {"checkShow", (opens && opens()) || state["checkShow"].ToBool()}});
    });
}

void ActivityComponent::BindSupply()
{
    const char* eventKey = "activityShowReward";
    page.OnClick(eventKey, [this] { RefreshReward(); });
    page.OnEvent(eventKey, UIEvent::Close, [this] { Set("rewardShow", false); });
    page.OnEvent(eventKey, UIEvent::Click, [this] { TakeSupply(false); });
    page.OnEvent(eventKey, UIEvent::Ad, [this] { TakeSupply(true); });
    // The view's timer outlives it, and must not bring it back.
    page.OnEvent(eventKey, UIEvent::TimeOut, [this] {
        if (state["rewardShow"].ToBool())
            LoadSupply();
    });
}

void ActivityComponent::RefreshReward()
{
    if (const auto isWanted = requests.UntilNextClick("supply"))
        LoadSupply(isWanted);
}

// Each answer also moves "rewardTime" on, so a reload on TimeOut sets the next one.
void ActivityComponent::LoadSupply(const Opens& opens)
{
    requests.Insist<Json>("supply", CoreConnect::GetSupply, [this, opens](const Json& supply) {
        Set({{"rewardData", supply},
             {"rewardShow", (opens && opens()) || state["rewardShow"].ToBool()},
             {"rewardTime", Qel::DateTools::GetNowTime() + supplyRefreshSeconds}});
    });
}

// The request is opened before the ad is shown, and if Once gives no reply, neither an ad nor a
// request follows. An ad that was not watched must end the reply with Fail, since no server call
// will.
void ActivityComponent::TakeSupply(bool withAd)
{
    const auto show = [this](const JsonArray& received) {
        // There is nothing more to take, which the server may tell late.
        state["rewardData"].Set("receiveValue", 0);
        page.Trigger(Event::Ids().ShowReceive, received);
        LoadSupply();
    };
    const auto reply = requests.Once<JsonArray>("supply", show);
    if (!reply)
        return;
    if (!withAd)
        return CoreConnect::ReceiveSupply(false, *reply);
    // Asked for only now, but under way since his click: nobody watches a second ad in vain.
    common.ShowAd(AdPlane::Reward, life.Guard([reply = *reply](bool isWatched) {
        if (isWatched)
            CoreConnect::ReceiveSupply(true, reply);
        else
            reply.Fail("no ad");
    }));
}

}
