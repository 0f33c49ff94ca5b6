#include "tests/online/scenarios/Scenario.h"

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

namespace {

void JoinAsGuest(OnlinePlayer& guest, const std::string& name, const std::string& side)
{
    guest.AwaitText("Play as guest");
    guest.Click("confrimUser");
    guest.Click("loginGuest");
    guest.Click("inputName");
    guest.Ask("type " + name);
    guest.ClickText("Next");
    for (const char* key : {"nextGuide", "nextGuide", "closeGuide"})
        guest.Click(key);
    guest.ClickText(side);
    guest.ClickText("March under " + Text::Lower(side));
    guest.AwaitScene("Main");
}

}

TEST_F(Scenario, EachGuestIsAskedForHisSideOnce)
{
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Green");
    guest.ClickUntil("showSetting", "state common.settingShow", "true");
    guest.ClickUntil("logout", "state common.modalShow", "true");
    WaitUntil("the sign-out", [&] { return guest.Ask("clicktext Sign out"), guest.Ask("scene") == "Login"; });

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
    servers.Control("refuse");
    servers.Control("cut");
    guest.AwaitText("Finding the way back");
    servers.Control("clear");
    guest.Await("log GameReconnect", testing::Ne("0"));
    guest.Await("state common.isReconnect", "false");
    guest.ClickUntil("showSelfInfo", "texts", testing::HasSubstr("Profile|"));
}
