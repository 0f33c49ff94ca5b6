/*
 * Checks how a build's list of timed buffs behaves when entries are added, run out, arrive from
 * the server or are picked for a fight. The fixture swaps in a small buff table and ties the list
 * to one build, so the effect of a buff can be read back from that build's attack. Times are whole
 * seconds counted from one moment taken at the start, and Wait moves the clock on from there. The
 * last case stands apart and checks names for sides and texts.
 */
#include "game/rules/battle/BattleBuff.h"

#include "framework/attributes/definitions/Buff.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/map/ChessData.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/client/network/Quorrin.h"
#include "game/rules/battle/Global.h"
#include "tests/support/RulesTest.h"

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using namespace Qel::Corvane::Logic;
using testing::ElementsAre;

namespace {

class Buffs : public RulesTest
{
protected:
    // 1 adds 5 to the attack and ticks every 2 s. 2, 3 and 4 share a group, at the levels 1, 2 and 2.
    Buffs()
    {
        std::string rows = R"([[1, "", 2, 0, 0, [[6, 5]], 0, null, null, null, 0, 0, null, 0, 0, 0, 0, 0])";
        for (const auto& [id, level] : {std::pair(2, 1), {3, 2}, {4, 2}})
            rows += Format(R"(, [{0}, "", 0, 0, 0, null, 0, null, null, null, 1, {1}, null, 0, 0, 0, 0, 0])",
                           id, level);
        SetTable("buff", rows + "]");
    }
    ~Buffs() override { ConnectManager::GameClient().DiffTimestamp = 0; }

    // One that ends in so many seconds; 0 is never.
    void Add(int32_t buffId, int32_t seconds)
    {
        BuffInfo info = BattleBuff::MakeBuff(buffId, build);
        info.StartTime = now;
        // The end is an absolute second, so the length is added to the start; 0 has to stay 0, or
        // an endless buff would be given an end.
        info.Time = seconds == 0 ? 0 : now + seconds;
        list.Add({&info, 1});
    }
    void Send(int32_t operation, int32_t no, Value entry)
    {
        UpdateExtendTotal total;
        // For an insertion the third slot is the end of the buff, for a batch deletion the moment
        // to compare ends with, both in server seconds.
        total.List.emplace_back(Value(ValueArray{0, operation, no, std::move(entry)}));
        build.AbilityProp.UpdateExtend("buffAbility", total, build.GetResult());
    }
    Value Entry(int32_t buffId, Value ownerId) const
    {
        return Wire::Pack(ValueArray{buffId, DefineType::BuildByte, std::move(ownerId), now, 0});
    }
    static std::vector<int32_t> Ids(const std::vector<BuffInfo>& infos)
    {
        std::vector<int32_t> ids;
        for (const BuffInfo& info : infos)
            ids.push_back(info.BuffId);
        return ids;
    }

    const int32_t now = static_cast<int32_t>(Clock::UnixSeconds());
    Build build{Vec2i{3, 4}};
    // Refers into the build, which must therefore be declared before it.
    BattleBuff& list = *build.AbilityProp.BuffAbilityExtend;
};

}

TEST_F(Buffs, OneEntryOfEachBuffCountsAndItsEffectOnce)
{
    // The later end stays whatever the order of adding, and 0 beats them all: 50 then 100 gives
    // 100, 100 then 0 gives 0.
    for (const auto& [first, second, kept] :
         {std::tuple(100, 50, 100), {50, 100, 100}, {0, 100, 100}, {100, 0, 0}})
    {
        list.Reset({});
        EXPECT_EQ(build.AbilityProp.Attr.Attack(), 0);
        Add(1, first);
        Add(1, second);
        EXPECT_EQ(list.Find(1)->Time, kept == 0 ? 0 : now + kept);
        EXPECT_EQ(build.AbilityProp.Attr.Attack(), 5);
    }
}

