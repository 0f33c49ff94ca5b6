/*
 * Plays the map from login to battle by sending text commands to players and control requests to
 * the server, then compares what both sides hold. Enter starts a player and takes him through the
 * choice of a side, Join loads the map, and Order waits for the answer to a command. The processes
 * run on their own, so results are polled for, and Agreed is the point where server and players
 * must show the same objects. TearDown also requires that the players end well and that the server
 * has logged no faults.
 */
#include "engine/base/files/Files.h"
#include "engine/base/text/Format.h"
#include "tests/framework/client/StandIn.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <list>

// Whole sessions against the stand-in's map server. Each player is a process of online/map-player.
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Rests 10 ms between two looks at the condition and throws when PumpUntil gives up. The exception
// ends the test, so later steps don't run on a state that was not reached.
void WaitFor(const std::string& what, const std::function<bool()>& condition)
{
    const auto pause = [] { std::this_thread::sleep_for(std::chrono::milliseconds(10)); };
    if (!PumpUntil(pause, condition))
        throw std::runtime_error("waited in vain for " + what);
}

// Sorting makes two lists comparable whatever order their objects came in. Expected lists must
// therefore be in text order: "build" before "unit", and "[-2" before "[2", because a minus sign
// sorts before the digits.
std::vector<std::string> Described(const Json& objects)
{
    std::vector<std::string> lines;
    for (size_t i = 0; i < objects.Count(); i++)
    {
        const Json o = objects[i];
        // The shift brings the side's high bits down to small numbers: bit 30 gives 2 and bit 29
        // gives 1.
        lines.push_back(Format("{0} {1} side {2} level {3} health {4}", o["kind"].ToText(), o["cell"].Write(),
                               o["side"].ToInt() >> 29, o["level"].ToInt(), o["health"].ToInt()));
    }
    std::ranges::sort(lines);
    return lines;
}

struct Player : Peer
{
    using Peer::Peer;

    // An answer that isn't a JSON object is taken as a crash, and the exception names the command
    // that led to it.
    Json Do(const std::string& line) const
    {
        const Json state = Json::ParseOrMissing(Ask(line));
        if (!state.IsObject())
            throw std::runtime_error("the player has crashed at: " + line);
        return state;
    }
    int Count(const std::string& key) const { return Do("state")[key].ToInt(); }
    int Logged(const std::string& text) const { return Do("log " + text)["logged"].ToInt(); }
    std::vector<std::string> Objects() const { return Described(Do("state")["objects"]); }
    // Counters such as "askedForSide" go on through a logout, so callers give the total to reach
    // and not the increase.
    void Await(const std::string& key, int least) const
    {
        WaitFor(key, [&] { return Count(key) >= least; });
    }
    void Order(const std::string& line) const
    {
        // Read before the command goes out. Read afterwards, it could already include the answer,
        // and the wait would be for one more that doesn't come.
        const int before = Count("answers");
        Do(line);
        Await("answers", before + 1);
    }
    // Like a battle, which tries again when the map can't be had.
    void Join() const
    {
        Do("join");
        WaitFor("the join", [&] {
            // Both flags are taken from one state. After a refusal another join is sent and the
            // polling goes on.
            const Json state = Do("state");
            if (state["refused"].ToBool())
                Do("join");
            return state["joined"].ToBool();
        });
    }
};

class MapSession : public testing::Test
{
protected:
    // Writing to the pipe of a player who has ended would otherwise kill the test process with
    // this signal.
    MapSession() { std::signal(SIGPIPE, SIG_IGN); }
    void TearDown() override
    {
        // The players finish first, so that what they cause at their end still shows in the checks
        // of the server. The folder they run from is removed last.
        for (Player& player : players)
            EXPECT_TRUE(player.Finish());
        EXPECT_EQ(server.Faults(), "");
        EXPECT_THAT(server.Log("kind=unhandled"), IsEmpty());
        std::filesystem::remove_all(BUILD_FOLDER "/peers/" + folder);
    }

