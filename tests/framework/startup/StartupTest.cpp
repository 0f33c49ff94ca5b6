/*
 * Runs whole start-ups of the program, offline or against local servers, and compares the text
 * that its pages heard. Each play runs in a fresh process, since a process has room for one
 * StartedProgram, and hands back a string on which the expectations are checked outside. Within a
 * play the servers come first, because the program needs their ports and they have to outlive it;
 * then the play waits, disturbs the servers through Control and takes the text. Where a wait's
 * result is ignored, a time-out shows as a piece missing from that string.
 */
#include "engine/base/files/Credentials.h"
#include "engine/run/Tasks.h"
#include "framework/bridges/social/SocialManager.h"
#include "framework/client/Client.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/ChatService.h"
#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/client/network/Quorrin.h"
#include "framework/shell/Game.h"
#include "framework/shell/content/Resource.h"
#include "framework/shell/services/ServerAddresses.h"
#include "framework/startup/events/SystemEvents.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/link/LoginTokens.h"
#include "framework/startup/link/ServerLink.h"
#include "tests/framework/client/StandIn.h"
#include "tests/framework/startup/StartedProgram.h"
#include "tests/support/FreshProcess.h"
#include "tests/support/Tool.h"

#include <gmock/gmock.h>

using namespace Qel;
using testing::ContainsRegex;
using testing::EndsWith;
using testing::MatchesRegex;

namespace {

// The input for plays that need none, as FreshProcess is chosen by the type of its input.
struct Nothing
{
};
// Registered while the globals are initialised, so both are known before a test asks for a
// process. There is one for each type of input.
auto* const fresh = FreshProcess<Nothing>::Register();
auto* const freshPlatform = FreshProcess<SocialManager::Platform>::Register();

// Takes a plain function pointer, so a lambda fits only while it captures nothing. What a play
// needs is built inside it or passed as its input, and the string is its way back.
std::string Play(std::string (*play)(const Nothing&))
{
    return fresh->Run(play, {});
}

}

TEST(Startup, TheOfflineEditionGetsReadyAndGoesThroughScenes)
{
    const auto play = [](const Nothing&) {
        // Set before the program exists, so that its first frame already goes by this step.
        Clock::SetStep(0.01);
        StartedProgram program;
        const SystemEvent& ids = SystemEvent::Ids();
        program.RunUntilTold("flowFinish 5 ");
        // The wish with the wave wins over the plain one that follows: the text has a single
        // "[start 3]" for the two, and no page without a wave.
        program.Ask(ids.JumpScene, Json::Object({{"scene", "next"}, {"wave", 3}}));
        // The page may say it twice, and wish for more than there is.
        program.Ask(ids.JumpScene, "next");
        program.RunUntilTold("[start 3] flowFinish 5 ");
        // There is no such scene among the assets. The text shows what follows: a load, then a
        // second one that brings back the page with its old parameters, "[start 3]", and only then
        // "sceneFail".
        program.Ask(ids.JumpScene, "nowhere");
        program.RunUntilTold("sceneFail ");
        // A page that insists has to wait, and may go elsewhere meanwhile.
        program.Ask(ids.JumpScene, "nowhere");
        // Frames for the repeated wish to act in, if it were going to. Between "sceneFail" and
        // "[next ]" the text has just one load, the one that leads back to "start".
        for (int i = 0; i < 50; i++)
            Frame::Run();
        program.Ask(ids.BackScene);
        program.RunUntilTold("[next ] flowFinish 5 ");
        // Together these two add just "[next ] flowFinish 5 ", with no LoadingScene before it: the
        // page is set up again in place and keeps its previous scene.
        program.Ask(ids.BackScene);
        program.Ask(ids.ReplaceScene);
        // Begins with the earlier "flowFinish 5 ", since "[next ] flowFinish 5 " alone was already
        // told and would end the wait at once.
        program.RunUntilTold("flowFinish 5 [next ] flowFinish 5 ");
        return program.TakeTold();
    };
    EXPECT_EQ(Play(play),
              "[ ] 0 socialInit 1 connectSingle appFinish 4 projectFinish 5 flowFinish 5 "
              "LoadingScene LoadedScene [start 3] flowFinish 5 "
              "LoadingScene LoadedScene LoadingScene LoadedScene [start 3] flowFinish 5 sceneFail "
              "LoadingScene LoadedScene [next ] flowFinish 5 "
              "[next ] flowFinish 5 ");
}

