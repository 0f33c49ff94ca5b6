/*
 * Checks names from outside by their text alone, before one of them becomes a path. Join refuses
 * what StaysInside refuses, and escapes the name for its error text.
 */
#include "engine/base/files/Files.h"

#include <algorithm>

namespace Files {

bool StaysInside(std::string_view name)
{
    const auto isUnsafe = [](unsigned char c) { return c < ' ' || c == 0x7f || c == '\\'; };
    if (name.empty() || name.front() == '/' || std::any_of(name.begin(), name.end(), isUnsafe))
        return false;
    if (name.size() > 1 && name[1] == ':')
        return false; // a drive
    // Looks at each part between slashes: "a/../b" is refused at its second part, while "a..b"
    // passes. The last part ends at npos, which also ends the loop.
    for (size_t start = 0, end = 0; end != name.npos; start = end + 1)
    {
        end = name.find('/', start);
        if (name.substr(start, end - start) == "..")
            return false;
    }
    return true;
}

Result<std::string> Join(const std::string& folder, std::string_view outsideName)
{
    if (!StaysInside(outsideName))
        return Error{"A name that leaves its folder is refused: " + SafeName(outsideName)};
    return folder + "/" + std::string(outsideName);
}

std::string SafeName(std::string_view id)
{
    // No other id gives a lone "%", since an escaped character has two digits behind it: "a/b"
    // becomes "a%2Fb".
    if (id.empty())
        return "%";
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string name;
    for (const unsigned char c : id)
        if (c < ' ' || c == 0x7f || std::string_view("./\\:%").find(char(c)) != std::string_view::npos)
            name += {'%', digits[c >> 4], digits[c & 15]};
        else
            name += char(c);
    return name;
}

}
