/*
 * Sends map commands over a connection to a test server and reads back from the server's log what
 * arrived, which covers the event number, the order of the arguments and their form. Set-up has to
 * sign in before it connects, and waits for the connection before a command is sent. Received
 * sends one more command and waits for its answer, so that the earlier ones have been logged when
 * it looks. Two cases leave the log aside and check what callbacks hear without a connection and
 * for each form of reply.
 */
#include "engine/base/codecs/Base64.h"
#include "framework/client/logic/map/CooperateConnect.h"
#include "game/rules/orders/RulesExecutor.h"
#include "game/rules/props/MoveProp.h"
#include "tests/framework/client/ClientFixture.h"
#include "tests/support/WireText.h"

#include <set>

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using testing::ElementsAre;
namespace CooperateConnect = Qel::Corvane::Logic::CooperateConnect;

namespace {

class MapCommands : public Qel::Corvane::Logic::ClientTest
{
protected:
    void SetUp() override
    {
        // A failed assertion inside SignIn leaves just that function; the wrapper ends the set-up
        // too.
        ASSERT_NO_FATAL_FAILURE(SignIn());
        CooperateConnect::Connect(nullptr, nullptr, nullptr, [](bool) {});
        ASSERT_TRUE(Until(CooperateConnect::IsConnected));
        executor.SetCurrentMapNoId("m");
    }
    // Also runs after the case that disconnects by itself, so it has to bear a second call.
    void TearDown() override { CooperateConnect::Disconnect(); }

    // The arguments of each such event, as the stand-in has read them. The cell (1, 2) is written as P.
    std::vector<std::string> Received(int32_t event)
    {
        std::optional<bool> answered;
        // Serves as a marker: once it is answered, the commands sent before it have reached the
        // log. Waiting also keeps the callback from writing to a local that is gone.
        executor.Query().FlyUnit("last", {}, [&](bool success) { answered = success; });
        EXPECT_TRUE(Until([&] { return answered.has_value(); }));
        EXPECT_EQ(answered, true);

        std::vector<std::string> received;
        for (const Json& frame : server.Log("kind=frame"))
            for (size_t i = 0; i < frame["details"]["packets"].Count(); ++i)
            {
                const Json packet = frame["details"]["packets"][i];
                const Json data = packet["data"];
                // The removal stands last in the condition, so the event number is taken off
                // matching packets and the arguments remain.
                if (packet["path"].Write() == "[4]" && data[0].ToInt() == event && data.RemoveAt(0))
                    received.push_back(
                        Text::Replace(Text::Replace(data.Write(), Bytes("\1\2"), "P"), "\"", "'"));
            }
        // Takes out the marker itself, which travels under the same event as the other commands. A
        // test must not use 'last' as an id.
        std::erase_if(received,
                      [](const std::string& line) { return line.find("'last'") != std::string::npos; });
        return received;
    }
    static std::string Bytes(const std::string& bytes)
    {
        // The log writes bytes as an object with their Base64 text.
        return "{\"bytes\":\"" + Base64::Encode(bytes) + "\"}";
    }
    static std::string Packed(const std::string& text)
    {
        return Text::Replace(Bytes(WireText::BytesOf(text)), "\"", "'");
    }

    RulesExecutor executor;
};

}

TEST_F(MapCommands, EachReachesTheServerWithItsArray)
{
    const Vec2i p{1, 2};
    const std::vector<std::string> units{"a", "b"};
    const Value list = ValueArray{8, 9};
    const BaseData target(DefineType::Unit, "a");
    const BaseData source(DefineType::Build, 3);
    // One binding holds for all commands below, so each expected array begins with 'm' and 7.
    StrategyQuery& q = executor.Query().BindAccount(7);

    std::vector<std::string> expected;
    std::set<int> codes;
    // Pairs each call with its expected array and notes the code, so the count at the end shows
    // that none was forgotten.
    const auto sent = [&](int code, const char* array) {
        codes.insert(code);
        expected.push_back(Format("['m',7,0,{0},{1}]", code, array));
    };
    q.Create(5, "i", "k", list), sent(1, "[5,'i','k',[8,9]]");
    q.Update(5, "i", "s"), sent(2, "[5,'i','s']");
    q.Upgrade(5, "i"), sent(3, "[5,'i']");
    q.Destroy(5, "i"), sent(4, "[5,'i']");
    q.UseDirect(5, "i", 11, list), sent(5, "[5,'i',5,11,null,null,[8,9]]");
    q.UseDirect(5, "i", 11, 2, p, list), sent(5, "[5,'i',5,11,2,P,[8,9]]");
    q.CreateUnit("k", p, "n", 3, "t"), sent(6, "['k',P,'n',3,'t']");
    // A missing cell goes as empty bytes, not as null.
    q.CreateUnit("k", std::nullopt, "n", 3, "t"), sent(6, "['k',{'bytes':''},'n',3,'t']");
    q.MoveUnit("a", MoveMode::Patrol, DefineType::Node, p, 3), sent(7, "[['a'],4,2,P,3]");
    q.MoveUnit(units, MoveMode::Final, DefineType::Unit, "c", 0), sent(7, "[['a','b'],7,6,'c',0]");
    q.FlyUnit("a", p), sent(8, "['a',P]");
    q.CreateBuild("k", p), sent(9, "['k',P]");
    q.RobotUnit("a", p, true), sent(10, "['a',P,true]");
    q.ResetNode("k", p), sent(11, "['k',P]");
    q.PutUnit(units, PositionInt{1, 2}), sent(12, "[['a','b'],P]");
    q.DownUnit(units), sent(13, "[['a','b']]");
    // The two raw bytes 1 and 2 look the same as the packed cell (1, 2), hence the P.
    q.DependUpdate(5, "i", std::array<uint8_t, 2>{1, 2}, units, "s"), sent(14, "[5,'i',P,['a','b'],'s']");
    q.ChangeTargetMode("a", TargetMode(3)), sent(15, "['a',3]");
    q.ChangeAi("a", TargetMode(1)), sent(16, "['a',1]");
    q.ChangeBehaviorPattern("a", BehaviorPattern::Defense), sent(17, "['a',2]");
    q.TrainUnit("a", true, false), sent(18, "['a',true,false]");
    q.RepairUnit("a", false, true), sent(19, "['a',false,true]");
    q.GetValidPositions(std::array{p}, 3, true, false), sent(199, "[[P],3,true,false]");
    q.GetRandomPositions(3, true, false, 4), sent(200, "[3,true,false,4]");
    q.GetRandomPositionsWithNode(p, 5, 3, true, false, 4), sent(201, "[P,5,3,true,false,4]");
    q.TriggerEvent(target, 8, 9, &source), sent(202, "[6,'a',8,9,5,3]");
    // Without a source its two slots are still sent, as kind 0 and a null id, so the array keeps
    // its length.
    q.TriggerEvent(target, 8, 9, nullptr), sent(202, "[6,'a',8,9,0,null]");
    // The cell (0, 0) is two zero bytes and so differs from a missing cell, which has none.
    q.CreateUnitGroupToTarget(4, p, {0, 0}), sent(203, "[4,P,{'bytes':'AAA='}]");
    // Codes 1 to 19 and 199 to 203.
    EXPECT_EQ(codes.size(), 24u);
    EXPECT_EQ(Received(17), expected);
}

