#pragma once

#include "engine/base/fields/FieldTable.h"
#include "framework/core/settings/SoundType.h"

#include <string>
#include <vector>

namespace Qel {

struct SoundSettings
{
    struct SoundItem
    {
        SoundType key = SoundType::None;
        std::string value;

        static const FieldTable& Fields();
    };

    std::vector<SoundItem> SoundItems;

    static const FieldTable& Fields();
};

namespace SoundTools {

SoundSettings LoadSettings();
// The name of the packaged audio clip; empty when there is none.
std::string Get(SoundType key);

}

}
