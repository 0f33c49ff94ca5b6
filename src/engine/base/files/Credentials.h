#pragma once

#include "engine/base/Result.h"

#include <stop_token>
#include <string>
#include <string_view>

// Secret texts by name, kept between runs: in the desktop's secret service where one is open, else in a file
// that only the user can read. They never reach a log.
//
// Any thread, but none that draws frames: a busy service takes seconds to answer. Who hurries by the stop
// token waits for it no longer; then a new text goes into the file.
namespace Credentials {

// "" when there is none. An error when there may be one that cannot be read now.
Result<std::string> Read(std::string_view name, const std::stop_token& hurry = {});
// "" then too.
std::string Get(std::string_view name);
// "" clears it.
Result<void> Set(std::string_view name, std::string_view text, const std::stop_token& hurry = {});

}
