/*
 * Runs the offline battle's page from the countdown to the return to the hub. When the game
 * connects, InitData has the cover closed; its closing starts the tips 3, 2, 1 and START!, each
 * set off by the end of the one before. The end message leads to ShowResult, and the end of the
 * verdict's animation to Leave. The page's state carries both the texts for the views and the
 * progress of the battle, which NextTip and IsFighting read back from it.
 */
#include "screens/battle/SinglePage.h"

#include "engine/base/Clock.h"
#include "engine/host/Application.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/ui/WidgetSound.h"
#include "game/match/ObrinConnect.h"
#include "game/match/TestService.h"
#include "game/records/SingleService.h"
#include "game/records/maps/MapEnds.h"
#include "game/records/players/MatchRecords.h"
#include "game/records/requests/PlaybookConnect.h"
#include "game/rules/tables/DefineManager.h"
#include "screens/CoreSystemMessage.h"
#include "screens/battle/HandleComponent.h"
#include "screens/dialogs/CommonComponent.h"

using project::core::Component::CommonComponent;
using project::core::Component::HandleComponent;
using Qel::SoundType;
using Qel::UIEvent;

namespace {

constexpr int32_t hints = 5;

void LogPlaybookPushes()
{
    namespace Playbook = game::Corvane::PlaybookConnect;
    // The returned handler keeps only the pointer to the line, so pass string literals, which live
    // as long as the program.
    const auto logAs = [](const char* line) {
        return [line](const Json& record) { Qel::LogTools::Process(line, record); };
    };
    Playbook::OnProcess(logAs("OnProcess: {0}"));
    Playbook::OnSelf(logAs("OnSelf: {0}"));
    Playbook::OnText(logAs("OnText: {0}"));
    Playbook::OnInfo(logAs("onInfo: {0}"));
    Playbook::OnEvent(logAs("OnEvent: {0}"));
    Playbook::OnEnd(project::core::Corvane::MapPveEndInfo::fields(), logAs("OnEnd: {0}"));
}

}

void SinglePage::RegisterRefData()
{
    PageKeys::AddEvents(
        "", {{"end", "结束"}, {"home", "返回主页"}, {"showTip", "显示提示"}, {"skillClick", "点击技能"}});
    PageKeys::AddPage("SinglePage", "single页面",
                      {{"tip", "提示"},
                       {"hint", "操作提示"},
                       {"tipTime", "提示时间"},
                       {"result", "结果", {}, game::Corvane::MapEndInfo::fields},
                       {"win", "胜利"},
                       {"fail", "死亡"},
                       {"cause", ""}});
    // The panels on this page register their own keys, so a panel added in InitComponents needs
    // its call here too.
    CommonComponent::RegisterRefData();
    HandleComponent::RegisterRefData();
}

void SinglePage::InitComponents()
{
    // Common comes first because the other panels count on it. OnInit and the handlers use both
    // pointers without a check.
    common = &PagePanel::Add<CommonComponent>(page);
    handle = &PagePanel::Add<HandleComponent>(page);
}

void SinglePage::OnInit()
{
    // Only a yes leaves the battle. When ShowResult cancels the question, that counts as a no and
    // the result stays in view.
    page.OnClick("home", [this] {
        common->Modal("退出确认标题", "退出确认描述", [this](bool yes) {
            if (yes)
                Leave();
        });
    });
    closing = Application::Closing().Add([this] {
        // Asked once, before the message goes out, so the returned value can't be changed by what
        // GameBack sets off.
        const bool isFighting = IsFighting();
        if (isFighting)
            page.Send(CoreSystemMessage::Ids().GameBack);
        return isFighting;
    });
    page.OnClick("skillClick", [this](int32_t) { common->Warning("battleAimHint"); });
    page.OnEvent("end", UIEvent::Win, [this] { Leave(); });
    page.OnEvent("end", UIEvent::Lose, [this] { Leave(); });
    // The handler holds this page, so it is bound to life, which OnDestroy ends.
    game::Corvane::ObrinConnect::OnEndMessage(life.Guard([this](const Json& result) { ShowResult(result); }));
    LogPlaybookPushes();
    // The countdown waits for the cover to close, as nobody would see it before.
    page.On(CommonComponent::Event::Ids().LoadEnd, [this] { ShowTip("3", SoundType::Clock); });
    page.OnEvent("showTip", UIEvent::End, [this] { NextTip(); });
    InitData();
}

void SinglePage::InitData()
{
    // The hint is set before RefreshUI, so that the views get it with the same refresh.
    page.Receive(CoreSystemMessage::Ids().GameConnect, [this] {
        common->Ready();
        // Each of the first maps teaches one thing, and the later ones remind of it.
        state.Set("hint", Format("battleHint{0}", (Qel::TestService::single()->map->Id - 1) % hints + 1));
        // A new level is noticed only against the record of before the win.
        common->RefreshUser();
        handle->InitData();
        page.RefreshUI();
    });
}

void SinglePage::ShowTip(std::string_view tip, SoundType sound)
{
    // The tip's time lies one second ahead on the game clock.
    state.Set("tipTime", float(Clock::GameTime() + 1));
    state.Set("tip", tip);
    page.RefreshUI();
    Qel::PlaySound(sound, {});
}

void SinglePage::NextTip()
{
    // The tip on show is the only memory of the countdown. START! matches neither branch, so the
    // chain ends there.
    const std::string tip = state["tip"].ToText();
    if (tip == "3" || tip == "2")
        ShowTip(tip == "3" ? "2" : "1", SoundType::Clock);
    else if (tip == "1")
        ShowTip("START!", SoundType::Start);
}

void SinglePage::ShowResult(const Json& result)
{
    const bool win = result["win"].ToBool();
    // An open question to leave is answered with no before the result shows.
    common->CancelModal();
    state.Set("result", result);
    // Just one of the two keys is set, and the cause below only after a defeat.
    state.Set(win ? "win" : "fail", true);
    // The profile does not report a reward by itself, and the hub announces only a level that was noticed.
    if (win)
        Qel::SingleService::single()->ChangeInfo();
    else
    {
        // A player who still lives at a defeat ran out of time; otherwise his keep fell.
        state.Set("cause", Qel::TestService::single()->player->live ? "battleTimeUp" : "battleKeepFallen");
        common->NextTip();
    }
    Qel::PlayVerdict(win);
    page.RefreshUI();
}

bool SinglePage::IsFighting() const
{
    // False in three phases: while the cover is up, once a result has arrived, and while the jump
    // screen shows. The result key is missing until ShowResult sets it, so it is no object before
    // then.
    const Json& covers = common->State();
    return !state["result"].IsObject() && !covers["loadingEnd"].ToBool() && !covers["readyJumpShow"].ToBool();
}

void SinglePage::Leave()
{
    // The jump screen goes up first and stays until the scene changes. It also makes IsFighting
    // false from here on.
    common->ReadyJump();
    const Qel::SystemEvent& ids = Qel::SystemEvent::Ids();
    // The program may have begun with this scene.
    if (page.PrevScene.empty())
        page.Trigger(ids.JumpScene, "Main");
    else
        page.Trigger(ids.BackScene);
}
