/*
 * Decodes records from positional JSON arrays and checks the members that their schemas add by
 * computation. A row given to Expect names the schema, the stored text, the paths to read and the
 * values they should have, where "missing" marks a path that is not there, as distinct from null.
 * Many members depend on relations and tables outside the record, so a test sets these before it
 * decodes. Later changes to them count only for records decoded or refreshed afterwards.
 */
#include "game/records/common/Conditions.h"
#include "game/records/common/PageRecords.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/common/ShowTexts.h"
#include "game/records/definitions/AccountRows.h"
#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/ItemRows.h"
#include "game/records/definitions/ScienceRows.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/legions/LegionBattles.h"
#include "game/records/legions/Legions.h"
#include "game/records/legions/Regions.h"
#include "game/records/maps/MapNodes.h"
#include "game/records/maps/MapNotices.h"
#include "game/records/maps/MapTeams.h"
#include "game/records/players/MatchRecords.h"
#include "game/records/players/Orders.h"
#include "game/records/players/OwnedItems.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/players/Ranks.h"
#include "game/records/players/Rewards.h"
#include "game/records/players/Tasks.h"
#include "game/records/players/Users.h"
#include "game/rules/battle/Global.h"
#include "tests/game/records/RecordTest.h"
#include "tests/support/CodecPeer.h"

// The members that the schemas compute.
namespace {

using namespace game::Corvane;
using namespace project::core;
using namespace project::core::Corvane;

// The player "me" has 100 of the attribute 1.
class HooksTest : public RecordTest
{
protected:
    // The own id "me" and showId "77" decide below which records count as the player's own.
    HooksTest()
    {
        SetRelation("user", R"({"1": 100})");
        SetRelation("info", R"({"userId": "me", "showId": "77"})");
    }

