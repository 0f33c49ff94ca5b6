/*
 * Reads the rows for cards, tricks, characters, relation groups and challenge maps, and gathers
 * the config table into one object. The constructors take the slots by position through a
 * RowReader, so their calls follow the layout of the row and unused slots are skipped. Nested rows
 * such as features and start objects are built by their own constructors through List.
 * ChallengeMap goes one step further and derives its Ai number from the features it has read.
 */
#include "game/rules/tables/ProgressRows.h"

#include "engine/base/text/Format.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/tables/RowReader.h"

#include <charconv>

namespace Qel::MapData::Strategy {

namespace {

// Reads no further than the id, the first slot of a card entry; whatever follows it is left alone.
struct MapCard
{
    explicit MapCard(const Value& cells) : id(RowReader(cells).Integer("id")) {}

    int32_t id;
};

// The number must use up the whole text: "3" gives 3, while "3a", " 3", "+3", an empty text or a
// number beyond 32 bits throws. The 14 in the message is the place of the features slot in a
// challenge map row, counted from 0, so it has to follow any change of that layout.
int32_t BrainOf(const std::string& text)
{
    int32_t brain = 0;
    const char* last = text.data() + text.size();
    if (const auto [end, error] = std::from_chars(text.data(), last, brain);
        error != std::errc() || end != last)
        throw DataError(Format("slot 14 features: the value \"{0}\" of \"Ai\" is not a whole number", text));
    return brain;
}

}

Config::Row::Row(const Value& cells)
{
    RowReader row(cells);
    Key = row.AnyText("key");
    Values = row.Array("values");
}

Config::Config(const Value& rows)
{
    // Other keys are passed over, a missing key leaves its member at the default Value, and of two
    // rows with the same key the later one wins.
    for (const Row& row : RowReader::Items<Row>(rows, "config row"))
        if (row.Key == "account_xp")
            AccountXP = row.Values;
        else if (row.Key == "game_xp")
            GameXP = row.Values;
        else if (row.Key == "character_consume")
            CharacterConsume = row.Values;
}

RelationGroup::RelationGroup(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    Key = row.AnyText("key");
    Name = row.AnyText("name");
    Desc = row.AnyText("desc");
    Type = row.AnyText("type");
}

Card::Card(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    Name = row.AnyText("name");
    Desc = row.AnyText("desc");
    Icon = row.AnyText("icon");
    Quality = row.Integer("quality");
    Type = row.AnyText("type");
    Require = row.Raw("require");
    EffectText = row.Raw("effectText");
    // The member TargetEffect hides the type of the same name inside Card, so the type needs its
    // namespace here.
    TargetEffect = row.Record<Strategy::TargetEffect>("targetEffect");
}

Trick::Trick(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    Name = row.AnyText("name");
    Desc = row.AnyText("desc");
    Key = row.AnyText("key");
    Icon = row.AnyText("icon");
    Quality = row.Integer("quality");
    TargetEffect = row.Record<Strategy::TargetEffect>("targetEffect");
    EffectText = row.Raw("effectText");
}

CharacterTrick::CharacterTrick(const Value& cells)
{
    RowReader row(cells);
    TrickId = row.Integer("trick");
    Level = row.Integer("level");
}

Character::Character(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    Name = row.AnyText("name");
    Desc = row.AnyText("desc");
    Key = row.AnyText("key");
    Icon = row.AnyText("icon");
    Level = row.Integer("level");
    DirectId = row.Integer("directId");
    Effect = row.Record<StrategyEffect>("effect");
    Tricks = row.List<CharacterTrick>("tricks");
    UnitId = row.Integer("unitId");
    Consume = row.Array("consume");
    DirectDesc = row.AnyText("directDesc");
    SmallEffect = row.Record<TargetEffect>("smallEffect");
    MiddleEffect = row.Record<TargetEffect>("middleEffect");
    BigEffect = row.Record<TargetEffect>("bigEffect");
}

MapFeature::MapFeature(const Value& cells)
{
    RowReader row(cells);
    key = row.AnyText("key");
    value = row.AnyText("value");
}

MapInitConfig::MapInitConfig(const Value& cells)
{
    RowReader row(cells);
    DataType = row.Integer("dataType");
    // Has to be read at this point, because the slot stands between dataType and type; the
    // conversion to a vector can wait until the other slots are read.
    const std::string position = row.AnyText("position");
    Type = row.Integer("type");
    Identity = row.Integer("identity");
    Template = row.Integer("template");
    Params = row.Array("params");
    Position = Corvane::Logic::SerializeInt::String2Vector(position);
}

ChallengeMap::ChallengeMap(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    for (const char* name : {"icon", "no", "key", "name", "desc"})
        row.Skip(name);
    MapId = row.Integer("mapId");
    for (const char* name : {"require", "people", "unit", "recommend"})
        row.Skip(name);
    TimeOut = row.Integer("timeOut");
    row.Skip("successText");
    row.Skip("failText");
    FeatureList = row.List<MapFeature>("features");
    row.Skip("base");
    WinResult = row.Array("winResult");
    row.Skip("openReward");
    row.Skip("openRatio");
    // Keeps the ids in the order of the row, repeated ones included.
    for (const MapCard& card : row.List<MapCard>("cards"))
        CardList.push_back(card.id);
    LoseResult = row.Array("loseResult");
    InitConfigList = row.List<MapInitConfig>("initConfig");

    // Without an "Ai" feature the number stays 0, and with several the last one counts. Each of
    // them is parsed, so a malformed one throws even if a good one follows.
    for (const MapFeature& feature : FeatureList)
        if (feature.key == "Ai")
            Ai = BrainOf(feature.value);
}

}
