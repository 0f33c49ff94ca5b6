/*
 * Shows the progress of the start and leads to the sign-in scene once the project has finished its
 * init. Messages drive it: counts go to OnProgress, named steps to TakeStep, and AppNeedUpgrade to
 * UpdateApp. Handlers write into the page's state and then refresh the interface. Two repeated
 * rounds fill the gaps between messages, one for the resource download and one for the app
 * package, and the latter also starts the retries.
 */
#include "screens/start/ReadyPage.h"

#include "engine/base/Log.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/content/Resource.h"
#include "framework/shell/device/AndroidDownload.h"
#include "framework/shell/device/ChannelManager.h"
#include "framework/startup/StartupFlow.h"
#include "game/session/CenterSystemMessage.h"
#include "screens/start/Brand.h"

using Qel::SystemEvent;
using Qel::SystemMessage;

namespace {

// Names the round, so that OnAppDownloaded cancels the same one that UpdateApp started.
constexpr const char* appDownloadRound = "appDownloading";
constexpr float appRetrySeconds = 10;

// Used for both the registered keys and the first state, so the two cannot drift apart.
StateKeys ReadyKeys()
{
    return Brand::With({
        {"loading", "加载进度", 0},
        {"isLoading", "加载中", false},
        {"downloading", "下载进度", 0},
        {"isDownloading", "下载中", false},
        {"appDownloading", "app下载进度", 0},
        {"isAppDownloading", "app下载中", false},
        {"update", "更新中"},
        {"wait", "等待开始"},
        {"process", "进度"},
        {"appSize", "app尺寸"},
        {"resourceSize", "资源尺寸"},
        {"loadingText", "加载文案", ""},
        {"step", "步骤"},
        {"appStep", "app步骤", "downloadingApp"},
    });
}

// Takes its arguments by value, because the coroutine may still run when the caller's own are
// gone. An empty address skips the download and reports no package, so done is called then too.
Task<> FetchApp(std::string address, std::function<void(const std::optional<std::string>&)> done)
{
    std::optional<std::string> package;
    if (!address.empty())
        package = co_await Qel::AndroidDownload::Download(address);
    done(package);
}

}

void ReadyPage::RegisterRefData()
{
    PageKeys::AddPage("ReadyPage", "ready页面", ReadyKeys());
}

Json ReadyPage::InitState()
{
    return Brand::Fill(PageKeys::InitState(ReadyKeys()));
}

void ReadyPage::OnInit()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.Receive(ids.RequestPermission, [this](const std::string& permission) {
        page.Trigger(SystemEvent::Ids().Permission, permission);
    });
    // A refusal changes nothing here; the start goes on.
    page.Receive(ids.RefusePermission, [](const std::string& /*permission*/) {});
    page.Receive(ids.InitApp, [this](int32_t count) { OnProgress(count); });
    page.Receive(ids.InitAppKey, [this](const std::string& step) { TakeStep(step); });
    page.Receive(ids.AppNeedUpgrade, [this] {
        Log::Info("AppNeedUpgrade");
        UpdateApp();
    });
    page.Receive(ids.InitResource, [this](float fraction) {
        Log::Info("{0} {1}", "InitResource", fraction);
        page.state.Set("downloading", fraction);
        ShowDownload();
    });
    page.Receive(ids.CorvaneError, [](const std::string&) { Log::Info("CorvaneError"); });
}

void ReadyPage::OnProgress(int32_t count)
{
    Log::Info("{0} {1}", "InitApp", count);
    page.state.Set("loading", count);
    // The loading bar stays hidden while the app package is downloading, though counts still
    // arrive.
    page.state.Set("isLoading", !page.state["isAppDownloading"].ToBool());
    if (Qel::Project::FinishInit())
        page.Trigger(SystemEvent::Ids().JumpScene, "Login");
    page.RefreshUI();
}

