#pragma once

#include "engine/base/values/Value.h"

namespace Qel {

// A named group of the design tables.
struct Group
{
    explicit Group(const Value& cells);

    int32_t Id = 0;
    std::string Key;
};

}
