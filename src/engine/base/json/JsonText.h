#pragma once

#include <string>
#include <string_view>

// What all writers of JSON-like text share.
namespace JsonText {

void AppendQuoted(std::string& out, std::string_view text);

// Members of this name never reach a log; this stands in their place.
bool IsSecret(std::string_view memberName);
inline constexpr std::string_view blank = "\"\"";

}
