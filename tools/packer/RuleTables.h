#pragma once

#include "engine/base/files/Pack.h"
#include "tools/packer/Mistakes.h"

// A packed table that the strategy rules read, under the name they know it by.
struct RuleTable
{
    std::string_view name;
    std::string bytes;
};

// Those among the assets, in an order in which they can be loaded.
std::vector<RuleTable> RuleTablesOf(const std::vector<PackEntry>& assets);
// Loads them as the game will, and checks each id that a row names against the table it points into.
void CheckRuleTables(const std::string& content, const std::vector<RuleTable>& tables, Mistakes& mistakes);
// The archive from which the game reads them.
std::string DataZipOf(const std::vector<RuleTable>& tables);
