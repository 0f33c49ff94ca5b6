/*
 * Picks the rule tables out of the packed assets, checks their rows and writes them into a zip.
 * CheckRuleTables first collects the row ids of all tables, because a row may name a row of a
 * table that comes later, and then checks table by table. For each row a NamedIds gathers the ids
 * it refers to, partly from the raw cells and partly from the game's own row types, and each one
 * missing from the collected ids is a mistake. The checks read the packed bytes; the authored JSON
 * only supplies line numbers.
 */
#include "tools/packer/RuleTables.h"

#include "engine/base/codecs/ZipWriter.h"
#include "engine/base/files/Files.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Text.h"
#include "engine/base/values/MessagePack.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/tables/DefineManager.h"

#include <set>
#include <span>

namespace {

namespace Strategy = Qel::MapData::Strategy;
using Strategy::DefineManager;

// The ids that one row names, each with the table that must have it.
class NamedIds
{
public:
    // A set, so an id that a row names twice is told once.
    std::set<std::pair<std::string, int32_t>> ids;

    void Add(std::string_view table, int32_t id) { ids.emplace(table, id); }
    // For fields in which zero stands for no reference. Where Add is used directly, a zero must
    // exist as a row like any other id.
    void AddUnlessZero(std::string_view table, int32_t id)
    {
        if (id != 0)
            Add(table, id);
    }

    // Effects and amounts name their table themselves, at any depth: ["buff", 3, 0], ["user", 1, 600].
    void AddEntries(const Value& cell)
    {
        if (!cell.IsArray())
            return;
        // ["user", 1, 600] adds row 1 of "relationGroup", while ["buff", 3, 0] adds row 3 of
        // "buff". Lists of other kinds add nothing themselves, but their items are still searched.
        if (cell.Size() >= 3 && cell.At(0).IsText() && cell.At(1).IsInteger())
        {
            const std::string_view kind = cell.At(0).TextView();
            if (kind == "attr" || kind == "buff" || kind == "direct" || kind == "user")
                Add(kind == "user" ? "relationGroup" : kind, cell.At(1).ToInt32());
        }
        for (const Value& item : cell.Items())
            AddEntries(item);
    }