// Follows a token through its life: stored before the first frame, used for the sign-in without a
// page asking, still stored afterwards, and erased by the logout.
TEST(Startup, AStoredTokenSignsInAndIsForgottenAtTheLogout)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        (void)Credentials::Set("userToken", servers.Token());
        program.RunUntilTold("LoginSuccess:player ");
        const bool isKept = !Credentials::Get("userToken").empty();
        program.Ask(SystemEvent::Ids().Logout);
        program.RunUntilTold("LogoutSuccess ");
        // A wait of its own, because the page may hear of the logout before the stored token is
        // gone.
        program.RunUntil([] { return Credentials::Get("userToken").empty(); });
        // The log is counted at the end, so it covers the sign-in and the logout. The token must
        // not occur in it, while the choice of an address must occur twice, once for each server.
        return Format("{0}| kept {1}, told the log {2} times, and {3} addresses", program.TakeTold(), isKept,
                      program.log.Count(servers.Token()), program.log.Count("auto:127.0.0.1->"));
    };
    // The steps may overtake each other, but not the end.
    const std::string told = Play(play);
    // Cuts the text at the first "flowFinish" and looks for each step on its own, so their order
    // is left open but none may come after the flow has ended.
    for (const char* step : {" appFinish ", " projectFinish ", " ConnectSuccess ", " connectSuccess "})
        EXPECT_THAT(told.substr(0, told.find("flowFinish")), testing::HasSubstr(step));
    EXPECT_THAT(
        told, MatchesRegex("\\[ \\] 0 socialInit 1 .*flowFinish 5 authConnect AutoLogin LoginSuccess:player "
                           "NoNeedReal LogoutSuccess \\| kept True, told the log 0 times, and 2 addresses"));
}

// The text "news" is in no packaged asset, so "fresh" at the end can only have come from the
// content server. Without the download the play would return "none" there.
TEST(Startup, DownloadsNewerContentBeforeItIsReady)
{
    const auto play = [](const Nothing&) {
        const TestFolder folder;
        (void)Files::Write(folder / "content/texts/manifest.json", R"({"version": "1.0.0"})");
        (void)Files::Write(
            folder / "content/server/1.0.0/namespace/main/Bundle/Android/Common/texts/news.txt", "fresh");
        // The packer has to be done before the peer serves its output, and the peer before the
        // program asks for it.
        RunTool(BUILD_FOLDER "/tools/packer " + (folder / "content") + " " + (folder / "out"));
        const Peer server{"http-peer", {"--files", folder / "out/server"}};
        StartedProgram program({.content = Format("http://localhost:{0}", server.Port("http"))});
        program.RunUntilTold("flowFinish");
        // Read inside the play, while the program and what it has downloaded are still there.
        return program.TakeTold() + std::string(Resource::LoadText("news").value_or("none"));
    };
    EXPECT_THAT(Play(play), ContainsRegex(" resourceDownload .* resourceFinish .*flowFinish 5 fresh$"));
}

// The program starts with ports at which nobody answers yet. Its flow stops at the failed
// connection, survives a change of scene, and goes on by itself once servers appear at the same
// ports.
TEST(Startup, GoesOnWhenTheServerComesBack)
{
    const auto play = [](const Nothing&) {
        // The ports are chosen before there is a server, because the settings are fixed when the
        // program is built and the servers have to take the same ones later.
        const uint16_t game = LastingPort(), center = LastingPort();
        StartedProgram program({game, center});
        program.RunUntilTold("projectFinish");
        program.RunUntilTold("ConnectFail");
        // A player who leaves the first scene meanwhile is signed in by the next one.
        program.Ask(SystemEvent::Ids().JumpScene, "next");
        program.RunUntilTold("[start ] ");

        // The token comes from these servers, so it cannot be stored earlier. That is still in
        // time, since the automatic sign-in waits for the connection.
        const StandIn servers({"--game-port", std::to_string(game), "--center-port", std::to_string(center)});
        (void)Credentials::Set("userToken", servers.Token());
        program.RunUntilTold("AutoLogin");
        // The line is cut before the answer, and for a while there is none.
        servers.Control("refuse");
        servers.Control("cut?server=game");
        program.RunUntilTold("Reconnecting");
        servers.Control("clear");
        program.RunUntilTold("LoginSuccess:player ");
        return program.TakeTold();
    };
    // The play takes the text right after the frame that told "LoginSuccess:player ", so
    // "NoNeedReal " at the end means that both reach the page in the same frame.
    EXPECT_THAT(
        Play(play),
        ContainsRegex(
            "ConnectFail connectFail.* ConnectSuccess 5 connectSuccess flowFinish 5 "
            "authConnect AutoLogin Reconnecting .*ReconnectSuccess .*LoginSuccess:player NoNeedReal $"));
}

// The sign-in is asked for when the line is already cut but no frame has run since, so the client
// has yet to notice. It must outlast the given-up line and finish once the server is back, without
// the page asking again.
TEST(Startup, ASignInGoesOnThoughTheServerWasAwayUntilTheLineWasGivenUp)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        program.RunUntilTold("AppNeedLogin");
        // One attempt is enough to give up, which keeps the wait for "ReconnectFail" short. Set
        // before the cut, so that it holds for this loss.
        Corvane::Logic::ConnectManager::GameClient().ReconnectTimes = 1;
        servers.Control("refuse");
        servers.Control("cut?server=game");
        Project::AuthFlow(servers.Token());
        program.RunUntilTold("ReconnectFail");
        servers.Control("clear");
        program.RunUntilTold("NoNeedReal ");
        return program.TakeTold();
    };
    EXPECT_THAT(Play(play), ContainsRegex("ReconnectFail .*ReconnectSuccess .*LoginSuccess:player "));
}

