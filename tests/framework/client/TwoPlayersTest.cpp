// Players in processes of their own, on one stand-in.

#include "tests/framework/client/StandIn.h"

#include <gmock/gmock.h>

#include <map>

namespace {

using testing::HasSubstr;

// Drives one "sync-player" process through text commands separated by semicolons. Questions such
// as "things" or "notes" use the same channel, and their answer is the text that comes back.
class Player
{
public:
    Player(const StandIn& server, const std::string& name)
        : process("sync-player", {std::to_string(server.Port("game")), std::to_string(server.Port("center")),
                                  server.Token() + ":" + name})
    {
    }
    // A process that was not killed on purpose must finish properly. With isKilled set, Finish is
    // not called, so the flag has to be set before the object is destroyed.
    ~Player() { EXPECT_TRUE(isKilled || process.Finish()); }

    std::string Ask(const std::string& commands) const { return process.Ask(commands); }
    // Commands that succeed answer with empty text, so whatever text comes back fails the test and
    // is shown beside the commands. Use Ask where an error text is the expected answer.
    void Do(const std::string& commands) const { EXPECT_EQ(Ask(commands), "") << commands; }

    // Asks again after pauses of 5 ms until the matcher accepts. The question is sent anew on
    // every try, so it must be harmless to repeat. The last answer is kept for the failure
    // message.
    testing::AssertionResult Until(const std::string& question,
                                   const testing::Matcher<const std::string&>& expected) const
    {
        std::string answer;
        const auto pause = [] { std::this_thread::sleep_for(std::chrono::milliseconds(5)); };
        if (PumpUntil(pause, [&] { return expected.Matches(answer = Ask(question)); }))
            return testing::AssertionSuccess();
        return testing::AssertionFailure()
               << "\"" << answer << "\" never " << testing::DescribeMatcher<const std::string&>(expected);
    }
    // The space ends a note, so "out" does not match inside "outer". The beginning is left open:
    // "ann:end-x" is found in "world:ann:end-x" as well as in "w1:ann:end-x".
    testing::AssertionResult Notes(const std::string& note) const
    {
        return Until("notes", HasSubstr(note + " "));
    }

    bool isKilled = false;

private:
    Peer process;
};

class TwoPlayers : public testing::Test
{
protected:
    // Runs before the members are destroyed, so the faults are read while the players that remain
    // still have their processes.
    ~TwoPlayers() override { EXPECT_EQ(server.Faults(), ""); }

    // Bob is asked after Ann has satisfied the matcher; if she fails, her failure is returned and
    // he is not asked.
    testing::AssertionResult Both(const std::string& question,
                                  const testing::Matcher<const std::string&>& expected)
    {
        const auto first = ann->Until(question, expected);
        return first ? bob->Until(question, expected) : first;
    }
    testing::AssertionResult BothNote(const std::string& note)
    {
        return Both("notes", HasSubstr(note + " "));
    }
    void BothDo(const std::string& commands)
    {
        ann->Do(commands);
        bob->Do(commands);
    }
    // Records that change their transport under way may overtake each other.
    void Enter(const std::string& command)
    {
        BothDo(command);
        ASSERT_TRUE(BothNote("switched"));
        ASSERT_TRUE(PumpUntil([] {},
                              [&] {
                                  // The count must be exactly two. Further such frames in the log
                                  // would make this wait fail, so Enter suits the first entry of a
                                  // test, not a later one.
                                  return std::ranges::count_if(
                                             server.Log("kind=frame&transport=tcp"), [](const Json& entry) {
                                                 return entry["details"]["name"].ToText() == "Application";
                                             }) == 2;
                              }));
    }

