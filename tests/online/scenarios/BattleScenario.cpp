/*
 * Plays whole battles with one or two clients against servers that are told when a round begins,
 * when time runs out and which requests to refuse or slow down. A test joins from the hub, keeps
 * the map id that AwaitBattle returns and mostly relies on AwaitAgreement, which ends only when
 * client and server list the same objects at rest. A refusal or delay has to be set before the
 * click or join it is meant for. A new id tells a new battle from a return to the old one.
 */
#include "tests/online/scenarios/Battles.h"

using testing::HasSubstr;
using testing::Not;

TEST_F(Battles, ATeamWinsTwoRoundsThatOneOfThemComputes)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob", SignIn::ByToken, "test");
    FormTeam(ada, bob);
    const int gold = servers.Holdings("bob")["Data"]["1"].ToInt();
    servers.Control("behave?late=1");
    // Only ada joins. Bob is in her team and has to arrive on the same map without a join of his
    // own.
    Join(ada, Pve);
    const std::string map = AwaitBattle(ada, "PVE");
    EXPECT_EQ(AwaitBattle(bob, "PVE"), map);
    ada.AwaitText("|10:00|"); // all of its time

    for (const OnlinePlayer& player : players)
        player.Await("state chat.roomChannel", HasSubstr(map));
    bob.ClickUntil("showChat", "state modal.chatShow", "true");
    Say(bob, "Hold the road", "sendModalMessage");
    ada.Await("state chat.data", HasSubstr("Hold the road"));
    Choose(bob, "click showChat 3", "modal.chatShow", "false"); // its cross
    March(ada, "-6,4", bob);

    // One pass is one round: it is released, and both clients must reach the exact groupData, 1
    // after the first and 3 after the second.
    for (const char* beaten : {R"({"1":1})", R"({"1":3})"})
    {
        servers.Control("rounds?count=1");
        for (const OnlinePlayer& player : players)
        {
            player.Await("state groupData", beaten);
            player.Await("state startTime", Not("0"));
            AwaitAgreement(player, map);
        }
        Picture(bob, "round");
    }
    EXPECT_EQ(bob.Ask("log task:True"), "0");
    for (const OnlinePlayer& player : players)
    {
        player.AwaitText("Victory");
        EXPECT_GT(player.State("star").ToInt(), 0);
        // The same button is used twice: first it opens the players' data, then it leads to the
        // hub.
        player.ClickUntil("finishGame", "state dataShow", "true");
        Picture(player, "players");
        EXPECT_EQ(player.State("endData").Count(), 2u);
        player.ClickUntil("finishGame", "scene", "Main");
    }
    bob.Await("state common.user.extend.data.1", std::to_string(gold + 600));
    bob.Await("state taskList.[0].complete", "true");

    // The team stands, and who comes back says anew that he is ready.
    AwaitCoverGone(ada, "Main");
    ada.Await("state team.list.[1].isReady", "false");
    bob.ClickUntil("teamReady", "state team.isReady", "true");
    ada.AwaitText("All ready");

    // Its next battle has a land and a script of its own.
    Join(ada, Endless);
    const std::string endless = AwaitBattle(ada, "PVE");
    EXPECT_NE(endless, map);
    EXPECT_EQ(AwaitBattle(bob, "PVE"), endless);
    servers.Control("rounds?count=1");
    for (const OnlinePlayer& player : players)
    {
        EXPECT_EQ(player.Ask("log Ready False 103"), "1") << "the terrain";
        player.Await("state groupData", R"({"1":1})");
        AwaitAgreement(player, endless);
    }
    for (const OnlinePlayer& player : players)
    {
        LeaveByQuestion(player);
        AwaitCoverGone(player, "Main");
    }
}