    void Add(const Qel::AttrGroup& group)
    {
        for (const Qel::AttrLogic& logic : group.logicList)
        {
            // Only targets below Var use the index as the id of an attribute. A logic without
            // conditions still adds its operands.
            for (const Qel::AttrCondition& condition : logic.conditionList.value_or(Qel::AttrConditionList()))
                if (condition.target < Qel::AttrConditionTarget::Var)
                    Add("attr", condition.index);
            // The operands 0 and 1 are attributes of the two sides.
            for (const Qel::AttrCompute& compute : logic.computeList)
                if (compute.target <= 1)
                    Add("attr", compute.value);
        }
    }
    void Add(const Qel::Skill& skill) { AddRules(skill.attrEvent, {&skill.casterAttr, &skill.targetAttr}); }
    void Add(const Qel::Buff& buff)
    {
        // The define and the group list of a buff both point into the table "group".
        AddRules(buff.attrEvent, {&buff.attrEffect, &buff.casterAttr, &buff.targetAttr});
        AddUnlessZero("group", buff.define);
        for (const int32_t id : buff.group)
            Add("group", id);
    }
    void Add(const Strategy::DefineBuildTemplate& row)
    {
        Add("build", row.BuildId);
        AddUnlessZero("character", row.CharacterId);
    }
    void Add(const Strategy::DefineUnitTemplate& row) { Add("unit", row.UnitId); }
    void Add(const Strategy::DefineUnitTemplateGroup& row)
    {
        for (const Strategy::TemplateSetting& entry : row.List)
            Add("unitTemplate", entry.Id);
    }
    void Add(const Strategy::Card& card) { AddTargets(card.TargetEffect); }
    void Add(const Strategy::Trick& trick) { AddTargets(trick.TargetEffect); }
    void Add(const Strategy::Character& character)
    {
        AddUnlessZero("direct", character.DirectId);
        Add("unit", character.UnitId);
        for (const Strategy::CharacterTrick& trick : character.Tricks)
            Add("trick", trick.TrickId);
        for (const auto* effects : {&character.SmallEffect, &character.MiddleEffect, &character.BigEffect})
            AddTargets(*effects);
    }
    void Add(const Strategy::ChallengeMap& map)
    {
        for (const int32_t id : map.CardList)
            Add("card", id);
        // Only placed buildings are looked up, and by their template, not by their build id.
        for (const Strategy::MapInitConfig& placed : map.InitConfigList)
            if (placed.DataType == Strategy::DefineType::BuildByte)
                Add("buildTemplate", placed.Template);
    }
    void Add(const Strategy::Direct& direct)
    {
        AddUnlessZero("skill", direct.SkillId);
        if (direct.TransmitSetting)
            Add("direct", direct.TransmitSetting->DirectId);
        // The key of each entry tells the kind of its ids, which decides the table they are sought
        // in.
        for (const auto& [dataType, targets] : direct.TargetSelect)
            for (const int32_t id : targets)
                AddTarget(dataType, id);
        // What the slots of Default mean depends on the release. On a map area, slot 1 is an area
        // that must exist, slot 3 a direct and slot 4 a buff, so slots 1, 3 and 4 holding 7, 0 and
        // 9 name area 7 and buff 9. Other releases of a skill have their buff in slot 1. A direct
        // that releases no skill has these slots left unread.
        if (direct.ReleasesSkill() && direct.ReleaseType == Strategy::ReleaseType::MapArea)
        {
            Add("area", direct.DefaultAt(1).ToInt32());
            AddUnlessZero("direct", direct.DefaultAt(3).ToInt32());
            AddUnlessZero("buff", direct.DefaultAt(4).ToInt32());
        }
        else if (direct.ReleasesSkill() && direct.Default.size() > 1)
            AddUnlessZero("buff", direct.Default[1].ToInt32());
    }

private:
    // The effect lists come as pointers, since an initializer_list cannot hold references and
    // would copy them.
    void AddRules(const Qel::AttrEventList& events, std::initializer_list<const Qel::AttrEffectList*> lists)
    {
        for (const Qel::AttrEvent& event : events.attrEvents)
            for (const Qel::AttrAddition& addition : event.list)
                Add("attrGroup", addition.groupIndex);
        for (const Qel::AttrEffectList* list : lists)
            for (const Qel::AttrEffect& effect : list->attrEffects)
                Add("attr", effect.index);
    }
    // Kinds other than build, unit and area are passed over, and so is the id zero.
    void AddTarget(int32_t dataType, int32_t id)
    {
        if (dataType == Strategy::DefineType::BuildByte)
            AddUnlessZero("build", id);
        else if (dataType == Strategy::DefineType::UnitByte)
            AddUnlessZero("unit", id);
        else if (dataType == Strategy::DefineType::AreaByte)
            AddUnlessZero("area", id);
    }
    void AddTargets(const Strategy::TargetEffect& effects)
    {
        // Only the keys of the inner map matter here: they are the ids of the targets.
        for (const auto& [dataType, byId] : effects.Targets)
            for (const auto& target : byId)
                AddTarget(dataType, target.first);
    }
};

template <class Row>
void AddIdsOf(const Value& cells, NamedIds& named)
{
    // Builds the row from its cells, and its type picks the overload of Add. As a plain function
    // it fits into the map below.
    named.Add(Row(cells));
}

// Keyed by table name. A row type with references needs both an overload of Add and an entry here;
// for tables that are not listed, only AddEntries looks for ids.
const std::map<std::string_view, void (*)(const Value&, NamedIds&)> idReaders = {
    {"attrGroup", AddIdsOf<Qel::AttrGroup>},
    {"skill", AddIdsOf<Qel::Skill>},
    {"buff", AddIdsOf<Qel::Buff>},
    {"buildTemplate", AddIdsOf<Strategy::DefineBuildTemplate>},
    {"unitTemplate", AddIdsOf<Strategy::DefineUnitTemplate>},
    {"unitTemplateGroup", AddIdsOf<Strategy::DefineUnitTemplateGroup>},
    {"card", AddIdsOf<Strategy::Card>},
    {"trick", AddIdsOf<Strategy::Trick>},
    {"character", AddIdsOf<Strategy::Character>},
    {"challengeMap", AddIdsOf<Strategy::ChallengeMap>},
    {"direct", AddIdsOf<Strategy::Direct>},
};

// A row's id is its first slot.
std::set<std::pair<std::string, int32_t>> AllRowIds(const std::vector<RuleTable>& tables)
{
    std::set<std::pair<std::string, int32_t>> ids;
    for (const RuleTable& table : tables)
    {
        // The bytes must be valid MessagePack, as the result is used without a test. Rows whose
        // first slot is no integer are left out, so no reference can match them.
        const Value rows = *MessagePack::Read(table.bytes);
        for (const Value& row : rows.Items())
            if (row.At(0).IsInteger())
                ids.emplace(table.name, row.At(0).ToInt32());
    }
    return ids;
}

// What is wrong with where a row stands in its table; empty if nothing is.
std::string FaultOfPlace(std::string_view table, std::span<const Value> rows, size_t place)
{
    const Value& row = rows[place];
    // The place counts from 0: the third row of "character" must have the id 2, the third of
    // "challengeMap" the id 3.
    const auto count = [place](int32_t first, int32_t id) {
        const int32_t due = first + int32_t(place);
        return id == due ? "" : Format("the ids count from {0}, so this row must have {1}", first, due);
    };
    if (table == "character")
        return count(0, Strategy::Character(row).Id);
    if (table == "challengeMap")
        return count(1, Strategy::ChallengeMap(row).Id);
    // Looks at the final row alone; cards before it may have effects.
    if (table == "card" && place + 1 == rows.size() && !Strategy::Card(row).TargetEffect.Targets.empty())
        return "the last card is never drawn, so it must have no effect";
    return {};
}

void CheckRuleTable(const std::string& path, const RuleTable& table,
                    const std::set<std::pair<std::string, int32_t>>& known, Mistakes& mistakes)
{
    // Fills the game's shared manager. A DataError thrown here or further down leaves the rest of
    // this table unchecked.
    DefineManager::single().LoadResource(table.name, table.bytes);

    // Lines are found by row number, so the authored rows must stand in the same order as the
    // packed ones.
    JsonPlaces places;
    const Result<std::string> text = Files::Read(path);
    const Result<Json> authored = Json::Parse(text ? *text : "[]", &places);
    const Value rows = *MessagePack::Read(table.bytes);
    std::set<int32_t> ids;
    // A row with a repeated id is told for that alone, not for its place as well. The ids it names
    // are checked in either case.
    for (size_t i = 0; i < rows.Size(); i++)
    {
        // The game would only ever find the first of them.
        if (const Value& id = rows.At(i).At(0); id.IsInteger() && !ids.insert(id.ToInt32()).second)
            mistakes.Add(path, Format("line {0}: another row has the id {1} too", places.LineOf(*authored, i),
                                      id.ToInt32()));
        else if (const std::string fault = FaultOfPlace(table.name, rows.Items(), i); !fault.empty())
            mistakes.Add(path, Format("line {0}: {1}", places.LineOf(*authored, i), fault));
        // Starts empty for each row, so that a missing id is told at the line of the row that
        // names it.
        NamedIds named;
        named.AddEntries(rows.At(i));
        if (const auto reader = idReaders.find(table.name); reader != idReaders.end())
            reader->second(rows.At(i), named);
        for (const auto& id : named.ids)
            if (!known.contains(id))
                mistakes.Add(path, Format("line {0}: the table {1} has no row with the id {2}",
                                          places.LineOf(*authored, i), id.first, id.second));
    }
}

}

