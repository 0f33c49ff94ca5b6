#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Zip {

struct Entry
{
    std::string name; // with its folders; one that ends in "/" is a folder
    std::string bytes;
};

struct Limits
{
    size_t entryBytes = 256 << 20;
    size_t totalBytes = 1 << 30;
};

// All entries in the order of the archive. A broken entry, or a name that would leave the folder it is
// unpacked to, is an error for the whole.
Result<std::vector<Entry>> Read(std::string_view archive, const Limits& limits = {});

}
