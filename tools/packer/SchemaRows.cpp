/*
 * Applies a table's schema to its rows, before and after packing. NameSlots walks an authored row
 * together with its schema, going down into structs and lists, and asks a RowReader for the fields
 * by key. Check parses a packed row and keeps nothing of the result. Both pass over a table for
 * which SchemaOfRow finds no schema.
 */
#include "tools/packer/SchemaRows.h"

#include "framework/core/tables/RowReader.h"
#include "game/records/definitions/ConfigInfo.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/Define.h"

using project::core::Field;
using project::core::FieldType;
using project::core::Schema;

namespace {

bool IsWrittenByNames(const Value& row)
{
    return row.GetKind() == Value::Kind::Map;
}

bool IsReadFromRow(const Field& field)
{
    return field.source == Field::Source::Element;
}

void NameSlotsBy(const Schema& schema, const Value& row);

void NameNestedSlots(const Field& field, const Value& cell)
{
    // Computed fields have no cell of their own, and fields without a nested schema have nothing
    // further to name.
    if (!IsReadFromRow(field) || !field.fields)
        return;
    if (field.type == FieldType::Struct)
        NameSlotsBy(field.fields(), cell);
    if (field.type == FieldType::List && cell.IsArray())
        for (const Value& item : cell.Items())
            NameSlotsBy(field.fields(), item);
}

void NameSlotsBy(const Schema& schema, const Value& row)
{
    if (!row.IsArray() && !IsWrittenByNames(row))
        return;
    // The computed fields at the end need no slot, and an array may end before that.
    std::span<const Field> fields = schema.Fields();
    // With five fields, the last one computed, and an array of three items, this leaves the first
    // three. A map loses just the computed fields at the end.
    while (!fields.empty() &&
           (!IsReadFromRow(fields.back()) || (row.IsArray() && fields.size() > row.Size())))
        fields = fields.first(fields.size() - 1);
    Qel::RowReader reader(row);
    for (const Field& field : fields)
        NameNestedSlots(field, reader.Raw(field.key));
}

const Schema* SchemaOfRow(std::string_view table, const Value& row)
{
    using namespace project::core::Corvane;
    // Rows of this table differ in shape, so the row's own "key" picks the schema.
    if (table == ConfigData::type)
        return &ConfigInfo::GetFields(Qel::RowReader(row).Text("key"));
    for (const StaticTables::Entry& entry : StaticTables::All())
        if (entry.table->type == table)
            return &entry.table->fields();
    return nullptr;
}

}

void SchemaRows::NameSlots(std::string_view table, const Value& authored)
{
    if (const Schema* schema = SchemaOfRow(table, authored))
        NameSlotsBy(*schema, authored);
}

void SchemaRows::Check(std::string_view table, const Value& row)
{
    if (const Schema* schema = SchemaOfRow(table, row))
        project::core::Define::Parse(*schema, row);
}
