#pragma once

#include "game/records/schema/Field.h"

#include <initializer_list>
#include <vector>

namespace project::core {

// The fields of one kind of record, in the order of its slots. Made once and never changed.
class Schema
{
public:
    // The texts must outlive the schema. No two fields may have the same key.
    Schema(std::string_view key, std::string_view label, std::initializer_list<Field> fields);
    // For records that begin alike.
    Schema(std::string_view key, std::string_view label, std::vector<Field> head,
           std::initializer_list<Field> rest);
    ~Schema();

    static const Schema& Empty();

    const std::vector<Field>& Fields() const { return fields; }
    // A record whose members all have their place, but are missing. Cheaper than adding them by name.
    Json NewRecord() const { return blank.Clone(); }

    // Under these, pages register the schema as reference data.
    const std::string_view UI_KEY;
    const std::string_view UI_LABEL;

private:
    std::vector<Field> fields;
    Json blank = Json::Object();
};

// A table of the content whose rows are kept as records, by the text of a member.
struct StaticTable
{
    std::string_view type; // also the name of its asset
    std::string_view key;
    SchemaOf fields;
    std::string_view outerKey = {}; // the rows of a table of two levels are first grouped by this member
};

}
