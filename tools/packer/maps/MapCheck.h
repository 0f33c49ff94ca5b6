#pragma once

#include "tools/packer/Mistakes.h"

#include <string>

// Holds the maps of the file against the table mapChallenge, which says what stands on their sites. The rule
// tables must be loaded.
void CheckMaps(const std::string& path, Mistakes& mistakes);
// Holds the table itself, in this file, against the rules of a match: who plays, and from which keep.
void CheckMapTable(const std::string& path, Mistakes& mistakes);
