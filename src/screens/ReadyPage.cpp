/*
 * Turns the messages of the start into state that the first screen shows, and leaves for the Login
 * scene once the start is finished. OnInit ties the messages to handlers; TakeStep switches
 * between loading, downloading, updating and waiting, and Downloading writes the progress text.
 * When a new app version is needed, UpdateApp takes over the display and either triggers an event
 * for the update or runs FetchApp, whose progress it reads from AndroidDownload.
 */
#include "screens/ReadyPage.h"

#include "engine/base/Log.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/content/Resource.h"
#include "framework/shell/device/AndroidDownload.h"
#include "framework/shell/device/ChannelManager.h"
#include "framework/startup/StartupFlow.h"
#include "screens/Brand.h"

using namespace Qel;

namespace {

Task<> FetchApp()
{
    // A download that ends without a package gives an empty result, and then nothing is installed.
    if (const auto package = co_await AndroidDownload::Download(Resource::GetAppInfo().androidUrl))
        AndroidDownload::Install(*package);
}

}

void ReadyPage::RegisterRefData()
{
    RefData::AddRef("dataKey", "ReadyPage", "ready页面");
    constexpr std::pair<std::string_view, std::string_view> keys[] = {{"loading", "加载进度"},
                                                                      {"isLoading", "加载中"},
                                                                      {"downloading", "下载进度"},
                                                                      {"isDownloading", "下载中"},
                                                                      {"appDownloading", "app下载进度"},
                                                                      {"isAppDownloading", "app下载中"},
                                                                      {"update", "更新中"},
                                                                      {"wait", "等待开始"},
                                                                      {"process", "进度"},
                                                                      {"appSize", "app尺寸"},
                                                                      {"resourceSize", "资源尺寸"},
                                                                      {"loadingText", "加载文案"},
                                                                      {"step", "步骤"}};
    for (const auto& [key, label] : keys)
        RefData::AddRef("ReadyPage", key, label);
    Brand::RegisterRefData("ReadyPage");
}

Json ReadyPage::InitState()
{
    // resourceSize, update and wait are not among these: TakeStep sets them when their step comes.
    const Json state = Json::Object({{"loading", 0},
                                     {"isLoading", false},
                                     {"loadingText", ""},
                                     {"downloading", 0},
                                     {"isDownloading", false},
                                     {"appDownloading", 0},
                                     {"isAppDownloading", false}});
    Brand::Fill(state);
    return state;
}

void ReadyPage::OnInit()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.Receive(ids.RequestPermission, [this](const std::string& permission) {
        page.Trigger(SystemEvent::Ids().Permission, permission);
    });
    page.Receive(ids.InitApp, [this](int32_t count) {
        Log::Info("{0} {1}", "InitApp", count);
        page.state.Set("loading", count);
        page.state.Set("isLoading", true);
        // Whether the start is finished is asked anew at each count, so no count has to be known
        // as the last.
        if (Project::FinishInit())
            page.Trigger(SystemEvent::Ids().JumpScene, "Login");
        page.RefreshUI();
    });
    page.Receive(ids.InitAppKey, [this](const std::string& step) {
        Log::Info("{0} {1}", "InitAppKey", step);
        TakeStep(step);
    });
    page.Receive(ids.AppNeedUpgrade, [this] {
        Log::Info("AppNeedUpgrade");
        UpdateApp();
    });
    page.Receive(ids.InitResource, [this](float fraction) {
        Log::Info("{0} {1}", "InitResource", fraction);
        page.state.Set("downloading", fraction);
        Downloading(fraction);
        page.RefreshUI();
    });
    page.Receive(ids.CorvaneError, [](const std::string&) { Log::Info("CorvaneError"); });
}

void ReadyPage::TakeStep(const std::string& step)
{
    page.state.Set("step", step);
    if (step == "resourceDownload")
    {
        page.state.Set("isDownloading", true);
        page.state.Set("isLoading", false);
        // The size has to be stored before Downloading(0), which reads it back from the state for
        // its text.
        page.state.Set("resourceSize", Resource::GetNamespace("").lastSize);
        Downloading(0);
    }
    else if (step == "resourceFinish")
    {
        // Shows the full size before the display is switched off, since the last fraction reported
        // may be below 1.
        Downloading(1);
        page.state.Set("isDownloading", false);
        page.state.Set("update", true);
    }
    else if (step == "flowFinish")
        page.state.Set("wait", true);
    // Some steps, such as a connection that fails, are told without a new count.
    page.RefreshUI();
}

void ReadyPage::Downloading(float fraction)
{
    // With a size of 4000 and a fraction of 0.25 the text holds 0.25, 1000 and 4000, in that
    // order, parted by commas.
    const int32_t size = page.state["resourceSize"].ToInt();
    page.state.Set("loadingText", Format("{0},{1},{2}", fraction, fraction * float(size), size));
}

void ReadyPage::UpdateApp()
{
    page.state.Set("isAppDownloading", true);
    page.state.Set("isLoading", false);
    page.state.Set("appSize", Resource::GetAppInfo().androidSize);
    page.RefreshUI();
    // The guard ties the callback to life, so it no longer touches the page state after this
    // object is gone.
    page.Round("appDownloading", life.Guard([this] {
        // Looks at the progress only when more than 1 has passed on page.time since the last look;
        // calls in between return without a refresh.
        if (page.time - appTime <= 1)
            return;
        appTime = page.time;
        page.state.Set("appDownloading", AndroidDownload::Process());
        page.RefreshUI();
    }));
    // On this channel the UpdateLocation event takes the place of the download, and FetchApp does
    // not run.
    if (ChannelManager::Info().channel == "taptap")
        page.Trigger(SystemEvent::Ids().UpdateLocation, "");
    else
        FetchApp().Detach();
}
