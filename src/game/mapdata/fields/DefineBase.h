#pragma once

#include "engine/base/values/Value.h"

namespace Qel::MapData {

class FieldsDefineManager;

namespace DefineBase {

// The field that holds an object's position.
inline constexpr std::string_view Position = "position";

FieldsDefineManager& FDM();

// Element i shifted left by i, all joined by OR.
int32_t ConvertArrayToInt(std::span<const int32_t> values);
// Nil gives an empty list.
std::vector<int32_t> ConvertToIntArray(const Value& array);

}

}
