/*
 * Plays clients against a server that can be disturbed on purpose, and checks that signing in,
 * choosing a side and finding the way back to the hub still work. A scenario adds a player, brings
 * it to a scene, disturbs the server through servers.Control and watches the client by its state,
 * its texts and counts of log lines. The Await calls wait for a sign that a step has happened, and
 * Ask then looks once at what must hold by that time. For that reason the order of the waits
 * matters as much as the checks.
 */
#include "tests/online/scenarios/Scenario.h"

// The log count begins anew with each start. The first run finds the update once, and the run
// after the restart, which has the content already, finds it 0 times.
TEST_F(Scenario, OnlyTheFirstStartFetchesTheContent)
{
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    for (const char* updates : {"1", "0"})
    {
        guest.AwaitScene("Login");
        EXPECT_EQ(guest.Ask("log Main Bundle update"), updates);
        guest.Kill();
        guest.Start();
    }
}

TEST_F(Scenario, EachGuestIsAskedForHisSideOnce)
{
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Green");
    SignOut(guest);

    JoinAsGuest(guest, "Tansy", "Blue");
    EXPECT_EQ(guest.Ask("log [ CenterManager ] Register 2"), "1");
    EXPECT_EQ(guest.Ask("log [ CenterManager ] Register 3"), "1");

    guest.Kill();
    guest.Start();
    guest.AwaitScene("Main");
}

TEST_F(Scenario, TheHubComesBackFromACutWithoutAClick)
{
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Red");
    guest.Await("state common.user.userId", testing::Ne(""));
    // Refusing comes before cutting. In the other order the client could be back before the
    // refusal holds, and the text awaited next might never show.
    servers.Control("refuse");
    servers.Control("cut");
    guest.AwaitText("Finding the way back");
    servers.Control("clear");
    // isReconnect is also false before a reconnect begins. The log line has to be seen first, and
    // only then does false mean that the reconnect has ended.
    guest.Await("log GameReconnect", testing::Ne("0"));
    guest.Await("state common.isReconnect", "false");
    guest.ClickUntil("showSelfInfo", "texts", testing::HasSubstr("Profile|"));
}

TEST_F(Scenario, ASceneCanTurnBackWhileItBegins)
{
    const OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Red");
    guest.Ask("jump PVE");
    // The jump to Main is repeated until PVE has begun and been left. The scene name alone would
    // not do, since the client is in Main before PVE begins too. The count of 1 afterwards shows
    // that no repeated jump began PVE again.
    WaitUntil("the way back", [&] {
        guest.Ask("jump Main");
        return guest.Ask("log PVE OnInit") != "0" && guest.Ask("scene") == "Main";
    });
    EXPECT_EQ(guest.Ask("log PVE OnInit"), "1");
}

TEST_F(Scenario, ASilentServerIsToldUntilItSpeaks)
{
    const OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Red");
    guest.Await("state common.loadingEnd", "false");
    servers.Control("ignore?server=game");
    guest.AwaitText("The server does not answer");
    Picture(guest, "silent");
    servers.Control("clear");
    guest.Await("texts", testing::Not(testing::HasSubstr("The server does not answer")));
    EXPECT_EQ(guest.Ask("log GameReconnect"), "0");
}

TEST_F(Scenario, WhoSignsInElsewhereIsToldAndStaysOut)
{
    OnlinePlayer& ada = AddPlayer("ada");
    WaitUntil("the hub", [&] {
        for (const std::string& text : WordsOfSide("Red"))
            ada.Ask("clicktext " + text);
        return ada.Ask("scene") == "Main";
    });
    ada.Await("state common.loadingEnd", "false");
    // The same account on a second device.
    const std::string settings = *Files::Read(ada.folder + "/user_settings.json");
    OnlinePlayer& other = AddPlayer("other", SignIn::ByHand);
    // The settings are replaced while the client is down, so its next start signs in with those of
    // ada and no running client can write over them.
    other.Kill();
    EXPECT_TRUE(Files::Write(other.folder + "/user_settings.json", settings));
    other.Start();
    other.AwaitScene("Main");
    other.Await("state common.user.userId", "ada");

    ada.AwaitText(Word("其他地方登陆描述"));
    Picture(ada, "elsewhere");
    // A cut would let a client that wants to stay sign in again.
    servers.Control("cut");
    other.Await("log GameReconnect", testing::Ne("0"));
    other.Await("state common.isReconnect", "false");
    // The cut hit ada as well, yet she must still show the notice and try no reconnect. The other
    // client did come back, and its own return must not count as a sign-in elsewhere.
    EXPECT_EQ(ada.Ask("state common.confirmShow"), "true");
    EXPECT_EQ(ada.Ask("state common.isReconnect"), "false");
    EXPECT_EQ(other.Ask("log [ SOCKET ] Other Login"), "0");
    // Nor does the notice go with its page.
    ada.Ask("jump PVE");
    ada.AwaitScene("PVE");
    ada.AwaitText(Word("其他地方登陆描述"));
    ada.Press(Word("signInAgain"));
    ada.AwaitScene("Login");
}

TEST_F(Scenario, AfterALongCutTheSignInLeadsBackByItself)
{
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Red");
    guest.Await("state common.loadingEnd", "false");
    servers.Control("refuse");
    servers.Control("cut");
    guest.AwaitScene("Login");
    guest.AwaitText("No connection. Trying again");
    // Nothing is clicked from here on, so reaching Main shows that the client kept trying from the
    // login scene by itself.
    servers.Control("clear");
    guest.AwaitScene("Main");
}

