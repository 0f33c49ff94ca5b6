/*
 * Makes the fields of a schema, one function for each kind. Plain kinds need just the key, label
 * and type; structs and collections go through Nested, which adds how their contents are decoded.
 * The result is an ordinary Field, so the setters of Field can be chained onto it.
 */
#include "game/records/schema/FieldKinds.h"

namespace project::core {

// An item is decoded by parse if there is one, otherwise by the schema. With neither, Field::Parse
// takes the empty schema.
static Field Nested(Field field, SchemaOf fields, Field::Converter parse = nullptr)
{
    field.fields = fields;
    field.parse = parse;
    return field;
}

Field String(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::String};
}

Field Int(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::Int};
}

Field BigInt(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::BigInt};
}

Field Byte(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::Byte};
}

Field Float(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::Float};
}

Field Boolean(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::Boolean};
}

Field Vector2(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::Vector2};
}

Field Times(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::Times};
}

Field Timestamp(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::Timestamp};
}

Field Duration(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::Duration};
}

Field None(std::string_view key, std::string_view label)
{
    return {key, label, FieldType::None};
}

Field Struct(std::string_view key, std::string_view label, SchemaOf fields)
{
    return Nested({key, label, FieldType::Struct}, fields);
}

// List(key, label) lands here because fields has a default. A bare nullptr as third argument fits
// both overloads equally and does not compile.
Field List(std::string_view key, std::string_view label, SchemaOf fields)
{
    return Nested({key, label, FieldType::List}, fields);
}

Field Map(std::string_view key, std::string_view label, SchemaOf fields)
{
    return Nested({key, label, FieldType::Map}, fields);
}

Field MapList(std::string_view key, std::string_view label, SchemaOf fields)
{
    return Nested({key, label, FieldType::MapList}, fields);
}

Field ListList(std::string_view key, std::string_view label, SchemaOf fields)
{
    return Nested({key, label, FieldType::ListList}, fields);
}

Field List(std::string_view key, std::string_view label, Field::Converter parse)
{
    // List(key, label, Field::Int) makes a list of numbers. Without a schema, Refresh returns such
    // a list as it is.
    return Nested({key, label, FieldType::List}, nullptr, parse);
}

Field Map(std::string_view key, std::string_view label, Field::Converter parse)
{
    return Nested({key, label, FieldType::Map}, nullptr, parse);
}

}
