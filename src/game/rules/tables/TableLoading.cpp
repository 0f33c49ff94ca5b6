/*
 * Fills the DefineManager and the attribute registry from MessagePack tables. LoadResources takes
 * the entries of a zip, or else the assets, and hands them to LoadResource, which decodes the rows
 * and passes them to SetTable. The list in TableLoaders then gives the install function for the
 * table name. The attribute tables must go in before the rest, whose effect cells need them, and
 * both ways of loading keep to that order.
 */
#include "game/rules/tables/DefineManager.h"

#include "engine/base/Log.h"
#include "engine/base/values/MessagePack.h"
#include "framework/core/LogTools.h"
#include "framework/core/tables/RowReader.h"
#include "framework/shell/content/Resource.h"
#include "framework/shell/services/Manager.h"
#include "game/rules/battle/BattleManager.h"

namespace Qel::MapData::Strategy {

namespace {

struct TableLoader
{
    std::string_view table;
    // The tag of its rows in the log; empty for the tables of the attribute registry, which logs them itself.
    std::string_view tag;
    // A plain function pointer, which lets the list of loaders be constexpr. The Install templates
    // carry their target as a template argument instead of capturing it.
    void (*install)(DefineManager& manager, std::string_view tag, const Value& rows);
};

// Directs name builds, units and areas by id and objects name them by key, so neither may be ambiguous.
template <class Row>
constexpr bool isTargetRow =
    std::same_as<Row, DefineBuild> || std::same_as<Row, DefineUnit> || std::same_as<Row, DefineArea>;

// Compares each row with those before it; a match in either field is enough. If rows 1 and 3 of a
// table "build" share a key but not an id, the error reads "build row 3: row 1 has the same id or
// key", counted from 0.
template <class Row>
void RefuseRepeatedRows(std::string_view table, const std::vector<Row>& rows)
{
    for (size_t i = 0; i < rows.size(); i++)
        for (size_t earlier = 0; earlier < i; earlier++)
            if (rows[earlier].Id == rows[i].Id || rows[earlier].Key == rows[i].Key)
                throw DataError(Format("{0} row {1}: row {2} has the same id or key", table, i, earlier));
}

// The order of the branches matters: builds and areas are KeyedRows too, so behind the second test
// they would be logged without their id.
template <class Row>
void LogLoadedRow(std::string_view tag, const Row& row, const Value& cells)
{
    if constexpr (std::same_as<Row, DefineBuild> || std::same_as<Row, DefineArea>)
        LogTools::Data("Load", tag, "{0} {1} {2}", row.Id, row.Key, cells);
    else if constexpr (std::derived_from<Row, KeyedRow> || std::same_as<Row, DefineBuildTemplate> ||
                       std::same_as<Row, DefineUnitTemplate>)
        LogTools::Data("Load", tag, "{0} {1}", row.Key, cells);
    else if constexpr (std::same_as<Row, DefineUnitTemplateGroup>)
        LogTools::Data("Load", tag, "{0}->{1}", row.Id, cells);
    else
        LogTools::Data("Load", tag, "{0} {1}", row.Id, cells);
}

// Parses and checks all rows before Install, so a bad row throws while the table still has its
// former content. The log pairs row i with cell i and so relies on Items keeping the order of the
// cells.
template <class Row>
void InstallRows(DesignTable<Row>& table, std::string_view tag, const Value& cells)
{
    std::vector<Row> rows = RowReader::Items<Row>(cells, std::string(table.Name()) + " row");
    if constexpr (isTargetRow<Row>)
        RefuseRepeatedRows(table.Name(), rows);
    for (size_t i = 0; i < rows.size(); i++)
        LogLoadedRow(tag, rows[i], cells.At(i));
    table.Install(std::move(rows));
}

// Each table member makes its own function with the signature that TableLoader::install asks for.
template <auto table>
void InstallOwnTable(DefineManager& manager, std::string_view tag, const Value& rows)
{
    InstallRows(manager.*table, tag, rows);
}

// Manager and tag go unused, because these rows belong to the registry reached through the
// BattleManager.
template <void (AttrManager::*set)(const Value&)>
void InstallAttrTable(DefineManager&, std::string_view, const Value& rows)
{
    (BattleManager::single().*set)(rows);
}

// Removes each ".bytes", so "unit.bytes" becomes "unit", and a name without it comes back as it
// is. Folders stay: "a/unit.bytes" gives "a/unit", which matches no loader.
std::string TableNameOf(std::string_view entry)
{
    constexpr std::string_view extension = ".bytes";
    std::string name(entry);
    for (size_t at; (at = name.find(extension)) != std::string::npos;)
        name.erase(at, extension.size());
    return name;
}

}

struct TableLoaders
{
    // Replaces the whole Config, so a value whose key is absent from the new rows goes back to its
    // default.
    static void InstallConfig(DefineManager& manager, std::string_view, const Value& rows)
    {
        manager.config = Config(rows);
    }