    // Each sees the other's objects move and take a call. Ann is killed and comes back.
    void PlayAndComeBack(const std::string& enter)
    {
        // An entry of "things" reads key:agent,owner,sum,x. What makeOwn creates has its maker as
        // owner, while make leaves the owner as "-".
        ann->Do("makeOwn 1;make 2");
        bob->Do("makeOwn 3");
        ASSERT_TRUE(Both("things", "1:ann,ann,0,0 2:ann,-,0,0 3:bob,bob,0,0 "));
        ann->Do("move 1 2;move 2 9");
        bob->Do("move 3 -2");
        ASSERT_TRUE(Both("things", "1:ann,ann,0,2 2:ann,-,0,9 3:bob,bob,0,-2 "));
        // Ann's 100 for object 3 must have no effect, since that object is Bob's: its sum becomes
        // 7, not 107.
        ann->Do("add 1 5;add 2 6;add 3 100");
        bob->Do("add 3 7");
        ASSERT_TRUE(Both("things", "1:ann,ann,5,2 2:ann,-,6,9 3:bob,bob,7,-2 "));

        // The flag comes first, because reset runs the destructor, which would otherwise expect a
        // proper finish.
        ann->isKilled = true;
        ann.reset();
        // Object 1 goes with its owner Ann. Object 2 has no owner, so it stays with sum 6 and x 9,
        // and Bob becomes its agent.
        ASSERT_TRUE(bob->Until("things", "2:bob,-,6,9 3:bob,bob,7,-2 "));
        // The data that has changed last is at the server once a call has run, which leaves beside it, and
        // the answer to a later event has come.
        bob->Do("add 3 0");
        // Adding 0 leaves the sum at 7 but counts as a call: object 3 has had 7 and 0, object 2
        // Ann's 6. Her refused 100 is not counted.
        ASSERT_TRUE(bob->Until("calls", "2:1 3:2 "));
        bob->Do("timed");
        ASSERT_TRUE(bob->Notes("timed:30-40:build"));
        // A new process under the old name. It gets the command directly, as Enter would command
        // Bob too.
        ann.emplace(server, "ann");
        ann->Do(enter);
        // Object 2 stays with Bob; Ann's return does not give it back to her.
        ASSERT_TRUE(Both("things", "2:bob,-,6,9 3:bob,bob,7,-2 "));
        ann->Do("makeOwn 4");
        bob->Do("add 2 1");
        ASSERT_TRUE(Both("things", "2:bob,-,7,9 3:bob,bob,7,-2 4:ann,ann,0,0 "));
    }

    // Must stand before the players: their constructors read its ports and token, and members are
    // destroyed in reverse order, so it outlives both processes.
    StandIn server;
    // Optional, so that a test can end the process with reset and start another with emplace.
    std::optional<Player> ann{std::in_place, server, "ann"};
    std::optional<Player> bob{std::in_place, server, "bob"};
};

// What the objects must be at rest.
struct Model
{
    struct Thing
    {
        std::string agent;
        // "-" is how the players write that an object has no owner.
        std::string owner = "-";
        int sum = 0;
        int calls = 0;
        int x = 0;
    };

    // Changes the model, and returns the commands that make each player do the same.
    std::map<std::string, std::string> Step(int creations)
    {
        // Existing objects are changed before new ones are added, so an object made in this step
        // is first changed or destroyed in the next. Commands go to the agent of the object, and
        // giving it away changes its owner alone.
        std::map<std::string, std::string> script;
        // The header does not advance the iterator, because erase already returns the next one.
        for (auto entry = things.begin(); entry != things.end();)
        {
            auto& [key, thing] = *entry;
            const bool isDestroyed = random() % 8 == 0;
            script[thing.agent] += isDestroyed ? Format("destroy {0};", key) : Change(key, thing);
            // Comes after the command has been built, since erasing invalidates key and thing.
            entry = isDestroyed ? things.erase(entry) : std::next(entry);
        }
        for (; creations > 0; creations--)
        {
            // Keys count upwards and are not reused after a destroy. About one object in ten is
            // made by Bob.
            const Thing& made = things[++lastKey] = {.agent = random() % 10 == 0 ? "bob" : "ann"};
            script[made.agent] += Format("make {0};", lastKey);
        }
        return script;
    }
    std::string Change(int key, Thing& thing)
    {
        std::string commands;
        for (int calls = int(random() % 3); calls > 0; calls--, thing.calls++)
        {
            // From -500 to 499. The cast comes before the subtraction, which would wrap around in
            // the generator's unsigned type.
            const int number = int(random() % 1000) - 500;
            thing.sum += number;
            commands += Format("add {0} {1};", key, number);
        }
        // The assignment is itself the argument, so the model and the command cannot differ.
        if (random() % 4 == 0)
            commands += Format("give {0} {1};", key, thing.owner = random() % 2 ? "ann" : "bob");
        if (random() % 4 == 0)
            commands += Format("move {0} {1};", key, thing.x = int(random() % 200) - 100);
        return commands;
    }
    // The pattern picks the fields by number, so one function describes both "things" and "calls".
    // The map yields the objects in ascending order of key.
    std::string Describe(std::string_view pattern) const
    {
        std::string text;
        for (const auto& [key, thing] : things)
            text += Format(pattern, key, thing.agent, thing.owner, thing.sum, thing.x, thing.calls);
        return text;
    }

    // A fixed seed gives the same commands on each run.
    std::mt19937 random{1};
    std::map<int, Thing> things;
    int lastKey = 0;
};

}

