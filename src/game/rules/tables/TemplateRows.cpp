/*
 * Reads the rows for build templates, unit templates and groups of unit templates, and finds the
 * display name of a unit setting. The constructors take the slots in row order, so their calls
 * must stay in that order.
 */
#include "game/rules/tables/TemplateRows.h"

#include "framework/core/tables/RowReader.h"
#include "game/rules/tables/DefineManager.h"

namespace Qel::MapData::Strategy {

DefineBuildTemplate::DefineBuildTemplate(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    Key = row.AnyText("key");
    Name = row.AnyText("name");
    Level = row.Integer("level");
    BuildId = row.Integer("buildId");
    Effect = row.Record<StrategyEffect>("effect");
    Health = row.Integer("health");
    CharacterId = row.Integer("characterId");
    CharacterLevel = row.Integer("characterLevel");
}

DefineUnitTemplate::DefineUnitTemplate(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    Key = row.AnyText("key");
    Name = row.AnyText("name");
    Level = row.Integer("level");
    UnitId = row.Integer("unitId");
    Effect = row.Record<StrategyEffect>("effect");
}

TemplateSetting::TemplateSetting(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    // Read as 16 bits, so the number lies between 0 and 65535 although the field is wider.
    Number = row.UInt16("number");
}

DefineUnitTemplateGroup::DefineUnitTemplateGroup(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("id");
    List = row.List<TemplateSetting>("list");
}

// A template wins over Name and is looked up at each call, so the unit templates must be loaded
// first.
std::string UnitSetting::Union() const
{
    return Template.empty() ? Name : DefineManager::single().UnitTemplates().Get(Template).Name;
}

}
