#pragma once

#include <string>
#include <string_view>
#include <vector>

// The header of an HTTP reply, line by line as it came.
struct HeaderLines
{
    std::vector<std::string> lines;

    // The value behind a name in any case, trimmed; the first if there are several, "" if there is none.
    std::string_view Find(std::string_view name) const;
};
