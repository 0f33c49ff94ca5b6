#pragma once

#include "tools/packer/Mistakes.h"

#include <string>

// Holds the maps of the file against the table mapChallenge, which says what stands on their sites. The rule
// tables must be loaded.
void CheckMaps(const std::string& path, Mistakes& mistakes);
