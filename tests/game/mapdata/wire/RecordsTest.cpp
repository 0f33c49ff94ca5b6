/*
 * Fixes the wire layout of the map records by comparing them with text that the WireText helpers
 * read from bytes or turn into bytes. The first tests build creates, updates and schedules and
 * look at what is written; the next ones read records, write them back and feed in broken ones.
 * The last tests cover the small helpers for cells, templates, lists and keys. Since fields are
 * known by their place alone, an expected text changes as soon as a field is moved, added or left
 * out.
 */
#include "framework/client/logic/map/ChessData.h"
#include "game/mapdata/builders/StandardExecutor.h"
#include "game/mapdata/fields/DefineBase.h"
#include "game/mapdata/wire/DynamicList.h"
#include "game/mapdata/wire/GOD.h"
#include "game/mapdata/wire/MapPath.h"
#include "game/mapdata/wire/Sustain.h"
#include "game/mapdata/wire/TimeTools.h"
#include "tests/support/Fuzz.h"
#include "tests/support/WireText.h"

#include <gmock/gmock.h>

using namespace Qel::MapData;
using namespace WireText;
using testing::ElementsAre;

namespace {

constexpr DataType unit{6};

// Keys and values are written as two separate lists and belong together by place, so both methods
// must keep the same order.
struct TwoFields : SubmitKeyData
{
    std::vector<std::string> Keys() const override { return {"name", "health"}; }
    Value Object() const override { return ValueArray{"Ann", 300}; }
};

}

TEST(MapRecords, AnotherLibraryReadsACreate)
{
    const TwoFields infos;
    const EventItem event = EventBuilder::Get().Event().AddEvent(127).Bind(4).Item();
    const auto batch = OperateBuilder::Get()
                           .Create(BaseData(DataType(1), 9), unit, "u1", PositionInt{3, -4}, nullptr, infos,
                                   {DependItem("user", {DataType(1), 9})}, {event})
                           .Data();
    const std::string events = "[[4,4," + Packed("[[],<7f>,[]]") + "]]";
    // The leading 1 marks a create, where the update below has 2, and the body is packed on its
    // own. The cell (3, -4) becomes the bytes 03 and 84: a negative number is its size with the
    // top bit set.
    EXPECT_EQ(Read(OperateData::Array(batch)),
              "[[1," +
                  Packed(R"([[1,9],[6,"u1"],<0384>,["name","health"],["Ann",300],nil,nil,[["user",[1,9]]],)" +
                         events + ",[]]") +
                  "]]");
}

TEST(MapRecords, AnotherLibraryReadsAnUpdateWithChecks)
{
    CheckBuilder check = CheckBuilder::Get().And(unit, "u1").Exist().Data("health", 0, CheckIntMode::Greater);
    // Or opens a second group. The outer list therefore has two entries, the first with both
    // checks on u1 and the second with the position check on the cell.
    check.Or().And(DataType(5), Vec2i{2, 3}).Position("position", {2, 3}, true);
    OperateBuilder batch = OperateBuilder::Get().Update(BaseData(unit, "u1"), nullptr, check);
    // Both calls add to the update of u1 begun above: the change of health goes into its list of
    // data, and the message for u2 follows it.
    batch.IncrDataGreaterSync("health", -8, 1).UpdateMessage(20, BaseData(unit, "u2"));
    EXPECT_EQ(
        Read(batch.Data().at(0).Object()),
        "[2," +
            Packed(
                R"([nil,[6,"u1"],[["health",1,-8,14]],[20,)" + Packed(R"([6,"u2"])") + ",[]]," +
                R"([[[[6,"u1"],[[1,"",0,nil],[7,"health",0,0]]]],[[[5,[2,3]],[[3,"position",0,<0203>]]]]]])") +
            "]");
}

