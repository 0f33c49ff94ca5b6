#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>
#include <string_view>
#include <vector>

namespace Qel {

struct BuffSettings
{
    struct BuffItem
    {
        std::string key;
        std::string type;

        static const FieldTable& Fields();
    };

    std::vector<BuffItem> buffItems;

    static const FieldTable& Fields();
};

// What players read for the effects of buffs.
namespace BuffTools {

BuffSettings LoadSettings();
// The display key of an effect; empty when it is not shown.
std::string Get(std::string_view key);

}

}