TEST_F(Battles, WhoeverRunsOutOfTimeHasLost)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    servers.Control("busy?count=1");
    Join(ada, Pve);
    AwaitBattle(ada, "PVE");
    EXPECT_EQ(ada.Ask("log Waiting Map"), "1");
    // The whole holdings are kept as text, so a loss that gives or takes anything at all shows in
    // the comparison below.
    const std::string holdings = servers.Holdings("ada").Write();
    const std::string tip = ada.Ask("state common.tipInfo");
    servers.Control("late");
    ada.Await("state failShow", "true");
    EXPECT_NE(ada.Ask("state common.tipInfo"), tip) << "the loading screen has shown that one";
    Picture(ada, "loss");
    EXPECT_EQ(ada.Ask("state successShow"), "");
    ada.ClickUntil("finishGame", "scene", "Main"); // nobody has won anything
    AwaitCoverGone(ada, "Main");
    EXPECT_EQ(servers.Holdings("ada").Write(), holdings);

    // The same while he is away.
    Join(ada, Pve);
    AwaitBattle(ada, "PVE");
    // The refusal comes before the cut, or she could be back in the battle before its time is up.
    // It is lifted only after the battle has ended, so what she learns on her return is that it is
    // over.
    servers.Control("refuse");
    servers.Control("cut");
    ada.AwaitScene("Main");
    ada.Await("state common.user.userId", "ada"); // as she was last known
    servers.Control("late");
    servers.Control("clear");
    ada.Await("state common.toastText", "battleEnded");
}

TEST_F(Battles, ADuelIsFollowedByABattleOnAnotherMap)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    const std::string duel = BeginDuel(ada, bob);
    Picture(ada, "duel");
    ada.AwaitText("bob");
    March(ada, "3,-3", bob); // through a block where nothing stood before
    // Her order on the cell of bob's base is an attack, and it is repeated until the server has no
    // building there.
    RightClickUntil(ada, "6,0",
                    [&] { return Count(Lines(servers.Map(duel)["objects"]), "build 6,0 ") == 0; });
    for (const auto& [player, result] : {std::pair(&ada, "Victory"), std::pair(&bob, "Defeat")})
    {
        AwaitCoverGone(*player, "Main");
        player->AwaitText(result);
        player->Press("Carry on");
    }
    bob.Await("state chat.channel", HasSubstr("global"));
    EXPECT_EQ(Count(Lines(servers.Map(duel)["objects"]), "build -6,0 "), 1u);

    Join(ada, Pve);
    const std::string second = AwaitBattle(ada, "PVE");
    EXPECT_NE(second, duel);
    EXPECT_EQ(ada.Ask("log Ready False 101"), "1") << "the terrain";
    ada.AwaitText("Beat all waves");
    March(ada, "-6,4", ada);
}

// The server tells his owners of a thing on one line and those who see it on another, each in its own way.
TEST_F(Battles, WhatChangesHandsObeysItsNewOwner)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    const std::string duel = BeginDuel(ada, bob);
    // Sends the words one by one in the order given, as owners or watchers may be told first, then
    // waits until both scenes match the server.
    const auto give = [&](const char* cell, const char* to, std::vector<const char*> lines) {
        for (const char* line : lines)
            servers.Control(Format("give?map={0}&cell={1}&player={2}&{3}", duel, cell, to, line));
        for (const OnlinePlayer& player : players)
            AwaitAgreement(player, duel);
    };
    // The same keep changes hands several times, with the owners told first in this step and the
    // watchers first in the next three. It ends with bob, which the attack at the end of the test
    // relies on.
    give("-6,0", "bob", {"owners=delete", "watchers=update"});
    give("-6,0", "", {"watchers=record", "owners=update"});
    give("-6,0", "ada", {"watchers=anew", "owners=delete"});
    give("-6,0", "bob", {"watchers=update", "owners=delete"});
    Picture(ada, "lost");
    Picture(bob, "won");

    give("-4,1", "bob", {"owners=update", "watchers=update"});
    Picture(ada, "deserters");
    // Only the squad that is still hers may go. One unit at -3,-3 ends the wait even if another is
    // on its way, so the next line also checks that the deserter has stayed at -4,1.
    RightClickUntil(ada, "-3,-3", [&] { return Count(Seen(bob), "unit -3,-3 ") == 1; });
    EXPECT_EQ(Count(Seen(ada), "unit -4,1 "), 1u);
    RightClickUntil(ada, "-6,0",
                    [&] { return Count(Lines(servers.Map(duel)["objects"]), "build -6,0 ") == 0; });
    ada.AwaitText("Defeat"); // her keep was taken long ago
}