    // Each entry's error text is "cost" or "condition" and its number.
    static std::string Cost(int number)
    {
        return Format(R"(["user", "1", {0}, "", "", "", "cost {0}"])", number);
    }
    static std::string Above(int number)
    {
        // Mode 1 asks for strictly more, so the player's 100 meets 5 but would not meet 100.
        return Format(R"(["user", "1", {0}, 1, "", "condition {0}"])", number);
    }
};

TEST_F(HooksTest, ConditionsAndCosts)
{
    SetRelation("prop", R"({"4": 2})");
    SetTable("prop", R"({"4": {"name": "Rope"}})");
    const auto cost = DataRelationReachInfo::fields;
    // A cost is met when the player has at least the number, so 100 passes and 101 fails. An
    // unknown kind counts as 0 instead of failing, and the kind "item" is looked up in the
    // relation and table called "prop".
    Expect({{cost, Cost(100), "value ok content prop", R"([100,true,",100,100","missing"])"},
            {cost, Cost(101), "ok", "[false]"},
            {cost, R"(["unknown", "1", 1])", "value ok", "[0,false]"},
            {cost, R"(["item", "4", 2])", "ok prop.name data", R"([true,"Rope","missing"])"}});

    // Whether 100 meets 99, 100 and 101 in each mode.
    const std::pair<int, std::string> modes[] = {{0, "010"}, {1, "100"}, {2, "001"},
                                                 {3, "110"}, {4, "011"}, {7, "111"}};
    // The digits answer for 99, 100 and 101 in turn: mode 0 is equal, 1 more, 2 less, 3 at least
    // and 4 at most, while 7 accepts all three.
    for (const auto& [mode, expected] : modes)
    {
        std::string met;
        for (const int number : {99, 100, 101})
            met += Decode(CompareDataRelationReachInfo::fields(),
                          Format(R"(["user", "1", {0}, {1}])", number, mode))["ok"]
                           .ToBool()
                       ? '1'
                       : '0';
        EXPECT_EQ(met, expected) << mode;
    }
}

TEST_F(HooksTest, WhatCanBeCreated)
{
    // The limits are found by key, made of the type and a suffix: "wall" leads to the ids 8 and 9
    // and so to a maximum of 5 and a number of 2.
    SetTable("relationGroup",
             R"({"8": {"id": 8, "key": "wallBuildMax"}, "9": {"id": 9, "key": "wallBuildNumber"}})");
    SetRelation("legion", R"({"8": 5, "9": 2})");
    const auto row = [](const char* key, const std::string& require, const std::string& consume) {
        return Format(R"([1, "{0}", 0, 0, 0, "", "", [{1}], [{2}]])", key, require, consume);
    };
    // A failed condition is reported before a failed cost, and of several costs the first that
    // fails, so 101 and not 102. CreateBuildInfo passes despite its unmet condition of 200. For
    // the legion, isMax is true at 2 of 5, and false at the 0 of 0 that "gate" gets for want of
    // rows.
    Expect(
        {{CreateUnitInfo::fields, row("", Above(200), Cost(200)), "satisfy error",
          R"([false,"condition 200"])"},
         {CreateUnitInfo::fields, row("", Above(5), Cost(5) + "," + Cost(101) + "," + Cost(102)), "error",
          R"(["cost 101"])"},
         {CreateBuildInfo::fields, row("", Above(200), Cost(5)), "satisfy allow error", "[true,true,null]"},
         {CreateLegionBuildInfo::fields, row("wall", "", Cost(200)), "satisfy allow isMax content",
          R"([false,true,true,"2,5"])"},
         {CreateLegionBuildInfo::fields, row("gate", Above(200), ""), "allow isMax content",
          R"([false,false,"0,0"])"},
         {OrderInfo::fields, R"(["o", "", []])", "satisfy error", "[true,null]"},
         {OrderInfo::fields, R"(["o", "", [)" + Cost(101) + "]]", "satisfy error", R"([false,"cost 101"])"}});
}

TEST_F(HooksTest, AScienceFollowsThePlayersLevelAndMeans)
{
    // Level 0 needs at least 50 and costs 80, so the amounts 49, 79 and 80 fall on either side of
    // both limits.
    const Json stored = Decode(ScienceInfo::fields(), R"([3, "walls", "", "", "", [
        [0, "", "", [["user", "1", 50, 3, "", "", "", "too poor"]], [["user", "1", 80, "", "", "", "too dear"]]],
        [1, "", "", [["user", "1", 50, 3, "", "", "", "too poor"]], []],
        [2, "", "", [["user", "1", 500, 3]], []]]])");
    // The last number is 0 when the condition fails, 1 when only the cost does, 2 when the level
    // can be raised and 3 at the top. The one before it turns to 2 as soon as the level is above
    // 0. Level 9 has no entry, so its level is missing and nothing is allowed.
    const std::tuple<int, int, const char*> cases[] = {
        {0, 80, R"([0,false,"0,2",true,true,null,true,1,2])"},
        {0, 79, R"([0,false,"0,2",true,false,"too dear",false,1,1])"},
        {0, 49, R"([0,false,"0,2",false,false,"too poor",false,0,0])"},
        {1, 49, R"([1,false,"1,2",false,false,"too poor",false,2,0])"},
        {2, 500, R"([2,true,"2,2",true,true,null,false,2,3])"},
        {9, 500, R"(["missing",false,"9,2",false,false,null,false,2,0])"}};
    for (const auto& [level, gold, expected] : cases)
    {
        // Level 0 is tested as a relation without an entry, the way a science not yet learned
        // looks.
        SetRelation("science", level ? Format(R"({"3": {0}})", level) : "{}");
        SetRelation("user", Format(R"({"1": {0}})", gold));
        // The record is decoded once; Refresh computes its members anew from the relations just
        // set.
        EXPECT_EQ(Members(Define::Refresh(ScienceInfo::fields(), stored),
                          "levelInfo.level isMax data conform satisfy error update state status"),
                  expected);
    }
}

