#pragma once

#include "engine/base/json/Json.h"

#include <functional>
#include <string_view>

// Documents kept for the run only. Main thread.
namespace Qel::LocalTools {

Json GetData(std::string_view key);
// What get makes is kept, also when that is nothing.
Json GetData(std::string_view key, const std::function<Json()>& get);
void SetData(std::string_view key, const Json& node);

}
