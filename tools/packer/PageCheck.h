#pragma once

#include "tools/packer/Mistakes.h"

#include <string>

// Whether the nodes of a scene, with the templates it shows, name only event keys and data that the scene's
// page has registered, and no refresh key twice. Scenes without a page are left alone.
void CheckPage(const std::string& content, const std::string& scene, Mistakes& mistakes);