    // A new player who has taken his side. Only one in the environment "local" computes tasks.
    const Player& Enter(const std::string& name, int side, const std::string& environment = "local")
    {
        const std::string own = folder + "/" + name, path = BUILD_FOLDER "/peers/" + own;
        const std::string game = std::to_string(server.Port("game")),
                          center = std::to_string(server.Port("center"));
        // The settings have to be in the player's folder before his process is started there.
        EXPECT_TRUE(Files::Write(path + "/settings.json", Json::Object({{"environment", environment},
                                                                        {"gameLink", "127.0.0.1:" + game},
                                                                        {"centerLink", "127.0.0.1:" + center},
                                                                        {"protocol", "ws"}})
                                                              .Write()));
        // Gives each player the program in a folder of his own without copying it. It throws when
        // the link exists, so a name can enter only once in a test.
        std::filesystem::create_hard_link(BUILD_FOLDER "/peers/map-player", path + "/map-player");
        const Player& player = players.emplace_back(own + "/map-player", std::vector{game, center});
        player.Do("login " + server.Token() + ":" + name);
        player.Await("askedForSide", 1);
        player.Do(Format("register {0}", side));
        player.Await("accounts", 1);
        return player;
    }

    Json Home() const { return server.Map("home"); }
    int Tasks(const std::string& key) const { return Home()["tasks"][key].ToInt(); }
    // The server's objects, once all is at rest and each player's copy equals them.
    std::vector<std::string> Agreed() const
    {
        std::vector<std::string> objects;
        // The list is filled anew at each poll, so the one returned is from the poll that
        // succeeded. Each player's view must cover the whole map's objects, or the wait fails.
        WaitFor("all to agree", [&] {
            // Rest and objects come from one reading of the map; two readings could fall on either
            // side of a change.
            const Json map = Home();
            objects = Described(map["objects"]);
            return map["atRest"].ToBool() &&
                   std::ranges::all_of(players, [&](const Player& p) { return p.Objects() == objects; });
        });
        for (const Player& player : players)
            EXPECT_EQ(player.Count("doubled"), 0);
        return objects;
    }
    void CutAndComeBack(const Player& player, const std::string& name, const std::string& how = "") const
    {
        // Counted before the cut, so that the wait below is for the account that comes with the
        // new connection.
        const int accounts = player.Count("accounts");
        server.Control("cut?server=game&player=" + name + "&how=" + how);
        player.Await("accounts", accounts + 1);
        player.Join();
    }

    // Members are destroyed in reverse order, so the players go before the server they are
    // connected to.
    const StandIn server;
    // The process id keeps test runs that go on at the same time out of each other's folders.
    const std::string folder = Format("map-players/{0}", getpid());
    // A list, because Enter hands out references that must stay valid when another player is
    // added.
    std::list<Player> players;
};

// A side is shown by its bit: 2 is the first side, and 1 the second.
const std::vector<std::string> bothArmies = {"build [-3,0] side 2 level 1 health 40",
                                             "unit [-2,0] side 2 level 1 health 20",
                                             "unit [2,1] side 1 level 1 health 20"};

}

TEST_F(MapSession, APlayerGetsEachOfHisObjectsOnceAlsoAfterACut)
{
    const Player& ann = Enter("ann", 1);
    ann.Order("build base -3 0");
    ann.Order("unit rider -2 0");
    // The wait looks at the server's map, since ann joins only afterwards and gets both objects by
    // loading.
    WaitFor("both objects", [&] { return Home()["objects"].Count() == 2; });
    ann.Join();
    const std::vector<std::string> objects = Agreed();
    EXPECT_THAT(objects, ElementsAre(bothArmies[0], bothArmies[1]));

    CutAndComeBack(ann, "ann");
    EXPECT_EQ(Agreed(), objects);

    // A build that is made again on its cell is still one build at the next load.
    ann.Order("destroy -3 0");
    EXPECT_THAT(Agreed(), ElementsAre(bothArmies[1]));
    ann.Order("build base -3 0");
    Agreed();
    ann.Order("upgrade -3 0");
    Agreed();
    ann.Join();
    EXPECT_THAT(Agreed(), ElementsAre("build [-3,0] side 2 level 2 health 40", bothArmies[1]));
}