TEST_F(TwoPlayers, ChatThroughACutAndAfterAnotherServiceHasLeft)
{
    const auto converse = [&](const std::string& text) {
        // Whoever hears himself is subscribed.
        ann->Do("say world ready-" + text);
        bob->Do("say w1 ready-" + text);
        ASSERT_TRUE(ann->Notes("world:ann:ready-" + text));
        ASSERT_TRUE(bob->Notes("w1:bob:ready-" + text));
        // The "end-" line is said last. Once both have heard it, a second copy of the text sent
        // before it should be there too. Ann's "world" is what Bob hears as "w1".
        ann->Do("say world " + text + ";say nowhere " + text + ";say world end-" + text);
        ASSERT_TRUE(BothNote("ann:end-" + text));
        for (const auto& [player, name] : {std::pair(&*ann, "world"), {&*bob, "w1"}})
        {
            const std::string notes = player->Ask("notes");
            const std::string heard = name + (":ann:" + text) + " ";
            EXPECT_THAT(notes, HasSubstr(heard));
            // The first and the last place are the same when the line was heard once. Two missing
            // places would be equal as well, hence the check before.
            EXPECT_EQ(notes.find(heard), notes.rfind(heard));
        }
    };
    // For Ann chat is the second service on the link.
    ann->Do("area meadow");
    ASSERT_TRUE(ann->Notes("switched"));
    ann->Do("chat;subscribe w1 world;makeOwn 1");
    bob->Do("chat;subscribe w1");
    ASSERT_NO_FATAL_FAILURE(converse("你好"));

    for (const std::string how : {"", "middle"})
    {
        // Old notes are dropped before the cut, so the "chatBack" awaited below belongs to this
        // one.
        BothDo("forget");
        server.Control("cut?server=center&transport=websocket&how=" + how);
        ASSERT_TRUE(BothNote("chatBack"));
        ASSERT_NO_FATAL_FAILURE(converse("again" + how));
    }
    ann->Do("makeOwn 2;bind 2;out");
    ASSERT_TRUE(ann->Notes("out"));
    ASSERT_NO_FATAL_FAILURE(converse("alone"));

    ann->Do("subscribe other;unsubscribe world;say other ready");
    ASSERT_TRUE(ann->Notes("other:ann:ready"));
    // "heard" is said after "unheard", so its arrival gives the check for the missing line its
    // meaning.
    bob->Do("subscribe other;say w1 unheard;say other heard");
    ASSERT_TRUE(ann->Notes("other:bob:heard"));
    EXPECT_THAT(ann->Ask("notes"), testing::Not(HasSubstr("unheard")));
}

TEST_F(TwoPlayers, PlayARoomFromTheMatchToItsResult)
{
    EXPECT_EQ(ann->Ask("exit"), "[ Room ] not rooming, need Join Room first");
    EXPECT_EQ(ann->Ask("score 1"), "[ Room ] stage need start or init, now:None");
    ASSERT_NO_FATAL_FAILURE(Enter("room 2"));
    ASSERT_TRUE(Both("stage", "Start"));
    EXPECT_THAT(ann->Ask("notes"), testing::ContainsRegex("^first .*join:bob .*readyAll .*init .*start "));
    EXPECT_TRUE(BothNote("synced"));
    ann->Do("hail");
    EXPECT_TRUE(ann->Notes("hailed"));
    // The server may tell of the player himself again, and confirm an area with any body.
    server.Control("push?namespace=2&event=0&player=ann", R"(["ann", true, false])");
    EXPECT_TRUE(ann->Notes("rejoin:ann,True"));
    server.Control("push?server=center&service=2&event=0", "7");
    // A second "switched" shows that the pushed confirmation was taken.
    EXPECT_TRUE(ann->Until("notes", testing::ContainsRegex("switched .*switched ")));

    ASSERT_NO_FATAL_FAILURE(PlayAndComeBack("room 2"));
    ASSERT_TRUE(ann->Until("stage", "Start"));
    // A new process in a running room notes "back", where the first entry noted "first".
    EXPECT_THAT(ann->Ask("notes"), testing::StartsWith("back "));
    EXPECT_THAT(bob->Ask("notes"), testing::ContainsRegex("leave:ann .*join:ann"));

    BothDo("score 2");
    ASSERT_TRUE(BothNote("result:1"));
    EXPECT_TRUE(Both("stage", "None"));
    EXPECT_TRUE(Both("things", ""));
}

