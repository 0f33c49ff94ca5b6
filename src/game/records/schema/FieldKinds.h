#pragma once

#include "game/records/schema/Schema.h"

// What schemas are written with, one line a field. Include it in source files only: the names are short.
namespace project::core {

Field String(std::string_view key, std::string_view label);
Field Int(std::string_view key, std::string_view label);
Field BigInt(std::string_view key, std::string_view label);
Field Byte(std::string_view key, std::string_view label);
Field Float(std::string_view key, std::string_view label);
Field Boolean(std::string_view key, std::string_view label);
Field Vector2(std::string_view key, std::string_view label);
Field Times(std::string_view key, std::string_view label);
Field Timestamp(std::string_view key, std::string_view label);
Field Duration(std::string_view key, std::string_view label);
Field None(std::string_view key, std::string_view label);

// A record, and collections of records.
Field Struct(std::string_view key, std::string_view label, SchemaOf fields = nullptr);
Field List(std::string_view key, std::string_view label, SchemaOf fields = nullptr);
Field Map(std::string_view key, std::string_view label, SchemaOf fields = nullptr);
Field MapList(std::string_view key, std::string_view label, SchemaOf fields = nullptr);
Field ListList(std::string_view key, std::string_view label, SchemaOf fields = nullptr);

// Collections of plain values.
Field List(std::string_view key, std::string_view label, Field::Converter parse);
Field Map(std::string_view key, std::string_view label, Field::Converter parse);

}
