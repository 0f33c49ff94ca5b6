/*
 * Feeds one handwritten row to each schema and compares a few members of the resulting record.
 * Rows carry no member names, so a value's place decides which member it becomes; an extra or
 * lacking field in a schema moves the values behind it. Expect, from RecordTest, decodes the rows
 * and reads the members by path. The first test covers players, rankings and tasks, the second
 * maps and what stands on them.
 */
#include "game/records/common/Conditions.h"
#include "game/records/common/PageRecords.h"
#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/ConfigInfo.h"
#include "game/records/definitions/ItemRows.h"
#include "game/records/definitions/ScienceRows.h"
#include "game/records/legions/Regions.h"
#include "game/records/maps/MapAreas.h"
#include "game/records/maps/MapEnds.h"
#include "game/records/maps/MapNodes.h"
#include "game/records/maps/MapRows.h"
#include "game/records/maps/MapTeams.h"
#include "game/records/players/MatchRecords.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/players/Ranks.h"
#include "game/records/players/Rewards.h"
#include "game/records/players/Tasks.h"
#include "tests/game/records/RecordTest.h"

// The records that no request is answered with. The members named are the last of their rows, so a slip
// before them shows.
namespace {

using namespace game::Corvane;
using namespace project::core::Corvane;

using SlotsTest = RecordTest;

TEST_F(SlotsTest, OfPlayersAndPages)
{
    // A user as it is nested in other rows. Its last slot, "line", comes out as user.connectId, so
    // a slip inside the nested user shows in the chat and leaderboard cases too.
    const std::string other = R"(["you", "", "", "", "", [true], ["", "", 0], "line"])";
    // Several schemas turn numbers into texts: ListInfo makes "4" and "6" of 4 and 6. ConfigInfo
    // goes by place, not by key: the pair named "a" becomes account_xp because it is first. The
    // row of AchievementInfo ends with the reward, so over, info and userGoal read as null;
    // "missing" would mean that the record lacks the member.
    Expect({{DataRelationBaseInfo::fields, R"(["user", "1", 5])", "key value", R"(["1",5])"},
            {LogInfo::fields, R"(["d", "t", "c", "v"])", "category value", R"(["c","v"])"},
            {ListInfo::fields, "[1, 2, 3, 4, 5, 6]", "total loading", R"(["4","6"])"},
            {CompareInfo::fields, "[1, 2]", "new old", R"(["1","2"])"},
            {ChatInfo::fields, R"(["world", "hi", )" + other + ", true]", "user.connectId self",
             R"(["line",true])"},
            {BuffInfo::fields, R"(["k", "n", 3])", "name number", R"(["n",3])"},
            {ConfigInfo::fields, R"([["a", [5]], ["b", [["2", [["user", "1", 9]]]]], ["c", [7]]])",
             "account_xp.value.0 character_consume.value.0.consume.0.number game_xp.value.0", "[5,9,7]"},
            {ConfigItemInfo::ConsumeFields, R"(["k", [["user", "1", 9]]])", "value.0.number", "[9]"},
            {EquipLevelInfo::fields,
             R"([2, "", "", [], [["A", "", "12"]], [["user", "1", 3]], [["user", "1", 9]]])",
             "decompose.0.number intensify.0.number", "[3,9]"},
            {LegionScienceInfo::fields, R"([3, "walls", "", "", "", [[0], [1]]])", "levels.1.level", "[1]"},
            {ChallengeMapInfo::fields, "[3, 90]", "id time", "[3,90]"},
            {GarageReadyInfo::fields, R"(["", "", false, false, false, false, true, ["u", 1]])",
             "fight clear unit.id", R"([false,true,"u"])"},
            {GarageTeamInfo::fields, R"(["", "", false, false, true, ["u", 1]])", "ready clear unit.id",
             R"([false,true,"u"])"},
            {LeaderboardInfo::fields, "[1, " + other + ", 30]", "user.connectId score", R"(["line",30])"},
            {AchievementInfo::fields, R"([4, "", 0, "", "", "", 8, 50, 2, [100]])",
             "goal score sort reward.gold over info userGoal", "[8,50,2,100,null,null,null]"},
            {UserAchievementInfo::fields, R"([4, "d", 7, 1])", "goal receive", "[7,1]"},
            {TaskForceDetail::fields, R"([["t"], [[["l"], 60]]])", "info.id legions.0.contribute",
             R"(["t",60])"},
            {TaskTemplateInfo::fields, R"(["t", 2, "a", "b"])", "type desc", R"([2,"b"])"}});
}

TEST_F(SlotsTest, OfMaps)
{
    // The side, map, cell, kind, key and state of whatever stands on a map.
    const std::string place = R"([1, "m", "<3,4>", 2, "key", [6, [], 9000, 8000]])";
    // The first eight slots of a MapSingleInfo row, without brackets of their own, because Format
    // puts them straight into the outer list. The steps are therefore the ninth slot.
    const std::string head = R"(5, "icon", 7, "key", "name", "desc", 8, [])";
    // Format sets this list into two of the rows below, where its amount 6 is read back as
    // reward.0.number.
    const char* const reward = R"([["user", "1", 6]])";
    // A packed position comes back as text, "<3,4>" as "3,4". End times go from thousands to
    // units: BuildNode makes 8 of the 8000 in place, and AreaNode makes 2 of its own 2000, while
    // its intervalTime 4 stays as it is. The identity 536870912 is 2 shifted left by 28 bits and
    // reads as 2. Members without a slot in the row, such as star and ok, are null.
    Expect(
        {{BuildMode::fields, "[2, 4]", "mode type", "[2,4]"},
         {ContributeInfo::fields, "[2, 40]", "id contribute", "[2,40]"},
         {RegionBattleInfo::fields, R"([[[1, "<3,4>", 2, 5]], [["<5,6>"]]])",
          "legions.0.number nears.0.position", R"([5,"5,6"])"},
         {DefinePosition::fields, R"(["3,4", 5])", "position key", R"(["3,4",5])"},
         {MapNoInfo::fields, R"(["1", [["<3,4>", 5]]])", "build_positions.0.key", "[5]"},
         {ResourceArea::fields, R"([1, "gold", "", "", 2, 3, 4])", "key level", R"(["gold",4])"},
         {MonsterArea::fields, R"([1, 9, "", "", 2, 3, 4])", "template level", "[9,4]"},
         {BuildArea::fields, R"([1, 9, "", "red"])", "template color", R"([9,"red"])"},
         {RoadblockArea::fields, R"([1, 9, "", "red"])", "type color", R"([9,"red"])"},
         {MapSingleEndInfo::fields, "[3, 4]", "group id", "[3,4]"},
         {MapChallengeEndInfo::fields, Format(R"([true, 2, 90, [["Ann", "", 0, {0}]]])", reward),
          "time result.0.reward.0.number", "[90,6]"},
         {MapBaseInfo::fields, R"([1, "", "", "", 2, [], 3, 4, true])", "unit base mode", "[4,true,3]"},
         {MapSingleInfo::fields,
          Format(R"([{0}, [["s", "", "", 3]], [["t", "", "look"]], [["f", "v"]], true, {1}])", head, reward),
          "steps.0.number teaching.0.desc features.0.value base reward.0.number star",
          R"([3,"look","v",true,6,null])"},
         {UserTeamData::fields, R"([[["u", 1, "", "", 5, 9, 0, 3]], 536870912])", "units.0.level identity",
          "[3,2]"},
         {TeamData::fields, "[3, 2, true, false]", "mapId recruit match ok", "[2,true,false,null]"},
         {MapItem::fields, R"(["a", 5, "b"])", "dataType dataInfo", R"([5,"b"])"},
         {BuildNode::fields, "[null, " + place + "]", "nodeProp mapProp.key endTime buildKey",
          R"([null,"key",8,"key"])"},
         {AreaNode::fields, "[null, " + place + ", 1000, 2000, 3, 4]",
          "mapProp.position endTime intervalTime", R"(["3,4",2,4])"},
         {RegionNode::fields, "[" + place + R"(, 1000, "<1,2>", "<3,4>", 2000, "<5,6>", 7, 8])",
          "buildPosition battleStartIdentity", R"(["5,6",8])"},
         {LegionNode::fields, R"([[9, "ann"], )" + place + "]", "idProp.open mapProp.identity",
          R"(["ann",1])"},
         {UnitNode::fields, "[null, " + place + "]", "mapProp.key", R"(["key"])"},
         {NodeProp::fields, R"(["<3,4>", "n", 5, 6])", "id legion", R"(["3,4",6])"}});
}

}
