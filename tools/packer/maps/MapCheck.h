#pragma once

#include "tools/packer/Mistakes.h"

#include <string>

// Holds each map of the file against the packed tables mapChallenge and buildTemplate, which repeat its
// sites.
void CheckMaps(const std::string& path, Mistakes& mistakes);
