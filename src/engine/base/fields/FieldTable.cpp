/*
 * Applies a class's table of fields to a record that is known only by its address. Read is driven
 * by the JSON object's members and looks each one up, while Write and Copy go through the table in
 * its order. The typed work happens in the functions stored in each TableField, so the record must
 * be of the class the table was built for.
 */
#include "engine/base/fields/FieldTable.h"

#include "engine/base/text/Text.h"

#include <algorithm>

// The first entry wins if a name occurs twice. The pointer leads into the table's own vector.
const TableField* FieldTable::Find(std::string_view name) const
{
    const auto found = std::ranges::find(fields, name, &TableField::name);
    return found == fields.end() ? nullptr : &*found;
}

void FieldTable::Read(void* record, const Json& object, FieldContext& context) const
{
    if (!object.IsObject())
    {
        if (!object.IsNone())
            context.ReportHere("must be an object with the fields of " + std::string(className));
        return;
    }
    for (size_t i = 0; i < object.Count(); i++)
    {
        const std::string& name = object.NameAt(i);
        // Set before the lookup, so that an unknown name is also reported with its class, name and
        // line.
        const FieldPlace place(context, className, name, object, i);
        if (const TableField* field = Find(name))
            field->read(record, object.At(i), context);
        else
            ReportUnknown(name, context);
    }
}

void FieldTable::ReportUnknown(std::string_view name, FieldContext& context) const
{
    std::vector<std::string_view> names;
    for (const TableField& field : fields)
        names.push_back(field.name);
    const std::string_view nearest = Text::Nearest(name, names);
    context.ReportHere(nearest.empty() ? "is no field"
                                       : "is no field; the nearest is \"" + std::string(nearest) + "\"");
}

Json FieldTable::Write(const void* record, FieldContext& context) const
{
    Json object = Json::Object();
    for (const TableField& field : fields)
        object.Set(field.name, field.write(record, context));
    return object;
}

void FieldTable::Copy(void* to, const void* from, FieldContext& context) const
{
    for (const TableField& field : fields)
        field.copy(to, from, context);
}
