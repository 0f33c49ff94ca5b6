#include "GameClasses.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/tree/Classes.h"
#include "tools/packer/Packer.h"
#include "tools/packer/Steps.h"
#include "tools/packer/maps/CampaignMap.h"

#include <algorithm>
#include <map>

namespace {

using Tables = std::map<std::string_view, const FieldTable*>;

void AddWithRecords(Tables& tables, std::string_view name, const FieldTable* table)
{
    if (table)
        tables.emplace(name, table);
}

Tables AllTables()
{
    Tables tables;
    RegisterGameClasses();
    for (const std::string_view name : Classes::ComponentNames())
        AddWithRecords(tables, name, Classes::FindComponent(name)->fields);
    for (const FieldTable* table : SettingsTables())
        AddWithRecords(tables, table->ClassName(), table);
    AddWithRecords(tables, "CampaignMap", &CampaignMap::Fields());
    return tables;
}

std::string LinesOf(const FieldTable& table)
{
    size_t nameWidth = 0, kindWidth = 0;
    for (const TableField& field : table.Fields())
    {
        nameWidth = std::max(nameWidth, field.name.size());
        kindWidth = std::max(kindWidth, field.kind.size());
    }
    std::string lines;
    for (const TableField& field : table.Fields())
        lines += Format("{0}{1}  {2}{3}  {4}\n", field.name, std::string(nameWidth - field.name.size(), ' '),
                        field.kind, std::string(kindWidth - field.kind.size(), ' '), field.help);
    return lines;
}

}

Result<std::string> Describe(std::string_view className)
{
    const Tables tables = AllTables();
    if (const auto found = tables.find(className); found != tables.end())
        return LinesOf(*found->second);
    std::string lines;
    std::vector<std::string_view> names;
    for (const auto& [name, table] : tables)
    {
        lines.append(name).append("\n");
        names.push_back(name);
    }
    if (className.empty())
        return lines;
    const std::string_view nearest = Text::Nearest(className, names);
    return Error{Format("There is no class \"{0}\"{1}", className,
                        nearest.empty() ? "" : Format("; the nearest is \"{0}\"", nearest))};
}
