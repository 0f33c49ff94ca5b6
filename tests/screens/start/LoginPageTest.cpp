/*
 * Plays the way from the scene "Start" through "Login" towards the hub and checks what the page
 * shows, stores and sends. The SignIn helpers build on each other: OpenLogin reaches the page,
 * OpenChoices waits for the ways in, and JoinAsGuest goes on to the question for a name. Jumps are
 * held once "Login" is there, so they are noted in jumps while the page stays open. Silence or
 * refusals of the servers are ordered through servers->Control before the step they are to hit.
 */
#include "engine/base/files/Credentials.h"
#include "engine/host/Application.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/stores/Saving.h"
#include "game/session/CenterManager.h"
#include "tests/screens/PlayedGame.h"

using namespace Qel;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
namespace AuthConnect = Corvane::Logic::AuthConnect;

namespace {

// The frames that carry requests. A sign-in's first one connects the account's namespace.
const std::string ignoreRequests = "ignore?server=game&code=48";
// The skipped frame lets the namespace connect, so it is the sign-in itself that stays unanswered.
const std::string ignoreSignIn = ignoreRequests + "&skip=1";

class SignIn : public PlayedGame
{
public:
    explicit SignIn(std::vector<PackEntry> assets = {}) : PlayedGame(Edition::Online, std::move(assets)) {}

    // HoldJumps comes after the arrival, because "Start" reaches "Login" by a jump of its own, and
    // holding earlier would leave the game on "Start".
    void OpenLogin()
    {
        Open("Start");
        AwaitScene("Login");
        HoldJumps();
    }
    void OpenChoices()
    {
        OpenLogin();
        AwaitText("Play as guest");
        Wait(2);
    }
    // A click without time for the page's patience to run out.
    void Ask(std::string_view key, int row = 0) const { EXPECT_TRUE(Click(key, row)) << key << Texts(); }
    // The network's time may move only after the server has logged the ignored request. Moved
    // earlier, it would not age a request that is sent afterwards.
    void LetSignInTimeOut() const
    {
        Await([&] { return !servers->Log("kind=ignored").empty(); });
        Wait(5);
        // Requests expire with the next ping.
        networkTime += 30000;
    }
    void AwaitHub() const
    {
        AwaitServer([this] { return !jumps.empty(); });
        EXPECT_EQ(jumps, "Main;");
    }
    // Consent has to come before the click, as a way in chosen without it only brings up the
    // request to accept.
    void JoinAsGuest()
    {
        OpenChoices();
        Use("confrimUser");
        Ask("loginGuest");
        AwaitText("What shall they call you?");
        Wait(2);
    }
};

}

// Two passes click the same four ways, the first without consent and the second with it. The
// second must hear the guest and then the platforms in the order of the clicks: TapTap 9, WeChat
// 2, Facebook 3.
TEST(LoginPage, NoWayInWithoutConsentAndEachWayWithIt)
{
    PlayFresh([] {
        SignIn game;
        game.OpenChoices();
        std::string heard;
        game.Page().On(SystemEvent::Ids().GuestLogin, [&] { heard += "guest;"; });
        game.Page().On(SystemEvent::Ids().AuthLogin,
                       [&](int32_t platform) { heard += Format("{0};", platform); });
        for (const char* key : {"weachatShow", "facebookShow", "taptapShow"})
            game.Page().state.Set(key, true);
        game.Page().RefreshUI();
        game.Wait(3);
        game.Draw("sign-in");
        for (const char* expected : {"", "guest;9;2;3;"})
        {
            for (const char* way : {"Play as guest", "TapTap", "WeChat", "Facebook"})
                game.Choose(way);
            EXPECT_EQ(heard, expected);
            // An empty heard marks the first pass: the reminder and its flag belong there and must
            // be gone in the second.
            EXPECT_EQ(game.Shows("Please accept"), heard.empty());
            EXPECT_EQ(game.Page().state["consentMissed"].ToBool(), heard.empty());
            if (heard.empty())
                game.Draw("consent-missed");
            game.Use("confrimUser");
        }
        EXPECT_THAT(game.Texts(), HasSubstr("|Signing in|"));
        game.Wait(10 * game.second);
        EXPECT_THAT(game.Texts(), HasSubstr("|Signing in|The server does not answer"));
        game.Choose("English");
        EXPECT_THAT(game.Texts(), HasSubstr("|游客登录|"));
    });
}

