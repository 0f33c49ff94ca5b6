/*
 * Drives Define, Schema and Field through decoding, refreshing, keying, sampling and registering
 * records, and compares the JSON that results. Bytes or JSON text become a Value, Define::Parse
 * turns its elements by position into named members, and Define::Refresh computes the derived ones
 * again. Pair serves as the nested row, EveryKind gathers the field kinds, and Computed holds
 * members filled by hooks, tables and relations.
 */
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/network/Quorrin.h"
#include "framework/core/messages/RefData.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/players/Users.h"
#include "game/records/schema/FieldKinds.h"
#include "tests/game/records/RecordTest.h"
#include "tests/support/CodecPeer.h"
#include "tests/support/Fuzz.h"

namespace project::core { namespace {

const Schema& Pair()
{
    static const Schema schema("Pair", "pair", {Int("a", "A"), String("b", "B").Sample("sample")});
    return schema;
}

// Elements are matched to fields by position, so this order must agree with the list in
// EveryKindFromPeer, and a new kind needs an element there.
const Schema& EveryKind()
{
    static const Schema schema("EveryKind", "every kind",
                               {String("text", ""),
                                String("codes", ""),
                                String("flagText", ""),
                                Int("half", ""),
                                Int("digits", ""),
                                BigInt("big", ""),
                                Byte("byte", ""),
                                Float("float", ""),
                                Boolean("flag", ""),
                                Struct("struct", "", Pair),
                                List("list", "", Pair),
                                Map("map", "", Field::Int),
                                MapList("mapList", "", Pair),
                                ListList("listList", "", Pair),
                                Vector2("position", ""),
                                Vector2("nowhere", ""),
                                Vector2("short", ""),
                                Times("times", ""),
                                Timestamp("timestamp", ""),
                                Timestamp("never", ""),
                                Duration("duration", ""),
                                None("none", ""),
                                List("plain", "", Field::Plain)});
    return schema;
}

// Row, owned and odd depend on id, and rows looks up the entries named by ids. A member filled
// from elsewhere still takes a slot, so next reads the ninth element.
const Schema& Computed()
{
    static const Schema schema(
        "Computed", "computed",
        {Int("id", "Id").After([](const Json& record, const Json&) { record.Set("kept", "by hook"); }),
         Struct("row", "Row", Pair).Referer("pairs", "id"), Int("owned", "Owned").Relation("user", "id"),
         Int("odd", "Odd").Only([](const Json& record) { return record["id"].ToInt() % 2 == 1; }),
         List("ids", "Ids", Field::Int), List("rows", "Rows").RefererList("pairs", "ids"),
         Int("mode", "Mode").Default(3), String("kept", "Kept").Ignore(),
         Int("next", "Next").Fix([](const Json& read) { return Json(read.ToInt() + 1); })});
    return schema;
}

class DefineTest : public RecordTest
{
protected:
    // The offset belongs to the global game client, so it is zeroed on both sides of a test to
    // keep one test's clock from reaching another.
    DefineTest() { offset = 0; }
    ~DefineTest() override { offset = 0; }

    static std::string EveryKindFromPeer()
    {
        // A separate implementation writes the bytes, so a mistake shared by this project's reader
        // and writer cannot cancel out. The f64 and f32 elements are the bits of 2.5 and 1.5;
        // "extra" follows the 23 that have fields and must be ignored.
        return CodecPeer::Ask("msgpack-write",
                              {R"(["a",[228,184,173],true,f64:4004000000000000,"-12",9007199254740993,255,)"
                               R"(f32:3fc00000,"TRUE",[1,7],[[2,"x"],nil,[]],{"k":3},{"k":[[4]]},[[[5]],[]],)"
                               R"(<0382>,<>,<01>,1000,1000500,0,35000,5,[1,"b",{2:nil},<07>],"extra"])"})
            .at(0)
            .bytes;
    }

