/*
 * Takes a game from loading to its start and keeps its clock and its reward in the page's state.
 * The system's messages drive it: Init and Start move the loading bar, Ready leads to the
 * introduction or straight to PlayStart, and the end of the introduction leads there as well.
 * Later messages set the end time. Work that finishes later is guarded by the page's life, which
 * ends in OnDestroy.
 */
#include "screens/online/GamePage.h"

#include "framework/client/Client.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/core/texts/DateTools.h"
#include "framework/shell/Game.h"
#include "game/records/common/PageRecords.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/schema/Define.h"
#include "screens/dialogs/CommonComponent.h"

using project::core::Component::CommonComponent;

namespace {

StateKeys GamePageKeys()
{
    return {{"first", "首次"},
            {"start", "开始", false},
            {"endShow", "结束显示", false},
            {"startTime", "开始时间", 0},
            {"endTime", "结束时间", 0},
            {"isLocal", "本地", true},
            {"isOnline", "联机", false},
            {"gameStart", "游戏开始"},
            {"gameEnd", "游戏结束"},
            {"rewardShow", "奖励显示"},
            {"tips", "提示"}};
}

}

GamePage::GamePage(Qel::BasePage& page) : page(page), state(PageKeys::InitState(GamePageKeys()))
{
}

void GamePage::RegisterRefData()
{
    PageKeys::AddEvents("", {{"firstEnd", "首次结束"},
                             {"video", "播放广告3倍奖励"},
                             {"deviceA", "摆放装置A"},
                             {"deviceB", "摆放装置B"}});
    PageKeys::AddPage("gameKey", "game页面", GamePageKeys());
    CommonComponent::RegisterRefData();
}

void GamePage::InitComponents()
{
    // The handlers set up in OnInit use this pointer, which is null until here.
    common = &PagePanel::Add<CommonComponent>(page);
}

void GamePage::OnInit()
{
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    page.OnEvent("firstEnd", Qel::UIEvent::End, [this] { PlayStart(true); });
    page.Receive(ids.EndTime, [this](int32_t seconds) {
        state.Set("endTime", seconds);
        page.RefreshUI();
    });
    page.Receive(ids.Init, [this] { common->Loading(50.0f); });
    // Start may come with or without a number, and both forms are handled alike.
    page.Receive(ids.Start, [this] { OnStart(); });
    page.Receive(ids.Start, [this](int32_t) { OnStart(); });
    page.Receive(ids.Ready, [this] { OnReady(); });
    page.OnClick("video", [this] { ClaimReward(); });
    page.Receive(ids.ServiceMessage, [this](const Value& notice) { OnRoomNotice(notice); });
}

void GamePage::OnStart()
{
    common->Loading(100.0f);
    common->Ready();
    Qel::Game::single->WaitSeconds(2, life.Guard([this] { page.RefreshUI(); }));
}

void GamePage::OnReady()
{
    constexpr int32_t due = 1, shown = 2;
    // The introduction plays in a local game when the cached value is 1. Without a cached value it
    // is 0, and the game starts directly.
    if (state["isLocal"].ToBool() && Qel::CacheTools::GetVal("firstSingle", 0) == due)
    {
        state.Set("first", true);
        // Stored when the introduction begins, not when it ends, so one that is broken off does
        // not come again.
        Qel::CacheTools::SetVal("firstSingle", shown);
    }
    else
        PlayStart(false);
    page.RefreshUI();
}

// Shows "gameStart" for a second and a half and then sets "start". After an introduction, "first"
// stays set for that time too.
void GamePage::PlayStart(bool afterIntroduction)
{
    state.Set("gameStart", true);
    Qel::Game::single->WaitSeconds(1.5f, life.Guard([this, afterIntroduction] {
        if (afterIntroduction)
            state.Set("first", false);
        state.Set("gameStart", false);
        state.Set("start", true);
        // The clock starts here for a local game or after the introduction. Otherwise "startTime"
        // is left untouched.
        if (afterIntroduction || state["isLocal"].ToBool())
            state.Set("startTime", Qel::DateTools::GetNowTime());
        page.RefreshUI();
    }));
}

// Also after an ad that failed: the server decides how much it is.
void GamePage::ClaimReward()
{
    common->ShowAd(1, life.Guard([this](bool) {
        // The messageId is read when the ad is over, not at the click. The offer stays on show
        // until the server has answered.
        game::Corvane::InfoConnect::ReceiveReward(messageId, life.Guard([this](const Json&) {
            state.Set("rewardShow", false);
            page.RefreshUI();
        }));
    }));
}

void GamePage::OnRoomNotice(const Value& notice)
{
    const Json info = project::core::Define::Parse(project::core::Corvane::UiInfo::fields(), notice);
    // A notice with event 0 and key 0 carries the end time, which is put through FixTimestamp
    // first. Other notices change nothing in the state, but the page is refreshed all the same.
    if (info["event"].ToInt() == 0 && info["key"].ToInt() == 0)
        state.Set("endTime", Qel::Corvane::Client::FixTimestamp(info["value"].ToInt()));
    page.RefreshUI();
}
