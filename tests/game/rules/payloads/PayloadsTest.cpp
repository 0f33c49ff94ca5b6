/*
 * Checks the slot layout of payloads written to the wire and the reading of short ones sent by the
 * server. Writers fill an object and compare its whole value through Equivalent, so a moved or
 * missing slot fails. Readers take hand-built values, down to a map's readySustain field.
 */
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/rules/payloads/ExtendMaps.h"
#include "game/rules/payloads/InfoContent.h"
#include "game/rules/payloads/Logics.h"
#include "game/rules/payloads/Messages.h"
#include "game/rules/props/MapProp.h"

#include <gmock/gmock.h>

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using Qel::Corvane::Logic::SerializeInt::Int2Byte;
using testing::ElementsAre;

TEST(Payloads, InfoListsItsExtensionFirstAndSplitsTheHealth)
{
    const std::vector<int32_t> shares = {30, 70};
    InfoContent info;
    // Extend is called last, yet its key must come first. The shares are percentages of the 1000
    // health: 30 gives health_0 = 300 and 70 gives health_1 = 700.
    info.Move(1).Battle(1000, {}, shares).Extend({{"unitStatus", 5}});
    EXPECT_THAT(info.Keys(), ElementsAre("unitStatus", "visible", "health", "behaviors", "health_0",
                                         "health_1", "allHealths"));
    // Behaviors travel packed, so an empty set is the single byte 0x90, an empty MessagePack
    // array, not null.
    EXPECT_TRUE(Equivalent(info.Object(),
                           ValueArray{5, 1, 1000, Value::Bytes("\x90"), 300, 700, Wire::Values(shares)}));
    // A single share splits nothing, so neither health_0 nor allHealths is added.
    EXPECT_THAT(InfoContent().BattleBase({}, std::span(shares).first(1)).Keys(), ElementsAre("behaviors"));
}

TEST(Payloads, LogicsAndMapExtensionsKeepTheirSlotOrder)
{
    const Value cell = Int2Byte(1, 2), cells = ValueArray{cell}, none = Value::Array(0);
    const auto list = [](ValueArray item) { return Value(ValueArray{Value(std::move(item))}); };
    ExtendMap map;
    // One region fills two slots: its entry goes in the first and its cells in the fourth. The
    // second slot gets nothing here but is still written, as a packed empty list.
    map.AddRegion({1, 2}, std::vector<Vec2i>{{1, 2}}, 4);
    map.AddNode({1, 2}, "ore", 0);
    BuildLogic build;
    build.Type = 1;
    build.Create.Data = std::make_shared<BaseData>(DefineType::Build, 7);
    build.Create.Infos = none;
    build.Positions = {{1, 2}};
    build.Second = 30;
    build.DestroyEvent = 4;
    build.SuccessKey = "done";
    const std::pair<Value, ValueArray> cases[] = {
        {SearchLogic::Search({{1, 2}}).Object(), {cells}},
        {build.Object(), {1, cells, 30, 0, build.Create.Object(), nullptr, nullptr, 4, "done"}},
        {AttackLogic::Attack({{1, 2}}, TargetRange::Position).BindBehavior({{7, true}}).Object(),
         {true, false, 1, cells, list({7, true})}},
        {ListenLogic::Defend({{1, 2}}, {3}, true).Object(), {cells, 8, Value::Bytes("\3"), true}},
        {map.Object(),
         {Wire::Pack(list({cell, "region", 4})), Wire::Pack(none), Wire::Pack(list({cell, "ore", 0})),
          Wire::Pack(list({cell, cells}))}}};
    for (const auto& [written, wanted] : cases)
        EXPECT_TRUE(Equivalent(written, wanted)) << written.MaskedText();
}

TEST(Payloads, MessagesReadTheShortFormsOfTheServer)
{
    SkillMessage skill;
    // The third slot is left out, and DirectId must then read as 0.
    skill.Parse(ValueArray{Int2Byte(1, 2), 12});
    EXPECT_EQ(std::tuple(skill.Center, skill.SkillId, skill.DirectId), std::tuple(Vec2i{1, 2}, 12, 0));
    EXPECT_THROW(skill.Parse(ValueArray{"no cell", 12}), DataError);
    TouchMessage touch;
    touch.Parse(ValueArray{Int2Byte(1, 2), 7});
    EXPECT_EQ(std::tuple(touch.Center, touch.Number), std::tuple(Vec2i{1, 2}, 7));
    BuffMessage buff;
    buff.BuffId = 3;
    buff.ChangeList.emplace_back(Qel::Change(), ChangeMode::AB);
    BuffMessage read;
    read.Parse(buff.Object());
    EXPECT_EQ(std::tuple(read.BuffId, read.ChangeList.at(0).Mode), std::tuple(3, ChangeMode::AB));

    // Passes params through the map's stored field. Only a packed form yields a message; a plain
    // number or a null value gives an empty result instead of an error.
    const auto readied = [](Value params) {
        MapProp map;
        Value old;
        map.UpdateField("readySustain", ValueArray{1, std::move(params), 0, 0, false, ""}, old);
        return map.ReadyMessage();
    };
    const Value form = ValueArray{Int2Byte(1, 2), 3, ValueArray{Value(ValueArray{6, "u"})}, nullptr};
    EXPECT_EQ(readied(ValueArray{Wire::Pack(form)})->TargetList.at(0).Id.ToText(), "u");
    EXPECT_FALSE(readied(ValueArray{5}));
    EXPECT_FALSE(readied({}));
}
