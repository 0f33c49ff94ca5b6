#include "tests/online/scenarios/Battles.h"

// Lost lines and lost processes in mid-battle.

TEST_F(Battles, AKilledClientIsBackInCommandWithoutAClick)
{
    OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    const std::string map = BeginDuel(ada, bob);
    March(ada, "-3,0", bob);

    ada.Kill();
    ada.Start();
    EXPECT_EQ(AwaitBattle(ada, "PVP"), map);
    March(ada, "-2,2", bob);
    EXPECT_EQ(ada.Ask("log timeout"), "0");
    EXPECT_EQ(ada.Ask("log Waiting Map"), "0");
}

TEST_F(Battles, ACutOfEitherLinkLeavesNothingDoubledAndNothingOver)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    Join(ada, Endless);
    const std::string map = AwaitBattle(ada, "PVE");
    Open(ada, "showChat", "modal.chatShow");
    Say(ada, "Hold the ford!", "sendModalMessage");
    ada.AwaitText("Hold the ford!");
    const size_t standing = servers.Map(map)["objects"].Count();

    // The wave's Create task stays out for as long as its frame is held back.
    servers.Control("delay?server=game&ms=1000");
    servers.Control("rounds?count=1");
    WaitUntil("the task of the wave", [&] {
        const Json now = servers.Map(map);
        return now["tasks"]["out"].ToInt() > 0 || now["objects"].Count() != standing;
    });
    servers.Control("cut?server=game&how=middle");
    servers.Control("clear");
    ada.Await("log PVE OnInit", "2");
    EXPECT_EQ(AwaitBattle(ada, "PVE"), map);
    ada.Await("state chat.data", testing::HasSubstr("Hold the ford!"));
    ada.Await("state groupData", R"({"1":1})");
    AwaitAgreement(ada, map);
    EXPECT_EQ(servers.Map(map)["objects"].Count(), standing);
    EXPECT_EQ(servers.Map(map)["tasks"]["lost"].ToInt(), 0);

    // Only the center server shows him the enemy, who comes, strikes and falls meanwhile.
    servers.Control("cut?server=center");
    servers.Control("rounds?count=1");
    ada.Await("state groupData", R"({"1":3})");
    AwaitAgreement(ada, map);
    March(ada, "-3,0", ada);
}

// Late answers, refusals and a map that is not ready: both get in by themselves and see all that stands
// there.
TEST_F(Battles, AnUnkindServerHidesNothingOfABattle)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    TakeSide(ada);
    TakeSide(bob);
    Join(ada, Pvp);
    servers.Control("slow?ms=600");
    servers.Control("slow?ms=600&code=connect");
    servers.Control("delay?server=center&ms=600");
    servers.Control("busy?count=3");
    // To switch to the map, to list the own objects, and to name their owner.
    for (const int request : {2, 5, 6})
        servers.Control(Format("deny?count=1&namespace=4&code={0}", request));
    // One of them waits in vain for the word that his map is switched.
    constexpr int switchMap = 3 * 16 + 3;
    servers.Control(Format("ignore?count=1&server=center&code={0}", switchMap));
    Join(bob, Pvp);
    const std::string duel = AwaitBattle(ada, "PVP");
    EXPECT_EQ(AwaitBattle(bob, "PVP"), duel);
    ada.AwaitText("bob");
    bob.AwaitText("ada");
}

TEST_F(Battles, TheServerMayEndWhatABattleLivesOn)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    Join(ada, Endless);
    const std::string map = AwaitBattle(ada, "PVE");
    const std::string hint = Word("battleOrdersHint");
    ada.AwaitText(hint);
    for (const char* squad : {"unit-1", "unit-2"})
        servers.Control("push?namespace=4&event=128", Format(R"([1, 6, "{0}"])", squad));
    WaitUntil("the end of the hint", [&] { return ada.Ask("texts").find(hint) == std::string::npos; });
    for (const char* vital : {"50", "4"})
    {
        servers.Control(Format("deny?count=1&code=connect&namespace={0}", vital));
        servers.Control(Format("push?type=disconnect&namespace={0}", vital));
        ada.AwaitText(Word("serverSilent"));
        ada.Await("state common.isSilent", "false");
    }
    ada.AwaitText(hint); // they are back
    AwaitAgreement(ada, map);
    servers.Control("deny?namespace=4&code=17&text=no");
    ada.Ask("look -3,0");
    RightClickUntil(ada, "-3,0", [&] { return ada.Ask("state common.toastText") == "refused"; });
    servers.Control("clear");
    RightClickUntil(ada, "-3,0", [&] { return Count(Seen(ada), "unit -3,0 ") == 2; });
    AwaitAgreement(ada, map);
}

