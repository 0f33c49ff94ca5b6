/*
 * Implements the chained setters that schemas describe a field with, and the sample value of a
 * field. The setters just record choices; Define reads them when a record is built. Those that
 * choose where a value comes from write the same source, and the lookups the same dataType and
 * dataKey, so a later one overrides an earlier one.
 */
#include "game/records/schema/Field.h"

#include "game/records/schema/Define.h"

namespace project::core {

// The names are views, so the texts must outlive the field, as literals do.
Field::Field(std::string_view key, std::string_view label, FieldType type)
    : key(key), label(label), type(type)
{
}
Field::Field(const Field& other) = default;
Field::~Field() = default;

Field& Field::Ignore()
{
    source = Source::Ignore;
    return *this;
}

Field& Field::Default(Json value)
{
    source = Source::Default;
    defaultValue = std::move(value);
    return *this;
}

Field& Field::Custom(Handler compute)
{
    source = Source::Custom;
    handle = compute;
    return *this;
}

Field& Field::RefererRow(std::string_view table, std::string_view rowKey)
{
    source = Source::Referer;
    dataType = table;
    dataKey = rowKey;
    return *this;
}

Field& Field::Referer(std::string_view table, std::string_view keyMember)
{
    RefererRow(table, keyMember).sourceKey = true;
    return *this;
}

Field& Field::RefererList(std::string_view table, std::string_view keysMember)
{
    // Referer sets a source of its own, so this one must be written after it.
    Referer(table, keysMember).source = Source::RefererList;
    return *this;
}

Field& Field::Relation(std::string_view relation, std::string_view keyMember)
{
    Referer(relation, keyMember).source = Source::Relation;
    return *this;
}

Field& Field::RelationNamedBy(std::string_view nameMember, std::string_view keyMember)
{
    Relation(nameMember, keyMember).sourceType = true;
    return *this;
}

Field& Field::SetRelation(std::string_view relation)
{
    // The source stays as it is, but dataType is also what lookups use, so a lookup chosen before
    // this takes its name from here.
    setRelation = true;
    dataType = relation;
    return *this;
}

Field& Field::Only(Check condition)
{
    check = condition;
    return *this;
}

Field& Field::Fix(Json (*change)(const Json& value))
{
    fix = change;
    return *this;
}

Field& Field::After(Action action)
{
    after = action;
    return *this;
}

Field& Field::Refreshed()
{
    needRefresh = true;
    return *this;
}

Field& Field::TypeBy(FieldType (*choose)(const Json& record))
{
    custormType = choose;
    return *this;
}

Field& Field::FieldsBy(SchemaOf (*choose)(const Json& record))
{
    custormFields = choose;
    return *this;
}

Field& Field::Sample(Json value)
{
    mock = std::move(value);
    return *this;
}

Field& Field::Debug()
{
    debug = true;
    return *this;
}

Json Field::Mock() const
{
    // A number counts even when it is 0, which ToBool alone would pass over. Object and array
    // samples are not used; the type decides then.
    if (mock.IsNumber() || (!mock.IsObject() && !mock.IsArray() && mock.ToBool()))
        return mock;
    switch (type)
    {
    case FieldType::String:
        return "123";
    case FieldType::Int:
    case FieldType::BigInt:
    case FieldType::Byte:
        return 0;
    case FieldType::Float:
        return 0.1f;
    case FieldType::Boolean:
        return true;
    case FieldType::Struct:
        // Define::Mock comes back here for the nested fields, so a sample goes down as deep as the
        // structs do.
        return Define::Mock(fields ? fields() : Schema::Empty());
    case FieldType::List:
        return Json::Array();
    case FieldType::Map:
        return Json::Object();
    case FieldType::Vector2:
        return "1,1";
    default:
        return nullptr;
    }
}

}