    // These come first: the effect cells of the others need the attributes.
    static constexpr size_t attrTables = 5;
    // IsAttrTable goes by position: indexes 0 to 4 are attribute tables and "build" at 5 is the
    // first that is not. Another attribute table has to stand among the first ones, and attrTables
    // must grow with it.
    static constexpr TableLoader all[] = {
        {"group", "", InstallAttrTable<&AttrManager::SetGroups>},
        {"skill", "", InstallAttrTable<&AttrManager::SetSkills>},
        {"buff", "", InstallAttrTable<&AttrManager::SetBuffs>},
        {"attr", "", InstallAttrTable<&AttrManager::SetAttrs>},
        {"attrGroup", "", InstallAttrTable<&AttrManager::SetAttrGroups>},
        {"build", "Build", InstallOwnTable<&DefineManager::builds>},
        {"buildTemplate", "BuildTemplate", InstallOwnTable<&DefineManager::buildTemplates>},
        {"unit", "Unit", InstallOwnTable<&DefineManager::units>},
        {"unitTemplate", "UnitTemplate", InstallOwnTable<&DefineManager::unitTemplates>},
        {"unitTemplateGroup", "UnitTemplateGroup", InstallOwnTable<&DefineManager::unitTemplateGroups>},
        {"node", "Node", InstallOwnTable<&DefineManager::nodes>},
        {"item", "Item", InstallOwnTable<&DefineManager::items>},
        {"area", "Area", InstallOwnTable<&DefineManager::areas>},
        {"direct", "Direct", InstallOwnTable<&DefineManager::directs>},
        {"relationGroup", "RelationGroup", InstallOwnTable<&DefineManager::relationGroups>},
        {"config", "", InstallConfig},
        {"card", "Card", InstallOwnTable<&DefineManager::cards>},
        {"trick", "Trick", InstallOwnTable<&DefineManager::tricks>},
        {"character", "Character", InstallOwnTable<&DefineManager::characters>},
        {"challengeMap", "challengeMap", InstallOwnTable<&DefineManager::challengeMaps>},
    };

    // The match is exact, case included. LoadResource and SetTable take null as a reason to skip
    // the table, not as an error.
    static const TableLoader* Find(std::string_view table)
    {
        const auto found = std::ranges::find(all, table, &TableLoader::table);
        return found == std::end(all) ? nullptr : found;
    }
    static bool IsAttrTable(std::string_view table)
    {
        const TableLoader* loader = Find(table);
        return loader && loader < all + attrTables;
    }
};

std::vector<std::string_view> DefineManager::TableNames()
{
    std::vector<std::string_view> names;
    for (const TableLoader& loader : TableLoaders::all)
        names.push_back(loader.table);
    return names;
}

// One table has an asset of another name. LoadResourcesInAsset looks it up by that name but loads
// it under the table's own.
std::string_view DefineManager::AssetOf(std::string_view table)
{
    return table == "challengeMap" ? "mapChallenge" : table;
}

void DefineManager::LoadResources()
{
    // The exchange sets the flag and gives its old value, so only the first call goes on.
    if (std::exchange(loaded, true))
        return;
    // Copies are gathered first, because loading must wait until the entries are in a usable
    // order.
    std::vector<std::pair<std::string, std::string>> entries;
    if (!Manager::LoadDataWithZip(
            [&](const std::string& name, const std::string& bytes) { entries.emplace_back(name, bytes); }))
    {
        // Entries gathered before the failure are dropped; none of them has been installed yet.
        LoadResourcesInAsset();
        return ::Log::Info("Load Resources in Asset success");
    }
    // Entries unit, buff, build, attr become buff, attr, unit, build: the attribute tables move
    // forward and both groups keep their own order.
    std::ranges::stable_partition(
        entries, [](const auto& entry) { return TableLoaders::IsAttrTable(TableNameOf(entry.first)); });
    for (const auto& [name, bytes] : entries)
        LoadResource(name, bytes);
    ::Log::Info("Load Resources in Stream success");
}

void DefineManager::LoadResourcesInAsset()
{
    // Four of them are only for the screens, but the game cannot run without them either.
    for (const std::string_view table :
         {"group", "skill", "buff",         "attr", "attrGroup", "build",         "buildTemplate", "node",
          "area",  "unit",  "unitTemplate", "item", "direct",    "relationGroup", "config",        "science",
          "power", "equip", "prop",         "card", "trick",     "character",     "challengeMap"})
    {
        const std::optional<std::string_view> bytes = Resource::LoadText(AssetOf(table));
        // Ends the loading at the first gap; the tables before it in the list are installed by
        // then.
        if (!bytes)
            throw DataError(Format("the table {0} is missing", AssetOf(table)));
        LoadResource(table, *bytes);
    }
}

// Names without a loader are dropped before decoding, so "science" has to exist as an asset but
// its content is not examined.
void DefineManager::LoadResource(std::string_view name, std::string_view data)
{
    const std::string table = TableNameOf(name);
    if (!TableLoaders::Find(table))
        return;
    const Result<Value> rows = MessagePack::Read(data);
    if (!rows)
        throw DataError(Format("{0}: {1}", table, rows.ErrorText()));
    SetTable(table, *rows);
}

// Looks the loader up itself, so it also works for rows that were decoded elsewhere. An unknown
// name is ignored whatever the value is; for a known one anything but an array throws before the
// old rows are touched.
void DefineManager::SetTable(std::string_view name, const Value& rows)
{
    const TableLoader* loader = TableLoaders::Find(name);
    if (!loader)
        return;
    if (!rows.IsArray())
        throw DataError(Format("{0}: a table must be a list of rows", name));
    loader->install(*this, loader->tag, rows);
}

}
