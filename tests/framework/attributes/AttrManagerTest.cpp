/*
 * Loads attribute tables from short literal rows into an AttrManager and checks how ids, keys and
 * positions map to each other, with the data and battle subsets numbered apart from the whole
 * list. Broken rows go through Problem, which turns a DataError into its text so that the wording
 * can be compared. The second test fills the tables before it damages them, since it needs earlier
 * contents that have to survive.
 */
#include "framework/attributes/AttrManager.h"

#include "tests/support/Rows.h"

#include <gmock/gmock.h>

using namespace Qel;
using testing::ElementsAre;

namespace {

std::string Problem(std::function<void()> load)
{
    try
    {
        load();
    }
    catch (const DataError& error)
    {
        return error.what();
    }
    // Empty text means the load went through, so a comparison with a message also fails when
    // nothing was thrown.
    return "";
}

// The first flag puts an attribute into the data subset, the second into the battle subset: 30 is
// in both, 31 in data alone, 12 in battle alone.
constexpr std::string_view attrs = R"([[12, 2, "", false, true, 7], [30, 2, "attack", true, true, 0],
                                       [31, 2, "need", true, false, 9]])";

}

TEST(AttrManager, NumbersTheAttributesAndTheirSubsets)
{
    AttrManager manager;
    EXPECT_EQ(manager.AttrIndex(12), -1);
    EXPECT_EQ(manager.GetAttr(0), nullptr);
    manager.SetAttrs(Rows(attrs));

    EXPECT_EQ(manager.AttrLength(), 3);
    EXPECT_EQ(manager.AttrIndex("12"), 0);
    EXPECT_EQ(manager.AttrIndex(31), 2);
    EXPECT_EQ(manager.AttrId(1), 30);
    EXPECT_FALSE(manager.GetAttr(-1) || manager.GetAttr(3));
    EXPECT_THAT(manager.DataKeys(), ElementsAre("attack", "need"));
    EXPECT_THAT(manager.DataIndexs(), ElementsAre(1, 2));
    EXPECT_EQ(manager.DataIndex("need"), 1);
    EXPECT_EQ(manager.DataIndex(12), 0);
    EXPECT_EQ(manager.DataFromIndex(0), -1);
    // Attribute 12 has an empty key, so the text of its id stands in for it. Positions count
    // within the subset: "attack" is 1 here but 0 among the data keys.
    EXPECT_THAT(manager.BattleKeys(), ElementsAre("12", "attack"));
    EXPECT_EQ(manager.BattleIndex("attack"), 1);
    EXPECT_EQ(manager.BattleIndex("need"), -1);
    EXPECT_EQ(manager.BattleIndex("no such key"), -1);
    EXPECT_EQ(manager.AttrIdFromBattle(1), 30);
}

TEST(AttrManager, ABrokenTableIsToldAndTheEarlierOneStays)
{
    AttrManager manager;
    manager.SetAttrs(Rows(attrs));
    // Two rows with the id 5 load without complaint, unlike repeated ids in the attr and group
    // tables, which are refused below.
    manager.SetAttrGroups(Rows("[[5, 0, 1, null], [5, 0, 2, null]]"));
    manager.SetGroups(Rows(R"([[1, "burning"]])"));
    manager.SetBuffs(Rows("[[1, null, 0, 0, 0, null, 0, null, null, null, 0, 0, null, 0, 0, 0, 0, 0]]"));

    using testing::HasSubstr;
    EXPECT_EQ(Problem([&] { manager.SetAttrs(Rows(R"([[1, 2, "a", 0, 0, 0], [2, null, "b", 0, 0, 0]])")); }),
              "attr row 1: slot 1 type: nil is not an integer from 0 to 255");
    EXPECT_EQ(Problem([&] { manager.SetAttrs(Rows(R"([[1, 2, "a", 0, 0, 0], [1, 2, "b", 0, 0, 0]])")); }),
              "attr row 1: the id 1 is taken");
    // The empty key of id 2 becomes "2", which row 0 has already claimed as its written key.
    EXPECT_EQ(Problem([&] { manager.SetAttrs(Rows(R"([[1, 2, "2", 0, 0, 0], [2, 2, "", 0, 0, 0]])")); }),
              "attr row 1: the key 2 is taken");
    EXPECT_EQ(Problem([&] { manager.SetAttrGroups(Rows("[[1, 0, 1, [5]]]")); }),
              "attrGroup row 0: slot 3 logicList: item 0: a uint8 is not a row");
    EXPECT_EQ(Problem([&] { manager.SetGroups(Rows("[[1, 1], [1, 2]]")); }),
              "group row 1: the id 1 is taken");
    EXPECT_EQ(Problem([&] { manager.SetSkills(Rows("[null]")); }), "skill row 0: nil is not a row");
    EXPECT_THAT(Problem([&] { manager.SetBuffs(Rows("[[1, 2]]")); }), HasSubstr("buff row 0: slot 1 effect"));

    // The refused attr tables had a good row 0, so a load that replaced rows as it read them would
    // show here.
    EXPECT_EQ(manager.AttrIndex("attack"), 1);
    EXPECT_EQ(manager.GetAttrGroup(manager.GroupIndex(5))->varLength, 1) << "the first of two";
    EXPECT_EQ(manager.GetGroup(1)->Key, "burning");
    EXPECT_TRUE(manager.GetBuff(1));
    manager.SetGroups({});
    EXPECT_FALSE(manager.GetGroup(1));
}

TEST(AttrManager, ASubsetHolds256Attributes)
{
    const auto rows = [](int32_t count) {
        Value table;
        for (int32_t id = 0; id < count; id++)
            table.Append(ValueArray{id, uint8_t(2), nullptr, false, true, 0});
        return table;
    };
    AttrManager manager;
    // Ids 0 to 255 take the battle indexes 0 to 255; one more attribute would need 256, so row 256
    // is refused.
    manager.SetAttrs(rows(256));
    EXPECT_EQ(manager.BattleIndex(255), 255);
    EXPECT_THAT(Problem([&] { manager.SetAttrs(rows(257)); }), testing::StartsWith("attr row 256: "));
}