TEST(MapRecords, AnotherLibraryReadsAMoveSchedule)
{
    const auto move = std::make_shared<MoveScheduleContent>();
    // The numbers from PlanIndex to Status are all different, so two swapped fields would show. In
    // the plan (1, 2) takes one byte for each number, while 300 needs two, low byte first as 2c
    // 01, and widens the 0 beside it.
    move->Plan = {{1, 2}, {300, 0}};
    move->PlanIndex = 1;
    move->Positions = {{1, 3}};
    move->Index = 2;
    move->SelfMask = 3;
    move->OtherMask = 4;
    move->Status = 5;
    move->LastPosition = {7, 8};
    ScheduleBuilder schedule = ScheduleBuilder::Get().Bind(unit, "u1", "move", 5000, ValueArray{1, 2}, 30);
    // Move replaces the content [1, 2] that was given to Bind, so the expected text has the packed
    // move in its place.
    EXPECT_EQ(Read(schedule.Move(move).Content().Object()),
              R"([[],nil,[6,"u1"],4,"move",5000,)" +
                  Packed("[[<0102>,<2c010000>],1,[<0103>],2,3,4,[],5,0,<>,<0708>,nil]") + ",30]");

    const auto touch = std::make_shared<TouchScheduleContent>();
    touch->Times = -1;
    touch->Target = TouchTarget(unit, "u2");
    // LastPosition still holds (7, 8), but with this flag it is written as empty bytes.
    move->NoPosition = true;
    move->Type = LogicType(1);
    move->Logic = BaseData();
    move->Touch = touch;
    EXPECT_THAT(Unfolded(move->Object()),
                testing::EndsWith(",5,1,#[0,nil],<>,[-1,<0000>,0,<>,[6,'u2'],nil]]"));
}

TEST(MapRecords, ReadsWhatAnotherLibraryWrote)
{
    const BaseData reference = BaseData::Get(Written(R"([5,"u1"])"));
    EXPECT_TRUE(reference.Equals(BaseData(DataType(5), "u1")));
    EXPECT_FALSE(reference.Equals(BaseData(unit, "u1")));

    // The state begins 65,999 ms and ends 5,000 ms before now. The difference of 60,999 ms counts
    // as 60 whole seconds.
    const int64_t now = TimeTools::CurrentSecond() * 1000;
    const std::string state = Format(R"([7,[1,"a"],{0},{1},true,"process"])", now - 65'999, now - 5'000);
    const Sustain sustain(Written(state));
    EXPECT_EQ(sustain.AllTime(), 60);
    // The end is five seconds past, and the clock may move on before this line, so the value can
    // be lower than -5 but not higher.
    EXPECT_LE(sustain.SurplusTime(), -5);
    EXPECT_EQ(Read(sustain.Object()), state);
    EXPECT_EQ(Read(Transmit(Written("[1,nil,2,3,4,true]")).Object()), "[1,nil,2,3,4,true]");
    EXPECT_EQ(SustainSingle(Written("[1,nil,2,3,4,5]")).BreakAction, 5);

    // Parsing and writing again must give the same text, including a check with a name of its own
    // and a target without checks.
    const std::string lists = R"([[[[6,"u1"],[[18,"readySustain",7,1000],[1,"",0,nil]]]],[[[5,<0102>],[]]]])";
    EXPECT_EQ(Read(CheckData::TwoArray(CheckBuilder::Get().Parse(Written(lists)).Data())), lists);
    EXPECT_TRUE(EventItem(Written("[3,1,nil]")).Content.IsNil());
}

TEST(MapRecords, RefusesBrokenAndIncompleteRecords)
{
    // The first record is one field short, the second has a number where nil or a reference
    // belongs.
    EXPECT_THROW(Sustain(Written("[1,nil,2,3,true]")), DataError);
    EXPECT_THROW(Sustain(Written("[1,5,2,3,true,nil]")), DataError);
    EXPECT_THROW(BaseData::Get(Written("[256,1]")), DataError);
    EXPECT_THROW(EventItem(Written(R"([3,1,"text"])")), DataError);
    CheckBuilder check = CheckBuilder::Get();
    EXPECT_THROW(check.Parse(Written("[[[[6,1],[]]],5]")), DataError);
    EXPECT_TRUE(check.Data().empty()) << "the good group before the broken one is not taken either";

    // Writing a record that was never filled in is an error of the program, so it raises
    // std::logic_error and not the DataError of bad input.
    EXPECT_THROW(UpdateOperateData().Object(), std::logic_error);
    EXPECT_THROW(TaskContent().Object(), std::logic_error);

    Fuzz(BytesOf(R"([[[[6,"u1"],[[18,"readySustain",7,1000],[1,"",0,nil]]]]])"), 2000,
         [](const std::string& bytes) {
             // Whatever bytes Fuzz passes in, they may be read or refused with a DataError; a
             // different exception is not caught here.
             try
             {
                 CheckData::TwoArray(CheckBuilder::Get().Parse(Wire::Unpack(Value::Bytes(bytes))).Data());
             }
             catch (const DataError&)
             {
             }
         });
}