TEST_F(HooksTest, RowsAndTexts)
{
    SetTable("equip", R"({"2": {"name": "Helm", "desc": "Hard", "quality": 3}})");
    SetTable("relationGroup", R"({"1": {"name": "Gold", "desc": "Shiny"}})");
    const char* shown = "title content quality";
    // The kind "legion" takes its texts from relationGroup, which has no quality, hence 0. A known
    // kind without a row gives null, while an unknown one gives an empty title and no prop at all.
    // Empty entries of a text list keep their comma. For MapEndInfo, new holds when the third
    // value is 0 or the fourth is lower: 89 against 90 does, 90 against 90 does not.
    Expect({{ShowDataInfo::fields, R"(["equip", "2", 1])", shown, R"(["Helm","Hard",3])"},
            {ShowDataInfo::fields, R"(["legion", "1", 1])", shown, R"(["Gold","Shiny",0])"},
            {ShowDataInfo::fields, R"(["prop", "2", 1])", shown, "[null,null,null]"},
            {ShowDataInfo::fields, R"(["other", "2", 1])", "title prop receive", R"(["","missing",false])"},
            {ShowTextListInfo::fields, R"(["key", ["a", 2, ""]])", "content", R"(["a,2,"])"},
            {PropInfo::fields, R"([1, "", "", "", 0, true, 1])", "isUse isOnlySell", "[false,true]"},
            {PropInfo::fields, R"([1, "", "", "", 0, true, 2])", "isUse isOnlySell", "[true,false]"},
            {AccountLevel::fields, R"([1, 2, [["language:crystalSupplyDaily", "", "5"]]])",
             "crystalSupplyDaily.content effect.0.content goldSupplyHourly", R"([",5",",5",null])"},
            {MapEndInfo::fields, "[true, [], 0, 99]", "new", "[true]"},
            {MapEndInfo::fields, "[true, [], 90, 90]", "new", "[false]"},
            {MapEndInfo::fields, "[true, [], 90, 89]", "new", "[true]"}});
}

TEST_F(HooksTest, Players)
{
    // The master sits in the nested legion record and the last number decides finishNew, which is
    // false at 3 and true at 4.
    const auto user = [](const char* master, int singleNo) {
        return Format(
            R"(["me", "", "", "", "", ["", "", 0, {}, {}, {}, {}, ["l", "", "", 0, "", ["{0}"], {}, {"5": 6}], "", {1}]])",
            master, singleNo);
    };
    // Being offline outweighs the other two flags. Neither a friend request nor a message is
    // offered towards oneself; for others the flags in the sixth place decide which of the two it
    // is.
    Expect({{UserInfo::fields, user("other", 3), "isMaster finishNew", "[false,false]"},
            {UserInfo::fields, user("me", 4), "isMaster finishNew", "[true,true]"},
            {UserInfo::fields, R"([""])", "isMaster finishNew", "[false,false]"},
            {OtherStatus::fields, "[true, true, true]", "statusType statusText", R"([2,"组队中"])"},
            {OtherStatus::fields, "[false, true, true]", "statusType statusText", R"([0,"离线"])"},
            {OtherUser::fields, R"(["me"])", "handle.friend handle.message", "[false,false]"},
            {OtherUser::fields, R"(["you"])", "handle.friend handle.message", "[true,false]"},
            {OtherUser::fields, R"(["you", "", "", "", "", [true, false, false, true], ["", "", 536870912]])",
             "handle.friend handle.message extend.identity", "[false,true,2]"}});
    // No test line sets this relation. It is a side effect of decoding the users above, whose
    // legion record carries {"5": 6}.
    EXPECT_EQ(RecordStores::GetRelationData("legion", "5"), 6);
}

TEST_F(HooksTest, LegionMembers)
{
    const char* rights = "isSelf isMaster isManager allowOut allowLeave allowRelieve allowSelect";
    SetRelation("legion_info", R"({"master": {"userId": "me"}})");
    // As master, the player may put out others but not herself, and cannot leave.
    Expect({{LegionUserInfo::fields, R"([["you"], ""])", rights, "[false,true,false,true,false,false,false]"},
            {LegionUserInfo::fields, R"([["me"], "chief"])", rights,
             "[true,true,true,false,false,true,false]"}});
    // With another master the same player loses the master's rights and may leave, so the result
    // depends on the relation and not on the record alone.
    SetRelation("legion_info", R"({"master": {"userId": "you"}})");
    Expect({{LegionUserInfo::fields, R"([["me"], ""])", rights, "[true,false,false,false,true,false,true]"}});
}

