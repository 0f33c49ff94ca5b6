/*
 * Applies hand-written server records and updates to a Unit and an Account through their field
 * schemas, then checks the stored values and the reported changes. Text is turned into a wire
 * value, wrapped as ChessData for a full record or UpdatePublicData for a change, and given to
 * CreateRender, UpdateRender or UpdateNotice. The tests also pin that a refused update leaves the
 * object as it was.
 */
#include "framework/client/logic/map/ChessData.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Unit.h"
#include "tests/support/Fuzz.h"
#include "tests/support/RulesTest.h"
#include "tests/support/WireText.h"

#include <gmock/gmock.h>

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using Qel::Corvane::Logic::ChessData;
using Qel::Corvane::Logic::UpdatePublicData;
using testing::ElementsAre;
using WireText::Written;

// The server's records and updates, as another encoder writes them, applied to the game's objects.
namespace {

using SchemaUpdates = RulesTest;

// All 32 fields of a unit in block data and one more, the list "define" and a lasting message.
const std::string blockRecord =
    R"([1,<0384>,["u1","Ann",9,0,2,1,"spear",nil,nil,0,0,<0100>,[],0,[],0,0,9,0,0,2,[1],3,[],30,40,0,0,nil,<90>,<>,"red",7],)"
    R"([[],[],[[0,5],[1,6]]],nil,nil,nil,[0,7,nil,nil,true]])";

// Returns a reference to the result, which later updates of the same object refill, so read it
// before sending another notice.
UpdateResult& Notice(DataInfo& object, const std::string& form)
{
    return object.GetFieldDefine().UpdateNotice(object, UpdatePublicData(Written(form)));
}

// An update has seven slots, and the field pairs go in the first. The others stay nil, meaning no
// change there.
std::string Fields(const std::string& pairs)
{
    return "[[" + pairs + "],nil,nil,nil,nil,nil,nil]";
}

}

TEST_F(SchemaUpdates, ARecordAndThenNoticesReachTheRightFields)
{
    Unit unit;
    const FieldsDefine& schema = unit.GetFieldDefine();
    const UpdateResult& result = schema.CreateRender(unit, ChessData(Written(blockRecord), 0));
    EXPECT_EQ(unit.IdProp.Id, "u1");
    // The high bit of a coordinate byte is its sign: 0x84 is -4 here, not the two's complement
    // -124.
    EXPECT_EQ(unit.GetPosition(), (Vec2i{3, -4}));
    EXPECT_EQ(unit.MapProp.Key, "spear");
    EXPECT_EQ(unit.MapProp.Skin, "red");
    EXPECT_EQ(unit.BattleProp.Health, 30);
    EXPECT_EQ(unit.SyncProp.Define.Int(1), 6);
    EXPECT_EQ(unit.Message.value().Event, 7);
    EXPECT_FALSE(result.IsChangeField("position"));
    // The record replaces the list as a whole, so even key 200, which it never held, counts as
    // changed.
    EXPECT_TRUE(result.IsChangeExtend("define", 200)) << "replaced whole";

    // Health comes twice in one notice: the last value, 20, wins, while the reported old value is
    // the 30 from before the notice, not the 25 in between. The pairs numbered 4 and 39 add no
    // changed field.
    Notice(
        unit,
        R"([[[30,25],[38,"blue"],[30,20],[4,2],[39,1]],nil,[[3,1,0,8],[3,2,0,9],[4,0,0,1]],nil,nil,nil,nil])");
    EXPECT_EQ(unit.BattleProp.Health, 20);
    EXPECT_EQ(unit.MapProp.Skin, "blue");
    EXPECT_EQ(unit.SyncProp.Define.Int(2), 9);
    Value old;
    EXPECT_TRUE(result.IsChangeField("health", old));
    EXPECT_EQ(old.ToInt32(), 30);
    EXPECT_EQ(result.ChangeFields.size(), 2u) << result.ToString();
    // Two items begin with 3, and both leave an entry, so repeats are kept.
    EXPECT_THAT(result.ChangeExtend, ElementsAre(testing::Pair("define", ElementsAre(3, 3))));

    // UpdateRender counts fields by their place in the block record, where health is 24; a notice
    // numbers the same field 30.
    schema.UpdateRender(unit, UpdatePublicData(Written(Fields("[24,12]"))));
    EXPECT_EQ(unit.BattleProp.Health, 12);
    EXPECT_TRUE(Notice(unit, "nil").ChangeFields.empty());
}

