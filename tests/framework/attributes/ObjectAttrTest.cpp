/*
 * Checks the objects that hold attribute values against the table of an AttrManager: the full set,
 * the battle subset and the data view. It also covers effects, which add to such values, and
 * Change, which travels as a row and is reused through a pool. Reads and writes that miss do not
 * throw but answer 0 or do nothing and leave a line in the log, which Log::Capture counts.
 */
#include "engine/base/Log.h"
#include "framework/attributes/AttrManager.h"
#include "framework/attributes/Change.h"
#include "framework/attributes/ObjectData.h"
#include "framework/attributes/definitions/AttrEffect.h"
#include "tests/support/Rows.h"

#include <gmock/gmock.h>

using namespace Qel;
using testing::ElementsAre;

namespace {

std::shared_ptr<const AttrManager> Manager()
{
    auto manager = std::make_shared<AttrManager>();
    manager->SetAttrs(Rows(R"([[5, 2, "need", false, false, 7], [6, 2, "health", true, true, 7],
                               [30, 2, "attack", true, true, 0]])"));
    return manager;
}

}

TEST(ObjectAttr, StartsWithDefaultsAndPairs)
{
    const auto manager = Manager();
    const ObjectAttr full(Rows("[99, 5, 30, 9, 30]"), manager);
    // Id 99 is unknown and the last 30 has no value after it, so both are passed over. "health"
    // starts at its default 7, while "need", in neither subset, stays 0 despite its own 7.
    EXPECT_THAT(full.Data(), ElementsAre(0, 7, 9));
    const ObjectBattleAttr battle(Rows("[5, 1, 30, 12, 6, 0]"), manager);
    EXPECT_THAT(battle.Data(), ElementsAre(0, 12));
    // Zero values are left out of the row, so "health" does not appear.
    EXPECT_THAT(battle.Object(), ElementsAre(30, 12));
    // Takes the position in the whole table, where "attack" is 2, not its battle position 1.
    EXPECT_EQ(battle.GetWithIndex(2), 12);
    EXPECT_EQ(battle.Get("attack"), 12);
    // Without pairs even the defaults are not applied.
    EXPECT_THAT(ObjectAttr(manager).Data(), ElementsAre(0, 0, 0));
    EXPECT_THROW(ObjectAttr(Rows(R"([6, "7"])"), manager), DataError);
}

TEST(ObjectAttr, WhatItDoesNotHoldReadsNothing)
{
    const auto manager = Manager();
    ObjectAttr full(manager);
    ObjectBattleAttr battle(manager);
    const Log::Capture log;
    EXPECT_EQ(full.GetWithIndex(-1), 0);
    full.Set(3, 5);
    EXPECT_EQ(log.Count("ObjectAttr -1 not exist"), 1u);
    EXPECT_EQ(log.Count("ObjectAttr 3 not exist"), 1u);
    EXPECT_EQ(battle.GetWithIndex(0), 0);
    // Id 5 exists but is no battle attribute. Its battle index is -1, and the log names that index
    // rather than the id; the read of position 0 above misses the same way.
    battle.SetWithId(5, 1);
    EXPECT_EQ(log.Count("ObjectBattleAttr -1 not exist"), 2u);
}

TEST(ObjectAttr, MergesAndCopies)
{
    const auto manager = Manager();
    ObjectAttr a(manager);
    a.CopyFrom(std::vector{1, INT32_MAX, 1});
    ObjectAttr b(manager);
    // Shorter than the table, so the third value stays 0.
    b.CopyFrom(std::vector{0, 1});
    a.Merge(b);
    // Merging adds value by value, and INT32_MAX plus 1 wraps round to INT32_MIN.
    EXPECT_THAT(a.Data(), ElementsAre(1, INT32_MIN, 1));
    ObjectBattleAttr battle(manager);
    // A full set does not fit the battle subset. The copy is refused before anything is written,
    // as the zeros below show.
    EXPECT_THROW(battle.CopyFrom(a), std::logic_error);
    EXPECT_THAT(battle.Data(), ElementsAre(0, 0));
}

TEST(ObjectData, AddressesDataAttributes)
{
    ObjectAttr attr(Rows("[30, 12]"), Manager());
    ObjectData data(attr);
    // Counts "health" and "attack" alone, so position 1 here is position 2 in the attribute table.
    EXPECT_EQ(data.Length(), 2);
    EXPECT_EQ(data.Get(1), 12);
    data.Set("health", 3);
    EXPECT_EQ(data.ToString(), "data->[0:3][1:12]");
    const Log::Capture log;
    EXPECT_EQ(data.Get("need"), 0);
    EXPECT_EQ(log.Count("ObjectData -1 not exist"), 1u);
}

TEST(AttrEffectList, AddsAmountsAndTakesThemOff)
{
    ObjectBattleAttr attr(Manager());
    const AttrEffectList effects(Rows("[[30, 3]]"));
    effects.Effect(attr, 2);
    EXPECT_EQ(attr.Get("attack"), 6);
    // Taking an effect off means applying it with the negated amount: 3 times 2 gives 6, and 3
    // times -2 brings it back to 0.
    effects.Effect(attr, -2);
    EXPECT_EQ(attr.Get("attack"), 0);
    EXPECT_TRUE(Equivalent(effects.ToObject(), Rows("[[30, 3]]")));
}

TEST(Change, TravelsAsARow)
{
    const Change::Holder parsed = Change::Parse(Rows("[4, 2, null, [5, 7]]"));
    EXPECT_EQ(parsed->type, ChangeType::SubAttr);
    // The last cell is a list, and value is its first number; the nil list in front of it is
    // written back as an empty one.
    EXPECT_EQ(parsed->value, 5);
    EXPECT_TRUE(Equivalent(parsed->Object(), Rows("[4, 2, [], [5, 7]]")));
    EXPECT_TRUE(Equivalent(Change::Parse(Rows("[4, 2, [8], []]"))->Object(), Rows("[4, 2, [8], []]")));

    Change::Holder used = Change::Make();
    used->Bind(ChangeType::AddHealth, 9, 1);
    used->specialList.push_back(3);
    used->times = 2;
    EXPECT_TRUE(Equivalent(used->Object(), Rows("[1, 5, [3], [9]]")));
    const Change* object = used.Get();
    used.Return();
    const Change::Holder fresh = Change::Make();
    // An assertion, because the checks below prove a reset only if this is the very object that
    // was filled above. The old pointer is compared and not read through.
    ASSERT_EQ(fresh.Get(), object) << "the pool makes a new one each time";
    EXPECT_TRUE(Equivalent(fresh->Object(), Rows("[0, 0, [], [0]]")));
    EXPECT_EQ(fresh->times, 0);
}
