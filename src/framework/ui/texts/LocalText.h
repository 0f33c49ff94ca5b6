#pragma once

#include <string>
#include <string_view>

namespace Qel {

// Whether the key of a text stands in the group "language" or names its group itself, as in "unit:tower".
enum class TextGroup
{
    InKey,
    Language
};

// In the current language; empty when there is no such text.
std::string LookUp(std::string_view key, TextGroup group);

}