// Builds a rare moment by hand: the server never answered the sign-in, the client holds a token
// all the same, and then the line goes. After the reconnect the page must still hear the end of
// its sign-in.
TEST(Startup, ASignInThatWasCutEndsAtThePageThoughALateAnswerBroughtTheToken)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        program.RunUntilTold("AppNeedLogin");
        // The first event that the client sends is the sign-in.
        servers.Control("ignore?server=game&code=48&count=1");
        Project::AuthFlow(servers.Token());
        // Waits for the server's own record that it dropped the request. Cutting sooner could hit
        // a request that is still on its way.
        program.RunUntil([&] { return !servers.Log("kind=ignored").empty(); });
        Corvane::Logic::AuthConnect::SetToken(servers.Token());
        servers.Control("cut?server=game");
        program.RunUntilTold("NoNeedReal ");
        return program.TakeTold();
    };
    EXPECT_THAT(Play(play), ContainsRegex("ReconnectSuccess .*LoginSuccess:player NoNeedReal $"));
}

// Differs from the sign-in that was under way: here the line is given up and the server is back
// before the guest asks. His request has to open the line again, hence "ReconnectSuccess" ahead of
// "LoginSuccess:guest-1".
TEST(Startup, AGuestGetsInThoughTheLineWasGivenUp)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        program.RunUntilTold("AppNeedLogin");
        Corvane::Logic::ConnectManager::GameClient().ReconnectTimes = 1;
        servers.Control("refuse");
        servers.Control("cut?server=game");
        program.RunUntilTold("ReconnectFail");
        servers.Control("clear");
        program.Ask(SystemEvent::Ids().GuestLogin);
        program.RunUntilTold("NoNeedReal ");
        return program.TakeTold();
    };
    EXPECT_THAT(Play(play), ContainsRegex("ReconnectFail .*ReconnectSuccess .*LoginSuccess:guest-1 "));
}

// The address service names two places for one host, the first with nobody listening. The play
// forces that one twice, once for a reconnect and once for a new connection, and each time the
// client must move on to the living one.
TEST(Startup, OfSeveralAddressesADeadOneIsLeft)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        const std::string host = "127.0.0.1", dead = host + ":1";
        // With host H and game port 5000 the argument reads "H=H:1,H:5000".
        const Peer services{
            "http-peer",
            {"--key", "test-key", "--host", Format("{0}={1},{0}:{2}", host, dead, servers.Port("game"))}};
        StartedProgram program({.game = servers.Port("game"),
                                .center = servers.Port("center"),
                                .addresses = Format("http://localhost:{0}/address", services.Port("http"))});
        program.RunUntilTold("AppNeedLogin");
        // Drops the "ConnectSuccess" of the start-up, which would otherwise end the last wait
        // before the second round has begun.
        program.TakeTold();
        // Sets the choice by hand, so the test does not depend on which address was drawn.
        const auto draw = [&] { ServerAddresses::Get().Set(host, *Uri::Parse("http://" + dead)); };
        Corvane::Logic::ConnectManager::GameClient().ReconnectTimes = 1;
        draw();
        servers.Control("cut?server=game");
        Project::AuthFlow(servers.Token());
        program.RunUntilTold("NoNeedReal ");
        program.Ask(SystemEvent::Ids().Logout);
        program.RunUntilTold("LogoutSuccess ");
        draw();
        Project::AuthFlow(servers.Token());
        program.RunUntilTold("ConnectSuccess ");
        return program.TakeTold();
    };
    // The first line of the pattern is the cut connection, the second the one after the logout.
    // Case tells them apart: "ReconnectSuccess" does not contain "ConnectSuccess" with its capital
    // C.
    EXPECT_THAT(Play(play), ContainsRegex("ReconnectFail .*ReconnectSuccess .*LogoutSuccess .*"
                                          "ConnectFail .*ConnectSuccess "));
}

// No server takes part: the play raises the events of both links itself, one in each frame, and
// the page must hear of one loss and one return. Each "| " closes a step, so an empty stretch
// means that the step told the page nothing.
TEST(Startup, TwoLostConnectionsAreOneStory)
{
    const auto play = [](const Nothing&) {
        StartedProgram program;
        program.RunUntilTold("flowFinish 5 ");
        program.TakeTold();
        auto& game = Corvane::Client::Listener();
        auto& center = Corvane::Client::CenterListener();
        // The first story: the game's link is lost, which is told; the center's loss and failure
        // add nothing; the game's return stays silent because the center is still lost; the
        // center's return then tells "ReconnectSuccess".
        const std::function<void()> steps[] = {
            [&] { center.OnConnectEvent.Raise(true); }, // its first one is no concern of the page
            [&] { game.OnReconnectingEvent.Raise(); },
            [&] { center.OnReconnectingEvent.Raise(); },
            [&] { center.OnConnectEvent.Raise(false); }, // the game's link speaks for both
            [&] { game.OnReconnectEvent.Raise(true); },
            [&] { center.OnReconnectEvent.Raise(true); },
            [&] { center.OnReconnectingEvent.Raise(); },
            [&] { center.OnReconnectingEvent.Raise(); }, // the next attempt
            [&] { game.OnReconnectingEvent.Raise(); },
            [&] { game.OnReconnectEvent.Raise(false); },
            [&] { game.OnReconnectEvent.Raise(true); },
            [&] { center.OnConnectEvent.Raise(true); },
        };
        // The frame after each step lets its message reach the page before the mark is set, so no
        // message slips into the next step's stretch.
        for (const auto& step : steps)
        {
            step();
            Frame::Run();
            StartedProgram::Told() += "| ";
        }
        return program.TakeTold();
    };
    // In the second story the center is lost first, so the game's loss is told anew, and so is its
    // failure. The game's later return is silent, and the center's connect event, not a reconnect
    // event, completes the story.
    EXPECT_EQ(Play(play),
              "| Reconnecting | | | | ReconnectSuccess | Reconnecting | | Reconnecting | ReconnectFail | "
              "| ReconnectSuccess | ");
}