TEST(LoginPage, AnInstalledPlatformWaitsForTheConsent)
{
    PlayFresh([] {
        SignIn game({{"channelsettings", AssetKind::Settings, R"({"channels": [
            {"channel": "test", "id": "test", "isChina": true, "needPrivacy": true, "social": ["TapCn"]}]})"}});
        game.OpenChoices();
        game.Use("confrimUser");
        game.Ask("loginTapTap");
        // No click lies between, so this player gets to the colours without the guest's question
        // for a name.
        game.AwaitText("Choose your colours");
        EXPECT_EQ(game.log.Count("Init for China"), 1u);
    });
}

TEST(LoginPage, TheTextsOfTheConsentOpen)
{
    PlayFresh([] {
        SignIn game;
        game.OpenChoices();
        std::string opened;
        Application::SetBrowser([&](const std::string& address) { return (opened = address, true); });
        const ::Label* sentence = nullptr;
        for (const ::Label* label : game.Page().Root->Object().FindBelow<::Label>())
            if (label->GetText().starts_with("I have read"))
                sentence = label;
        ASSERT_TRUE(sentence);
        for (const auto& [word, address] :
             {std::pair("I have", ""), {"Agreement", "/agreement"}, {"Privacy", "/privacy"}})
        {
            // The word's byte offset serves as the index of its first character in the layout,
            // which fits plain English text. The small shift moves the click from the character's
            // origin onto the letter.
            const auto& place = sentence->Layout().Characters()[sentence->GetText().find(word)];
            game.ClickAt(sentence->Object().Find<::Rect>()->ToPixels({place.x + 2, place.y - 10}));
            EXPECT_THAT(opened, EndsWith(address));
            EXPECT_EQ(opened.empty(), !*address);
        }
    });
}

TEST(LoginPage, AQuestionClosesWithItsAnswer)
{
    PlayFresh([] {
        PlayedGame game;
        game.Open("Login");
        // This copy shares its data with the page, so the values set here reach it and its own
        // change of modalShow can be read back below.
        const Json state = game.Page().state;
        state.Set("modalTitle", "newGuest");
        state.Set("modalDesc", "newGuestLoss");
        state.Set("modalShow", true);
        game.Page().RefreshUI();
        game.AwaitText("Begin anew?");
        game.Wait(game.second);
        game.Draw("question");
        game.Choose("Begin anew");
        EXPECT_FALSE(state["modalShow"].ToBool());
    });
}

TEST(LoginPage, ATypedTokenIsHiddenAndARefusalIsShown)
{
    PlayFresh([] {
        SignIn game;
        game.OpenChoices();
        game.Choose("Use a token");
        game.Type("secret");
        // The first Confirm meets the missing consent, the second one fails at the sign-in.
        // Nothing is typed between them, so the token has to survive the reminder.
        game.Choose("Confirm");
        EXPECT_THAT(game.Texts(), AllOf(HasSubstr("Please accept"), Not(HasSubstr("secret"))));
        game.Use("confrimUser");
        game.Choose("Confirm");
        game.AwaitText("That sign-in did not work");
        game.Choose("Back");
        EXPECT_THAT(game.Texts(), HasSubstr("|Choose how to play|"));
        EXPECT_EQ(game.log.Count("secret"), 0u);
    });
}

TEST(LoginPage, ATimeOutKeepsTheTokenAndStartSignsTheSamePlayerIn)
{
    PlayFresh([] {
        SignIn game;
        const std::string token = game.servers->Token() + ":bob";
        // Token and silence are both set up before the scene opens, because the page uses a stored
        // token without a click.
        ASSERT_TRUE(Credentials::Set("userToken", token));
        game.servers->Control(ignoreSignIn);
        game.OpenLogin();
        game.LetSignInTimeOut();
        game.Wait(10 * game.second);
        EXPECT_THAT(game.Texts(), AllOf(HasSubstr("The server does not answer"), HasSubstr("|Start|"),
                                        Not(HasSubstr("guest"))));
        EXPECT_EQ(Credentials::Get("userToken"), token);

        game.Use("confrimUser");
        game.servers->Control("clear");
        // The game's own next try may be quicker.
        game.Click("start");
        game.AwaitText("Choose your colours");
        EXPECT_EQ(AuthConnect::Player()->UserId(), "bob");
    });
}