std::vector<RuleTable> RuleTablesOf(const std::vector<PackEntry>& assets)
{
    std::vector<RuleTable> tables;
    // The result follows the order of TableNames, and names match whatever their case. A table
    // without an asset is left out, so references to it are told as missing rows.
    for (const std::string_view name : DefineManager::TableNames())
        for (const PackEntry& asset : assets)
            if (asset.kind == AssetKind::Text &&
                Text::Lower(asset.name) == Text::Lower(DefineManager::AssetOf(name)))
                tables.push_back({name, asset.bytes});
    return tables;
}

void CheckRuleTables(const std::string& content, const std::vector<RuleTable>& tables, Mistakes& mistakes)
{
    const auto known = AllRowIds(tables);
    for (const RuleTable& table : tables)
    {
        const std::string path = Format("{0}/tables/{1}.json", content, DefineManager::AssetOf(table.name));
        // Caught table by table, so a broken one is told under its own path and the others are
        // still checked.
        try
        {
            CheckRuleTable(path, table, known, mistakes);
        }
        catch (const DataError& error)
        {
            mistakes.Add(path, error.what());
        }
    }
}

std::string DataZipOf(const std::vector<RuleTable>& tables)
{
    std::vector<Zip::Entry> entries;
    // The table "card" becomes the entry "card.bytes", named after the table and not after its
    // asset.
    for (const RuleTable& table : tables)
        entries.push_back({std::string(table.name) + ".bytes", table.bytes});
    return Zip::Write(entries);
}
