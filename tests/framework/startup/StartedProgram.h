/*
 * Starts the whole program inside the test's process, with settings and two small scenes built in
 * memory, and lets a test act from the page's side. The constructor turns StartServers into
 * settings, registers the page class and asks for the first scene, but frames run only later, in
 * RunUntil. Ask triggers an event at the current page; the page's receivers append what comes back
 * to the text of Told, which the waits search and TakeTold empties. That text is static, so a test
 * works in rounds: ask, run until told, take.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Text.h"
#include "engine/host/Application.h"
#include "engine/tree/Classes.h"
#include "engine/tree/Frame.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/view/ViewContent.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/Project.h"
#include "framework/startup/StartupContent.h"
#include "framework/startup/StartupFlow.h"
#include "framework/ui/BasePage.h"
#include "tests/support/TestAssets.h"
#include "tests/support/TestFolder.h"

#include <chrono>
#include <thread>

// Without a game server it is the offline edition, without a content server all content is packaged.
struct StartServers
{
    uint16_t game = 0;
    uint16_t center = 0;
    std::string content = {};
    bool needReal = false;                     // players have to tell their names
    // Presence counts, not the text: a key that is present but empty still sets ScriptLocal to
    // false, while no key leaves it true.
    std::optional<std::string> scriptKey = {}; // switches the scripts on
    std::string social = "Mi";
    std::string addresses = {}; // the service that tells where the servers are, with the key "test-key"
};

// The program without a window, from its first scene: a process has one. Its pages tell what they hear.
class StartedProgram
{
public:
    // Members are built in the order of their declaration, so the log capture and the data folder
    // exist before the assets and the body. In the JSON below Format fills just the numbered
    // places, and one number may serve twice, as {0} does for AssetBundle and Update. The device's
    // answers are fixed as well: GetChannel calls back with "test" and "7", and "test" is the one
    // channel that ChannelSettings lists.
    explicit StartedProgram(const StartServers& servers = {})
        : assets(
              {Settings("DeviceSettings",
                        R"({"android": {"com.tavrix.channel.ChannelSDK": {"GetChannel":
                              {"calls": {"onResult": ["test", "7"]}}},
                              "com.tavrix.social.SocialSDK": {
                                "register": {"calls": {"onRegister": ["$0", true, false, false, false, false]}},
                                "authorize": {"calls": {"onAuth": ["$0", 200, "code,state", "test-token,s"]}}}}})"),
               Settings("ChannelSettings",
                        Format(R"({"channels": [{"channel": "test", "single": {0}, "needReal": {1},
                                                                       "social": ["{2}"]}]})",
                               servers.game ? "false" : "true", servers.needReal ? "true" : "false",
                               servers.social)),
               Settings("SocialSettings", R"({"WechatAppKey": "w"})"),
               Settings("TapTapSettings", R"({"ClientId": "c"})"),
               Settings(
                   "AppMainifestSettings",
                   Format(
                       R"({"AssetBundle": {0}, "Update": {0}, "Auto": true, "ScriptLocal": {2}, "ScriptKey": "{3}",
                                      "AppInfoPath": "{1}"})",
                       servers.content.empty() ? "false" : "true", servers.content,
                       servers.scriptKey ? "false" : "true", servers.scriptKey.value_or(""))),
               Settings("LogSettings", R"({"process": true, "info": true, "data": true})"),
               Settings("ScreenSettings", R"({"SizeItems": [{"name": "640x360"}]})"),
               Settings("CorvaneServerSettings",
                        Format(R"({"AppId": "a", "Version": "1", "Token": "t", "HostType": "OnlineMode",
                                      "GameServerAddress": "127.0.0.1:{0}",
                                      "CenterServerAddress": "127.0.0.1:{1}"})",
                               servers.game, servers.center)),
               Settings("OfflineDataSettings",
                        Format(R"({"Url": "{0}", "Key": "test-key"})", servers.addresses)),
               {"manifest", AssetKind::Text, R"({"version": "1.0.0", "date": "2026-01-01 00:00:00"})"},
               {"manifest_namespace", AssetKind::Text, R"({"main": {"version": "2020-01-01 00:00:00"}})"},
               Scene("start"),
               Scene("next")})
    {
        Log::SetConsole(false);
        Folders::SetData(data.Path());
        Frame::Start();
        ViewContent::Register();
        Qel::StartupContent::Register();
        // Both scenes share one class, under a name made from the scene's: "start" goes with
        // "game.Page.startPage". A further scene needs an entry here and one among the assets, and
        // the classes have to be known before the scene is loaded.
        for (const std::string_view page : {"game.Page.startPage", "game.Page.nextPage"})
            Classes::Add<Page, Qel::NodePage, Qel::BasePage&>(page);
        Application::Start();
        // Only asked for here. No frame has run yet, so a test can still store a token or register
        // a platform before the start-up gets that far.
        loading = Scenes::Load("start");
    }
    // The body runs before the members are destroyed, so the frames end while the folder, the
    // assets and the log capture still exist.
    ~StartedProgram() { Frame::Finish(); }

    // False when it takes too long.
    template <class Condition>
    bool RunUntil(Condition condition)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!condition() && std::chrono::steady_clock::now() < end)
        {
            // The condition is looked at before the first frame, so one that already holds costs
            // none. The pause leaves time to other threads and to the servers.
            Frame::Run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Asked once more, so a condition that the very last frame fulfilled still counts. It must
        // bear being called again after it was true.
        return condition();
    }
    // Searches everything since the last TakeTold, not just what is new: a text that is already
    // there, or an empty one, returns at once without a frame. To wait for a second answer of the
    // same kind, take the text first or name a longer stretch, such as "LoginFail LoginFail".
    bool RunUntilTold(std::string_view text)
    {
        return RunUntil([text] { return Told().find(text) != std::string::npos; });
    }
    void Ask(Qel::SystemValue event, const Payload& payload = {}) const
    {
        Qel::Project::CurrentPage()->Trigger(event, payload);
    }

    // All that the pages heard, in order.
    static std::string& Told()
    {
        static std::string told;
        return told;
    }
    static std::string TakeTold() { return std::exchange(Told(), ""); }

    const Log::Capture log;

private:
    class Page final : public Qel::NodePage
    {
    public:
        explicit Page(Qel::BasePage& page) : page(page) {}

        void OnInit() override
        {
            const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
            page.Receive(ids.InitApp, [](int32_t count) { Tell(std::to_string(count)); });
            page.Receive(ids.InitAppKey, [](const std::string& key) { Tell(key); });
            page.Receive(ids.LoadingScene, [](int32_t) { Tell("LoadingScene"); });
            page.Receive(ids.LoginSuccess,
                         [](const Json& profile) { Tell("LoginSuccess:" + profile["userId"].ToText()); });
            page.Receive(ids.Error, [](const std::string& text) { Tell(text); });
            page.Receive(ids.AutoLogin, [](const std::string&) { Tell("AutoLogin"); });
            using Named = std::pair<Qel::SystemValue, std::string>;
            // The receivers copy the name, because the list it stands in is gone after the loop
            // while they stay.
            for (const auto& [id, name] :
                 {Named(ids.LoadedScene, "LoadedScene"), Named(ids.ConnectSuccess, "ConnectSuccess"),
                  Named(ids.ConnectFail, "ConnectFail"), Named(ids.Reconnecting, "Reconnecting"),
                  Named(ids.ReconnectSuccess, "ReconnectSuccess"), Named(ids.ReconnectFail, "ReconnectFail"),
                  Named(ids.AppNeedLogin, "AppNeedLogin"), Named(ids.LogoutSuccess, "LogoutSuccess"),
                  Named(ids.ChangeNameSuccess, "ChangeNameSuccess"), Named(ids.LoginFail, "LoginFail"),
                  Named(ids.RoomFail, "RoomFail"), Named(ids.TeamLeaveLobby, "TeamLeaveLobby")})
                page.Receive(id, [name] { Tell(name); });
            for (const auto& [id, name] :
                 {Named(ids.Authorized, "Authorized"), Named(ids.ShowAdSuccess, "ShowAdSuccess"),
                  Named(ids.SceneJoinLobby, "SceneJoinLobby"), Named(ids.SceneLeaveLobby, "SceneLeaveLobby"),
                  Named(ids.TeamInvited, "TeamInvited"), Named(ids.SetRealStatus, "SetRealStatus")})
                page.Receive(id, [name](bool value) { Tell(name + (value ? ":yes" : ":no")); });
            page.Receive(ids.GetChannel, [](const Json& channel) { Tell(channel.Write()); });
            page.Receive(ids.GetRealStatus, [](const Json& status) {
                Tell(status["needReal"].ToBool() ? "NeedReal" : "NoNeedReal");
            });
            page.Receive(ids.TeamCreate, [](const std::string& next) { Tell("TeamCreate:" + next); });
            page.Receive(ids.SceneNumberLeaderboard,
                         [](int32_t rank) { Tell("Leaderboard:" + std::to_string(rank)); });
            page.Receive(ids.GetPreference,
                         [](const Value& value) { Tell("GetPreference:" + value.ToText()); });
        }
        void InitComponents() override
        {
            // The previous scene and the parameter "wave", both blank on the first page: "[ ]". A
            // jump from "start" with wave 3 gives "[start 3]".
            Tell(Format("[{0} {1}]", page.PrevScene, page.param["wave"].ToText()));
        }
        void OnDestroy() override {}

    private:
        // The space behind each text lets a test wait for the end of a word. Being static, it
        // leaves the receivers independent of this object.
        static void Tell(const std::string& text) { Told() += text + " "; }

        Qel::BasePage& page;
    };

    static PackEntry Settings(std::string_view name, std::string text)
    {
        return {Text::Lower(name), AssetKind::Settings, std::move(text)};
    }
    static PackEntry Scene(const std::string& name)
    {
        return {name, AssetKind::Scene,
                Format(R"([{"name": "UI", "components": [{"BaseUISpace": {"sceneName": "{0}"}}]}])", name)};
    }

    TestFolder data;
    TestAssets assets;
    std::shared_ptr<const Loading> loading;
};