// Leaving the chat while the center's link is lost has to settle that loss. If it stayed on the
// books, the game's later return would be held back, as in the test above, and the last wait would
// run out.
TEST(Startup, ACenterLinkThatIsLeftWhileLostDoesNotHoldBackLaterReconnects)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        program.RunUntilTold("AppNeedLogin");
        Corvane::Logic::ChatService::Join();
        // Only a link that is up can be cut, and joining does not wait for it.
        program.RunUntil([] { return Corvane::Logic::ConnectManager::CenterClient().IsConnected(); });
        servers.Control("refuse");
        servers.Control("cut?server=center");
        program.RunUntilTold("Reconnecting");
        Corvane::Logic::ChatService::Leave();
        // The servers still refuse at this point, so the center cannot have come back: it is the
        // leaving that ends the story.
        program.RunUntilTold("ReconnectSuccess");

        // Without this the old "ReconnectSuccess" would satisfy the next wait before the game's
        // line is even cut.
        program.TakeTold();
        servers.Control("clear");
        servers.Control("cut?server=game");
        program.RunUntilTold("ReconnectSuccess");
        return program.TakeTold();
    };
    EXPECT_THAT(Play(play), ContainsRegex("Reconnecting .*ReconnectSuccess "));
}

TEST(Startup, PagesGetTheirAnswers)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        const SystemEvent& ids = SystemEvent::Ids();
        // Asks and waits for a piece of the answer, and writes a missing one into the text, so a
        // failure names the question. The text since the last TakeTold is searched, so a repeated
        // answer has to be given with its predecessor, as in "LoginFail LoginFail".
        const auto ask = [&](SystemValue event, const Payload& payload, std::string_view answer) {
            program.Ask(event, payload);
            if (!program.RunUntilTold(answer))
                StartedProgram::Told() += Format("({0} is missing) ", answer);
        };
        program.RunUntilTold("AppNeedLogin");
        program.TakeTold();
        ask(ids.Authorized, {}, "Authorized");
        ask(ids.AuthLogin, int32_t(SocialManager::Platform::Token), "LoginFail");
        ask(ids.AuthLogin, int32_t(SocialManager::Platform::Facebook), "LoginFail LoginFail");
        ask(ids.GuestLogin, {}, "NoNeedReal");
        ask(ids.ChangeName, "Maren", "ChangeName");
        // An empty answer is found at once, so this goes on without a frame. The next question
        // proves that it worked: guide was set to 3, and "GetPreference:3" comes back.
        ask(ids.UpdatePreference, Json::Object({{"guide", 3}}), "");
        ask(ids.GetPreference, "guide", "GetPreference:3");
        ask(ids.GetChannel, {}, "isChina");
        ask(ids.ShowAd, "no bar", "ShowAd");
        ask(ids.PreAd, "unit|mi", "");
        ask(ids.ShowAd, "unit|mi", "ShowAdSuccess:no ShowAd");
        ask(ids.RoomJoin, "room", "RoomFail");

        bool isInLobby = false;
        // The callback writes into a local of the play, so the play waits for it before going on.
        Corvane::Logic::SceneConnect::Connect([&](bool success) { isInLobby = success; });
        program.RunUntil([&] { return isInLobby; });
        Game::TeamMaxNum = 3;
        ask(ids.SceneUpdateLeaderboard, Json::Object({{"identity", "wins"}, {"value", 7}}), "");
        ask(ids.SceneNumberLeaderboard, "wins", "Leaderboard");
        // Used again at the end. It is built with three entries and written there with two,
        // because joining takes "lobby" out of the very object that was passed. The loop further
        // down therefore builds a new one each time.
        const Json wish = Json::Object({{"lobby", "duel"}, {"level", 4}, {"map", "strait"}});
        ask(ids.SceneJoinLobby, wish, "SceneJoinLobby");
        ask(ids.SceneLeaveLobby, false, "SceneLeaveLobby");
        // Who agrees to join a team while his own is being made is in that one.
        std::string agreed;
        Corvane::Logic::SceneConnect::CreateTeam(3, [&](const std::string& team) { agreed = team; });
        program.RunUntil([&] { return !agreed.empty(); });
        // Not waited for, so that the join overlaps with the making of his own team. The page
        // still hears "TeamCreate:own", but the token must be that of the team he agreed to.
        program.Ask(ids.TeamCreate, "own");
        ask(ids.TeamJoinPlayer, agreed, "TeamCreate:own");
        StartedProgram::Told() += Corvane::Logic::TeamConnect::Token() == agreed ? "" : "(in his own) ";
        program.Ask(ids.TeamLeavePlayer);
        // "TeamCreate:own" is still in the text, so this wait ends at once and the next request
        // follows while this one is open. Both must be answered, in order.
        ask(ids.TeamCreate, "next", "TeamCreate");
        ask(ids.TeamCreate, "again", "TeamCreate:again");
        std::string told = program.TakeTold();
        // All members of a team enter and leave at once.
        for (const SystemValue join : {ids.SceneJoinLobby, ids.TeamJoinLobby})
        {
            ask(join, Json::Object({{"lobby", "duel"}}), "SceneJoinLobby:yes");
            ask(ids.SceneLeaveLobby, true, "TeamLeaveLobby");
            told += program.TakeTold();
        }
        Project::SwitchServer();
        told += Corvane::Client::IsRunning() ? "still on the old server " : "";
        // Faults the servers noticed would stand behind the wish. The expected text ends with the
        // wish, so there may be none.
        return told + wish.Write() + servers.Faults();
    };
    EXPECT_EQ(
        Play(play),
        "Authorized:no LoginFail LoginFail LoginSuccess:guest-1 NoNeedReal ChangeNameSuccess "
        R"(GetPreference:3 {"channel":"test","id":"7","needReal":false,"isChina":false} )"
        "ShowAdSuccess:no ShowAdSuccess:no RoomFail Leaderboard:7 SceneJoinLobby:yes SceneLeaveLobby:yes "
        "TeamCreate:own TeamCreate:next TeamCreate:again SceneJoinLobby:yes TeamLeaveLobby "
        "SceneJoinLobby:yes "
        "TeamLeaveLobby "
        R"({"level":4,"map":"strait"})");
}

