#pragma once

#include <string>
#include <string_view>
#include <vector>

// Lists of "value-label" texts by type: pages register their event and data keys here, with labels for
// people. Main thread.
namespace Qel::RefData {

void requiredRef(std::string_view type);
void AddRef(std::string_view type, std::string_view value, std::string_view label);
void AddRef(std::string_view type, std::string_view value, std::string_view label1, std::string_view label2);
// Replaces the first entry that equals the old one; without one the value is added.
void SetRef(std::string_view type, std::string_view old, std::string_view value);
void SetRef(std::string_view type, std::string_view oldValue, std::string_view oldLabel,
            std::string_view value, std::string_view label);
std::vector<std::string> GetRefList(std::string_view type);

}
