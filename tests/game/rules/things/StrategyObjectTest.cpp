/*
 * Checks how strategy objects are filled from wire records, updated field by field and compared by
 * side. Records are written as text: UnitRecord puts a shared map group into a template, Record
 * parses the result, and WithCells turns cell texts into bytes before a constructor gets the
 * value. The fixture sets the clock difference of the shared client to 1000, so times that are
 * shifted come out 1000 lower than in the record. The last case feeds damaged records to the
 * constructors and copies the units that could be read.
 */
#include "game/rules/things/StrategyObject.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/map/ChessData.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/client/network/Quorrin.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/battle/Global.h"
#include "game/rules/things/Item.h"
#include "game/rules/things/Node.h"
#include "game/rules/things/Places.h"
#include "tests/support/Fuzz.h"
#include "tests/support/RulesTest.h"

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using Qel::Corvane::Logic::UpdateExtendTotal;
using Qel::Corvane::Logic::ConnectManager::GameClient;
using Qel::Corvane::Logic::SerializeInt::Int2Byte;
using testing::ElementsAre;

namespace {

// A text such as "@3,4" stands for position bytes.
Value WithCells(const Value& form)
{
    // What follows the "@" goes to String2Byte, so "@3,4" becomes the bytes of cell (3, 4). A
    // plain text that begins with "@" can't be written in these records.
    if (form.IsText() && form.TextView().starts_with('@'))
        return Qel::Corvane::Logic::SerializeInt::String2Byte(form.TextView().substr(1));
    // Arrays are walked to their full depth, which the cells nested in plans and node lists need.
    return form.IsArray() ? Wire::Each(form.Items(), WithCells) : form;
}

Value Record(std::string_view text)
{
    return WithCells(Rows(text));
}

// Units, builds, regions and fortresses below share this group: cell (3, 4), skin "red" and a
// ready time of 9000 on the server's clock. Several expectations depend on these values.
const char* const mapGroup =
    R"([6, "m1", "@3,4", 1, "spear", null, [1, null, 5000, 9000, true, ""], 0, 0, "red", null])";

// The caller gives the last two entries as text, first the status and then the build. "null, null"
// leaves both out.
Value UnitRecord(std::string_view statusAndBuild)
{
    // Entries are read by their place, so a null can't be dropped without shifting those after it.
    return Record(Format(R"([["u1", "Ann", 7, 8], {0},
        ["@1,0", ["@3,4", "@5,6"], 1, null, 0, true, false, null, 900, 0, true, 2],
        [2, [], [21], [[0, 77]], 3, [6, 100], [1]], [30, 40, 0, false, [5, "@9,9"]], [[[0, 4]], null], {1}])",
                         mapGroup, statusAndBuild));
}

std::string Names(const std::vector<const FieldDefine*>& fields)
{
    std::string names;
    for (const FieldDefine* field : fields)
        names += (names.empty() ? "" : " ") + field->Prop;
    return names;
}

// A viewer with account 1, side 2 and group 3, against which the test of sides sets its objects.
// The two fetches never call back, so nothing may wait for their answers.
struct LocalPlayer : MapDataInput
{
    int32_t GetAccountId() const override { return 1; }
    int32_t GetIdentity() const override { return 2; }
    int32_t GetLegionId() const override { return 0; }
    int32_t GetGroup() const override { return 3; }
    void GetAccountSimple(int32_t, std::function<void(std::shared_ptr<Account>)>) override {}
    void GetLegionSimple(int32_t, std::function<void(std::shared_ptr<Legion>)>) override {}
};

// The server's clock is one second ahead.
class Objects : public RulesTest
{
protected:
    // The client outlives the test, so the destructor has to put the difference back to 0.
    // Otherwise later tests would read shifted times.
    Objects() { GameClient().DiffTimestamp = 1000; }
    ~Objects() override { GameClient().DiffTimestamp = 0; }
};

}

