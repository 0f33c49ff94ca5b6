#pragma once

#include "framework/core/texts/Localization.h"

#include <string>
#include <string_view>
#include <utility>

namespace Qel {

// Whether the key of a text stands in the group "language" or names its group itself, as in "unit:tower".
enum class TextGroup
{
    InKey,
    Language
};

// Tells a widget once that the player chose another language: what it shows must be built anew.
class LanguageWatch
{
public:
    bool HasChanged()
    {
        const Language current = Localization::Instance().language;
        return std::exchange(known, current) != current;
    }

private:
    Language known = Language::None;
};

// In the current language; empty when there is no such text.
std::string LookUp(std::string_view key, TextGroup group);

}
