#pragma once

#include <string>
#include <string_view>

// A name, or another short text, as it is kept: without the blanks around it, of any script. Empty if nothing
// else was typed.
std::string TrimName(std::string_view typed);