TEST_F(HooksTest, Units)
{
    // Health 0 with type 0 becomes status 99, waiting for repair, whereas a type already set, such
    // as 7, is kept.
    const auto listed = [](int health, int type) {
        return Format(R"(["u", 1, "", "", {0}, 9, 0, 1, [{1}]])", health, type);
    };
    // The repair costs 100, which the player can pay, and the training 101, which she cannot. So
    // okRepair can be true here, but okTrain never is.
    const auto detail = [](int index, int repair, const char* equipment = "[]") {
        return Format(
            R"(["u", 1, "", "", {0}, 1, "", {1}, [], {"6": 1}, {}, {}, {}, [0], 0, null, [0, {2}, [{3}]], [0, 0, [{4}]]])",
            index, equipment, repair, Cost(100), Cost(101));
    };
    // The id 6 matches the {"6": 1} in the detail record, from which aim gets its level 1.
    SetTable("power", R"({"1": {"aim": {"id": 6, "levels": [{"level": 0}, {"level": 1}]}}})");
    const auto unit = UserUnitDetailInfo::fields;
    const char* rights = "status.type status.text allowRepair okRepair allowTrain okTrain allowReady";
    // Index 0 means the unit is placed and blocks every action; -1 means it is free. Even then a
    // repair is allowed only if there is something to repair, 3 but not 0. A short equipment list
    // is filled up to five entries, with {} in place of null, while a list of six stays as it is,
    // null included.
    Expect({{UserUnitInfo::fields, listed(0, 0), "status.type status.text", R"([99,"待修理"])"},
            {UserUnitInfo::fields, listed(0, 7), "status.type status.text", R"([7,"修理中"])"},
            {UserUnitInfo::fields, listed(1, 0), "status.type status.text", R"([0,""])"},
            {UserFightUnitInfo::fields, R"(["u", 1, "", "", 1, 1, 0])", "index", "[1]"},
            {unit, detail(0, 3), rights, R"([5,"准备中",false,false,false,false,false])"},
            {unit, detail(-1, 3), rights, R"([0,"",true,true,true,false,true])"},
            {unit, detail(-1, 0), rights, R"([0,"",false,false,true,false,true])"},
            {unit, R"(["u"])", rights, R"(["missing","missing",false,false,false,false,false])"},
            {unit, detail(0, 0), "powerInfo.aim.level powerInfo.aim.type", "[1,3]"},
            {unit, detail(0, 0, "[[8], null]"), "equipList.0.id equipList.1 equipList.4 equipList.5 propList",
             R"([8,{},{},"missing",[{},{}]])"},
            {unit, detail(0, 0, "[[], null, [], [], [], [9]]"), "equipList.1 equipList.5.id", "[null,9]"}});
}

TEST_F(HooksTest, ComparesEquipment)
{
    // The first argument becomes new and the second old.
    const Json pair = CompareInfo::Make(
        Decode(UserEquipInfo::fields(), R"([2, 1, [], [["A", "", "12"]]])"),
        Decode(UserEquipInfo::fields(), R"([1, 1, [], [["A", "", "10"], ["D", "", "5"]]])"));
    // Writes its results into the pair. Each side gets its own value less the other's: 10 - 12 is
    // -2 for old, 12 - 10 is 2 for new, and D, which new lacks, counts against 0 and gives 5.
    UserEquipInfo::CompareEffect(pair);
    EXPECT_EQ(
        Members(pair,
                "old.effect.0.compare old.effect.0.compareAbs old.effect.1.compare new.effect.0.compare"),
        "[-2,2,5,2]");
}

