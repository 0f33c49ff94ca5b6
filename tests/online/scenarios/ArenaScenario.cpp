/*
 * Adds scenes of its own to the packed files and plays a room, a lasting area and a local game in
 * them. A test with two clients enters through the hub and the Match scene, waits for the start
 * and then compares what each client lists as text. Clicks and walks on one client are checked on
 * the other, and the servers are told to cut lines or restart in between.
 */
#include "tests/online/scenarios/Battles.h"

namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// The stage of tests/online/arena.
class Arena : public Battles
{
protected:
    Arena()
    {
        const auto file = [](const char* name) {
            return *Files::Read(Format("{0}/tests/online/arena/{1}.json", SOURCE_FOLDER, name));
        };
        ChangePackaged([&](std::vector<PackEntry>& entries) {
            entries.push_back({"match", AssetKind::Scene, file("Match")});
            entries.push_back({"game", AssetKind::Scene, file("Game")});
            entries.push_back({"pages/game", AssetKind::Template, file("GameView")});
            entries.push_back(
                {"terrains/arena", AssetKind::Template, R"({"components": [{"PlainTerrain": {}}]})"});
        });
    }

    static void Enter(const OnlinePlayer& player, const std::string& button)
    {
        // This also serves whoever comes back after a cut or a restart: TakeSide ends as soon as
        // the scene is Main.
        TakeSide(player);
        AwaitCoverGone(player, "Main");
        player.Ask("jump Match");
        Press(player, button);
    }
    static void Press(const OnlinePlayer& player, const std::string& button)
    {
        AwaitCoverGone(player, "Match");
        player.Click(button);
    }
    static void AwaitStart(const OnlinePlayer& player, const std::string& name)
    {
        AwaitCoverGone(player, "Game");
        player.Await("state start", "true");
        // The start alone is not enough, the player's own line must be there too. The " at " keeps
        // a line such as "box of ada" from matching.
        player.Await("state things", HasSubstr(name + " at "));
    }
    // A cell is 0.75 units from the next column.
    static void Walk(const OnlinePlayer& player, const std::string& cell, const std::string& line)
    {
        // The order names a cell but the line gives units: a walk to -4,0 ends at -4 * 0.75 = -3,
        // read as "ada at -3,0".
        RightClickUntil(player, cell,
                        [&] { return testing::Value(player.Ask("state things"), HasSubstr(line)); });
    }
    static void Sees(const OnlinePlayer& player, const testing::Matcher<std::string>& things)
    {
        player.Await("state things", things);
    }
    static testing::Matcher<std::string> TwoBoxesOf(const std::string& agent)
    {
        // Whole lines are compared, so a player's own line does not count as a box, and a third
        // box fails as surely as a missing one.
        return testing::ResultOf(
            [line = "box of " + agent](const std::string& text) {
                return std::ranges::count(Text::Split(text, '\n'), line);
            },
            2);
    }
};

TEST_F(Arena, ARoomOutlivesItsMaster)
{
    OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    Enter(ada, "match");
    ada.AwaitText("Looking for players");
    Picture(ada, "wait");
    Enter(bob, "match");
    AwaitStart(ada, "ada");
    AwaitStart(bob, "bob");
    EXPECT_GT(bob.State("endTime").ToInt(), bob.State("startTime").ToInt());
    for (const OnlinePlayer& player : players)
        Sees(player, AllOf(HasSubstr("ada at "), HasSubstr("bob at ")));
    for (const OnlinePlayer& player : players)
        player.Click("wave");
    for (const OnlinePlayer& player : players)
        Sees(player, Not(HasSubstr("waved 0")));
    Walk(ada, "-4,0", "ada at -3,0");
    Walk(bob, "4,0", "bob at 3,0");
    for (const OnlinePlayer& player : players)
        Sees(player, AllOf(HasSubstr("ada at -3,0 waved 1 has 1"), HasSubstr("bob at 3,0 waved 1 has 1"),
                           TwoBoxesOf("ada")));
    Picture(ada, "room");

    ada.Kill();
    // Without ada her boxes are not gone but bob's: no line may name her, and two must name him.
    Sees(bob, AllOf(Not(HasSubstr("ada")), TwoBoxesOf("bob")));
    ada.Start();
    Enter(ada, "match");
    AwaitStart(ada, "ada");
    // Her new process reads bob as waved 0, though he waved before she was killed, while his place
    // and his "has 1" are still there. Her return does not take the boxes back.
    Sees(ada, AllOf(HasSubstr("bob at 3,0 waved 0 has 1"), TwoBoxesOf("bob")));
    Sees(bob, HasSubstr("ada at "));

    // A cut leads him to the hub. Nobody waits for him, and he finds back into the room.
    servers.Control("cut?server=game&player=bob");
    Sees(ada, AllOf(Not(HasSubstr("bob at ")), TwoBoxesOf("ada")));
    Enter(bob, "match");
    AwaitStart(bob, "bob");
    bob.Click("wave");
    Sees(ada, HasSubstr("waved 1 has 1"));
    bob.Click("wave");
    for (const OnlinePlayer& player : players)
        player.Await("state heard", "end 1\n");
}