// Updates name a field by its index, so the order matters as much as the names. In a unit's
// notices, counted from 0, "ignore" is 19 and "health" 30; a name put in before them would shift
// both.
TEST(StrategySchemas, HaveTheWireIndexesOfTheServer)
{
    const std::string owner = "id name user legion ", map = "doSustain readySustain source group ";
    const std::string chessMap = "identity type key " + map,
                      noticeMap = "identity mapNoId position type key " + map;
    const std::string battle = "buffAbility health allHealth combat interfere attackTarget healths ";
    const std::string fix = "direction positions buildMode obvious level directIds view ";
    const std::string area = "startTime endTime logicMode intervalTime ";
    const struct
    {
        const FieldsDefine& schema;
        std::string chess, notice;
    } kinds[] = {
        {DefineType::AccountField(), "id open " + chessMap + "level directIds view buffAbility ",
         "id open " + noticeMap + "level directIds view attrAbility buffAbility legion "},
        {DefineType::UnitField(),
         owner + chessMap +
             "direction plan planIndex positions visible canVisible speed speedChange moveStatus "
             "level directIds view " +
             battle + "build ",
         owner + noticeMap +
             "direction plan planIndex positions visible canVisible ignore lastRegion speed "
             "speedChange moveStatus behaviorPattern level directIds view attrAbility " +
             battle + "unitStatus build "},
        {DefineType::BuildField(), owner + chessMap + fix + battle + "buildStatus ",
         owner + noticeMap + fix + "attrAbility " + battle + "buildStatus "},
        {DefineType::ItemField(), owner + chessMap + fix + battle,
         owner + noticeMap + fix + "attrAbility " + battle},
        {DefineType::NodeField(), owner + chessMap, owner + noticeMap},
        {DefineType::AreaField(), owner + chessMap + area, owner + noticeMap + area},
        {DefineType::RegionField(), chessMap,
         noticeMap +
             "dispatchTime dispatchTarget manualTarget refreshDefend build battle battleStartIdentity "},
        {DefineType::PutField(), chessMap, noticeMap + "range "}};
    for (const auto& [schema, chess, notice] : kinds)
    {
        // Names leaves no space at the end, while the expected texts end in one, so "skin" fits on
        // as the last name of both forms.
        EXPECT_EQ(Names(schema.ChessProp), chess + "skin");
        EXPECT_EQ(Names(schema.NoticeProp), notice + "skin");
    }
    EXPECT_EQ(Names(DefineType::UnitField().ChessExtend), "buffAbility direct define");
    EXPECT_EQ(Names(DefineType::UnitField().NoticeExtend), "buffAbility direct notice define");
    EXPECT_TRUE(DefineType::UnitField().DependMap.at("aiBuild").IsPosition);
    EXPECT_EQ(FieldsDefine::OfKind(DefineType::Legion), nullptr);
}

// The second record has null for status and build. The last three expectations hold only if
// copying it leaves the values of the first in place.
TEST_F(Objects, AUnitReadsItsRecordAndKeepsWhatALaterOneLeavesOut)
{
    Unit unit;
    unit.CopyFrom(Unit(UnitRecord(R"([0, null, 0, 7000, false, ""], "@9,9")")));
    unit.CopyFrom(Unit(UnitRecord("null, null")));
    EXPECT_EQ(unit.Object().MaskedText(), R"([6,"u1"])");
    EXPECT_EQ(unit.GetAccountId(), 7);
    EXPECT_EQ(unit.GetPosition(), (Vec2i{3, 4}));
    // 9000 in the map group, less the clock difference of 1000.
    EXPECT_EQ(unit.MapProp.ReadyTime(), 8000);
    EXPECT_EQ(unit.MoveProp.Plan.at(1), (Vec2i{5, 6}));
    EXPECT_EQ(unit.MoveProp.BehaviorPattern, BehaviorPattern::Defense);
    EXPECT_EQ(unit.AbilityProp.Attr.Attack(), 100);
    // The record has [[0, 77]], a list of pairs of index and value, so slot 0 gets 77. The notice
    // list below is read in the same way.
    EXPECT_THAT(unit.AbilityProp.DirectCool, ElementsAre(77));
    ASSERT_EQ(unit.AbilityProp.BuffAbilityExtend->List.size(), 1u);
    EXPECT_EQ(unit.AbilityProp.BuffAbilityExtend->Find(1)->Id.ToText(), "u1");
    // Combat is 0 in the record and is shifted all the same: 0 - 1000 = -1000. The start of the
    // status is also 0 but stays 0, while its time goes from 7000 to 6000.
    EXPECT_EQ(unit.BattleProp.Combat, -1000);
    EXPECT_EQ(unit.SyncProp.Notice.Int(0), 4);
    EXPECT_EQ(unit.Status->Start, 0);
    EXPECT_EQ(unit.Status->Time, 6000);
    EXPECT_EQ(unit.Build, (PositionInt{9, 9}));
}

