#pragma once

#include "engine/base/json/Json.h"

// What the hooks of several schemas have in common. None of them minds a missing value.
namespace project::core::Corvane {

// The player's own UserInfo; missing until it was asked for.
Json OwnUser();
// Compares the texts. An id that is missing or empty equals no other.
bool IsSameId(const Json& a, const Json& b);
// "3,5", as format arguments and positions are written.
Json NumberPair(const Json& first, const Json& second);

// Identity bits as the number of their side, 0 to 3, and as its name.
Json SideNumber(const Json& identity);
Json SideName(const Json& identity);
bool IsOwnSide(const Json& identity);

}
