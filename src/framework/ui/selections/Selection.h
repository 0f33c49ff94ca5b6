#pragma once

#include "engine/base/json/JsonArray.h"

// Positions that the player chose in a list, as the page state holds them.
namespace Qel::Selection {

bool Has(const Json& positions, int32_t position);
// Adds or takes away one in the array itself, and returns it.
JsonArray Edit(const Json& positions, int32_t position, bool selected);

}
