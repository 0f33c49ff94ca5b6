/*
 * Tells what content can set on a class, from the field tables of the components and of the
 * packing steps. AllTables gathers the tables by class name, Describe looks the name up and prints
 * its fields, and UseOf adds whether a packed scene or template names such a component. An empty
 * name lists the known classes, and an unknown one gives an error with the nearest name.
 */
#include "GameClasses.h"
#include "engine/base/json/Json.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/tree/Classes.h"
#include "tools/packer/Packer.h"
#include "tools/packer/Steps.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

using Tables = std::map<std::string_view, const FieldTable*>;

// Follows the records inside a table only when its name is new to the map. That ends the recursion
// for records that contain each other, and the first table under a name stays. A null table is
// kept too, for a class without fields.
void AddWithRecords(Tables& tables, std::string_view name, const FieldTable* table)
{
    if (tables.emplace(name, table).second && table)
        for (const TableField& field : table->Fields())
            if (field.record)
                AddWithRecords(tables, field.record->ClassName(), field.record);
}

Tables AllTables()
{
    Tables tables;
    // Has to come before the component names are asked for; UseOf counts on it as well, being
    // called after AllTables.
    RegisterGameClasses();
    for (const std::string_view name : Classes::ComponentNames())
        AddWithRecords(tables, name, Classes::FindComponent(name)->fields);
    for (const Step& step : Steps())
        if (step.tables)
            for (const FieldTable* table : step.tables())
                AddWithRecords(tables, table->ClassName(), table);
    return tables;
}

// Walks the document to any depth, so the components of nested children are found too. From
// {"components": [{"Button": {}}]} it takes "Button", the member name inside the list's entry, and
// then goes on into the values.
void AddComponents(const Json& json, std::set<std::string>& names)
{
    for (size_t i = 0; i < json.Count(); i++)
    {
        const Json value = json.At(i);
        if (json.IsObject() && json.NameAt(i) == "components")
            for (size_t k = 0; k < value.Count(); k++)
                for (size_t c = 0; value[k].IsObject() && c < value[k].Count(); c++)
                    names.insert(value[k].NameAt(c));
        AddComponents(value, names);
    }
}

// The classes that the packed scenes and templates name. What the Gallery shows need not be in the game.
std::set<std::string> ComponentsOf(const Pack& pack)
{
    std::set<std::string> names;
    for (const Pack::Item& item : pack.Items())
        if ((item.kind == AssetKind::Scene || item.kind == AssetKind::Template) &&
            item.name.find("gallery") == item.name.npos)
            if (const auto json = Json::Parse(item.bytes))
                AddComponents(*json, names);
    return names;
}

// Empty for what is no component, and when nothing is packed beside the program.
std::string UseOf(std::string_view className)
{
    const ComponentType* type = Classes::FindComponent(className);
    const auto pack = Pack::Open(Folders::Program() + "/../packaged/resources.pack");
    if (!type || !pack)
        return {};
    // An object of each named class is made and the asked type decides whether it includes it, so
    // a class can count as used without being named itself. Names without a known class, or whose
    // class can't be created, are passed over.
    for (const std::string& name : ComponentsOf(**pack))
        if (const ComponentType* used = Classes::FindComponent(name);
            used && used->create && type->includes(*used->create()))
            return "The game's scenes use it.\n";
    return "No scene or template of the game names it.\n";
}

std::string LinesOf(const FieldTable& table)
{
    // The widest name and kind must be known before the first line is written. With the names "id"
    // and "speed" the width is 5, so "id" gets three spaces of padding before the two that part
    // the columns.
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
    // A null table is a class that was found but has no fields, which is something else than a
    // name that was not found.
    if (const auto found = tables.find(className); found != tables.end())
        return (found->second ? LinesOf(*found->second) : "Content sets nothing on it.\n") + UseOf(className);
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
