/*
 * Turns a JSON list of rows into MessagePack, with each row as a list of values by position.
 * PackTable replaces the rule words, brings the values into the form the game reads, and sends
 * each row through PackedRow. There the row is tried on its class, if its table has one, and on
 * the schema, before and after its slots are put in order.
 */
#include "tools/packer/Steps.h"

#include "engine/base/values/MessagePack.h"
#include "framework/attributes/AttrManager.h"
#include "framework/core/tables/NamedRows.h"
#include "game/rules/tables/DefineManager.h"
#include "tools/packer/RuleWords.h"
#include "tools/packer/SchemaRows.h"
#include "tools/packer/TableValue.h"

#include <algorithm>

namespace {

namespace Strategy = Qel::MapData::Strategy;

struct RowClass
{
    std::string_view table;
    void (*check)(const Value& row);
};

// Only the making of the row matters: a constructor that finds something wrong throws, and the row
// itself is dropped.
template <class Row>
constexpr void (*Check)(const Value&) = [](const Value& row) { Row made(row); };

// The constructor of the class names the slots of a row and checks them. The tables of the screens also have
// a schema, which does the same. Other tables are written by position.
constexpr RowClass rowClasses[] = {
    {"attr", Check<Qel::AttrInfo>},
    {"attrGroup", Check<Qel::AttrGroup>},
    {"buff", Check<Qel::Buff>},
    {"group", Check<Qel::Group>},
    {"skill", Check<Qel::Skill>},
    {"area", Check<Strategy::DefineArea>},
    {"build", Check<Strategy::DefineBuild>},
    {"buildTemplate", Check<Strategy::DefineBuildTemplate>},
    {"card", Check<Strategy::Card>},
    {"character", Check<Strategy::Character>},
    {"config", Check<Strategy::Config::Row>},
    {"direct", Check<Strategy::Direct>},
    {"item", Check<Strategy::DefineItem>},
    {"mapChallenge", Check<Strategy::ChallengeMap>},
    {"node", Check<Strategy::DefineNode>},
    {"relationGroup", Check<Strategy::RelationGroup>},
    {"trick", Check<Strategy::Trick>},
    {"unit", Check<Strategy::DefineUnit>},
    {"unitTemplate", Check<Strategy::DefineUnitTemplate>},
    {"unitTemplateGroup", Check<Strategy::DefineUnitTemplateGroup>},
};

// A null rowClass means that the table has no class here, and only the schema looks at the row.
Value PackedRow(std::string_view table, const Value& authored, const RowClass* rowClass)
{
    // Must exist before the two calls that name slots, since Positional then orders the row by
    // those names.
    Qel::NamedRows names;
    if (rowClass)
        rowClass->check(authored);
    SchemaRows::NameSlots(table, authored);
    const Value row = names.Positional(authored);
    if (!row.IsArray())
        row.Refuse("a list of values, as rows are");
    SchemaRows::Check(table, row);
    return row;
}

}

// Rows of values as MessagePack.
void PackTable(SourceFile& file)
{
    JsonPlaces places;
    const Json table = file.ReadJson(&places);
    if (table.IsMissing())
        return;
    if (!table.IsArray())
        return file.Mistake("a table must be a list of rows");

    ReplaceRuleWords(file, places, table);
    // Through its bytes, so that each integer has the kind that the game will see.
    const Value authored = *MessagePack::Read(MessagePack::Write(TableValue(table)));
    const auto known = std::ranges::find(rowClasses, file.Name(), &RowClass::table);
    ValueArray rows;
    // The try stands inside the loop, so that one bad row is noted with its line and the rest are
    // still checked. Rows keep their order, so i finds the line in the JSON as well.
    for (size_t i = 0; i < authored.Size(); i++)
        try
        {
            rows.push_back(
                PackedRow(file.Name(), authored.At(i), known == std::end(rowClasses) ? nullptr : known));
        }
        catch (const DataError& error)
        {
            file.Mistake("line " + std::to_string(places.LineOf(table, i)) + ": " + error.what());
        }
    file.Add(AssetKind::Text, MessagePack::Write(Value(std::move(rows))));
}