TEST_F(Scenario, ANewSeasonAsksForTheSideAgainAndLeadsBack)
{
    servers.Control("renew");
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Red");
    guest.Await("state common.loadingEnd", "false");
    // Waits for Login first, since the client may still be in Main when the season changes. The
    // name is not entered again, so finding it shows that the account outlives the season.
    const auto choose = [&](const std::string& side) {
        guest.AwaitScene("Login");
        for (const std::string& text : WordsOfSide(side))
            guest.ClickText(text);
        guest.AwaitScene("Main");
        guest.AwaitText("|Maren|");
        guest.Await("state common.loadingEnd", "false");
    };
    servers.Control("season");
    choose("Green");

    servers.Control("cut");
    guest.Await("log GameReconnect", testing::Ne("0"));
    EXPECT_TRUE(guest.Finish());
    guest.Start();
    guest.AwaitScene("Main");
    guest.AwaitText("|Maren|");

    servers.Control("refuse");
    servers.Control("cut");
    guest.AwaitScene("Login");
    // The season changes while the client is shut out. It has to come before "clear", or the
    // client could return to Main by itself first.
    servers.Control("season");
    servers.Control("clear");
    choose("Blue");
}

TEST_F(Scenario, WhoIsRefusedAfterACutMayChooseAndKeepsHisKey)
{
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Red");
    guest.Await("state common.loadingEnd", "false");
    servers.Control("deny?namespace=0&code=2");
    servers.Control("cut");
    guest.AwaitScene("Login");
    guest.AwaitText(Word("loginGuest"));
    servers.Control("clear");
    guest.Kill();
    guest.Start();
    guest.AwaitScene("Main");
    guest.AwaitText("|Maren|");
}

TEST_F(Scenario, ASecondPlayerSeesNothingOfTheFirst)
{
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Green");
    guest.Await("state guide.badge.email", "6");
    servers.Control("hold?player=guest-1", R"({"Data": {"1": 7777}, "Sciences": {"2": 4}})");
    servers.Control("mail?player=guest-1", R"({"Title": "For Maren alone"})");
    guest.ClickUntil("showMailPage", "texts", testing::HasSubstr("For Maren alone"));
    guest.Back("emailPage");
    guest.ClickUntil("showDealPage", "texts", testing::HasSubstr("The smith"));
    guest.Press("Trade");
    // The trade takes 2,000 of the 7,777 that Maren was given, and the exchange badge falls to 0.
    // Tansy has not traded and must find it at 1.
    guest.AwaitText("|5,777|");
    guest.Back("dealPage");
    EXPECT_EQ(guest.Ask("state guide.badge.exchange"), "0");
    SignOut(guest);

    JoinAsGuest(guest, "Tansy", "Blue");
    guest.AwaitText("|12,480|");
    guest.Await("state guide.badge.email", "6");
    EXPECT_EQ(guest.Ask("state guide.badge.exchange"), "1");
    guest.ClickUntil("showSciencePage", "state sciencePage", "true");
    EXPECT_EQ(guest.Ask("state allScienceInfo.steel.level"), "2");
    // State and screen are searched together, so a trace that is held but not shown is found as
    // well.
    for (const char* trace : {"For Maren", "\"Maren\"", "|Maren|", "guest-1"})
        EXPECT_THAT(guest.Ask("state") + guest.Ask("texts"), testing::Not(testing::HasSubstr(trace)));
}

// Late answers, refusals, a namespace that ends, and a server that has forgotten everybody: the player gets
// through without starting the game again.
TEST_F(Scenario, AnUnkindServerKeepsNobodyOutOfTheHub)
{
    servers.Control("slow?ms=600");
    servers.Control("slow?ms=600&code=connect");
    // Each of these connects is denied once, so the player gets in only if the client tries again.
    for (const char* vital : {"0", "4", "100", "126", "127"})
        servers.Control(Format("deny?count=1&code=connect&namespace={0}", vital));
    servers.Control("deny?count=1&code=0&namespace=127"); // his name and purse
    servers.Control("early?count=2&namespace=4");         // his account
    const OnlinePlayer& ada = AddPlayer("ada");
    ada.AwaitText("Choose your colours");
    servers.Control("forget");
    WaitUntil("the hub", [&] {
        for (const char* text : {"Red", "March under red"})
            ada.Ask(Format("clicktext {0}", text));
        return ada.Ask("scene") == "Main";
    });
    // Callers that disturb the hub wait for "Finding the way back" before this, because these
    // checks could pass at once on a hub that has not yet noticed. Opening the map shows that the
    // hub takes clicks again and does not merely have its state filled.
    const auto expectAHub = [&] {
        ada.Await("state common.isReconnect", "false");
        ada.Await("state common.user.userId", "ada");
        ada.AwaitText("|12,480|");
        ada.ClickUntil("showMapPage", "state mapPage", "true");
        ada.AwaitText("Hold the Fields");
        ada.Back("mapPage");
    };
    expectAHub();

    for (const char* vital : {"4", "100", "127"})
    {
        // The denial is set before the disconnect is pushed, so that it meets the first attempt to
        // rejoin.
        servers.Control(Format("deny?count=1&code=connect&namespace={0}", vital));
        servers.Control(Format("push?type=disconnect&namespace={0}", vital));
        ada.AwaitText("Finding the way back");
        expectAHub();
    }
    servers.Control("forget");
    ada.AwaitText("Finding the way back");
    expectAHub();
}