TEST_F(MapCommands, BatchesSchedulesAndTasksReachTheServer)
{
    const BaseData a(DefineType::Unit, "a");
    const BaseData b(DefineType::Unit, "b");
    // The batch travels under event 3, the schedule under 9 and the task under 13, so each is
    // looked up separately below.
    executor.O().From(a).Target(b).Delete(b).Operate(500, executor.C().And(a.DataType, "a").Exist());
    executor.S().From(a).Bind(b, "ask", 600, ValueArray{8, 9}, 2).Query({}).Schedule();
    executor.T().From(a).One(4, b).Task(700, ValueArray{8, 9});

    const std::string from = "['m'," + Packed(R"([6,"a"])") + ",";
    const std::string target = Packed(R"([6,"b"])");
    EXPECT_THAT(Received(3), ElementsAre(from + target + "," + Packed(R"([[[[6,"a"],[[1,"",0,nil]]]]])") +
                                         "," + Packed("[[3," + WireText::Packed(R"([nil,6,"b",[]])") + "]]") +
                                         ",500," + Packed("nil") + "]"));
    EXPECT_THAT(Received(9),
                ElementsAre(from + target + ",'ask',6,600," + Packed("[0,0,0,nil]") + ",[8,9],2]"));
    EXPECT_THAT(Received(13), ElementsAre(from + "4,700," + target + ",[8,9],'']"));
}

TEST_F(MapCommands, WithoutAConnectionTheAnswerComesAtOnce)
{
    CooperateConnect::Disconnect();
    // Starts without a value, so that an answer of false can be told from no answer. There is no
    // waiting here: the callback has to run within the call.
    std::optional<bool> moved;
    bool done = false;
    executor.Query().MoveUnit("a", MoveMode::Normal, DefineType::Node, Vec2i{1, 2}, 0,
                              [&](bool success) { moved = success; });
    // This callback is given no result; it tells that the command is over, not that it worked.
    executor.Query().Upgrade(5, "i", [&] { done = true; });
    EXPECT_EQ(moved, false);
    EXPECT_TRUE(done);
}

TEST(StrategyQuery, ReadsEachKindOfReply)
{
    // A plain command takes null alone as success, so even true counts as failure. PutUnit also
    // accepts an array, and the random positions need an array of cells, in which null counts as
    // one but a number does not.
    const std::pair<Value, std::string> cases[] = {
        {nullptr, "ok put"},
        {"timeout", ""},
        {true, ""},
        {ValueArray{PositionInt::Object(PositionInt{1, 2}), nullptr}, " put 2 cells"},
        {ValueArray{1, 2}, " put"}};
    for (const auto& [reply, expected] : cases)
    {
        RulesExecutor executor;
        StrategyQuery& query = executor.Query();
        // Answers within the call, so the three callbacks add to the text in the order of the
        // commands.
        query.QueryFunc = [&](auto, auto, auto, auto, auto, const StrategyQuery::Reply& answer) {
            answer(reply);
        };
        std::string heard;
        query.FlyUnit("a", {}, [&](bool success) { heard += success ? "ok" : ""; });
        query.PutUnit({}, {}, [&](bool success) { heard += success ? " put" : ""; });
        query.GetRandomPositions(0, false, false, 2, [&](const auto& cells) {
            heard += cells ? Format(" {0} cells", cells->size()) : "";
        });
        EXPECT_EQ(heard, expected);
    }
}
