#pragma once

#include "engine/base/values/Value.h"

#include <optional>

namespace Qel::MapData {

// From a cell, its position bytes or the array [x, y]; none for any other id.
std::optional<Vec2i> CellNamedBy(const Value& id);

}
