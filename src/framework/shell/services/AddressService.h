#pragma once

#include "engine/base/text/Uri.h"
#include "engine/base/values/Value.h"
#include "engine/run/Task.h"

#include <optional>
#include <string>
#include <vector>

// The side service that tells where and how the game's servers are, and offline maps. It is asked with the
// root object's settings; without them, and after any failure, which is logged, the answer is none. Main
// thread.
namespace Qel::AddressService {

// Where a host is reached now: one of its addresses, drawn anew each time and kept in ServerAddresses. Where
// there are several, it is another one than that kept so far.
Task<std::optional<Uri>> GetAddress(std::string domain);
// The address that is kept. A host that was not looked up just now is looked up again for the next time: its
// server may have moved. Any thread.
std::optional<Uri> KeptAddress(const std::string& domain);

// A text for the player.
Task<std::optional<std::string>> GetServiceStatus(std::string domain);

// An array of bytes and nils; nil after a failure.
Task<Value> GetHotmap(std::string mapNoId, std::string type);
using Road = std::vector<Vec2i>;
Task<std::optional<std::vector<Road>>> GetRoadmap(std::string mapNoId);

}