TEST_F(HooksTest, TasksAndRewards)
{
    const auto task = [](int type) {
        return Format(R"(["t", "", "", "", {0}, 1, 2, 3, 5, "", "", false, [], 0, "<3,4>"])", type);
    };
    // The current day is the first whose reward is still to be fetched, here 2, and 1 when no day
    // carries flags. Rewards already taken mark their entries as received. A rank of 0 is shown as
    // a dash, the nested lists of an activity are joined into one, so that index 2 is "c", and the
    // supplies add up to 5 + 7 = 12.
    Expect({{SignTaskWrap::fields,
             R"(["s", [["a", 1, true, true, [["user"]]], ["b", 2, true, false], ["c", 3]]])",
             "current.day list.0.status list.0.reward.0.receive list.1.status list.2.status",
             R"([2,"已签到",true,"可领取","第3天"])"},
            {SignTaskWrap::fields, R"(["s", [["a", 1], ["b", 2]]])", "current.day", "[1]"},
            {TaskInfo::fields, task(0), "position full value peopleValue", R"(["3,4",false,"1,2","3,5"])"},
            {TaskInfo::fields, task(1), "target position", "[null,null]"},
            {RankSelf::fields, "[[0], [12]]", "user.rank legion.rank", R"(["-",12])"},
            {UserMessage::fields, R"(["1", "", "", [["user"]], false, true])", "receive.0.receive", "[true]"},
            {ActivityInfo::fields, R"([1, "", 0, [], [[["a"], ["b"]], [["c"]]]])",
             "receive.1.type receive.2.type", R"(["b","c"])"},
            {UserSupplyInfo::fields, R"([[], [], [["user", "1", 5], ["user", "2", 7]]])", "receiveValue",
             "[12]"}});
}

TEST_F(HooksTest, Maps)
{
    SetTable("mapPve", R"({"2": {"name": "Ford"}})");
    const char* node = "position id text typeKey";
    // Only kind 3 leads to the mapPve row here. For other kinds MapCreateInfo gives null but
    // TeamRecruit an empty object. TargetData shapes its id by the kind: 9 makes a number of the
    // text, 8 a text of the number, 11 strips the angle brackets, and 2 yields null.
    Expect({{MapCreateInfo::fields, "[3, 2]", "info.name", R"(["Ford"])"},
            {MapCreateInfo::fields, "[7, 2]", "info", "[null]"},
            {TeamRecruit::fields, R"([9, "", 3, 2])", "mapInfo.name", R"(["Ford"])"},
            {TeamRecruit::fields, R"([9, "", 5, 2])", "mapInfo", "[{}]"},
            {MapNode::fields, R"([-3, 5, 5, [null, [0, "", "<1,1>", 0, "delivery"]]])", node,
             R"(["-3,5","-3,5","传送门","delivery"])"},
            {MapNode::fields, "[1, 2, 12, [null, 6]]", "text typeKey dataInfo.range", R"(["临时","put",6])"},
            {MapNode::fields, "[1, 2, 7, [1]]", "text typeKey dataInfo", R"(["","",{}])"},
            {TargetData::fields, R"([9, "4"])", "id", "[4]"},
            {TargetData::fields, "[8, 4]", "id", R"(["4"])"},
            {TargetData::fields, R"([11, "<3,4>"])", "id", R"(["3,4"])"},
            {TargetData::fields, "[2, 4]", "id", "[null]"}});
}