TEST_F(Battles, WhoseScriptIsRefusedGoesWhereTheServerHasHim)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    Join(ada, Endless);
    const std::string map = AwaitBattle(ada, "PVE");
    const auto endScript = [this](const std::string& refusals) {
        servers.Control("deny?code=connect&namespace=50" + refusals);
        servers.Control("push?type=disconnect&namespace=50");
    };
    servers.Control("behave?silences=1");
    endScript("&count=1");
    ada.Await("log PVE OnInit", "2");
    EXPECT_EQ(AwaitBattle(ada, "PVE"), map) << "it was named again a moment later";

    servers.Control("abandon?again=1");
    endScript("&count=1");
    ada.Await("log PVE OnInit", "3");
    EXPECT_NE(AwaitBattle(ada, "PVE"), map);

    servers.Control("abandon");
    endScript("");
    ada.Await("state common.toastText", "battleOver");
    EXPECT_EQ(ada.Ask("scene"), "Main");
}

// Whoever is signed in once more in the middle of a battle has lost his seat in the map, though no line was
// cut.
TEST_F(Battles, ASecondSignInLeadsBackOntoTheMap)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    Join(ada, Endless);
    const std::string map = AwaitBattle(ada, "PVE");
    const auto connects = [&] {
        return CountPackets(4, [](const Json& packet) { return packet["type"].ToText() == "connect"; });
    };
    const size_t before = connects();
    servers.Control("push?type=disconnect&namespace=0");
    WaitUntil("the second sign-in", [&] { return connects() > before; });
    ada.Ask("look -3,0");
    RightClickUntil(ada, "-3,0", [&] { return Count(Seen(ada), "unit -3,0 ") == 2; });
    AwaitAgreement(ada, map);
}

// A battle has opened the TCP transport, which is back before the one that carries the chat's token.
TEST_F(Battles, TheChatOutlivesANewCenterServer)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    BeginDuel(ada, bob);
    LeaveByQuestion(ada);
    for (const OnlinePlayer& player : players)
    {
        AwaitCoverGone(player, "Main");
        player.Await("state chat.channel", testing::HasSubstr("global"));
    }
    const auto sessions = [&] {
        return servers.Log("kind=session&server=center&transport=websocket").size();
    };
    const size_t before = sessions();
    servers.Control("delay?server=center&transport=websocket&ms=400");
    servers.Control("forget?server=center");
    WaitUntil("both lines", [&] { return sessions() >= before + 2; });
    servers.Control("clear");
    Open(ada, "showMessagePage", "messagePage");
    Say(ada, "still there?");
    bob.Await("state chat.data", testing::HasSubstr("still there?"));
}

// The old process says goodbye and the new one answers at once, so the battle goes on without a break. It
// tells of the map's blocks before it confirms the map.
TEST_F(Battles, ACenterServerThatRestartsWithoutAPauseHidesNoEnemy)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    BeginDuel(ada, bob);
    servers.Control("slow?server=center&ms=400");
    servers.Control("forget?server=center&how=close");
    March(ada, "-3,0", bob);
}

TEST_F(Battles, ARefusedQuestionKeepsNobodyOutOfHisBattle)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    TakeSide(ada);
    Join(ada, Endless);
    const std::string map = AwaitBattle(ada, "PVE");
    constexpr int whichBattleRuns = 4;
    servers.Control(Format("deny?count=1&namespace=100&code={0}", whichBattleRuns));
    servers.Control("cut?server=game");
    ada.Await("log PVE OnInit", "2");
    EXPECT_EQ(AwaitBattle(ada, "PVE"), map);

    servers.Control("behave?silences=1");
    servers.Control("cut?server=game");
    ada.Await("state common.toastText", "battleEnded");
    servers.Control("cut?server=game");
    ada.Await("log PVE OnInit", "3");
    EXPECT_EQ(AwaitBattle(ada, "PVE"), map) << "it was named again";
}

TEST_F(Battles, ATeamShowsWhoIsThereAfterACut)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    FormTeam(ada, bob);
    bob.Await("state team.isCaptain", "false");
    // His line is dead when the captain leaves.
    servers.Control("drop?server=game&player=bob");
    LeaveByQuestion(ada, "teamLeave");
    ada.Await("state team.isSolo", "true");
    servers.Control("cut?server=game&player=bob");
    servers.Control("clear");
    bob.Await("state team.isCaptain", "true");
    bob.Await("state team.list.[1]", "{}");
}