TEST_F(Objects, TheOtherKindsReadTheirRecords)
{
    const Build build(Record(Format(R"([["@3,4", "", 7, 0], {0}, null, null, null, null,
        [2, null, 0, 9000, false, ""], [1, "u2"], null])",
                                    mapGroup)));
    EXPECT_EQ(build.BuildTime(), 8000);
    EXPECT_FALSE(build.IsBuilding());
    // The first id is a number in the record and is held as text.
    EXPECT_THAT(build.Units, ElementsAre("1", "u2"));

    const Area area(Record("[null, null, null, 0, 9000, 1, 5000]"));
    // A start of 0 stays 0, and the end goes from 9000 to 8000. The interval is a length of time,
    // so the clock difference must not touch it.
    EXPECT_EQ(std::tuple(area.StartTime, area.EndTime, area.IntervalTime), std::tuple(0, 8000, 5000));
    const Region region(Record(Format(R"([{0}, 9000000000, null, "@1,2", 0, null, 0, 4])", mapGroup)));
    // This time is taken without a shift, and it is too large for 32 bits.
    EXPECT_EQ(region.DispatchTime, 9000000000);
    EXPECT_EQ(region.ManualTarget, (PositionInt{1, 2}));
    EXPECT_EQ(Put(Record("[null, 2, 9000]")).EndTime, 8000);

    Account account(Record(R"([[7, "o"], null, null, ["u1"], [["m1", "@3,4"]], null, null, 8, "Ann"])"));
    EXPECT_EQ(account.ListNode("build")->at(0).Position, (Vec2i{3, 4}));
    // The simple form brings no list of builds. Copying from it empties Builds, which held one
    // cell, and replaces the name.
    account.CopyFromSimple(*Account::AccountSimple(Record(R"([[7, ""], null, 9, "Bob", "Legion"])")));
    EXPECT_EQ(account.Name, "Bob");
    EXPECT_TRUE(account.Builds.empty());
    EXPECT_TRUE(Legion::LegionSimple(Record(R"([[9, ""], null, "Legion", 2])"))->IsOffice);
    Legion legion(Record(R"([[9, ""], null, null, [["m1", "@3,4"]], "Legion", true])"));
    EXPECT_TRUE(legion.IsOffice);
    EXPECT_EQ(legion.ListNode("region")->at(0).Position, (Vec2i{3, 4}));
    Fortress fortress(
        Record(Format(R"([{0}, ["u1"], ["u2"], [["m1", "@3,4"]], [["m1", "@5,6"]]])", mapGroup)));
    // The record has two lists of ids and two of nodes; "aiUnit" and "aiBuild" stand for the
    // second of each pair.
    EXPECT_THAT(*fortress.ListId("aiUnit"), ElementsAre("u2"));
    EXPECT_EQ(fortress.ListNode("aiBuild")->at(0).Position, (Vec2i{5, 6}));
}

TEST_F(Objects, AFieldCountsAsChangedByItsOwnRule)
{
    Unit unit(UnitRecord(R"(null, "@9,9")"));
    // The rows run in order on one unit, so a row can depend on those before it. An equal name
    // counts as a change, but an equal skin doesn't. A null direction counts both times, yet a
    // null position after empty bytes doesn't. A key that isn't a field changes nothing.
    const std::tuple<const char*, Value, bool> updates[] = {{"health", 30, false},
                                                            {"name", "Ann", true},
                                                            {"skin", "red", false},
                                                            {"skin", "blue", true},
                                                            {"direction", Int2Byte(1, 0), false},
                                                            {"direction", {}, true},
                                                            {"direction", {}, true},
                                                            {"position", Wire::EmptyBytes(), true},
                                                            {"position", {}, false},
                                                            {"build", Int2Byte(9, 9), false},
                                                            {"unitStatus", {}, true},
                                                            {"attrAbility", {}, true},
                                                            {"combat", -1000, false},
                                                            {"nothing", 1, false}};
    for (const auto& [key, value, changes] : updates)
    {
        // It starts as 1 to show that UpdateField writes to it in both cases: the former value
        // after a change, and Nil when nothing has changed.
        Value old = 1;
        const Value before = unit.GetField(key);
        EXPECT_EQ(unit.UpdateField(key, value, old), changes) << key;
        EXPECT_EQ(old.GetKind(), changes ? before.GetKind() : Value::Kind::Nil) << key;
    }
    EXPECT_EQ(unit.MapProp.Skin, "blue");

    Value old;
    // Each of these values is refused with an exception, and the index and the two cells of the
    // plan must stay as they were.
    for (const auto& [key, value] :
         {std::pair<const char*, Value>("planIndex", 300), {"plan", 5}, {"attrAbility", "x"}})
        EXPECT_THROW(unit.UpdateField(key, value, old), DataError) << key;
    EXPECT_EQ(unit.MoveProp.PlanIndex, 1);
    EXPECT_EQ(unit.MoveProp.Plan.size(), 2u);
}

