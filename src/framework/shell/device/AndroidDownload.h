#pragma once

#include "engine/run/Task.h"

#include <optional>
#include <string>

// A new version of the program as a package. Main thread.
namespace Qel::AndroidDownload {

// The path of the stored package, or none after a failure and while another download runs.
Task<std::optional<std::string>> Download(std::string url);
// Of the running download, 0 to 1.
float Process();
// Hands the package to the system, which asks the player and checks who made it.
void Install(const std::string& path);

}