// The platform is the play's input, because the function itself cannot capture it. It is both the
// edition's one social entry and the one asked to sign in.
TEST(Startup, APlatformsAnswerReachesTheServerInTheFormOfItsAuthType)
{
    const auto play = [](const SocialManager::Platform& platform) {
        const StandIn servers;
        StartedProgram program({.game = servers.Port("game"),
                                .center = servers.Port("center"),
                                .social = std::string(NameOf(platform))});
        program.RunUntilTold("AppNeedLogin");
        program.Ask(SystemEvent::Ids().AuthLogin, int32_t(platform));
        program.RunUntilTold("NoNeedReal ");
        // Neither the token nor anything with "union-" may get into the log, so the two counts are
        // added up and must come to 0.
        return Format("{0}| {1} in the log", program.TakeTold(),
                      program.log.Count(servers.Token()) + program.log.Count("union-"));
    };
    // Two processes, as each platform needs a program with its own settings. The user differs with
    // the platform: "player" here, another below.
    EXPECT_THAT(freshPlatform->Run(play, SocialManager::Platform::Wechat),
                EndsWith("LoginSuccess:player NoNeedReal | 0 in the log"));
    EXPECT_THAT(freshPlatform->Run(play, SocialManager::Platform::TapIo),
                EndsWith("LoginSuccess:stand-in NoNeedReal | 0 in the log"));
}

// For each of three ways to sign in, the second click comes after the first request has reached
// the server and before its slowed answer. One request may arrive for each pair, hence "1 1 1 ".
TEST(Startup, ASecondClickLeavesASignInThatIsUnderWayAlone)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program(
            {.game = servers.Port("game"), .center = servers.Port("center"), .social = "Wechat"});
        program.RunUntilTold("AppNeedLogin ");
        servers.Control("slow?namespace=0&ms=200");
        // Those that arrive, whether or not they are answered.
        const auto countSignIns = [&] {
            size_t count = 0;
            // A frame can carry several packets, so its packets are written out as text and
            // searched. Each kind of sign-in adds at most one for each frame.
            for (const Json& entry : servers.Log("kind=frame&server=game"))
                for (const std::string_view event : {"[2,", "[5]", "[8,"})
                    count += entry["details"]["packets"].Write().find(Format(R"("data":{0})", event)) !=
                             std::string::npos;
            return count;
        };
        const std::function<void()> clicks[] = {
            [&] { program.Ask(SystemEvent::Ids().GuestLogin); },
            [&] { program.Ask(SystemEvent::Ids().AuthLogin, int32_t(SocialManager::Platform::Wechat)); },
            [&] { Project::AuthFlow(""); },
        };
        std::string counts;
        for (const auto& click : clicks)
        {
            // Put back for each round, since the logout at the end of the round before makes the
            // program forget it.
            Project::LoginTokens::Keep(Project::LoginTokens::last, servers.Token());
            const size_t before = countSignIns();
            program.TakeTold();
            click();
            // Makes sure that the first click is under way. A second click in the same frame would
            // test something else.
            program.RunUntil([&] { return countSignIns() > before; });
            click();
            program.RunUntilTold("NoNeedReal ");
            program.Ask(SystemEvent::Ids().Logout);
            // Only the difference counts, as the server's log keeps the requests of the earlier
            // rounds.
            counts += Format("{0} ", countSignIns() - before);
        }
        return counts;
    };
    EXPECT_EQ(Play(play), "1 1 1 ");
}

