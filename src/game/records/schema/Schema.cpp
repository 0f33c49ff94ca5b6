/*
 * Builds the field list of a schema once, together with a blank record that holds all its keys, so
 * that new records can be cloned from it.
 */
#include "game/records/schema/Schema.h"

namespace project::core {

Schema::Schema(std::string_view key, std::string_view label, std::initializer_list<Field> fields)
    : Schema(key, label, {}, fields)
{
}

Schema::Schema(std::string_view key, std::string_view label, std::vector<Field> head,
               std::initializer_list<Field> rest)
    : UI_KEY(key), UI_LABEL(label), fields(std::move(head))
{
    for (const Field& field : rest)
        fields.push_back(field);
    for (const Field& field : fields)
        blank.Set(field.key, {});
    // Fields that share a key share one member, so 3 fields with a repeated key leave 2.
    if (blank.Count() != fields.size())
        throw std::logic_error("two fields of " + std::string(key) + " have the same key");
}

Schema::~Schema() = default;

const Schema& Schema::Empty()
{
    static const Schema schema("", "", {});
    return schema;
}

}