TEST_F(SchemaUpdates, AValueOfTheWrongKindIsRefusedAndItsFieldStays)
{
    Unit unit;
    Notice(unit, Fields("[30,25],[6,<0102>]"));
    EXPECT_THROW(Notice(unit, Fields("[30,[1]]")), DataError);
    EXPECT_THROW(Notice(unit, Fields(R"([6,"here"])")), DataError);
    EXPECT_THROW(Notice(unit, "[nil,nil,[[3,70000,0,1]],nil,nil,nil,nil]"), DataError);
    EXPECT_EQ(unit.BattleProp.Health, 25);
    EXPECT_EQ(unit.GetPosition(), (Vec2i{1, 2}));
    EXPECT_EQ(unit.SyncProp.Define.Size(), 0u);

    // Damaged bytes may still form a readable record, so success is accepted too. An exception
    // other than DataError escapes the callback.
    Fuzz(WireText::BytesOf(blockRecord), 2000, [&](const std::string& bytes) {
        try
        {
            unit.GetFieldDefine().CreateRender(unit, ChessData(Wire::Unpack(Value::Bytes(bytes)), 0));
        }
        catch (const DataError&)
        {
        }
    });
}

TEST_F(SchemaUpdates, OneBadValueRefusesTheWholeUpdate)
{
    Unit unit;
    Notice(unit, Fields("[30,25]"));
    // Every update starts with a valid health of 9 and fails later, so health staying at 25 shows
    // that nothing is written until the whole update has been checked.
    for (const char* update : {R"([[[30,9],[6,"here"]],nil,nil,nil,nil,nil,nil])",
                               R"([[[30,9],[28,["attack"]]],nil,nil,nil,nil,nil,nil])",
                               R"([[[30,9]],nil,[[3,0,0,1],[3,70000,0,1]],nil,nil,nil,nil])",
                               R"([[[30,9]],nil,[[3,0,0,1],[1,4,0,1]],nil,nil,nil,nil])",
                               R"([[[30,9]],nil,[[3,0,0,1],[0,255,0,"no buff"]],nil,nil,nil,nil])"})
    {
        EXPECT_THROW(Notice(unit, update), DataError) << update;
        EXPECT_EQ(unit.BattleProp.Health, 25) << update;
        EXPECT_EQ(unit.SyncProp.Define.Size(), 0u) << update;
    }

    // The third value is text where blockRecord has a number. The name and position before it must
    // not be kept.
    const ChessData record(Written(R"([1,<0102>,["id","name","owner"],nil,nil,nil,nil,nil])"), 0);
    EXPECT_THROW(unit.GetFieldDefine().CreateRender(unit, record), DataError);
    EXPECT_EQ(unit.IdProp.Name, "");
    EXPECT_FALSE(unit.MapProp.Position);
}

TEST_F(SchemaUpdates, AnOwnersListsHoldEachMemberOnce)
{
    Account account;
    // Adding "a" twice keeps one, and removing a cell that is already gone does no harm. The
    // result still logs the repeats: four entries of kind 0 and five cells. Kinds 4 and -1 are
    // passed over.
    const UpdateResult& result = Notice(
        account,
        R"([nil,nil,nil,[[0,true,"a"],[0,true,"b"],[0,true,"a"],[0,false,"b"],[4,true,"c"],[-1,true,"c"]],)"
        R"([[0,true,5]],[[1,true,<0102>],[1,true,<0304>],[1,true,<0304>],[1,false,<0102>],[1,false,<0102>]],nil])");
    EXPECT_THAT(account.Units, ElementsAre("a"));
    EXPECT_THAT(account.Builds, ElementsAre(testing::Field(&MapNode::Position, Vec2i{3, 4})));
    EXPECT_THAT(result.DependId, ElementsAre(0, 0, 0, 0));
    EXPECT_THAT(result.DependNo, ElementsAre()) << "it keeps no such list";
    EXPECT_EQ(result.DependNode.size(), 5u);
    EXPECT_TRUE(DefineType::UnitField().DependMap.at("build").IsPosition);
    EXPECT_FALSE(DefineType::UnitField().DependMap.at("user").IsPosition);
}