// Without a game server the platform's answer signs the player in. The page's profile names no
// user, so its text stops at the colon; the id is read from the client's player, which is still
// there after the logout.
TEST(Startup, OfflineAPlatformsWordIsEnough)
{
    const auto play = [](const Nothing&) {
        StartedProgram program({.social = "TapIo"});
        program.RunUntilTold("flowFinish 5 ");
        program.TakeTold();
        program.Ask(SystemEvent::Ids().AuthLogin, int32_t(SocialManager::Platform::TapIo));
        program.RunUntilTold("NoNeedReal ");
        program.Ask(SystemEvent::Ids().Logout);
        program.RunUntilTold("LogoutSuccess ");
        return program.TakeTold() + Corvane::Logic::AuthConnect::Player()->UserId();
    };
    EXPECT_EQ(Play(play), "LoginSuccess: NoNeedReal LogoutSuccess stand-in");
}

TEST(Startup, APlatformIsAskedOnceForTheRealName)
{
    // A platform that notes each call in the pages' text, so the order of its calls and the pages'
    // messages can be compared in one string.
    class Names final : public SocialManager::PlatformAuth
    {
    public:
        explicit Names(std::string code) : code(std::move(code)) {}

        Task<SocialManager::Answer> IsAuthorized() override
        {
            StartedProgram::Told() += "renewed ";
            return Authorize();
        }
        Task<SocialManager::Answer> Authorize() override
        {
            return Tasks::Done(SocialManager::Answer{SocialManager::SUCCESS, {{"code", code}}});
        }
        Task<> Logout() override { return Tasks::Done(); }
        Task<SocialManager::Answer> Real() override
        {
            StartedProgram::Told() += "asked ";
            // Refuses the first time and agrees from then on: the exchange returns true once and
            // leaves false behind.
            return std::exchange(isRefused, false) ? SocialManager::Refused() : Authorize();
        }
        Task<SocialManager::Answer> SubmitLeaderboard(std::string key, int32_t value) override
        {
            StartedProgram::Told() += Format("{0}:{1} ", key, value);
            return Authorize();
        }
        Task<SocialManager::Answer> AddAchievement(std::string key, int32_t) override
        {
            StartedProgram::Told() += key + " ";
            return Authorize();
        }

    private:
        const std::string code;
        bool isRefused = true; // the player does not like it at first
    };
    const auto play = [](const Nothing&) {
        const StandIn servers;
        servers.Control("renew");
        StartedProgram program(
            {.game = servers.Port("game"), .center = servers.Port("center"), .needReal = true});
        // Takes the place of "Mi", the social entry that StartServers has by default. No frame has
        // run yet, so the start-up meets this one.
        SocialManager::RegisterProvider(
            SocialManager::Platform::Mi,
            {.isInstall = true, .isLeaderboard = true, .isAchievement = true, .isReal = true},
            std::make_shared<Names>(servers.Token()));
        program.RunUntilTold("AppNeedLogin");
        program.Ask(SystemEvent::Ids().Authorized);
        program.RunUntilTold("NoNeedReal ");
        // The sign-in told "NoNeedReal ", which also contains "NeedReal ". Left in the text, it
        // would end the next waits too early.
        program.TakeTold();
        // The server goes on to want the name.
        servers.Control("player?player=player", R"({"NeedReal": true})");
        Corvane::Logic::AuthConnect::SetRealStatus({.NeedRefresh = true});
        const SystemEvent& ids = SystemEvent::Ids();
        program.Ask(ids.GetRealStatus);
        program.RunUntilTold("NeedReal ");
        program.Ask(ids.GetRealStatus);
        // Spells out both rounds, since the first "NeedReal " is already there. The platform
        // refuses in the first and agrees in the second, yet the name is still needed, so the page
        // sends it itself.
        program.RunUntilTold("NeedReal asked NeedReal ");
        program.Ask(ids.SetRealInfo, Json::Object({{"id", "1"}, {"name", "Ann"}}));
        program.RunUntilTold("SetRealStatus:yes ");
        program.Ask(ids.GetRealStatus);
        // No "asked" stands before this answer in the expected text: once the name is set, the
        // platform is left alone.
        program.RunUntilTold("NoNeedReal ");
        program.Ask(ids.SubmitLeaderboard, Json::Object({{"identity", "wins"}, {"value", 7}}));
        program.Ask(ids.AddAchievement, "first");
        // Of the platforms that the account is bound to, this edition has one.
        servers.Control("player?player=player", R"({"Platforms": ["steam", "other", "mi_game"]})");
        SystemEvents::RenewSocialLogin();
        program.RunUntilTold("renewed ");
        // The sign-in with his name has brought a new token.
        const bool isKept = program.RunUntil(
            [] { return Credentials::Get("userToken") == Corvane::Logic::AuthConnect::Token(); });
        return program.TakeTold() + (isKept ? "kept" : "lost");
    };
    EXPECT_EQ(Play(play),
              "asked NeedReal asked NeedReal SetRealStatus:yes NoNeedReal wins:7 first renewed kept");
}

