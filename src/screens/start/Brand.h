#pragma once

#include "screens/PageKeys.h"

// What every page of the start says of the game itself.
namespace Brand {

// The page's keys with "title", "version", "language" and "tipInfo".
StateKeys With(StateKeys keys);
// Writes these members in the current language, and returns the state.
Json Fill(const Json& state);

}