TEST_F(Buffs, IntervalsTickOnlyInARefreshThatDropsAnEntry)
{
    Add(1, 0);
    Add(2, 5);
    std::vector<int32_t> ticked;
    const auto refresh = [&] {
        return list.Refresh("buffAbility", [&](const Qel::Buff& buff) { ticked.push_back(buff.refInfo.id); });
    };
    Wait(4);
    // Two intervals of buff 1 have passed after 4 s, but no entry has ended, so nothing is
    // reported and nothing ticks.
    EXPECT_FALSE(refresh());
    Wait(1);
    // Reading the current buffs leaves out buff 2, which ended at second 5, but does not drop it;
    // the refresh below still has that to report.
    EXPECT_THAT(Ids(list.Current()), ElementsAre(1));
    EXPECT_TRUE(refresh()->IsChangeExtend("buffAbility"));
    EXPECT_THAT(ticked, ElementsAre(1));
}

TEST_F(Buffs, AFightTakesTheUngroupedAndTheFirstStrongestOfEachGroup)
{
    // Buff 99 has no row and drops out, while buff 1 is in no group, so both its entries go into
    // the fight.
    for (const int32_t id : {2, 4, 1, 99, 1})
        Add(id, 9);
    const std::vector<int32_t> innate = {3};
    // Buff 4 ties with the innate 3 at level 2, and the one from the list wins.
    EXPECT_THAT(Ids(BattleBuff::DistinctBuff(build, innate, list)), ElementsAre(1, 1, 4));

    const std::vector<std::string> attrs = {"attack"}, groups = {"shield"};
    const BuffResult shown = BattleBuff::GetBattleBuff(list, attrs, groups);
    EXPECT_EQ(shown.Time, now + 9);
    EXPECT_EQ(shown.Attrs.at(0).Value, 5);
    EXPECT_EQ(shown.Buffs.at(0).Level, 2);
}

TEST_F(Buffs, TheServerRemovesByOwnerAndByItsOwnClock)
{
    // The offset is in milliseconds: the server is 100 s ahead, so an end sent as now + 120 is
    // stored as now + 20.
    ConnectManager::GameClient().DiffTimestamp = 100'000;
    Send(DefineType::InsertExtend, now + 110, Entry(1, SerializeInt::Int2Byte(3, 4)));
    Send(DefineType::InsertExtend, now + 120, Entry(1, SerializeInt::Int2Byte(9, 9)));
    Send(DefineType::InsertExtend, now + 105, Entry(2, "u"));
    Send(DefineType::BatchDeleteExtend, now + 105, {});
    EXPECT_THAT(Ids(list.List), ElementsAre(1, 1));
    // The owner comes as a plain array here and as packed bytes above, and both must match the
    // build at (3, 4).
    Send(DefineType::DeleteExtend, 0, Entry(1, ValueArray{3, 4}));
    ASSERT_EQ(list.List.size(), 1u);
    EXPECT_EQ(list.List[0].Time, now + 20);
    EXPECT_THROW(Send(DefineType::InsertExtend, 0, "no entry"), DataError);
}

TEST_F(Buffs, TheServerRemovesNoInnateBuff)
{
    Value old;
    // Buff 1 is now innate and gives the attack of 5 by itself, so a sent copy may neither double
    // it nor take it away.
    build.AbilityProp.UpdateField(DefineType::BuffAbility, ValueArray{1}, old);
    const auto attackAfter = [&](int32_t operation, int32_t no, Value entry) {
        Send(operation, no, std::move(entry));
        return build.AbilityProp.Attr.Attack();
    };
    const Value sent = Entry(1, SerializeInt::Int2Byte(3, 4));
    EXPECT_EQ(attackAfter(DefineType::InsertExtend, 0, sent), 5);
    EXPECT_EQ(attackAfter(DefineType::DeleteExtend, 0, sent), 5);
    EXPECT_EQ(attackAfter(DefineType::BatchDeleteExtend, now, {}), 5);
}

TEST(Global, NamesSidesAndTexts)
{
    EXPECT_EQ(::Global::GetIdentity(DefineType::GoldIdentity), ::Identity::None);
    EXPECT_EQ(::Global::GetIdentityString(DefineType::SecondIdentity | DefineType::ThirdIdentity), "Green");
    EXPECT_EQ(::Global::GetName(::Identity::Red, ::Group::None), "language:红方势力Title");
    EXPECT_EQ(::Global::GetName(::Identity::Red, ::Group::Dark), "language:敌方势力Title");
    EXPECT_EQ(OVERLAY_TEXT_TYPE::Convert(5), "Cure");
    EXPECT_EQ(OVERLAY_TEXT_TYPE::Convert(-1), "Text");
}
