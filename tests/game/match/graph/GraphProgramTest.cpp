/*
 * These tests read small graphs written as JSON text and run them one frame at a time against a
 * live match. One test checks that a faulty file yields no program and exactly one helpful
 * message. The others wrap a start flow in a common set of variables, bind the match's computers
 * and a seeded random source to it, and let it act. Most graphs report by storing a number in "n",
 * which is cleared before each frame, so the result shows which exit the flow took.
 */
#include "game/match/graph/GraphProgram.h"

#include "tests/game/match/MatchFixture.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

std::string FileWith(const std::string& start)
{
    return R"({"variables": {"n": "number", "before": "number", "ai": "AiInfo", "players": "AiInfo[]",)"
           R"( "random": "Random", "a": "Build", "b": "Build"}, "flows": {)"
           "\n\"start\": " +
           start + "}}";
}

class GraphTest : public MatchFixture
{
protected:
    GraphTest() { Start(1); }

    void Read(const std::string& start)
    {
        std::vector<std::string> mistakes;
        graph = Graph::Program::Read(FileWith(start), mistakes);
        ASSERT_THAT(mistakes, IsEmpty());
        const auto computers = Qel::AiService::single();
        // The list is handed over as the service's own, so computers made later show up in the
        // graph without another binding.
        graph->Set("players", Graph::AiList(computers, &computers->aiList));
        graph->Set("ai", computers->aiList.at(0));
        // A fixed seed makes each run draw the same numbers, which keeps the counted exits
        // repeatable.
        graph->Set("random", std::make_shared<SeededRandom>(5));
    }
    // Runs a frame, and returns what it has stored in "n", or -1.
    int RunFrame()
    {
        // Cleared each time, so that a frame which does not reach a "Set" cannot return the number
        // of an earlier one.
        graph->Set("n", -1.0);
        graph->RunFrame();
        return int(std::get<double>(graph->Get("n")));
    }

    std::unique_ptr<Graph::Program> graph;
};

}

TEST(GraphFileTest, AMistakeIsReportedWithItsLineAndTheNearestName)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"([{"Brnch": {}}])", R"(line 2: unknown node "Brnch"; the nearest is "Branch")"},
        {R"([{"Branch": {"If": true, "Flase": []}}])", R"(port "Flase"; the nearest is "False")"},
        {R"([{"Branch": {"If": "ai.fre"}}])", R"(member "fre"; the nearest is "free")"},
        {R"([{"Branch": {"If": "aii.free"}}])", R"(variable "aii"; the nearest is "ai")"},
        {R"([{"Branch": {"If": "ai.brain"}}])", R"("If" needs bool, not number)"},
        {R"([{"Branch": {"If": ["a.key", "<", "'b'"]}}])", "text < text cannot be compared"},
        {R"([{"Branch": {}}])", R"(the input "If" is not connected)"},
        {R"([{"Branch": {"If": true, "True": []}}, "start"])", "already leads to the next node"},
        {R"([{"ForEach": {"List": "players", "as": "a"}}])", R"("a" cannot hold a AiInfo)"},
        {R"([{"ForEach": {"List": "n", "as": "a"}}])", R"("List" needs a list)"},
        {R"([{"Wait": {"first": 0.5}}])", R"("first" needs a whole number)"},
        {R"(["strat"])", R"(flow "strat"; the nearest is "start")"},
        {R"(["start", "start"])", "the name of a flow stands last"},
        {"[", "line 2"},
    };
    for (const auto& [start, expected] : cases)
    {
        std::vector<std::string> mistakes;
        EXPECT_FALSE(Graph::Program::Read(FileWith(start), mistakes));
        // Exactly one message is allowed, so one mistake must not set off others.
        EXPECT_THAT(mistakes, ElementsAre(HasSubstr(expected)));
    }
}

TEST_F(GraphTest, AnEndlessLoopEndsWithALineInTheLog)
{
    // The flow calls itself from both exits. The frame must still return, with a single line in
    // the log however many calls were cut off.
    Read(R"([{"Sequence": {"0": "start", "1": "start"}}])");
    RunFrame();
    EXPECT_EQ(log.Count("does not end"), 1u);
}

