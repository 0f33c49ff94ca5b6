#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Vectors.h"

#include <string>
#include <vector>

namespace Qel {

struct ScreenSettings
{
    struct Item
    {
        std::string name;
        int32_t value = 0;

        static const FieldTable& Fields();
    };

    std::vector<Item> FullItems;
    std::vector<Item> SizeItems;
    std::vector<Item> QualityItems;
    std::vector<Item> ResolutionItems;
    std::vector<Item> FrameRateItems;

    static const FieldTable& Fields();
};

// What players may choose for the screen.
namespace ScreenTools {

enum class Type : int32_t
{
    Full,
    Size,
    Quality,
    Resolution,
    FrameRate
};

ScreenSettings LoadSettings();
// An index outside the list reads as "" and 0.
std::string GetName(Type type, int32_t index);
int32_t GetValue(Type type, int32_t index);
int32_t GetCount(Type type);
// Of the name of a size, as "1280x720". Throws DataError for any other text.
Vec2i ParseSize(std::string_view name);

}

}