TEST(LoginPage, AGuestWhoseSignInTimesOutGetsTheChoicesBack)
{
    PlayFresh([] {
        SignIn game;
        game.OpenChoices();
        game.Use("confrimUser");
        game.servers->Control(ignoreSignIn);
        game.Ask("loginGuest");
        game.LetSignInTimeOut();
        game.AwaitText("That sign-in did not work");
        EXPECT_THAT(game.Texts(), HasSubstr("|Choose how to play|"));
    });
}

TEST(LoginPage, AGuestsSignInIsKeptAsSoonAsItCanBe)
{
    PlayFresh([] {
        SignIn game;
        const std::string obstacle = Folders::Data() + "/credentials";
        // A plain file under the folder's name keeps the credentials from being written below it.
        ASSERT_TRUE(Files::Write(obstacle, "a file in the folder's place"));
        game.JoinAsGuest();
        game.Await([&] { return Saving::Problem().find(obstacle) != std::string::npos; });
        ASSERT_TRUE(Files::Delete(obstacle));
        // The problem has to vanish without another click or sign-in, so the write must be tried
        // again by itself.
        game.Await([] { return Saving::Problem().empty(); });
        game.Await([] { return Credentials::Get("userToken") == AuthConnect::Token(); });
    });
}

TEST(LoginPage, ANewPlayerGetsNameWelcomeAndSideBeforeTheHub)
{
    PlayFresh([] {
        SignIn game;
        game.JoinAsGuest();
        EXPECT_FALSE(game.PlaceOfText("Next"));
        game.Use("inputName");
        game.Type("Maren");
        game.Use("inputName", 3);
        game.Draw("name");
        game.Choose("Next");
        game.AwaitText("So you are the new captain");
        game.Choose("Next");
        game.Draw("welcome");
        game.Choose("Next");
        game.Choose("Carry on");
        EXPECT_FALSE(game.PlaceOfText("Choose a flag"));
        game.Choose("Green");
        game.Draw("side");
        EXPECT_EQ(game.jumps, "");
        EXPECT_TRUE(game.ClickText("March under green"));
        game.AwaitHub();
        EXPECT_EQ(game.log.Count("[ CenterManager ] Register 2"), 1u);
        EXPECT_EQ(game.Page().state["avatar"].ToText(), "2");
        EXPECT_EQ(game.servers->Faults(), "");

        // A page that opens later hears of the account too.
        const Handle before = game.Page().GetHandle();
        game.Page().Trigger(SystemEvent::Ids().ReplaceScene);
        // The old page must be gone and a new one there, as the calls below go to the current
        // page. jumps still holds the first "Main;" and would satisfy AwaitHub at once if it were
        // not cleared.
        game.Await([&] { return !before.IsAlive() && Project::CurrentPage(); });
        game.HoldJumps();
        game.jumps.clear();
        game.AwaitHub();
    });
}

TEST(LoginPage, AnUnansweredRegistrationShowsTheSidesAgain)
{
    PlayFresh([] {
        SignIn game;
        game.JoinAsGuest();
        game.Choose("Later");
        game.Choose("Red");
        // The player is signed in already, so this order skips nothing: the registration is the
        // request that is to stay unanswered.
        game.servers->Control(ignoreRequests);
        game.Choose("March under red");
        // After ten seconds the sides are hidden and the page reports the silence; after forty it
        // has given up and offers the sides again.
        game.Wait(10 * game.second);
        EXPECT_FALSE(game.Shows("Choose your colours"));
        EXPECT_TRUE(game.Shows("The server does not answer"));
        game.Draw("side-late");
        game.Wait(30 * game.second);
        EXPECT_THAT(game.Texts(), AllOf(HasSubstr("Choose your colours"), HasSubstr("not accepted")));
        game.Draw("side-failed");
        EXPECT_EQ(game.jumps, "");
    });
}