TEST_F(GraphTest, AWaitPassesAfterItsFirstDelayAndThenOnceAPeriod)
{
    Read(R"([{"Wait": {"first": 2, "period": 1}}, {"Set": {"n": 1}}])");
    std::vector<int> seconds;
    // The graph runs before the clock moves on, so the first frame is at second 0. With a first
    // delay of 2 and a period of 1 it passes at 2, 3 and 4, and the loop ends before 5.
    for (const double start = Seconds(); Seconds() < start + 4.5; Step())
        if (RunFrame() == 1)
            seconds.push_back(int(std::lround(Seconds() - start)));
    EXPECT_THAT(seconds, ElementsAre(2, 3, 4));
}

TEST_F(GraphTest, ListsAreLiveAndAPickKeepsItsItem)
{
    Read(R"([{"Pick": {"List": "players", "Index": 1, "as": "ai", "None": [{"Set": {"n": "ai.id"}}]}},
             {"Set": {"n": "ai.brain"}}])");
    EXPECT_EQ(RunFrame(), 0);
    // Until now the list had nothing at index 1. The new computer takes that place with a brain of
    // 77, and the graph finds it without being read again.
    Qel::AiService::single()->MakeAi(3, 77);
    EXPECT_EQ(RunFrame(), 77);
}

TEST_F(GraphTest, ASwitchLeavesByEveryEqualCase)
{
    // Both cases are 1. Exit "0" stores 5 in "before" and exit "1" copies it to "n", so a result
    // of 5 proves that both ran, in this order.
    Read(R"([{"SwitchIntCustom": {"Index": "ai.brain", "intCases": [1, 1], "0": [{"Set": {"before": 5}}],
              "1": [{"Set": {"n": "before"}}], "Default": [{"Set": {"n": 9}}]}}])");
    EXPECT_EQ(RunFrame(), 9);
    Qel::AiService::single()->aiList[0]->brain = 1;
    EXPECT_EQ(RunFrame(), 5);
}

TEST_F(GraphTest, ABrainActsAsOftenAsItsValueSays)
{
    Read(R"([{"Brain": {"AiInfo": "ai", "Random": "random", "portCount": 6, "0": [{"Set": {"n": 0}}],
              "5": [{"Set": {"n": 5}}], "Trance": [{"Set": {"n": 9}}]}}])");
    for (const int brain : {0, 50, 100})
    {
        Qel::AiService::single()->aiList[0]->brain = brain;
        std::map<int, int> exits;
        for (int frame = 0; frame < 2000; frame++)
            exits[RunFrame()]++;
        // A brain of 50 idles in about 20 * 50 = 1000 of 2000 frames. At 0 and 100 there is no
        // chance involved, so no tolerance either. Exits without a flow leave -1, which is counted
        // apart.
        EXPECT_NEAR(exits[9], 20 * (100 - brain), brain == 50 ? 80 : 0);
        EXPECT_NEAR(exits[0], 20 * brain * 16 / 99, 50);
        EXPECT_NEAR(exits[5], 20 * brain * 19 / 99, 50);
    }
}

TEST_F(GraphTest, AMovePausesItsSourceAndSparesOwnBuildingsUnlessSafe)
{
    Capture(enemyKeep, east);
    Read(R"([{"Move": {"AiInfo": "ai", "Current": "a", "Target": "b", "Per": 0.5, "Safe": "before"}}])");
    graph->Set("a", At(enemyKeep));
    graph->Set("b", At(east));
    const auto sends = [&] {
        // Refilled before each try, so that 20 left means that this very frame sent half.
        Troops(enemyKeep) = 40;
        RunFrame();
        return Troops(enemyKeep) == 20;
    };
    // The target belongs to the same player and "before" is not set yet, so the move is refused.
    // The refusal starts no pause, as the next try goes through at once.
    EXPECT_FALSE(sends());
    graph->Set("before", 1.0);
    EXPECT_TRUE(sends());
    // The source is still pausing after 4.5 seconds and is free again after 5.5.
    Run(4.5);
    EXPECT_FALSE(sends());
    Run(1);
    EXPECT_TRUE(sends());
}