    // Milliseconds that the server's clock is ahead.
    std::atomic<int64_t>& offset = Qel::Corvane::Logic::ConnectManager::GameClient().DiffTimestamp;
};

TEST_F(DefineTest, DecodesEveryKindAsAnotherImplementationWritesIt)
{
    // Both times come to 990, as 1000 - 10 in whole seconds does; 1000000 - 10900 ms cut to
    // seconds would be 989. The zero in never and the duration of 35000 ms are not shifted.
    offset = 10900;
    // The number 2.5 becomes 2, and the bytes 03 82 become 3,-2 with the high bit as the sign.
    // 9007199254740993 is 2^53 + 1, which a double cannot hold, so a detour through floating point
    // would show.
    EXPECT_EQ(
        Define::Parse(EveryKind(), *MessagePack::Read(EveryKindFromPeer())).Write(),
        R"({"text":"a","codes":"中","flagText":"True","half":2,"digits":-12,"big":9007199254740993,)"
        R"("byte":255,"float":1.5,"flag":true,"struct":{"a":1,"b":"7"},"list":[{"a":2,"b":"x"},null,{}],)"
        R"("map":{"k":3},"mapList":{"k":[{"a":4,"b":null}]},"listList":[[{"a":5,"b":null}],[]],)"
        R"("position":"3,-2","nowhere":"","short":"0,0","times":990,"timestamp":990,"never":0,)"
        R"("duration":35,"none":null,"plain":[1,"b",{"2":null},[7]]})");
}

TEST_F(DefineTest, ATimeStaysWithinItsBitsWhateverTheClocksSay)
{
    // Taking away a negative offset adds an hour. 2147483647 + 3600 does not fit 32 bits, so the
    // result must stop at INT32_MAX instead of wrapping.
    offset = -3'600'000;
    EXPECT_EQ(Times("", "").Value(INT32_MAX).Write(), "2147483647");
    EXPECT_EQ(Timestamp("", "").Value(INT32_MAX * int64_t(1000)).Write(), "2147483647");
}

TEST_F(DefineTest, TheDurationsOfACommandIgnoreTheClockOffset)
{
    offset = 3'600'000;
    EXPECT_EQ(Decode(Corvane::DirectInfo::fields(), R"([21, "", "", 0, 0, false, 35000])")["coolTime"], 35);
}

TEST_F(DefineTest, NilElementsReadAsZeroOrNull)
{
    const std::vector<std::pair<Field, const char*>> cases = {
        {String("", ""), R"("")"},      {Int("", ""), "0"},
        {Boolean("", ""), "false"},     {Times("", ""), "0"},
        {Struct("", "", Pair), "null"}, {List("", "", Pair), "null"},
        {MapList("", "", Pair), "null"}};
    for (const auto& [field, expected] : cases)
        EXPECT_EQ(field.Value(nullptr).Write(), expected);
}

TEST_F(DefineTest, RefusesElementsThatDoNotFit)
{
    // 2147483648 and 256 lie one past their ranges. Text must be a whole number for an Int, so
    // "1.5" fails although the number 2.5 decodes to 2. 3000000000000 ms are too many seconds for
    // 32 bits and are refused, whereas a time pushed over by the offset is capped.
    const std::vector<std::pair<Field, const char*>> cases = {
        {Int("", ""), "2147483648"}, {Int("", ""), R"("1.5")"},     {Byte("", ""), "256"},
        {String("", ""), "[256]"},   {Boolean("", ""), R"("no")"},  {Float("", ""), R"("x")"},
        {Vector2("", ""), "null"},   {Vector2("", ""), R"("3,4")"}, {Struct("", "", Pair), "5"},
        {List("", "", Pair), "[5]"}, {Map("", "", Pair), "[]"},     {Timestamp("", ""), "3000000000000"}};
    for (const auto& [field, element] : cases)
        EXPECT_THROW(field.Value(Wire(element)), DataError) << element;
    EXPECT_THROW(Map("", "", Field::Int).Value(Value::Map({{1, 2}})), DataError);
}

TEST_F(DefineTest, ComputedFieldsKeepTheirSlotsAndAreComputedAgainOnRefresh)
{
    EXPECT_EQ(Decode(Computed(), "null").Write(), "null");
    EXPECT_EQ(Decode(Computed(), "[]").Write(), "{}");
    EXPECT_EQ(
        Decode(Computed(), "[1]").Write(),
        R"({"id":1,"row":null,"owned":0,"odd":null,"ids":null,"rows":null,"mode":3,"kept":"by hook","next":1})");

    // The "x" elements fill slots whose values come from elsewhere. They are skipped unread but
    // still counted, so the 4 reaches next.
    const Json record = Decode(Computed(), R"([2, "x", "x", "x", [2, 9], "x", "x", "x", 4])");
    SetTable("pairs", R"({"2": {"a": 5}})");
    SetRelation("user", R"({"2": 40})");
    // Id 9 has no row and gives null, and odd is left out because 2 is even. The Fix is not
    // applied again: next stays 4 + 1 = 5.
    EXPECT_EQ(
        Define::Refresh(Computed(), record).Write(),
        R"({"id":2,"row":{"a":5},"owned":40,"ids":[2,9],"rows":[{"a":5},null],"mode":3,"kept":"by hook","next":5})");
    EXPECT_EQ(Members(record, "row owned"), "[null,0]");
}

TEST_F(DefineTest, ARecordThatFailsLeavesTheRelationsAsTheyWere)
{
    const auto& user = Corvane::UserExtend::fields();
    // Relations may be stored only after the whole record or list has decoded. The second call
    // offers 70 before its last element fails, and the list offers 90 in a sound row before the 5;
    // storing while reading would leave one of them behind.
    Decode(user, R"(["", "", 0, {}, {"1": 50}])");
    EXPECT_THROW(Decode(user, R"(["", "", 0, {}, {"1": 70}, {}, {"2": 1}, "no legion"])"), DataError);
    EXPECT_THROW(Define::ParseList(user, Wire(R"([["", "", 0, {}, {"1": 90}], 5])")), DataError);
    EXPECT_EQ(RecordStores::GetRelationData("user", "1"), 50);
    EXPECT_TRUE(RecordStores::GetRelationData("prop").IsNone());
}

TEST_F(DefineTest, KeysRowsByOneOrTwoMembers)
{
    const Value rows = Wire(R"([[1, "x"], [1, "y"], [2, "x"]])");
    const auto decode = [](const Value& row) { return Define::Parse(Pair(), row); };
    // Keyed by a alone, the later of two rows with a = 1 wins. Keyed by a and then b, both survive
    // in nested maps.
    EXPECT_EQ(Members(Define::Map(rows, "a", decode), "1.b 2.b"), R"(["y","x"])");
    EXPECT_EQ(Members(Define::Map(rows, "a", "b", decode), "1.x.a 1.y.a 2.x.a 2.y"), R"([1,1,2,"missing"])");
}

TEST_F(DefineTest, MakesSampleRecords)
{
    EXPECT_EQ(Members(Define::Mock(EveryKind()), "text half flag struct list map position times"),
              R"(["123",0,true,{"a":0,"b":"sample"},[],{},"1,1",null])");
    // A false sample does not make the mock flag false, but a 0 is given back as it is, a number
    // even for a text field.
    EXPECT_EQ(Boolean("", "").Sample(false).Mock(), true);
    EXPECT_EQ(String("", "").Sample(0).Mock(), 0);
}

TEST_F(DefineTest, RegistersNestedFieldsAsReferenceData)
{
    Define::AddRef(Computed());
    EXPECT_THAT(Qel::RefData::GetRefList("dataKey"), testing::Contains("Computed-computed"));
    EXPECT_THAT(Qel::RefData::GetRefList("Computed"),
                testing::IsSupersetOf({"id-Id", "row-Row", "row.a-Row.A", "row.b-Row.B"}));
}

TEST_F(DefineTest, SurvivesDamagedRecords)
{
    const std::pair<SchemaOf, std::string> samples[] = {
        {EveryKind, EveryKindFromPeer()},
        {Corvane::UserUnitDetailInfo::fields,
         MessagePack::Write(Wire(R"(["u", 1, "", "", -1, 2, "", [[1, 2, [3], [["a", "b", "4"]]]], [[1, 2]],
             {"1": 2}, {}, {}, {}, [0, [1], 5000, 0, true, ""], 0, [1, 2, true], [5, 3, [["user", "1", 9]]]])"))}};
    for (const auto& [schema, sample] : samples)
    {
        int decoded = 0;
        Fuzz(sample, 5000, [&, schema = schema](const std::string& bytes) {
            const Result<Value> record = MessagePack::Read(bytes);
            try
            {
                // Damage may make reading fail, raise DataError or still leave a record; another
                // exception fails the test. A failed read has no value, so record is checked
                // first.
                decoded += record && Define::Refresh(schema(), Define::Parse(schema(), *record)).IsObject();
            }
            catch (const DataError&)
            {
            }
        });
        // If nothing decoded, the run would have tested little beyond refusals.
        EXPECT_GT(decoded, 0);
    }
}

}}