TEST(LoginPage, ABlockedPlayerIsSignedOutAndLearnsWhy)
{
    PlayFresh([] {
        SignIn game;
        game.JoinAsGuest();
        game.Send(SystemMessage::Ids().GetRealStatus, Json::Object({{"isUnderAge", true}}));
        EXPECT_FALSE(AuthConnect::IsLogin());
        EXPECT_THAT(game.Texts(), AllOf(HasSubstr("under age"), HasSubstr("Play as guest")));
        // A late success of the account must not send a player to the hub who has been signed out
        // meanwhile.
        game.Send(MapData::Strategy::CenterSystemMessage::Ids().AccountSuccess);
        EXPECT_EQ(game.jumps, "");
    });
}

TEST(LoginPage, TheChoicesWorkForOneWhoCameSignedInAndWasTurnedAway)
{
    PlayFresh([] {
        SignIn game;
        game.JoinAsGuest();
        // Each pass turns the player away by another route, first through the status message and
        // then through the refusal that AuthConnect raises.
        for (const bool isRefused : {false, true})
        {
            const Handle before = game.Page().GetHandle();
            game.Page().Trigger(SystemEvent::Ids().ReplaceScene);
            game.Await([&] { return !before.IsAlive() && Project::CurrentPage(); });
            game.AwaitText("What shall they call you?");
            if (isRefused)
                AuthConnect::Listener().OnRefused.Raise();
            else
                game.Send(SystemMessage::Ids().GetRealStatus, Json::Object({{"isMoreTime", true}}));
            ASSERT_FALSE(AuthConnect::IsLogin());
            game.AwaitText("Play as guest");
            game.Use("confrimUser");
            game.Ask("loginGuest");
            // The next pass needs a signed-in player, or its new page would not ask for the name.
            game.AwaitServer(AuthConnect::IsLogin);
        }
    });
}

TEST(LoginPage, AGuestWhoWasTurnedAwayComesBackAsTheSame)
{
    PlayFresh([] {
        SignIn game;
        game.JoinAsGuest();
        const std::string guest = AuthConnect::Player()->UserId();
        const auto turnAway = [&] {
            game.Send(SystemMessage::Ids().GetRealStatus, Json::Object({{"isMoreTime", true}}));
            game.AwaitText("Play as guest");
        };
        turnAway();
        game.Ask("loginGuest");
        game.AwaitText("What shall they call you?");
        EXPECT_EQ(AuthConnect::Player()->UserId(), guest);

        // During a maintenance not even he can make himself a new one.
        turnAway();
        // This order has no count and holds until it is cleared, so even the answer "Begin anew"
        // fails and the old guest must come back afterwards.
        game.servers->Control("deny?namespace=0");
        game.Ask("loginGuest");
        game.AwaitText("lost for good");
        game.Wait(game.second);
        game.Choose("Begin anew");
        game.AwaitText("That sign-in did not work");
        game.servers->Control("clear");
        game.Ask("loginGuest");
        game.AwaitText("What shall they call you?");
        EXPECT_EQ(AuthConnect::Player()->UserId(), guest);

        // Until he says so himself, no refusal makes him a new player.
        turnAway();
        for (const char* answer : {"Cancel", "Begin anew"})
        {
            // One refusal per round: after "Cancel" a new order is needed to refuse again, while
            // after "Begin anew" the sign-in goes through and yields another player.
            game.servers->Control("deny?count=1&code=2&namespace=0");
            game.Ask("loginGuest");
            game.AwaitText("lost for good");
            game.Wait(game.second);
            game.Draw("guest-refused");
            game.Choose(answer);
        }
        game.AwaitText("What shall they call you?");
        EXPECT_NE(AuthConnect::Player()->UserId(), guest);
    });
}

TEST(LoginPage, TheSameInputGivesTheSamePicture)
{
    // Run hands a text back to the test, so the picture travels as the hash of its PNG data. The
    // parameter is unused, so null is enough.
    static const auto play = [](void (*const&)()) {
        PlayedGame game;
        game.Open("Login");
        game.Wait(game.second);
        game.Choose("English");
        return std::to_string(std::hash<std::string>()(WritePng(game.TakePicture())));
    };
    const std::string first = freshGame->Run(play, nullptr);
    // Two runs that failed alike would also be equal, so the first result has to be a number as
    // well.
    EXPECT_THAT(first, testing::MatchesRegex("[0-9]+"));
    EXPECT_EQ(first, freshGame->Run(play, nullptr));
}