TEST_F(TwoPlayers, TheNextRoomOpensHoweverTheLastOneEnded)
{
    server.Control("refuse?server=center");
    ann->Do("room 1");
    ASSERT_TRUE(ann->Notes("fail"));
    EXPECT_EQ(ann->Ask("stage"), "None");
    server.Control("clear");
    ann->Do("room 1");
    ASSERT_TRUE(ann->Until("stage", "Start"));

    // Refusing before the cut keeps the player from coming straight back, so the exit happens
    // while the link is down and the stage is "None" at once.
    server.Control("refuse?server=game");
    server.Control("cut?server=game&player=ann");
    ASSERT_TRUE(ann->Until("link", "down"));
    EXPECT_EQ(ann->Ask("exit;stage"), "None");
    server.Control("clear");
    ASSERT_TRUE(ann->Notes("lobby"));
    ann->Do("room 1");
    ASSERT_TRUE(ann->Until("stage", "Start"));

    // With the link up, the stage remains "Start" right after the exit, until "left" is noted.
    EXPECT_EQ(ann->Ask("forget;exit;stage"), "Start");
    ASSERT_TRUE(ann->Notes("left"));
    ann->Do("room 1");
    ASSERT_TRUE(ann->Until("stage", "Start"));
    EXPECT_THAT(ann->Ask("notes"), HasSubstr("left first "));
}

TEST_F(TwoPlayers, ShareAWorldArea)
{
    EXPECT_EQ(ann->Ask("process a"), "[ Area ] status need in, now:None");
    ASSERT_NO_FATAL_FAILURE(Enter("area meadow"));
    ASSERT_NO_FATAL_FAILURE(PlayAndComeBack("area meadow"));

    bob->Do("edit wall;process hello;broadcast 2;timed;spin 3 9");
    ASSERT_TRUE(BothNote(R"(process:["hello",1])"));
    ann->Do("load");
    EXPECT_TRUE(ann->Notes("loaded:wall"));
    EXPECT_TRUE(BothNote("broadcast:bob:7:2:9:bob"));
    EXPECT_TRUE(BothNote("timed:10-20:march:6"));
    EXPECT_TRUE(BothNote("timed:30-40:build"));
    // Object 4 is Ann's, but once it belongs to object 3, its master is Bob, who has that one.
    ann->Do("belong 4 3");
    EXPECT_TRUE(Both("master 4", "bob"));
    // Each step is too small to be sent, but their sum is not.
    const auto degrees = [](const std::string& text) { return std::stof(text); };
    // Bob turns the object himself and must see 4.5 almost exactly. Ann may lag by about one
    // degree, as small steps are held back.
    ASSERT_TRUE(bob->Until("yaw 3", testing::ResultOf(degrees, testing::FloatNear(4.5, 0.01))));
    EXPECT_TRUE(ann->Until("yaw 3", testing::ResultOf(degrees, testing::FloatNear(4.5, 1.01))));

    // Object 3 stands at x = -2 since PlayAndComeBack, and Bob enters again at that place. The
    // object is gone afterwards, and object 2 passes to Ann.
    bob->Do("bind 3;out;area meadow");
    ASSERT_TRUE(bob->Notes("out"));
    ASSERT_TRUE(bob->Notes("entered:-2,0"));
    bob->Do("makeOwn 5");
    EXPECT_TRUE(Both("things", "2:ann,-,7,9 4:ann,ann,0,0 5:bob,bob,0,0 "));
}

TEST_F(TwoPlayers, AnAreaOutlivesTheMemoryOfTheServer)
{
    ASSERT_NO_FATAL_FAILURE(Enter("area meadow"));
    ann->Do("make 1;makeOwn 2");
    ASSERT_TRUE(Both("things", "1:ann,-,0,0 2:ann,ann,0,0 "));
    for (const std::string loss : {"cut?", "forget?", "forget?how=close&"})
    {
        BothDo("forget");
        server.Control(loss + "server=center");
        ASSERT_TRUE(BothNote("switched"));
        // Object 2 had an owner and is lost. Object 1 survives, and either player may end up as
        // its agent.
        ASSERT_TRUE(Both("things", testing::MatchesRegex("1:(ann|bob),-,0,0 ")));
    }
}

TEST_F(TwoPlayers, EndWithTheObjectsOfAModel)
{
    ASSERT_NO_FATAL_FAILURE(Enter("area meadow"));
    Model model;
    // More creations at once than there are local ids, then far more calls in a tick than fit a batch.
    for (const int creations : {320, 5, 20, 0})
    {
        // Not const, because indexing adds an empty entry for a player who has nothing to do in
        // this step.
        auto script = model.Step(creations);
        ann->Do(script["ann"]);
        bob->Do(script["bob"]);
        ASSERT_TRUE(Both("things", model.Describe("{0}:{1},{2},{3},{4} ")));
        ASSERT_TRUE(Both("calls", model.Describe("{0}:{5} ")));
    }
}