TEST(Startup, APlatformThatAnswersLateOrNeverConcernsNoLaterPlayer)
{
    // A platform whose sign-in ends when the test says so. Its signing out does not end at all, as
    // nothing finishes signOut, so a logout that waited for it would hang.
    class Slow final : public SocialManager::PlatformAuth
    {
    public:
        Task<SocialManager::Answer> IsAuthorized() override { return SocialManager::Refused(); }
        Task<SocialManager::Answer> Authorize() override { return signIn.GetTask(); }
        Task<> Logout() override { return signOut.GetTask(); }

        const TaskSource<SocialManager::Answer> signIn;

    private:
        const TaskSource<> signOut;
    };
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        const auto platform = std::make_shared<Slow>();
        SocialManager::RegisterProvider(SocialManager::Platform::Mi, {.isInstall = true}, platform);
        program.RunUntilTold("AppNeedLogin ");
        program.TakeTold();
        const SystemEvent& ids = SystemEvent::Ids();
        const int32_t byPlatform = int32_t(SocialManager::Platform::Mi);
        const auto socialPlayer = [] { return SocialManager::LocalPlayer() ? "with platform " : ""; };

        program.Ask(ids.AuthLogin, byPlatform);
        // Follows at once, while the platform has yet to answer. The guest must get in without
        // waiting for it.
        program.Ask(ids.GuestLogin);
        program.RunUntilTold("guest-1 NoNeedReal ");
        // The late answer would sign in another player. The frames after it give it the chance,
        // and the guest must stay, without a platform's player beside him.
        platform->signIn.Finish(SocialManager::Answer{SocialManager::SUCCESS, {{"code", servers.Token()}}});
        for (int i = 0; i < 10; i++)
            Frame::Run();
        StartedProgram::Told() += socialPlayer();

        // Signing out closes the line, and each way in opens it again.
        program.Ask(ids.Logout);
        // The platform's task is finished by now, so the same call is answered immediately and
        // this time counts.
        program.Ask(ids.AuthLogin, byPlatform);
        program.RunUntilTold("player NoNeedReal ");
        StartedProgram::Told() += socialPlayer();
        program.Ask(ids.Logout);
        StartedProgram::Told() += socialPlayer();
        // Without this the next guest would be "guest-1" again.
        Project::GiveUpGuest();
        program.Ask(ids.GuestLogin);
        program.RunUntilTold("guest-2 NoNeedReal ");
        return program.TakeTold();
    };
    EXPECT_THAT(Play(play), MatchesRegex("LoginSuccess:guest-1 NoNeedReal LogoutSuccess .*"
                                         "LoginSuccess:player NoNeedReal with platform LogoutSuccess .*"
                                         "LoginSuccess:guest-2 NoNeedReal "));
}

TEST(Startup, OnlyTheGuestHimselfGivesUpHisAccount)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        program.RunUntilTold("AppNeedLogin ");
        std::string players;
        // Signs in one way and notes who is in. The text is emptied first, since it may already
        // end in one of the two endings that the wait looks for. A refused attempt adds no name,
        // just "shut out ".
        const auto join = [&](const std::function<void()>& ask) {
            program.TakeTold();
            ask();
            program.RunUntil([] {
                return StartedProgram::Told().ends_with("NoNeedReal ") ||
                       StartedProgram::Told().ends_with("LoginFail ");
            });
            players += Corvane::Logic::AuthConnect::Player()->UserId() +
                       (Project::IsGuestShutOut() ? "shut out " : " ");
        };
        const auto leave = [&] { program.Ask(SystemEvent::Ids().Logout); };
        const auto asGuest = [&] { program.Ask(SystemEvent::Ids().GuestLogin); };

        join(asGuest);
        leave();
        join([&] { Project::AuthFlow(servers.Token()); });
        // Comes before the logout on purpose: the guest's token is stored, but another player is
        // signed in, so the account must survive. "guest-1" two attempts later shows that it does.
        Project::GiveUpGuest(); // it is not his
        leave();
        // Refuses one attempt, so the guest is shut out once and let in the next time with the
        // same account.
        servers.Control("deny?count=1&code=2&namespace=0");
        join(asGuest);
        join(asGuest);
        Project::GiveUpGuest();
        leave();
        join(asGuest);
        return players;
    };
    // The third attempt is the bare "shut out", which belongs to the guest and not to the player
    // before it.
    EXPECT_EQ(Play(play), "guest-1 player shut out guest-1 guest-2 ");
}

