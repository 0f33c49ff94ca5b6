#pragma once

#include <string>

// The system's clipboard; without a window one of the program's own.
namespace Clipboard {

std::string Text();
void SetText(const std::string& text);

}