TEST_F(Battles, LandOutOfSightEmptiesAndFillsAgain)
{
    // The window of blocks holds a whole map. Here it is a tenth as wide, and grows with the zoom.
    ChangePackaged([](std::vector<PackEntry>& entries) {
        for (PackEntry& entry : entries)
            if (entry.name == "terrains/102")
            {
                // The land is a part of the map and not a copy: what is set through it is in the
                // bytes that the map writes below.
                const Json map = Json::ParseOrMissing(entry.bytes),
                           land = map["components"][0]["GridTerrain"];
                land.Set("levels", Json::Array({1, 3}));
                land.Set("xg", 2);
                land.Set("zg", 2);
                entry.bytes = map.Write();
            }
    });
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    for (const OnlinePlayer& player : players)
        TakeSide(player);
    for (const OnlinePlayer& player : players)
        Join(player, Pvp);
    // AwaitBattle would not do here: it waits for agreement, and ada's narrow window may leave out
    // bob's base, which the server lists.
    for (const OnlinePlayer& player : players)
        AwaitCoverGone(player, "PVP");
    const std::string duel = ada.Ask("battle");
    // Repeats what he does until his enemy's base is in his scene or gone; his own always stays.
    const auto lookUntil = [&](const std::string& line, size_t bases) {
        WaitUntil(Format("{0} enemy bases after {1}", bases, line), [&] {
            ada.Ask(line);
            return Count(Seen(ada), "build 6,0 ") == bases;
        });
        EXPECT_EQ(Count(Seen(ada), "build -6,0 "), 1u);
    };

    // The drags begin beside the bases: a press on one does not move the land.
    lookUntil("look 18,3", 1);
    AwaitAgreement(ada, duel);
    lookUntil("look -3,3", 0);
    // Bob's squads move while his base is out of ada's sight, so the wait asks the server and not
    // her scene. When she looks back, she must see them at their new place.
    bob.Ask("look 3,0");
    RightClickUntil(bob, "3,0", [&] { return Count(Lines(servers.Map(duel)["objects"]), "unit 3,0 ") == 2; });
    lookUntil("look 18,3", 1);
    AwaitAgreement(ada, duel);

    lookUntil("look -3,3", 0);
    lookUntil("wheel -20", 1);
    AwaitAgreement(ada, duel);
    lookUntil("wheel 20", 0);
}

TEST_F(Battles, ABattleThatWasLeftCannotBeEnteredAgain)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    Join(ada, Endless);
    const std::string map = AwaitBattle(ada, "PVE");
    LeaveByQuestion(ada);
    AwaitCoverGone(ada, "Main");

    // As when it ends while he is on his way to it.
    servers.Control("push?namespace=100&event=251", Format(R"([[6, 1, 4, "{0}", 0, false, 0]])", map));
    ada.Await("state common.toastText", "battleLost");
    EXPECT_NE(ada.Ask("state common.toastShow"), "0") << "a toast of the page's first moment must show too";
    EXPECT_EQ(ada.Ask("scene"), "Main");
    EXPECT_EQ(ada.Ask("log [ PlayPlugin ] Map is Stop"), "1");

    Join(ada, Endless);
    EXPECT_NE(AwaitBattle(ada, "PVE"), map);
    ada.Await("state common.user.userId", "ada");
    const auto tell = [this](const char* text, const char* seconds) {
        servers.Control("push?namespace=50&event=158",
                        Format(R"([["{0}", {"cell": [0, 0]}, "{1}"]])", text, seconds));
    };
    for (const char* round : {"1", "2"})
    {
        // With seconds of its own: the clock takes two alike that come within a frame for one.
        tell("timedown", round);
        ada.Await("state round", round);
    }
    // As for a device that has slept.
    tell("timedown", "600");
    // The countdown of 600 seconds is still running when the start comes, so round 3 must begin on
    // this word and not at the end of the countdown.
    tell("start", "");
    ada.Await("state round", "3");
    servers.Control("push?namespace=50&event=156",
                    R"([[2, 95, 4, [["ada", "Ada", "2", 0, 70, 3, [["user", "1", 50]]],
                                                                  ["bob", "Bob", "3", 0, 200, 9, []]]]])");
    // The 95 of the packet is shown as 1 * 60 + 35 seconds. It is more than the 70 in ada's own
    // row, hence the new time below. The 200 in bob's row must not count for her.
    ada.AwaitText("01:35");
    EXPECT_EQ(ada.Ask("state historyTime"), "70");
    EXPECT_EQ(ada.Ask("state newTime"), "true");
    EXPECT_EQ(ada.Ask("state reward.[0].number"), "50");
    Picture(ada, "end");
    servers.Control("cut?server=game");
    ada.Await("state common.toastText", "battleOver");
    EXPECT_EQ(ada.Ask("scene"), "Main");
}