void ReadyPage::TakeStep(const std::string& step)
{
    Log::Info("{0} {1}", "InitAppKey", step);
    page.state.Set("step", step);
    if (step == "resourceDownload")
    {
        page.state.Set("isDownloading", true);
        page.state.Set("isLoading", false);
        // Must precede Downloading, which reads the size back from the state for its text.
        page.state.Set("resourceSize", Qel::Resource::GetNamespace("").lastSize);
        Downloading(page.state, 0);
        page.Round("downloading", [this] { ShowDownload(); });
    }
    else if (step == "resourceFinish")
    {
        // Cancelled first, so that no further round replaces the final 1 with a measured fraction.
        page.CancelRound("downloading");
        Downloading(page.state, 1);
        page.state.Set("isDownloading", false);
        page.state.Set("update", true);
    }
    else if (step == "flowFinish")
        page.state.Set("wait", true);
    else if (step == "projectFinish")
        page.Send(Qel::MapData::Strategy::CenterSystemMessage::Ids().LoadResource);
    // Some steps, such as a connection that fails, come without a new count.
    page.RefreshUI();
}

// Only whole bundles are told of, and one may take a minute.
void ReadyPage::ShowDownload()
{
    const float received = float(*Qel::Resource::GetNamespace("").received);
    const float size = page.state["resourceSize"].ToFloat();
    // With 50 of 200 bytes the fraction is 0.25; 210 of 200 is held at 1. While either number is
    // 0, the fraction last stored, such as that of InitResource, stands.
    if (received > 0 && size > 0)
        page.state.Set("downloading", std::min(received / size, 1.0f));
    Downloading(page.state, page.state["downloading"].ToFloat());
    page.RefreshUI();
}

void ReadyPage::Downloading(const Json& state, float fraction)
{
    const int32_t size = state["resourceSize"].ToInt();
    // Fraction 0.25 of size 200 gives the three values 0.25, 50 and 200, divided by commas.
    state.Set("loadingText", Format("{0},{1},{2}", fraction, fraction * float(size), size));
}

void ReadyPage::UpdateApp()
{
    // The message may come again; a second pass would start another download beside the first.
    // Nothing here resets the flag, so the page stays with the update.
    if (page.state["isAppDownloading"].ToBool())
        return;
    page.state.Set("isAppDownloading", true);
    page.state.Set("isLoading", false);
    page.state.Set("appSize", Qel::Resource::GetAppInfo().androidSize);
    page.RefreshUI();
    page.Round(appDownloadRound, [this] { StepAppDownload(); });
    // On this channel the page downloads nothing itself. The round still runs, but retryTime stays
    // empty, so it never calls DownloadApp.
    if (Qel::ChannelManager::Info().channel == "taptap")
        page.Trigger(SystemEvent::Ids().UpdateLocation, "");
    else
        DownloadApp();
}

void ReadyPage::StepAppDownload()
{
    // Looked at in each round, before the one-second limit below, so a due retry does not wait for
    // the next progress look.
    if (retryTime && page.time >= *retryTime)
        DownloadApp();
    // After a look at 12.0, a round at 12.5 returns here and one at 13.1 goes on.
    if (page.time - appTime <= 1)
        return;
    appTime = page.time;
    page.state.Set("appDownloading", Qel::AndroidDownload::Process());
    page.RefreshUI();
}

void ReadyPage::DownloadApp()
{
    // Cleared before the download starts, or the next round would find the time still due and
    // start another.
    retryTime.reset();
    page.state.Set("appStep", "downloadingApp");
    page.RefreshUI();
    FetchApp(Qel::Resource::GetAppInfo().androidUrl,
             life.Guard([this](const std::optional<std::string>& package) { OnAppDownloaded(package); }))
        .Detach();
}

void ReadyPage::OnAppDownloaded(const std::optional<std::string>& package)
{
    page.state.Set("appStep", package ? "appDownloaded" : "appDownloadFail");
    page.RefreshUI();
    if (!package)
    {
        Log::Error("The new version could not be downloaded");
        // The round is left running on failure, as it is what starts the retry: a failure at 35
        // seconds is tried again from 45.
        retryTime = page.time + appRetrySeconds;
        return;
    }
    // Ends the progress looks too, so the 1 below is not overwritten.
    page.CancelRound(appDownloadRound);
    page.state.Set("appDownloading", 1);
    Qel::AndroidDownload::Install(*package);
}
