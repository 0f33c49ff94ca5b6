#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>
#include <string_view>
#include <vector>

namespace Qel {

struct ReplaceSettings
{
    struct ReplaceItem
    {
        std::string key;
        std::string value;

        static const FieldTable& Fields();
    };

    std::vector<ReplaceItem> replaceItems;

    static const FieldTable& Fields();
};

// Texts that stand for things, such as the mark of a currency before a number.
namespace ReplaceTools {

ReplaceSettings LoadSettings();
// Empty when there is none.
std::string Get(std::string_view key);
std::string GetSprite(std::string_view type, std::string_view id);

}

}