TEST_F(Objects, AnElementOutOfRangeLeavesItsListAsItWas)
{
    Unit unit(UnitRecord("null, null"));
    // Sends two elements, one with key 0 and one with the key under test, both with the new value
    // 5. The sound one comes first, so a method that wrote before it had checked the whole list
    // would leave 5 in slot 0.
    const auto change = [&](UpdateProp& group, const char* list, int32_t second) {
        UpdateExtendTotal total;
        for (const int32_t key : {0, second})
            total.List.emplace_back(Value(ValueArray{0, key, 0, 5}));
        group.UpdateExtend(list, total, unit.GetResult());
    };
    for (const int32_t bad : {-1, 65536})
        EXPECT_THROW(change(unit.SyncProp, "notice", bad), DataError);
    // DirectCool has a single entry, so index 1 is already past its end.
    for (const int32_t bad : {-1, 1})
        EXPECT_THROW(change(unit.AbilityProp, "direct", bad), DataError);
    EXPECT_EQ(unit.SyncProp.Notice.Int(0), 4);
    EXPECT_THAT(unit.AbilityProp.DirectCool, ElementsAre(77));

    // Define grows to hold the highest key, so key 3 makes 4 entries. For "direct" both elements
    // have key 0, and a repeated key is accepted.
    change(unit.SyncProp, "define", 3);
    change(unit.AbilityProp, "direct", 0);
    EXPECT_EQ(unit.SyncProp.Define.Size(), 4u);
    EXPECT_THAT(unit.AbilityProp.DirectCool, ElementsAre(5));
}

TEST_F(Objects, UnitsCompareSidesForEqualityAndItemsByBits)
{
    // Declared before the unit and the item, which are given its address, so that it outlives
    // them.
    LocalPlayer player;
    Unit unit;
    Item item(Vec2i{});
    // 6 is the bits 2 and 4 together, and the viewer's side is 2. The unit is an enemy because 6
    // isn't equal to 2; the item is a partner because 6 & 2 isn't 0.
    unit.MapProp.Identity = item.MapProp.Identity = 6;
    EXPECT_EQ(::Global::GetRelation(unit), Relation::None);
    unit.Input = item.Input = &player;
    EXPECT_EQ(::Global::GetRelation(unit), Relation::Enemy);
    EXPECT_TRUE(item.IsPartner());
    EXPECT_TRUE(unit.IsPartner(item));
    // An equal group makes a partner in spite of the different sides. An equal account then
    // outranks the group.
    unit.MapProp.Group = 3;
    EXPECT_EQ(::Global::GetRelation(unit), Relation::Partner);
    unit.IdProp.Account = 1;
    EXPECT_EQ(::Global::GetRelation(unit), Relation::Self);

    // Flag 4 lets side 2 aim at side 2 but not at 4. Flag 1 lets side 2 aim at side 0, but not
    // side 0 at itself. With no flag set, even side 4 is allowed.
    for (const auto& [self, target, flags, allowed] :
         {std::tuple(2, 2, 4, true), {2, 4, 4, false}, {2, 0, 1, true}, {0, 0, 1, false}, {2, 4, 0, true}})
        EXPECT_EQ(DefineType::IsTargetIdentity(self, target, TargetIdentity(flags)), allowed);
}

TEST_F(Objects, DamagedRecordsAreRefusedOrCanBeCopied)
{
    const Value snapshot =
        Record(R"([6, "u", 7, 6, "spear", "@3,4", 0, null, 0, 0, 0, [1, 9], [1], [], [5], [100]])");
    int refused = 0;
    // Kept through the runs, so a damaged unit is also copied over what earlier ones left behind.
    Unit live;
    Fuzz(MessagePack::Write(Value(ValueArray{UnitRecord(R"([0, null, 0, 7, false, ""], "@9,9")"), snapshot})),
         5000, [&](const std::string& bytes) {
             const Result<Value> records = MessagePack::Read(bytes);
             // Declared outside the try, so that a unit which was read is still copied when the
             // snapshot after it is refused.
             std::optional<Unit> read;
             try
             {
                 if (!records)
                     return;
                 read.emplace(records->At(0));
                 const AttackObject party(records->At(1));
             }
             catch (const DataError&)
             {
                 refused++;
             }
             // The copy stands outside the try, so an exception from it isn't counted as a
             // refusal.
             if (read)
                 live.CopyFrom(*read);
         });
    // Without this the test would also pass if no damaged record had ever reached the
    // constructors.
    EXPECT_GT(refused, 0);
}
