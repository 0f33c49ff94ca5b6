#pragma once

#include "engine/base/Result.h"
#include "engine/run/Task.h"

#include <string>
#include <string_view>

// The tokens that sign the player in, kept between runs as secrets. The desktop's keyring may take seconds,
// so it is asked and told on a thread of its own. Main thread.
namespace Qel::Project::LoginTokens {

constexpr std::string_view last = "userToken"; // the next start signs in with it
constexpr std::string_view guest = "guestToken";

// Finds those that are not known yet; before each sign-in.
Task<> Load();
// "" when there is none. An error when there may be one that could not be read.
Result<std::string> Get(std::string_view name);
// "" clears it. It is stored soon, and tried again when that fails.
void Keep(std::string_view name, const std::string& token);

}