TEST_F(MapSession, WhatADamagedPacketBrokeIsMendedByTheNextSoundOne)
{
    const Player& ann = Enter("ann", 1);
    // Kept to show that the same account comes back. A count of 0 means that the player has none.
    const int id = ann.Count("account");
    server.Control("push?namespace=4&event=121", "[null]");
    WaitFor("the loss", [&] { return ann.Count("account") == 0; });
    server.Control("account?player=ann");
    WaitFor("the account", [&] { return ann.Count("account") == id; });

    // One that says that the player is signed out. The server knows nothing of it.
    server.Control("push?type=disconnect&namespace=0");
    // The loss has to be seen first. Until the packet takes effect the number still equals id, and
    // the wait for the next sign-in would end at once.
    WaitFor("the end of the session", [&] { return ann.Count("account") == 0; });
    WaitFor("the next sign-in", [&] { return ann.Count("account") == id; });
    ann.Join();
}

TEST_F(MapSession, APageThatIsOpeningHearsOfALostAccount)
{
    const Player& ann = Enter("ann", 1);
    ann.Do("forgotten");
    // Enter has already used up the first question, so a new one makes two.
    ann.Await("askedForSide", 2);
}

TEST_F(MapSession, AfterALogoutTheNextPlayerIsAskedForHisSide)
{
    const Player& client = Enter("ann", 1);
    client.Join();
    client.Order("unit rider -2 0");
    Agreed();
    client.Do("logout");
    // Waits until ann's objects are gone as well, so that they can't be taken for something bob
    // has loaded.
    WaitFor("the logout", [&] { return client.Count("account") == 0 && client.Objects().empty(); });

    client.Do("login " + server.Token() + ":bob");
    client.Await("askedForSide", 2);
    EXPECT_EQ(client.Count("account"), 0);
    client.Do("register 2");
    client.Await("accounts", 2);
    EXPECT_EQ(client.Count("account"), 2);
    client.Join();
    // The unit belongs to ann, so bob's command must be refused. It goes out with Do because the
    // refusal is awaited by its own counter.
    client.Do("walk unit-1 0 0");
    client.Await("refusals", 1);
    client.Order("unit guard 2 1");
    EXPECT_THAT(Agreed(), ElementsAre(bothArmies[1], bothArmies[2]));
}

TEST_F(MapSession, TwoPlayersFightAndAgreeWithTheServer)
{
    const Player& ann = Enter("ann", 1);
    const Player& bob = Enter("bob", 2, "test");
    ann.Join();
    bob.Join();
    ann.Order("build base -3 0");
    ann.Order("unit rider -2 0");
    bob.Order("unit guard 2 1");
    EXPECT_EQ(Agreed(), bothArmies);
    // The lines that Agreed compares don't contain the owner, so his name is waited for
    // separately.
    WaitFor("the enemy's name", [&] { return bob.Do("state")["objects"][0]["owner"].ToText() == "ann"; });

    ann.Order("attack unit-1 unit-2");
    for (const Player& player : players)
        player.Await("strikes", 1);
    const std::vector<std::string> left = Agreed();
    // Of three objects at least one must have fallen. Which unit that is stays open, but the base
    // has to be whole, and it sorts first.
    EXPECT_LT(left.size(), 3u);
    EXPECT_EQ(left.at(0), bothArmies[0]);
    EXPECT_GT(ann.Logged("attack task"), 0);
    EXPECT_EQ(bob.Logged("attack task"), 0);
    EXPECT_EQ(Tasks("failed"), 0);
}

TEST_F(MapSession, TheCopyFollowsTheViewAndOutlastsOtherReconnections)
{
    const Player& ann = Enter("ann", 1);
    const Player& bob = Enter("bob", 2, "test");
    // Agreed can't be used here, because bob's copy covers only a part of the map. The comparison
    // is exact, so an object left over from the former view fails it too.
    const auto bobSees = [&](const std::vector<std::string>& objects) {
        WaitFor(testing::PrintToString(objects), [&] { return bob.Objects() == objects; });
    };
    const std::string near = bothArmies[0], far = "build [100,0] side 2 level 1 health 30";
    bob.Join();
    ann.Order("build base -3 0");
    ann.Order("build train 100 0");
    bobSees({near});
    bob.Do("look 100 0");
    bobSees({far});
    bob.Do("look 0 0");
    bobSees({near});

    // The second change waits for the server to confirm the first.
    bob.Do("level 2");
    bob.Do("level 3");
    bob.Await("level", 3);
    // Level 0 empties bob's copy, and level 1 has to bring back what is near him.
    bob.Do("level 0");
    bobSees({});
    bob.Do("level 1");
    bobSees({near});

    bob.Do("namespace rank");
    server.Control("cut?server=center");
    // Ordered after the cut, so bob sees the rider only if his copy still follows the map.
    ann.Order("unit rider -2 0");
    bobSees({near, bothArmies[1]});
    EXPECT_EQ(bob.Count("doubled"), 0);
}