TEST_F(Battles, ABattleWhoseMapTheGameLacksIsLeftAfterTheSecondTry)
{
    ChangePackaged([](std::vector<PackEntry>& entries) {
        std::erase_if(entries, [](const PackEntry& entry) { return entry.name == "terrains/103"; });
    });
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    Join(ada, Endless);
    ada.Await("log cannot be shown", "1");
    // She asks for Pve, whose terrain is still packed. A second failure therefore means that she
    // was led back to the battle she is still in.
    Join(ada, Pve);
    ada.Await("log cannot be shown", "2");
    constexpr int exit = 5;
    WaitUntil("the farewell", [&] {
        return CountPackets(100, [](const Json& packet) { return packet["data"][0].ToInt() == exit; }) == 1;
    });
}

// The map server says that it has stopped. Whoever gets in meanwhile has all his tries again.
TEST_F(Battles, ABattleThatLetsNobodyInIsLeftAfterTheSixthTryInARow)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    const auto farewells = [this] {
        constexpr int exit = 5;
        return CountPackets(100, [](const Json& packet) { return packet["data"][0].ToInt() == exit; });
    };
    const std::string stopped = "deny?namespace=4&code=2&text=[1]";
    // One refusal, then a battle that lets her in: this one must not count towards the six.
    servers.Control(stopped + "&count=1");
    Join(ada, Endless);
    ada.Await("log Map is Stop", "1");
    Join(ada, Endless);
    AwaitBattle(ada, "PVE");
    servers.Control(stopped);
    servers.Control("push?type=disconnect&namespace=4");
    // The log has one line from before, so pass 1 waits for 2 and pass 5 for 6. Each Join leads to
    // the next refusal, and that of pass 5 to the sixth in a row. Were the early one still
    // counted, the farewell would come a pass too soon.
    for (int tries = 1; tries < 6; tries++)
    {
        ada.Await("log Map is Stop", std::to_string(1 + tries));
        Join(ada, Endless);
        EXPECT_EQ(farewells(), 0u) << tries;
    }
    WaitUntil("the farewell", [&] { return farewells() == 1; });
}

TEST_F(Battles, AFarewellThatTheServerDidNotHearIsSaidAgain)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    Join(ada, Endless);
    const std::string map = AwaitBattle(ada, "PVE");
    constexpr int exit = 11, exitFromHub = 5;
    servers.Control(Format("deny?count=1&namespace=50&code={0}", exit));
    servers.Control(Format("deny?count=1&namespace=100&code={0}", exitFromHub));
    LeaveByQuestion(ada);
    // The first of the two was refused and the second is its repeat. Joining earlier could lead
    // back to the old map.
    WaitUntil("the second farewell from the hub", [&] {
        return CountPackets(100,
                            [](const Json& packet) { return packet["data"][0].ToInt() == exitFromHub; }) == 2;
    });

    Join(ada, Endless);
    EXPECT_NE(AwaitBattle(ada, "PVE"), map);
    EXPECT_EQ(ada.Ask("log PVE OnInit"), "2");
}

// The other one leaves too, and that ends the duel before the server has heard of his own wish.
TEST_F(Battles, WhoGivesUpADuelReadsNoVictory)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    BeginDuel(ada, bob);
    constexpr int exit = 11;
    // Bob's farewell is held up for two seconds, so ada's can come through first and end the duel
    // while his is still unanswered.
    servers.Control(Format("slow?ms=2000&namespace=50&code={0}&player=bob", exit));
    LeaveByQuestion(bob);
    bob.Await("state common.readyJumpShow", "true");
    LeaveByQuestion(ada);
    for (const OnlinePlayer& player : players)
    {
        AwaitCoverGone(player, "Main");
        EXPECT_NE(player.Ask("state common.confirmShow"), "true");
        EXPECT_EQ(player.Ask("state common.toastText"), "");
    }
}
