#pragma once

#include "GameClasses.h"
#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/text/Text.h"
#include "engine/tree/assets/Scenes.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/network/Quorrin.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Program.h"
#include "framework/startup/Project.h"
#include "framework/startup/scenes/History.h"
#include "framework/ui/BasePage.h"
#include "tests/framework/client/StandIn.h"
#include "tests/support/FreshProcess.h"
#include "tests/support/Hands.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

inline auto* const freshGame = FreshProcess<void (*)()>::Register();

// Runs the test's body in a process of its own, since a game can be started only once.
inline void PlayFresh(void (*body)())
{
    const auto play = [](void (*const& run)()) {
        testing::TestPartResultArray failures;
        {
            const testing::ScopedFakeTestPartResultReporter reporter(&failures);
            run();
        }
        std::ostringstream text;
        for (int i = 0; i < failures.size(); i++)
            text << failures.GetTestPartResult(i) << "\n";
        return text.str() + "done";
    };
    const std::string answer = freshGame->Run(play, body);
    EXPECT_TRUE(answer == "done") << answer;
}

struct PlayedRun
{
    int framesASecond = 60;
    // Empty for a fresh profile.
    std::string data = {};
    // Flags for the stand-in of the online edition.
    std::vector<std::string> server = {};
};

// The whole game with its packed content, in English and on the stepped clock. With the environment variable
// PICTURES, Draw keeps pictures in that folder.
class PlayedGame : public Hands
{
public:
    enum class Edition
    {
        Offline,
        Online // against a stand-in of its own; no request times out until `networkTime` is moved
    };

    // The assets win over the packed ones.
    explicit PlayedGame(Edition edition = Edition::Offline, std::vector<PackEntry> assets = {},
                        const PlayedRun& run = {})
        : Hands([this] { program->RunFrame(Qel::Program::Drawing::Off); })
    {
        Log::SetConsole(std::getenv("LOG") != nullptr);
        if (edition == Edition::Online)
            GoOnline(assets, run.server);
        Resources::Open(*Pack::FromBytes(Pack::Write(std::move(assets)), "test"));
        program = *Qel::Program::Open({.registerClasses = RegisterGameClasses,
                                       .seed = 1,
                                       .step = 1.0 / run.framesASecond,
                                       .data = run.data.empty() ? data.Path() : run.data,
                                       .packaged = BUILD_FOLDER "/packaged"});
        Qel::Localization::Instance().Refresh("English");
    }

    static Qel::BasePage& Page() { return *Qel::Project::CurrentPage(); }
    static bool Shows(std::string_view text) { return Texts().find(text) != std::string::npos; }

    void Open(const std::string& scene)
    {
        loading = Scenes::Load(scene);
        AwaitScene(scene);
    }
    void AwaitScene(const std::string& scene)
    {
        Await([&] { return Qel::Project::CurrentPage() && Qel::History::CurrentScene() == scene; });
    }
    // From now on this page's jumps are noted in `jumps`, and not made.
    void HoldJumps()
    {
        Page().On(Qel::SystemEvent::Ids().JumpScene,
                  [this](const std::string& scene) { jumps += scene + ";"; });
    }
    void Send(Qel::SystemValue message, const Payload& payload = {}) const
    {
        Page().Send(message, payload);
        Wait(1);
    }

    void Await(const std::function<bool()>& condition) const
    {
        // Within the limit of the process, so that the failure is reported.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
        PumpUntil([this] { Wait(1); }, [&] { return condition() || std::chrono::steady_clock::now() > end; });
        EXPECT_TRUE(condition()) << Texts();
    }
    // The game's time stands still meanwhile, so that a slow peer sets off no timer.
    void AwaitServer(const std::function<bool()>& condition) const
    {
        Clock::SetTimeScale(0);
        Await(condition);
        Clock::SetTimeScale(1);
    }
    void AwaitText(std::string_view text) const
    {
        AwaitServer([&] { return Shows(text); });
    }

    // Both wait until what they open or close has come to rest.
    void Use(std::string_view key, int row = 0) const { Settle(Click(key, row), key); }
    void Choose(std::string_view text) const { Settle(ClickText(text), text); }

    // A frame as a player gets it; all others are not drawn.
    void DrawFrame() const { program->RunFrame(); }
    Picture TakePicture() const { return program->TakePicture(); }
    void Draw(const std::string& name) const
    {
        const char* folder = std::getenv("PICTURES");
        if (!folder)
            return;
        for (const Vec2i size : {Vec2i{2400, 1080}, Vec2i{1280, 720}})
        {
            Screen::SetResolution(size, false);
            Wait(20);
            EXPECT_TRUE(
                Files::Write(Format("{0}/{1}-{2}.png", folder, name, size.x), WritePng(TakePicture())));
        }
    }

    static constexpr std::pair<const char*, const char*> longNames[] = {
        {"Lady Margaretha", "common"},
        {"WWWWWWWWWWWWWWWW", "wide"},
        {"玛格丽特夫人和她的十六个字的名字", "chinese"}};
    // That many labels show the text, and none is cut.
    static void ExpectRoomFor(const std::string& text, int places)
    {
        for (const ::Canvas* canvas : ::Canvas::All())
            for (const ::Label* label : canvas->Object().FindBelow<::Label>())
                if (label->GetText() == text && label->Object().IsActiveInHierarchy())
                {
                    places--;
                    EXPECT_LE(label->Layout().Size().x, label->Object().Find<::Rect>()->Width()) << text;
                    EXPECT_EQ(label->Layout().VisibleCount(), Text::Points(text).size()) << "it is cut";
                }
        EXPECT_EQ(places, 0) << text;
    }

    static constexpr int second = 60; // frames
    static inline std::atomic<int64_t> networkTime = Clock::steppedStart;
    std::optional<StandIn> servers;
    std::string jumps;
    const Log::Capture log;

private:
    void Settle(bool isClicked, std::string_view what) const
    {
        EXPECT_TRUE(isClicked) << what << " cannot be clicked: " << Texts();
        Wait(second / 3);
    }

    void GoOnline(std::vector<PackEntry>& assets, const std::vector<std::string>& flags)
    {
        servers.emplace(flags);
        assets.push_back({"devicesettings", AssetKind::Settings, R"({"version": "1.0.0", "android":
            {"com.tavrix.channel.ChannelSDK": {"GetChannel": {"calls": {"onResult": ["test", "test"]}}}}})"});
        assets.push_back({"offlinedatasettings", AssetKind::Settings, "{}"});
        assets.push_back({"corvaneserversettings", AssetKind::Settings,
                          Format(R"({"AppId": "a", "Version": "1", "Token": "t", "HostType": "OnlineMode",
                                     "GameServerAddress": "127.0.0.1:{0}", "CenterServerAddress": "127.0.0.1:{1}"})",
                                 servers->Port("game"), servers->Port("center"))});
        Qel::Corvane::Logic::ConnectManager::GameClient().LocalTimestamp = [] { return networkTime.load(); };
    }

    TestFolder data;
    std::unique_ptr<Qel::Program> program;
    std::shared_ptr<const Loading> loading;
};
