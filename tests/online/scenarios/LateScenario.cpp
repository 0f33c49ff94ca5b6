#include "tests/online/scenarios/Battles.h"

// As in the minutes after a maintenance, each answer takes twelve seconds. However often the players click on
// their way in, each gets there as himself; what they do is paid once, and they see what came of it.
TEST_F(Battles, AnEveningOfLateAnswersComesOutRight)
{
    servers.Control("renew");
    OnlinePlayer& maren = AddPlayer("maren", SignIn::ByHand);
    JoinAsGuest(maren, "Maren", "Red");
    EXPECT_TRUE(maren.Finish());
    const OnlinePlayer& tansy = AddPlayer("tansy", SignIn::ByHand);
    tansy.AwaitText(Word("loginGuest"));
    servers.Control("slow?ms=12000");

    maren.Start();
    for (const OnlinePlayer& player : players)
        player.ClickUntil("confrimUser", "state privacyConfirm", "true");
    WaitUntil("both to be known", [&] {
        maren.Ask("click start");
        tansy.Ask("click loginGuest");
        return maren.Ask("scene") == "Main" && tansy.Ask("state nameSelectShow") == "true";
    });
    tansy.Press(Word("later"));
    for (const std::string& text : WordsOfSide("Blue"))
        tansy.Press(text);

    const auto expectGold = [&](const OnlinePlayer& player, const std::string& id, int32_t gold) {
        player.AwaitText(Format("|{0:N}|", gold));
        EXPECT_EQ(player.Ask("state common.user.userId"), id);
        EXPECT_EQ(servers.Holdings(id)["Data"]["1"].ToInt(), gold);
    };
    maren.AwaitText("|Maren|");
    maren.Click("activityShowRaffle");
    maren.Press(Word("raffleAd"));
    tansy.AwaitText("|12,480|");
    Open(tansy, "showSciencePage", "sciencePage");
    tansy.Click("showScienceDetail", 1);
    tansy.Press(Word("scienceRaise"));
    tansy.AwaitText("Level 3 of 5");
    expectGold(tansy, "guest-2", 12480 - 1200);
    tansy.Back("sciencePage");
    Join(tansy, Pvp);
    tansy.AwaitText(Word("roomStop"));
    maren.Press(Word("take"));
    expectGold(maren, "guest-1", 12480 + 800);
    maren.Back("activity.raffleShow");

    Join(maren, Pvp);
    for (const OnlinePlayer& player : players)
        AwaitCoverGone(player, "PVP");
}