TEST(MapRecords, AllFormsOfACellAreOneId)
{
    // A vector, a packed position and an array of two numbers have to become the same text, or one
    // cell would count as several ids.
    const Value forms[] = {Vec2i{3, -4}, PositionInt::Object(PositionInt{3, -4}), ValueArray{3, -4}};
    for (const Value& id : forms)
    {
        EXPECT_EQ(Unfolded(BaseData(unit, id).Bytes()), "#[6,'(3, -4)']");
        EXPECT_TRUE(BaseData::SameId(id, forms[0]));
        EXPECT_FALSE(BaseData::SameId(id, Vec2i{3, 4}));
    }
    EXPECT_FALSE(PositionInt::Parse(PositionInt::Object(std::nullopt)));
}

TEST(MapRecords, TemplateNodesKeepTheirSlots)
{
    MapInit init;
    // Only DataType is set. The other fields are written as empty text or empty bytes so that the
    // 5 stays in second place.
    init.Shows.emplace_back().DataType = 5;
    InlineDataNode& node = init.Inlines.emplace_back();
    node.Id = "n";
    node.Identity = 2;
    node.DataType = 6;
    node.Position = PositionInt{1, 2};
    node.Params = {{"a", 1}};
    EXPECT_EQ(Read(init.Object()), R"([[["",5,"",<>]],[["n",2,6,<0102>,{"a":1}]],<>])");
}

TEST(DynamicList, GrowsWithinBoundsAndConverts)
{
    Strategy::DynamicList list;
    list.Reset({{0, "1"}, {1, "true"}, {2, nullptr}});
    // "1" counts as true but the word "true" does not, and it is no number either. A null reads as
    // empty text, a place past the end as "0".
    EXPECT_TRUE(list.Bool(0));
    EXPECT_FALSE(list.Bool(1));
    EXPECT_THROW(list.Int(1), DataError);
    EXPECT_EQ(list.String(2), "");
    EXPECT_EQ(list.String(7), "0");

    // Setting place 5 grows the list from 3 to 6 and fills 3 and 4 with "0". Places run from 0 to
    // 65535, and a refused one leaves the size as it was.
    list.Set(5, -3);
    EXPECT_THROW(list.Set(-1, 1), DataError);
    EXPECT_THROW(list.Set(65536, 1), DataError);
    EXPECT_EQ(list.Size(), 6u);
    EXPECT_EQ(list.String(4), "0");
    EXPECT_EQ(list.Int(5), -3);
    EXPECT_FALSE(list.Bool(5));

    EXPECT_THAT(Strategy::DynamicIntArray::Parse(Strategy::DynamicIntArray::Format({1, -300})),
                ElementsAre(1, -300));
    // Each element is one bit: 4 + 1 = 5.
    EXPECT_EQ(DefineBase::ConvertArrayToInt(std::array{1, 0, 1}), 5);
}

TEST(GOD, PlacesKeysAndDefaults)
{
    const GOD keys({"a", "b", "c"});
    // A key gives its place in the constructor's list, and an unknown one gives -1.
    EXPECT_THAT(keys.List({"b", "x"}), ElementsAre(1, -1));
    EXPECT_THROW(keys.Get(3), DataError);
    const Value seven[] = {7};
    // MergeExtend pairs each value with its place, while Merge writes the given values bare. In
    // both, missing values become a place with nil, and more values than keys are refused.
    EXPECT_EQ(Unfolded(Wire::Forms(keys.MergeExtend(seven))), "[[0,7],[1,nil],[2,nil]]");
    EXPECT_EQ(Unfolded(keys.Merge(seven)), "[7,[1,nil],[2,nil]]");
    EXPECT_THROW(keys.Merge(ValueArray(4)), DataError);
}