TEST_F(HooksTest, Strongholds)
{
    // The player is set to red below, so red as owner means defending and red as attacker means
    // attacking.
    constexpr int red = 0x40000000;
    constexpr int green = 0x20000000;
    ::Global::player().identity = red;
    // The battle is passed as JSON text, "[1]" for one under way and "null" for none.
    const auto region = [](int owner, const char* battle, int attacker) {
        return Format(R"(["", 1, 0, {0}, null, null, {1}, null, {2}])", owner, battle, attacker);
    };
    const auto setLegion = [](const char* isOffice) {
        SetRelation(
            "info",
            Format(R"({"extend": {"legion": {"isOffice": {0}}, "managerInfo": {"allowBattle": "True"}}})",
                   isOffice));
    };
    const char* flags = "type allowBattle allowAttackBattle allowDefendBattle allowStartBattle";
    setLegion("false");
    Expect({{RegionDetail::fields, region(red, "[1]", green), flags, R"(["defend",true,false,true,false])"},
            {RegionDetail::fields, region(green, "[1]", red), flags, R"(["attack",true,true,false,false])"},
            {RegionDetail::fields, R"([""])", "level identityString", R"([null,"None"])"},
            {RegionAnalize::fields, Format(R"([{"{0}": 5, "{1}": 3}])", red, green), "kill",
             R"([[{"key":"Red","value":5},{"key":"Green","value":3}]])"}});
    // Without a battle the type is empty, and starting one is offered only against a region of the
    // other side.
    setLegion("true");
    Expect({{RegionDetail::fields, region(green, "null", 0), flags, R"(["",false,false,false,true])"},
            {RegionDetail::fields, region(red, "null", 0), "allowStartBattle", "[false]"}});
}

TEST_F(HooksTest, LegionBattlesAndCommands)
{
    // The 77 is also the player's own showId from the constructor.
    const auto command = [](int start, int seconds) {
        return Format(R"([1, 2, {0}, {1}, "<3,4>", "", "", 0, {}, 77, {}, 1, 5, 0, 0, [], []])", start,
                      seconds);
    };
    // The end is start plus seconds, 1000 + 60 = 1060, which is long past, while 0 seconds means
    // no limit. The last row adds two largest 32-bit numbers; a sum that wrapped round would look
    // expired, so the empty text shows that it does not.
    Expect({{LegionBattleInfo::fields, R"([1, 0, 0, 0, 0, 0, 0, 1, true, true, 0, [["user"]], false])",
             "type receiveStatus reward.0.receive showReward", R"(["defend",true,true,false])"},
            {LegionCommandInfo::fields, command(1000, 0), "text endTime isMaster ok userIds edit",
             R"(["不限时",1000,true,true,null,null])"},
            {LegionCommandInfo::fields, command(1000, 60), "text endTime", R"(["已过期",1060])"},
            {LegionCommandInfo::fields, command(2147483647, 2147483647), "text", R"([""])"}});

    // Has the written bytes read back by the codec peer, so the result shows what a receiver gets.
    const auto sent = [](const char* json) {
        return CodecPeer::Ask("msgpack-read",
                              {MessagePack::Write(LegionCommandInfo::Object(*Json::Parse(json)))})
            .at(0)
            .bytes;
    };
    // The named members become an array in a fixed order. The position "3,4" is sent as the two
    // bytes 03 and 04, and the absent userIds as an empty list.
    EXPECT_EQ(sent(R"({"type": 2, "position": "3,4", "sustainTime": 60, "title": "t", "description": "d"})"),
              R"([2,<0304>,60,[],"t","d",0,{}])");
    // An empty position sends no bytes, and the type, time and texts left out become 0 and "".
    EXPECT_EQ(sent(R"({"position": "", "userIds": [5, 6]})"), R"([0,<>,0,[5,6],"","",0,{}])");
}

TEST_F(HooksTest, AListIsLoadedPageByPage)
{
    // A page holds two entries.
    const Json list = ListInfo::Make(2);
    EXPECT_EQ(ListInfo::Last(list).Write(), "null");
    EXPECT_EQ(
        Members(ListInfo::Add(list, *Json::Parse(R"([{"id": 1}, {"id": 2}])")), "page total end loading"),
        "[1,2,false,false]");
    // Asking for the last entry also marks the list as loading, until the next Add clears the
    // mark.
    EXPECT_EQ(ListInfo::Last(list)["id"], 2);
    EXPECT_EQ(list["loading"], true);
    // The first page was full, so more could follow. An empty one still counts as page 2, but it
    // ends the list and leaves the total at 2.
    EXPECT_EQ(Members(ListInfo::Add(list, Json::Array()), "page total end loading"), "[2,2,true,false]");
}

}
