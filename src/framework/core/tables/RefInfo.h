#pragma once

#include <cstdint>
#include <string>

namespace Qel {

// What identifies a record of the design tables.
struct RefInfo
{
    int32_t id = 0;
    std::string key;
    std::string name;

    std::string ToString() const;
};

}
