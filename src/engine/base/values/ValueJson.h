#pragma once

#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"

// Copies between the two forms, without a schema.

// Whole numbers become int32 where they fit.
Value ValueOf(const Json& json);
// Bytes become a text, a cell a list of two numbers, the keys of a map texts, and a record null.
Json JsonOf(const Value& value);