TEST_F(Arena, AnAreaKeepsEditsAndPlaces)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    const OnlinePlayer& bob = AddPlayer("bob");
    Enter(ada, "area");
    Enter(bob, "area");
    AwaitStart(ada, "ada");
    AwaitStart(bob, "bob");
    Walk(ada, "-4,0", "ada at -3,0");
    for (const char* button : {"edit", "call", "march"})
        ada.Click(button);
    bob.Await("state heard", "ada: hello\nmarch to 4,2\n");
    WaitUntil("the edit", [&] {
        // Each poll loads anew, since a load that comes before the edit would not show it. The
        // comma drops the answer to the click.
        return bob.Ask("click load"), testing::Value(bob.Ask("state heard"), HasSubstr("a signpost"));
    });
    for (const OnlinePlayer& player : players)
        Sees(player, HasSubstr("ada at -3,0"));

    ada.Click("leave");
    Sees(bob, Not(HasSubstr("ada")));
    // Leaving ends in Match, so Press is enough here. After a cut she is in the hub and needs all
    // of Enter.
    Press(ada, "area");
    AwaitStart(ada, "ada");
    for (const OnlinePlayer& player : players)
        Sees(player, AllOf(HasSubstr("ada at -3,0"), HasSubstr("bob at 0,0")));

    servers.Control("cut?server=game&player=ada");
    Sees(bob, Not(HasSubstr("ada")));
    Enter(ada, "area");
    AwaitStart(ada, "ada");
    for (const OnlinePlayer& player : players)
        Sees(player, AllOf(HasSubstr("ada at "), HasSubstr("bob at 0,0")));

    // A center server that restarts without a pause has forgotten what stood there.
    servers.Control("forget?server=center&how=close");
    for (const OnlinePlayer& player : players)
    {
        // TakeSide clicks before it looks at the scene, so without this wait its clicks could
        // still land in the game that is closing.
        player.AwaitScene("Main");
        Enter(player, "area");
    }
    for (const OnlinePlayer& player : players)
        Sees(player, AllOf(HasSubstr("ada at "), HasSubstr("bob at ")));
}

TEST_F(Arena, ALocalGameStartsItsClockAfterTheIntroduction)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    Enter(ada, "alone");
    // AwaitStart would wait in vain here: start stays false until firstEnd is clicked.
    AwaitCoverGone(ada, "Game");
    ada.Await("state first", "true");
    EXPECT_EQ(ada.Ask("state start"), "false");
    ada.ClickUntil("firstEnd", "state start", "true");
    EXPECT_EQ(ada.Ask("state first"), "false");
    ada.Await("state gameStart", "false");
    EXPECT_EQ(ada.Ask("state common.loading"), "100");
    EXPECT_GT(ada.State("startTime").ToInt(), 0);

    ada.ClickUntil("leave", "state rewardShow", "true");
    ada.ClickUntil("video", "state rewardShow", "false");
    EXPECT_EQ(ada.Ask("log ad result:True"), "1");
}

}