TEST(Startup, EachNewTokenIsKeptAlsoAfterACut)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        servers.Control("renew");
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        program.RunUntilTold("AppNeedLogin ");
        program.Ask(SystemEvent::Ids().GuestLogin);
        program.RunUntilTold("NoNeedReal ");
        using namespace Corvane::Logic::AuthConnect;
        const auto first = Token();
        // Names no server, so every line is cut. The sign-in that follows the reconnect brings a
        // new token because of "renew".
        servers.Control("cut");
        // The new token has to replace the old one in both places, as the last player's and as the
        // guest's. Either one left behind would be out of date at the next start.
        const bool isKept = program.RunUntil([&] {
            return Token() != first && Credentials::Get("userToken") == Token() &&
                   Credentials::Get("guestToken") == Token();
        });
        // As after a new start, with a server that names the token no more.
        servers.Control("player?player=guest-1", R"({"Record": {"token": ""}})");
        // The client's own logout, not the page's event, which would erase the stored token as
        // well. The stored one is needed for the sign-in that follows.
        Logout();
        program.TakeTold();
        Project::AuthFlow("");
        program.RunUntilTold("NoNeedReal ");
        // A profile whose token is blank must not wipe out the stored one, so the last token still
        // has to equal the client's.
        const bool stays = IsLogin() && *Project::LoginTokens::Get(Project::LoginTokens::last) == Token();
        return Format("{0}, {1}", isKept ? "kept" : "lost", stays ? "stays" : "erased");
    };
    EXPECT_EQ(Play(play), "kept, stays");
}

TEST(Startup, ASecondClickLosesNobodyHisTokenAndCounts)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        servers.Control("renew");
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        program.RunUntilTold("AppNeedLogin ");
        program.Ask(SystemEvent::Ids().GuestLogin);
        // Stops between the client's success and the page's message. A click in this gap must not
        // start another run, so the run's number has to stay the same.
        program.RunUntil(Corvane::Logic::AuthConnect::IsLogin);
        const int32_t run = Project::LoginRun();
        program.Ask(SystemEvent::Ids().GuestLogin);
        std::string players = Project::LoginRun() == run ? "" : "once more ";
        program.RunUntilTold("NoNeedReal ");
        servers.Control("slow?ms=300&namespace=0&code=2");
        using Click = std::function<void(const std::string& key)>;
        // Logs out, clicks, waits until the guest's token has reached the server, and clicks again
        // before the slowed answer. Then it notes who is in. The key is read anew each time,
        // because "renew" replaces it with each sign-in.
        const auto join = [&](const Click& first, const Click& second) {
            program.Ask(SystemEvent::Ids().Logout);
            program.TakeTold();
            const std::string key = *Project::LoginTokens::Get(Project::LoginTokens::guest);
            first(key);
            program.RunUntil([&] {
                return std::ranges::any_of(servers.Log("kind=frame"), [&](const Json& frame) {
                    return frame.Write().find(key) != std::string::npos;
                });
            });
            second(key);
            program.RunUntil([] {
                const std::string& told = StartedProgram::Told();
                // Each way this can end counts: a player who is in, a failure, or the page being
                // told to sign in. A wait for success alone would run out where nobody gets in.
                return told.ends_with("NoNeedReal ") || told.ends_with("Fail ") ||
                       told.ends_with("AppNeedLogin ");
            });
            using namespace Corvane::Logic;
            players += AuthConnect::IsLogin() ? AuthConnect::Player()->UserId() + " " : "nobody ";
        };
        const Click asGuest = [&](const std::string&) { program.Ask(SystemEvent::Ids().GuestLogin); };
        const Click byToken = [](const std::string& key) { Project::AuthFlow(key); };
        const Click byOther = [&](const std::string&) { Project::AuthFlow(servers.Token()); };
        const Click inVain = [](const std::string&) { Project::AuthFlow("wrong"); };
        // The same click twice leaves the guest in, by button or by token. A different second
        // click replaces the first, so another player's token wins and a wrong one leaves nobody.
        // The last round shows that the guest's token has outlived all that.
        join(asGuest, asGuest);
        join(byToken, byToken);
        join(asGuest, byOther);
        join(asGuest, inVain);
        join(byToken, [](const std::string&) {});
        return players;
    };
    EXPECT_EQ(Play(play), "guest-1 guest-1 player nobody guest-1 ");
}

// Just the player's token is stored at first, none for a guest. After the sign-in the program must
// have filled in the guest's too, so that a guest's click after the logout leads to the same
// player.
TEST(Startup, AGuestOfAnEarlierVersionIsOneToo)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        (void)Credentials::Set("userToken", servers.Token());
        program.RunUntilTold("LoginSuccess:player ");
        // Before the logout, since that erases the player's token and the guest's would have
        // nothing left to come from.
        program.RunUntil([] { return !Credentials::Get("guestToken").empty(); });
        program.Ask(SystemEvent::Ids().Logout);
        program.TakeTold();
        program.Ask(SystemEvent::Ids().GuestLogin);
        program.RunUntilTold("NoNeedReal ");
        return program.TakeTold();
    };
    EXPECT_THAT(Play(play), testing::HasSubstr("LoginSuccess:player "));
}

// Nobody listens at the content's address. The text has "appFail" where a start without a content
// server has "appFinish 4", but the project and the flow still finish with the packaged content.
TEST(Startup, GoesOnWithTheContentAtHandWhenItsServerIsAway)
{
    const auto play = [](const Nothing&) {
        StartedProgram program({.content = "http://127.0.0.1:1"});
        program.RunUntilTold("flowFinish 5 ");
        return program.TakeTold();
    };
    EXPECT_EQ(Play(play), "[ ] 0 socialInit 1 connectSingle appFail projectFinish 5 flowFinish 5 ");
}
