#pragma once

#include "game/records/schema/Schema.h"

#include <functional>

// Turns positional records into JSON objects with named members. What does not fit its schema throws
// DataError and leaves the relations as they were. Main thread.
namespace project::core::Define {

// Nil gives null, and an empty array an empty object. Slots past the end of the array are null; elements past
// the end of the schema are ignored.
Json Parse(const Schema& fields, const Value& record);
// An array of records.
Json ParseList(const Schema& fields, const Value& records);

using Decoder = std::function<Json(const Value& element)>;

// Nil gives null in all of these. A later member replaces an earlier one of the same name.
Json List(const Value& array, const Decoder& decode);
// The keys must be texts.
Json Map(const Value& map, const Decoder& decode);
// Rows by the text of their member, in one level or in two.
Json Map(const Value& rows, std::string_view key, const Decoder& decode);
Json Map(const Value& rows, std::string_view key1, std::string_view key2, const Decoder& decode);

// A new record with the plain members of the given one; the others are looked up and computed again. The
// items of nested lists are replaced in place. After hooks run a second time, but Fix hooks do not: a record
// holds what they have made.
Json Refresh(const Schema& fields, const Json& record);
Json Refresh(const Field& field, const Json& value);
// A new object with each member refreshed.
Json RefreshAll(const Schema& fields, const Json& records);

// A record of sample values.
Json Mock(const Schema& fields);

// Registers the keys and labels of a schema as reference data of the group `type`, below a key if one is
// given.
void AddRef(std::string_view type, std::string_view key, std::string_view label, const Schema& fields);
// Registers the record in the group "dataKey", and its fields in a group of its own.
void AddRef(std::string_view key, std::string_view label, const Schema& fields);
void AddRef(const Schema& fields);

}
