/*
 * Answers lookups in the design tables and derives settings and lists of directs from their rows.
 * The lookups lean on DesignTable, whose Get throws DataError for a missing row. Nothing here
 * changes a table, and several results are references or pointers into the rows, so they hold only
 * until that table is installed again.
 */
#include "game/rules/tables/DefineManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/maths/Rounding.h"
#include "engine/tree/ProcessWide.h"

namespace Qel::MapData::Strategy {

DefineManager& DefineManager::single()
{
    return ProcessWide<DefineManager>::Get();
}

const DefineNode& DefineManager::GetNode(std::string_view key) const
{
    // The miss is only logged here; the Get below then throws DataError for the same key.
    if (!nodes.Find(key))
        ::Log::Error("get node miss{0} -> -1", key);
    return nodes.Get(key);
}

const RelationGroup& DefineManager::GetRelationGroup(std::string_view type, std::string_view key) const
{
    // Both type and key must match, which the table's own lookup by a single field can't express.
    // The first such row wins.
    for (const RelationGroup& group : relationGroups.Rows())
        if (group.Type == type && group.Key == key)
            return group;
    throw DataError(Format("the table relationGroup has no row {0}-{1}", key, type));
}

int32_t DefineManager::GetRelationGroupId(std::string_view type, std::string_view key) const
{
    return GetRelationGroup(type, key).Id;
}

std::vector<std::string> DefineManager::AiUnit() const
{
    std::vector<std::string> keys;
    for (const DefineUnit& unit : units.Rows())
        if (unit.CanAi)
            keys.push_back(unit.Key);
    return keys;
}

int32_t DefineManager::TargetId(DataType dataType, std::string_view key) const
{
    // An unknown key of these three kinds throws DataError, while a kind outside them gives 0
    // without looking at the key.
    switch (dataType.Value())
    {
    case DefineType::BuildByte:
        return builds.Get(key).Id;
    case DefineType::UnitByte:
        return units.Get(key).Id;
    case DefineType::AreaByte:
        return areas.Get(key).Id;
    default:
        return 0;
    }
}

const KeyedRow* DefineManager::FindTarget(DataType dataType, int32_t id) const
{
    if (dataType == DefineType::Build)
        return builds.Find(id);
    if (dataType == DefineType::Unit)
        return units.Find(id);
    return dataType == DefineType::Area ? areas.Find(id) : nullptr;
}

DefineSetting DefineManager::GetBuildTemplateSetting(const DefineBuildTemplate& row) const
{
    return GetBuildSetting(row.BuildId, row.Level);
}

DefineSetting DefineManager::GetUnitTemplateSetting(const DefineUnitTemplate& row) const
{
    return GetUnitSetting(row.UnitId, row.Level);
}

std::pair<const DefineUnitTemplate&, DefineSetting> DefineManager::RandomUnitTemplateSetting() const
{
    const std::vector<DefineUnitTemplate>& rows = unitTemplates.Rows();
    // Without rows there is no index to draw, so this must come before the draw.
    if (rows.empty())
        throw DataError("the table unitTemplate has no rows");
    SeededRandom random(WrapInt32(Clock::UnixMilliseconds()));
    const DefineUnitTemplate& row = rows[size_t(random.Next(int32_t(rows.size())))];
    return {row, GetUnitTemplateSetting(row)};
}

DefineSetting DefineManager::GetDefaultSetting(DataType dataType, std::string_view key) const
{
    DefineSetting setting;
    setting.Default(dataType);
    setting.Key = key;
    return setting;
}

std::vector<UnitSetting> DefineManager::UnitSettingWithTemplateGroup(int32_t groupId) const
{
    std::vector<UnitSetting> settings;
    for (const TemplateSetting& entry : unitTemplateGroups.Get(groupId).List)
    {
        // An entry with Number 3 gives three equal settings in a row, each carrying only the
        // template's key. The groups follow the order of the entries.
        UnitSetting setting;
        setting.Template = unitTemplates.Get(entry.Id).Key;
        settings.insert(settings.end(), static_cast<size_t>(entry.Number), setting);
    }
    return settings;
}

std::vector<const Direct*> DefineManager::ProcessDirect(std::span<const int32_t> directIds) const
{
    // Main directs are put at the front and so end up reversed, while Release directs keep their
    // order. For Main A, Release B, Main C the list grows from A to A, B and then to C, A, B.
    // Directs of other modes are dropped.
    std::vector<const Direct*> ordered;
    for (const int32_t id : directIds)
        if (const Direct& direct = GetDirect(id); direct.Mode == DirectMode::Release)
            ordered.push_back(&direct);
        else if (direct.Mode == DirectMode::Main)
            ordered.insert(ordered.begin(), &direct);
    return ordered;
}

std::vector<int32_t> DefineManager::DistinctDirect(std::span<const int32_t> directIds) const
{
    std::vector<int32_t> ids;
    std::vector<const Direct*> strongest;
    for (const int32_t id : directIds)
    {
        const Direct& direct = GetDirect(id);
        const auto rival = std::ranges::find(strongest, direct.Define, &Direct::Define);
        // Directs with Define 0 don't compete, so they go straight to the result. A stronger rival
        // takes over the place of the weaker one, and on equal levels the earlier one stays. With
        // id 5 of Define 0, then id 7 of Define 2 at level 1 and id 8 of Define 2 at level 3, the
        // result is 5, 8.
        if (direct.Define == 0)
            ids.push_back(id);
        else if (rival == strongest.end())
            strongest.push_back(&direct);
        else if (direct.DefineLevel > (*rival)->DefineLevel)
            *rival = &direct;
    }
    for (const Direct* direct : strongest)
        ids.push_back(direct->Id);
    return ids;
}

}
