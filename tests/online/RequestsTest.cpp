/*
 * Starts requests and listeners from tables and checks that those with a callback are called
 * exactly once with the expected value. Each table row starts with a Done of its own, and the
 * pairs are kept in a list that Check goes through afterwards. Unlike a test that takes one row at
 * a time, all rows of a table are under way together, so no row may depend on the answer to
 * another. For pushes the listeners are registered first and the server is told to push only then.
 * Both tests end in the same Check, which waits, compares and looks for errors.
 */
#include "game/records/maps/MapEnds.h"
#include "tests/game/records/SignedIn.h"
#include "tests/online/Done.h"

// Every request is sent to the stand-in, which checks its key and the kinds of its arguments and answers from
// samples.json. The member that a line names is from the end of its record, so a slip before it shows.
namespace {

using namespace game::Corvane;
using namespace manager::Corvane;
using namespace project::core::Corvane;
using Qel::MapData::Strategy::MoveMode;

// A row that can be started and checked without knowing which request it holds. It is copied next
// to its Done, which is cheap, as it is three pointers to code and literals that live as long as
// the program.
struct Line
{
    // A captureless lambda, so that it converts to a plain function pointer. The Done comes by
    // value and is handed on as the callback, while the test keeps its own copy to read the result
    // from.
    void (*start)(Done done);
    // A dotted path in which a number is a place in a list: "train.speedConsume.0.text" goes
    // through two members, takes the first element and reads its text. An empty path takes the
    // whole answer and is not the same as null: PlaybookConnect::Exit has "" and "", so its
    // callback must still come once, whereas a null row is neither awaited nor compared.
    const char* member = nullptr; // none for a request without a callback
    // Compared as text whatever the type of the answer, so a number is written "102", a flag
    // "true" and a position "4,9". It has to be given wherever a member is, since Check then reads
    // it.
    const char* expected = nullptr;
};

// A listener together with the push that should reach it. The row inside has the same form as a
// request, so Check can treat both alike, but its start function registers a callback and sends
// nothing that would be answered by itself.
struct PushLine
{
    // Goes with the class that listens: in this table 127 is used for InfoConnect, 100 for
    // MapConnect and 50 for PlaybookConnect.
    int ns;
    // The pair of namespace and key must stay unique in the table. A second row with the same pair
    // would push the same event twice, and a listener called twice fails the check for one call.
    int key;
    // A JSON array of the arguments, so a list argument needs a second pair of brackets.
    // OnUnitChange gets ["@UserUnitInfo"] and its value is read at "action"; OnUnitsChange gets
    // [["@UserUnitInfo"]], one argument that is a list, and is read at "0.action". A notice
    // without arguments is pushed with [].
    const char* parameters;
    // The path here starts at the argument the listener receives, not at the array above, which is
    // why "17" is expected under "" for [17].
    Line line;
};

// Unsigned bytes, so it cannot hold the -2 that other rows use; those write their position {3, -2}
// in place. As a named array it can also be passed where a braced list would not convert.
constexpr uint8_t cell[] = {3, 4};
// List initialization turns the number into the enumeration without a cast. InfoConnect and
// ManagerConnect both take this type in UnitMove, so one constant serves the two rows.
constexpr MoveMode patrol{4};
// Shared by CommandSend and CommandUpdate. It is built at start-up, and the lambdas read it only
// when a test calls them, so its place before the table is not what makes that work. The position
// is a single string here, not a list of two numbers.
const Json command = Json::Object({{"id", 1}, {"position", "3,4"}, {"title", "Hold"}});

// clang-format off
const Line requests[] = {
    {[](Done done) { InfoConnect::Self(done); }, "extend.position", "the position"},
    {[](Done done) { InfoConnect::Other("the userId", done); }, "connectId", "the connectId"},
    {[](Done) { InfoConnect::Stat("a", 7); }},
    {[](Done done) { InfoConnect::Friends(done); }, "0.connectId", "the connectId"},
    {[](Done done) { InfoConnect::InvitedFriends(done); }, "0.connectId", "the connectId"},
    {[](Done done) { InfoConnect::AdRequest(7, done); }, "brand", "the brand"},
    {[](Done done) { InfoConnect::AdResponse(7, done); }, "", "false"},
    {[](Done done) { InfoConnect::ReceiveReward(7, done); }, "gold", "100"},
    {[](Done done) { InfoConnect::ScienceUp(7, done); }, "", "true"},
    {[](Done done) { InfoConnect::ShopProps("a", done); }, "0.info.type", "the type"},
    {[](Done done) { InfoConnect::BuyShopProps(7, done); }, "", "true"},
    {[](Done done) { InfoConnect::Search("a", done); }, "0.extend.position", "the position"},
    {[](Done done) { InfoConnect::Props(7, done); }, "0.number", "102"},
    {[](Done done) { InfoConnect::UseProp(7, 5, "id", done); }, "0.number", "102"},
    {[](Done done) { InfoConnect::SellProp(7, 7, done); }, "0.number", "102"},
    {[](Done done) { InfoConnect::PutOnProp(7, "a", 7, 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::PutOutProp(7, "a", 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::Equips(7, done); }, "0.unitId", "the unitId"},
    {[](Done done) { InfoConnect::IntensifyEquip(7, done); }, "", "true"},
    {[](Done done) { InfoConnect::DismantleEquip(7, done); }, "0.number", "102"},
    {[](Done done) { InfoConnect::EquipDetail(7, done); }, "unitId", "the unitId"},
    {[](Done done) { InfoConnect::PutOnEquip(7, "a", 7, "a", done); }, "", "true"},
    {[](Done done) { InfoConnect::PutOutEquip(7, "a", done); }, "", "true"},
    {[](Done done) { InfoConnect::Units(7, done); }, "0.action", "111"},
    {[](Done done) { InfoConnect::UnitDetail("a", done); }, "train.speedConsume.0.text", "the text"},
    {[](Done done) { InfoConnect::UnitCurrent(done); }, "0.status.schedule", "the schedule"},
    {[](Done done) { InfoConnect::UnitList({"a", "b"}, done); }, "0.action", "111"},
    {[](Done done) { InfoConnect::UpUnitPower("a", 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::ResetUnitPower("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitCreate("a", 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitDelete("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitChangeTargetMode("a", 7, 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitChangeAiMode("a", true, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitSort("a", 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitDepart({"a", "b"}, done); }, "", "4,9"},
    {[](Done done) { InfoConnect::UnitWithRepair("a", true, true, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitWithTrain("a", true, true, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitToFree("a", true, true, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitWithReady("a", true, 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitWithLock("a", true, done); }, "", "true"},
    {[](Done done) { InfoConnect::OperationList({"a", "b"}, 5, "id", done); }, "0.desc", "the desc"},
    {[](Done done) { InfoConnect::Operate({"a", "b"}, 7, {1, "x"}, done); }, "", "true"},
    {[](Done done) { InfoConnect::CreateUnitList(done); }, "0.consume.0.text", "the text"},
    {[](Done done) { InfoConnect::CreateBuildList("a", done); }, "0.ConsumeChange", "113"},
    {[](Done done) { InfoConnect::CreateLegionBuildList("a", done); }, "0.ConsumeChange", "113"},
    {[](Done done) { InfoConnect::CanPutList(done); }, "0.dataType", "12"},
    {[](Done done) { InfoConnect::CanLegionDeliveryList(done); }, "0.dataType", "12"},
    {[](Done done) { InfoConnect::MapList("a", done); }, "0.dataType", "12"},
    {[](Done done) { InfoConnect::SearchMonster("a", 7, 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::SearchResource("a", 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::AssistList(done); }, "0.action", "111"},
    {[](Done done) { InfoConnect::UnitMove({"a", "b"}, patrol, 5, "id", done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitFly("a", {3, -2}, {3, -2}, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitToRobot("a", {3, -2}, true, done); }, "", "true"},
    {[](Done done) { InfoConnect::UserDirect(7, 5, "id", done); }, "", "true"},
    {[](Done done) { InfoConnect::UserDirectWithTarget(7, 5, "id", 5, 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::CreateBuild("a", 7, cell, cell, 5, "a", 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::UnitPut({"a", "b"}, {3, -2}, 7, done); }, "", "4,9"},
    {[](Done done) { InfoConnect::UnitDown("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::FinishStatus("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::TaskAutoApply(7, 7, "id", {3, -2}, done); }, "", "true"},
    {[](Done done) { InfoConnect::AssistApply(7, 7, "id", {3, -2}, done); }, "", "true"},
    {[](Done done) { InfoConnect::AssistReturn("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::CreateLegionBuild("a", 7, cell, cell, 5, "a", 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::LegionRobot("a", {3, -2}, true, done); }, "", "true"},
    {[](Done done) { InfoConnect::CreateBuildFromAssist("a", 7, cell, cell, 5, 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::TransferUserBase(cell, done); }, "", "4,9"},
    {[](Done done) { InfoConnect::GetLegionList(done); }, "0.master.lastTime", "the lastTime"},
    {[](Done done) { InfoConnect::GetLegionInvitation(done); }, "0.master.lastTime", "the lastTime"},
    {[](Done done) { InfoConnect::GetLegionDetail("a", done); }, "master.lastTime", "the lastTime"},
    {[](Done done) { InfoConnect::ApplyLegion("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::AgreeLegionInvitation("a", true, done); }, "", "true"},
    {[](Done done) { InfoConnect::AgreeUserApply("a", true, done); }, "", "true"},
    {[](Done done) { InfoConnect::GetLegionUser(done); }, "0.title", "the title"},
    {[](Done done) { InfoConnect::GetLegionApplyUser(done); }, "0.user.connectId", "the connectId"},
    {[](Done done) { InfoConnect::GetLegionManager(done); }, "deputy.user.nickName", "Bob"},
    {[](Done done) { InfoConnect::SetLegionManager("a", "a", done); }, "", "true"},
    {[](Done done) { InfoConnect::DevelopLegionScience(7, done); }, "", "true"},
    {[](Done done) { InfoConnect::LegionInvitationUser("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::LegionOutUser("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::UserLeaveLegion(done); }, "", "true"},
    {[](Done done) { InfoConnect::GetLegionInfo("a", done); }, "master.lastTime", "the lastTime"},
    {[](Done done) { InfoConnect::CreateLegion("a", "a", done); }, "", "true"},
    {[](Done done) { InfoConnect::DestroyLegion(done); }, "", "true"},
    {[](Done done) { InfoConnect::TransferLegion("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::SwitchJoinLegion(true, done); }, "", "true"},
    {[](Done done) { InfoConnect::SetResourceRatio("a", 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::GetNewTask(done); }, "0.sort", "118"},
    {[](Done done) { InfoConnect::GetDayTask(done); }, "0.sort", "118"},
    {[](Done done) { InfoConnect::GetAutoTask(done); }, "0.sort", "118"},
    {[](Done done) { InfoConnect::GetSignTask(done); }, "day", "102"},
    {[](Done done) { InfoConnect::GetUserLegionTask(7, done); }, "0.sort", "118"},
    {[](Done done) { InfoConnect::GetLegionTask(7, done); }, "0.sort", "118"},
    {[](Done done) { InfoConnect::ReceiveTask("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::LegionReleaseTask(7, 7, "id", 7, 7, 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::FinishNewTask(done); }, "", "true"},
    {[](Done done) { InfoConnect::GetLegionTaskDetail("a", done); }, "users.0.contribute", "101"},
    {[](Done done) { InfoConnect::LegionGetOrder(done); }, "list.0.exchange.0.number", "102"},
    {[](Done done) { InfoConnect::LegionTransactionOrder("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::RefreshLegionOrder(done); }, "list.0.exchange.0.number", "102"},
    {[](Done done) { InfoConnect::UserGetOrder(done); }, "consume.0.text", "the text"},
    {[](Done done) { InfoConnect::UserTransactionOrder("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::RefreshUserOrder(done); }, "consume.0.text", "the text"},
    {[](Done done) { InfoConnect::ListUserMessage(7, 7, done); }, "0.receive.0.number", "102"},
    {[](Done done) { InfoConnect::ReadUserMessage("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::ReceiveUserMessage("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::DeleteUserMessage("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::ListLegionMessage(7, 7, done); }, "0.status", "the status"},
    {[](Done done) { InfoConnect::ReadLegionMessage("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::ReceiveLegionMessage("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::DeleteLegionMessage("a", done); }, "", "true"},
    {[](Done done) { InfoConnect::BattleRegion({3, -2}, done); }, "startIdentity", "108"},
    {[](Done done) { InfoConnect::BattleRegionTarget({3, -2}, {3, -2}, done); }, "", "true"},
    {[](Done done) { InfoConnect::BattleStat({3, -2}, 7, 7, done); }, "beKill.0.value", "101"},
    {[](Done done) { InfoConnect::BattleStart({3, -2}, done); }, "", "true"},
    {[](Done done) { InfoConnect::BattleJoin({3, -2}, done); }, "", "true"},
    {[](Done done) { InfoConnect::BattleLegionList(7, 7, done); }, "0.reward.0.number", "102"},
    {[](Done done) { InfoConnect::BattleLegionDetail(7, done); }, "allRank.0.contribute", "105"},
    {[](Done done) { InfoConnect::BattleReceive(7, done); }, "", "true"},
    {[](Done done) { InfoConnect::CommandSend(command, done); }, "", "true"},
    {[](Done done) { InfoConnect::CommandList(done); }, "0.response", "111"},
    {[](Done done) { InfoConnect::CommandResponse(7, 7, done); }, "", "true"},
    {[](Done done) { InfoConnect::CommandDelete(7, done); }, "", "true"},
    {[](Done done) { InfoConnect::CommandUpdate(command, done); }, "", "true"},
    {[](Done done) { InfoConnect::RegionBattle({3, -2}, done); }, "0.number", "103"},
    {[](Done done) { InfoConnect::RegionTarget({3, -2}, {3, -2}, done); }, "", "true"},
    {[](Done done) { InfoConnect::ReceiveSupply(true, done); }, "0.number", "102"},
    {[](Done done) { InfoConnect::GetSupply(done); }, "receive.0.text", "the text"},
    {[](Done done) { InfoConnect::ExecActivity("a", true, done); }, "0.number", "102"},
    {[](Done done) { InfoConnect::GetActivity("a", done); }, "current", "101"},

    {[](Done done) { MapConnect::Download(7, 7, done); }, "", "2 bytes"},
    {[](Done done) { MapConnect::Again(7, done); }, "", "again"},
    {[](Done done) { MapConnect::GetNo("a", done); }, "", "true"},
    {[](Done done) { MapConnect::Current(done); }, "sub.mode", "0"},
    {[](Done done) { MapConnect::Exit(done); }, "", "true"},
    {[](Done done) { MapConnect::CreateSingle(7, done); }, "", "true"},
    {[](Done done) { MapConnect::JoinPVE(7, done); }, "", "false"},
    {[](Done done) { MapConnect::JoinPVP(7, true, done); }, "", "false"},
    {[](Done done) { MapConnect::JoinChallenge(7, done); }, "", "false"},
    {[](Done done) { MapConnect::JoinEndless(7, done); }, "", "false"},
    {[](Done done) { MapConnect::TeamUnit(done); }, "", "true"},
    {[](Done done) { MapConnect::ChangeMap(7, 7, done); }, "", "true"},
    {[](Done done) { MapConnect::ChangeUnit("a", true, 7, done); }, "", "true"},
    {[](Done done) { MapConnect::Recruit(true, done); }, "", "true"},
    {[](Done done) { MapConnect::TeamList(7, 7, done); }, "0.people", "104"},
    {[](Done done) { MapConnect::GetChallengeInfo(done); }, "0.score", "102"},
    {[](Done done) { MapConnect::GetPveInfo(done); }, "0.score", "102"},
    {[](Done done) { MapConnect::ChallengeUnit(done); }, "0.level", "107"},
    {[](Done done) { MapConnect::ChangeChallengeUnit("a", true, 7, done); }, "", "true"},

    {[](Done done) { RankConnect::Self(done); }, "legion.prevScore", "103"},
    {[](Done done) { RankConnect::User(7, 7, done); }, "0.rank.prevScore", "103"},
    {[](Done done) { RankConnect::Legion(7, 7, done); }, "0.rank.prevScore", "103"},

    {[](Done) { PlaybookConnect::RefreshGroup(); }},
    {[](Done) { PlaybookConnect::Info(); }},
    {[](Done) { PlaybookConnect::Event("a"); }},
    {[](Done) { PlaybookConnect::Target({3, -2}, 7); }},
    {[](Done) { PlaybookConnect::Ready(); }},
    {[](Done done) { PlaybookConnect::End(done); }, "", "true"},
    {[](Done done) { PlaybookConnect::Exit(done); }, "", ""},

    {[](Done done) { ManagerConnect::OperationList({"a", "b"}, 5, "id", done); }, "0.desc", "the desc"},
    {[](Done done) { ManagerConnect::Operate({"a", "b"}, 7, {1, "x"}, done); }, "", "true"},
    {[](Done done) { ManagerConnect::UnitPut(7, cell, 7, done); }, "", "true"},
    {[](Done done) { ManagerConnect::UnitMove("a", patrol, 5, "id", done); }, "", "true"},
    {[](Done done) { ManagerConnect::UnitDetail("a", done); }, "train.speedConsume.0.text", "the text"},
    {[](Done done) { ManagerConnect::CreateUnitList(done); }, "0.consume.0.text", "the text"},
    {[](Done done) { ManagerConnect::CreateBuildList("a", done); }, "0.ConsumeChange", "113"},
    {[](Done done) { ManagerConnect::ChangeBehaviorPattern("a", 7, done); }, "", "true"},
    {[](Done done) { ManagerConnect::MapDepend("a", 5, "id", "a", done); }, "0", "DataDepend"},
    {[](Done done) { ManagerConnect::MapNodes("a", 5, "id", "a", done); }, "0", "DataNodes"},
    {[](Done done) { ManagerConnect::MapData("a", 5, "id", done); }, "0", "Data"},
    {[](Done done) { ManagerConnect::MapDataList("a", 5, "id", done); }, "0", "DataList"},
};

// No row leaves its member null, so Check waits for a call from each listener, even OnLeaveLegion,
// which gets no argument. OnEnd differs from the others in that it is also given the fields of the
// record it should read, and its path then goes down through two lists to
// "result.0.reward.0.number".
const PushLine pushes[] = {
    {127, 215, R"([["@ShowTextListInfo"]])", {[](Done done) { InfoConnect::OnQueueNotice(done); }, "0.key", "the key"}},
    {127, 239, R"([17])", {[](Done done) { InfoConnect::OnUserBase(done); }, "", "17"}},
    {127, 240, R"([["@ShowDataInfo"]])", {[](Done done) { InfoConnect::OnReceive(done); }, "0.number", "102"}},
    {127, 241, R"(["@UserUnitInfo"])", {[](Done done) { InfoConnect::OnUnitChange(done); }, "action", "111"}},
    {127, 242, R"([["@UserUnitInfo"]])", {[](Done done) { InfoConnect::OnUnitsChange(done); }, "0.action", "111"}},
    {127, 243, R"(["bad"])", {[](Done done) { InfoConnect::OnError(done); }, "", "bad"}},
    {127, 244, R"([17])", {[](Done done) { InfoConnect::OnJoinLegion(done); }, "", "17"}},
    {127, 245, R"([])", {[](Done done) { InfoConnect::OnLeaveLegion(done); }, "", ""}},
    {127, 246, R"([17])", {[](Done done) { InfoConnect::OnInviteLegion(done); }, "", "17"}},
    {127, 247, R"(["@TaskProcessInfo"])", {[](Done done) { InfoConnect::OnTaskChange(done); }, "process", "102"}},
    {127, 248, R"(["@UserExtend"])", {[](Done done) { InfoConnect::OnUserChange(done); }, "position", "the position"}},
    {127, 249, R"(["@UserExtend"])", {[](Done done) { InfoConnect::OnLegionMessage(done); }, "position", "the position"}},
    {127, 250, R"(["@LegionCommandNotice"])", {[](Done done) { InfoConnect::OnLegionCommand(done); }, "info.response", "111"}},
    {100, 251, R"(["@MapCreateInfo"])", {[](Done done) { MapConnect::OnEndlessJoin(done); }, "group", "104"}},
    {100, 252, R"(["@MapCreateInfo"])", {[](Done done) { MapConnect::OnChallengeJoin(done); }, "group", "104"}},
    {100, 253, R"(["@MapCreateInfo"])", {[](Done done) { MapConnect::OnPVPJoin(done); }, "group", "104"}},
    {100, 254, R"(["@MapCreateInfo"])", {[](Done done) { MapConnect::OnPVEJoin(done); }, "group", "104"}},
    {100, 255, R"(["@MapCreateInfo"])", {[](Done done) { MapConnect::OnSingleCreate(done); }, "group", "104"}},
    {50, 153, R"(["@MapSelfInfo"])", {[](Done done) { PlaybookConnect::OnSelf(done); }, "value", "101"}},
    {50, 154, R"(["@MapTextInfo"])", {[](Done done) { PlaybookConnect::OnText(done); }, "type", "the type"}},
    {50, 155, R"(["@MapProcessInfo"])", {[](Done done) { PlaybookConnect::OnProcess(done); }, "value", "102"}},
    {50, 157, R"(["@MapCreateInfo"])", {[](Done done) { PlaybookConnect::OnInfo(done); }, "group", "104"}},
    {50, 158, R"(["@MapEventInfo"])", {[](Done done) { PlaybookConnect::OnEvent(done); }, "param", "the param"}},
    {50, 159, R"(["@MapTargetInfo"])", {[](Done done) { PlaybookConnect::OnTarget(done); }, "type", "102"}},
    {50, 160, R"([["@MapReadyInfo"]])", {[](Done done) { PlaybookConnect::OnReady(done); }, "0.userId", "the userId"}},
    {50, 156, R"(["@MapPveEndInfo"])", {[](Done done) { PlaybookConnect::OnEnd(MapPveEndInfo::fields(), done); }, "result.0.reward.0.number", "102"}},
};
// clang-format on

class RequestsTest : public SignedIn
{
protected:
    // Waits for all callbacks, then for one more answer, behind which no second call can hide.
    void Check(const std::vector<std::pair<Line, Done>>& started)
    {
        // Waits in table order, though the answers may come in any order: a row that has been
        // called already passes at once. The first row to time out ends this Check, so nothing is
        // compared after it, but the test that called it goes on.
        for (const auto& [line, done] : started)
            ASSERT_TRUE(Until([&] { return !line.member || done.Calls() > 0; }));
        // Has to stand between the waiting and the counting. Without it a count could be read as 1
        // while a second call was still on its way.
        WaitForServer();
        // Counts skipped rows too, so the number in a failure message is the row's place in its
        // table, starting at 0.
        for (size_t i = 0; i < started.size(); i++)
            if (const auto& [line, done] = started[i]; line.member)
            {
                // Waiting only showed that there was at least one call; this catches a callback
                // that is called again, for instance by an answer delivered twice.
                EXPECT_EQ(done.Calls(), 1) << "line " << i;
                EXPECT_EQ(done.Member(line.member), line.expected) << "line " << i << ", " << line.member;
            }
        // The list covers the whole run and not a single row, so an entry does not tell which row
        // caused it. It must stay empty for the pushes as well, although one of them sends "bad"
        // to OnError: that text goes to the row's own Done.
        EXPECT_THAT(errors, testing::IsEmpty());
    }
};

// Sends the whole table without waiting in between, so many requests are open at once and each
// answer has to find its own callback. A mix-up shows as a wrong value or a wrong count in some
// row.
TEST_F(RequestsTest, EveryRequestIsAnswered)
{
    std::vector<std::pair<Line, Done>> started;
    // The reference that emplace_back returns is used within the same statement, before the next
    // growth of the vector can move the element. The callback holds a copy of the Done, so moving
    // the stored one later does not cut it off from the count.
    for (const Line& line : requests)
        line.start(started.emplace_back(line, Done()).second);
    Check(started);
    // Comes after Check, when the rows with a callback have been answered. The text must be empty,
    // so a request that the server knows and the table lacks fails here, and a new request needs a
    // row of its own.
    EXPECT_EQ(server.Unasked(), "");
}

// Works in two passes over the same table, first to listen and then to push, and the rows in the
// list keep the table's order so that the numbers in messages fit.
TEST_F(RequestsTest, EveryPushIsReceived)
{
    std::vector<std::pair<Line, Done>> started;
    // All listeners are registered before anything is pushed. In a single loop, a push that
    // reached listeners of later rows as well would go unnoticed, as those would not be registered
    // yet.
    for (const PushLine& push : pushes)
        push.line.start(started.emplace_back(push.line, Done()).second);
    // The first row becomes "push?namespace=127&event=215&records=1", with the parameters passed
    // beside it and not in the query, so their brackets and quotes need no escaping.
    for (const PushLine& push : pushes)
        server.Control(Format("push?namespace={0}&event={1}&records=1", push.ns, push.key), push.parameters);
    // Also shows that a push reaches its own listener alone, since one more call to another row
    // would bring that row's count to 2.
    Check(started);
}

}