TEST_F(MapSession, ADirectStrikesAtItsCell)
{
    const Player& ann = Enter("ann", 1);
    ann.Join();
    ann.Order("unit rider -2 0");
    ann.Order("build base 0 0");
    Agreed();
    ann.Order("direct unit-1 3 0 0");
    ann.Await("strikes", 1);
    // The base loses 6 of its 40 health, and the rider keeps his 20.
    EXPECT_THAT(Agreed(), ElementsAre("build [0,0] side 2 level 1 health 34", bothArmies[1]));
}

TEST_F(MapSession, CutsAtRandomMomentsLeaveNothingDoubledOrLeftOver)
{
    const uint32_t seed = std::random_device()();
    // Shown when the test fails, so that the same choices can be made again. The timing of the
    // processes can still differ.
    SCOPED_TRACE(seed);
    std::mt19937 random(seed);
    const Player& ann = Enter("ann", 1);
    const Player& bob = Enter("bob", 2, "test");
    const auto cutSomebody = [&] {
        // A pause of 0 to 399 ms. Ann, who computes the tasks, is cut in two cases out of three,
        // and half of the cuts are of the kind "middle".
        std::this_thread::sleep_for(std::chrono::milliseconds(random() % 400));
        const bool isAnn = random() % 3 > 0;
        CutAndComeBack(isAnn ? ann : bob, isAnn ? "ann" : "bob", random() % 2 ? "middle" : "");
    };
    ann.Join();
    bob.Join();

    // The task is certain to be out: it is handed to a client that hears nothing.
    server.Control("drop?server=game&player=ann");
    bob.Order("unit guard 2 1");
    WaitFor("the task to go out", [&] { return Tasks("out") == 1; });
    server.Control("clear");
    // The guard can appear only once his task has been done after all, so ann must get it again on
    // her return.
    CutAndComeBack(ann, "ann");
    EXPECT_THAT(Agreed(), ElementsAre(bothArmies[2]));

    for (const char* order : {"build base -3 0", "unit rider -2 0"})
    {
        ann.Order(order);
        cutSomebody();
        Agreed();
    }
    EXPECT_EQ(Agreed(), bothArmies);
    // One task for each object made: guard, base and rider. A higher number would mean that a cut
    // had let one finish twice.
    EXPECT_EQ(Tasks("finished"), 3);

    // The guard was made first in this test and is unit-1, so here the rider is unit-2 and attacks
    // him.
    ann.Order("attack unit-2 unit-1");
    cutSomebody();
    // The fight has to be under way, so that the second cut falls into it.
    WaitFor("a hit", [&] { return Home()["objects"].Count() < 3 || Tasks("waiting") > 0; });
    cutSomebody();
    EXPECT_LT(Agreed().size(), 3u);
    EXPECT_EQ(Tasks("lost"), 0);
}

TEST_F(MapSession, ATaskThatThrowsIsReportedAndTheProgramEndsInMidWork)
{
    const Player& ann = Enter("ann", 1);
    // Pushes a list of equal tasks that carry the number 900. The part with braces is passed as an
    // argument, since Format gives braces in its template a meaning of their own.
    const auto push = [&](int count) {
        std::string tasks;
        for (int i = 0; i < count; i++)
            tasks +=
                Format(R"({0}["home", null, 2, {1}, 0, [], 900, true])", i ? "," : "", R"({"packed": []})");
        server.Control("push?namespace=4&event=140&server=game", "[[" + tasks + "]]");
    };
    push(1);
    WaitFor("the report", [&] {
        // The report is recognised by its text in the server's log: an empty list, followed by a
        // list with the number 900.
        return std::ranges::any_of(server.Log("kind=frame&server=game"), [](const Json& frame) {
            return frame["details"]["packets"].Write().find(",[],[900]]") != std::string::npos;
        });
    });
    ann.Join();
    ann.Order("unit rider -2 0");
    EXPECT_THAT(Agreed(), ElementsAre(bothArmies[1]));
    // So many tasks leave work undone when the test ends, and TearDown still requires that the
    // player finishes well.
    push(2000);
    ann.Do("state");
}
