/*
 * Turns decoded table rows into the structs for builds, units, areas, nodes and items. Each
 * constructor wraps its cells in a RowReader and takes the slots in the order they stand in the
 * row, so the calls may not be reordered, and an unwanted slot still has to be passed with Skip.
 * Builds and units keep the field keys in the row but the defaults in their levels, while the
 * other kinds have both in the row. The two Read helpers cover runs of slots that several kinds
 * share.
 */
#include "game/rules/tables/ObjectRows.h"

#include "engine/base/text/Format.h"
#include "framework/core/tables/RowReader.h"

namespace Qel::MapData::Strategy {

namespace {

// Reads a slot that must hold a list, such as the levels of a build. Nil comes back as an empty
// optional and becomes a DataError that names the slot. An empty list gets through here; LevelRow
// throws later, when a level is asked for.
template <class Row>
std::vector<Row> RequiredRows(RowReader& row, std::string_view name)
{
    // A vector has no constructor that parses a Value, so this wrapper gives Optional a type it
    // can build from the cell.
    struct Rows
    {
        explicit Rows(const Value& cell) : list(RowReader::Items<Row>(cell)) {}
        std::vector<Row> list;
    };
    std::optional<Rows> rows = row.Optional<Rows>(name);
    if (!rows)
        throw DataError(Format("slot {0}: nil is not a list of rows", name));
    return std::move(rows->list);
}

// Fits only rows that begin with exactly these four slots, and must be the first read on the row.
void ReadRowHead(RowReader& row, KeyedRow& into)
{
    into.Id = row.Integer("id");
    into.Key = row.AnyText("key");
    into.Type = row.ConvertedByte("type");
    into.Range = row.UInt16("range");
}

// Fits only rows with these four slots side by side. With keys "a", "b" and defaults 5, 7 the
// field "b" starts at 7.
void ReadKeysAndDefaults(RowReader& row, PlainRow& into)
{
    into.DefineKeys = row.List<std::string>("defineKeys");
    into.DefineDefault = row.List<int32_t>("defineDefault");
    into.NoticeKeys = row.List<std::string>("noticeKeys");
    into.NoticeDefault = row.List<int32_t>("noticeDefault");
}

}

DefineBuildLevel::DefineBuildLevel(const Value& cells)
{
    RowReader row(cells);
    Show = row.Array("show");
    CanDefense = row.Boolean("canDefense");
    DefendRange = row.ConvertedByte("defendRange");
    RecoverTime = row.Integer("recoverTime");
    BuildTime = row.Integer("buildTime");
    RemoveTime = row.Integer("removeTime");
    Level = row.Integer("level");
    // Not kept, but without these skips defineDefault would be read from the slot of "name".
    for (const char* name : {"name", "desc", "require", "consume", "other"})
        row.Skip(name);
    // The positions refer to the DefineKeys of the build that holds this level.
    DefineDefault = row.List<int32_t>("defineDefault");
    NoticeDefault = row.List<int32_t>("noticeDefault");
    Effect = row.Record<StrategyEffect>("effect");
}

DefineBuildMode::DefineBuildMode(const Value& cells)
{
    RowReader row(cells);
    Mode = row.ConvertedByte("mode");
    Type = row.ConvertedByte("type");
}

DefineBuild::DefineBuild(const Value& cells)
{
    RowReader row(cells);
    ReadRowHead(row, *this);
    TargetMode = TargetModeDefine(row.ConvertedByte("targetMode"));
    FixRange = row.Integer("fixRange");
    CanDestroy = row.Boolean("canDestroy");
    Levels = RequiredRows<DefineBuildLevel>(row, "levels");
    Name = row.AnyText("name");
    Desc = row.AnyText("desc");
    DefineKeys = row.List<std::string>("defineKeys");
    LogicRange = row.Integer("logicRange");
    Modes = RequiredRows<DefineBuildMode>(row, "modes");
    BuildingType = row.ConvertedByte("buildingType");
    NoticeKeys = row.List<std::string>("noticeKeys");
}

DefineUnitLevel::DefineUnitLevel(const Value& cells)
{
    RowReader row(cells);
    Show = row.Array("show");
    ReviveTime = row.Integer("reviveTime");
    PowerPoint = row.Integer("powerPoint");
    Level = row.Integer("level");
    for (const char* name : {"name", "desc", "require", "consume", "effectText"})
        row.Skip(name);
    DefineDefault = row.List<int32_t>("defineDefault");
    NoticeDefault = row.List<int32_t>("noticeDefault");
    Healths = row.List<int32_t>("healths");
    CanDefense = row.Boolean("canDefense");
    Effect = row.Record<StrategyEffect>("effect");
}

DefineUnit::DefineUnit(const Value& cells)
{
    RowReader row(cells);
    // Read one by one and not through ReadRowHead, because category stands between key and type in
    // this row.
    Id = row.Integer("id");
    Key = row.AnyText("key");
    Category = row.Integer("category");
    Type = row.ConvertedByte("type");
    Range = row.UInt16("range");
    TargetMode = TargetModeDefine(row.ConvertedByte("targetMode"));
    CanDestroy = row.Boolean("canDestroy");
    CanAi = row.Boolean("canAi");
    Levels = RequiredRows<DefineUnitLevel>(row, "levels");
    Name = row.AnyText("name");
    Desc = row.AnyText("desc");
    DefineKeys = row.List<std::string>("defineKeys");
    Healths = row.List<int32_t>("healths");
    DimensionScore = row.AnyText("dimensionScore");
    NoticeKeys = row.List<std::string>("noticeKeys");
}

DefineArea::DefineArea(const Value& cells)
{
    RowReader row(cells);
    ReadRowHead(row, *this);
    LogicRange = row.Integer("logicRange");
    NeedManager = row.Boolean("needManager");
    ReadKeysAndDefaults(row, *this);
}

DefineNode::DefineNode(const Value& cells)
{
    RowReader row(cells);
    ReadRowHead(row, *this);
    Show = row.Array("show");
    LogicRange = row.Integer("logicRange");
    ReadKeysAndDefaults(row, *this);
}

DefineItem::DefineItem(const Value& cells)
{
    RowReader row(cells);
    ReadRowHead(row, *this);
    CanDefense = row.Boolean("canDefense");
    DefendRange = row.ConvertedByte("defendRange");
    Show = row.Array("show");
    SelfDestroy = row.Boolean("selfDestroy");
    // Kept as the raw cell, unlike the Effect of build and unit levels, which is parsed into a
    // StrategyEffect.
    Effect = row.Raw("effect");
    Name = row.AnyText("name");
    Desc = row.AnyText("desc");
    ReadKeysAndDefaults(row, *this);
}

}
