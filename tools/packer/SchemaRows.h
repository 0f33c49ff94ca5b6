#pragma once

#include "engine/base/values/Value.h"

#include <string_view>

// The rows of the tables that the screens read by a schema. Rows of other tables pass untouched.
namespace SchemaRows {

// Makes the keys of the schema the names of the slots that have none yet. Needs a NamedRows.
void NameSlots(std::string_view table, const Value& authored);
// Throws DataError for a packed row that does not fit.
void Check(std::string_view table, const Value& row);

}
