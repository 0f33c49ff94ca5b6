/*
 * Keeps the mistakes free of repeats, also when one comes with an asset name and again with the
 * file's path. A new line is compared with the kept ones in both directions, so the form with the
 * path stays whichever came first.
 */
#include "tools/packer/Mistakes.h"

#include "engine/base/text/Text.h"

#include <algorithm>

namespace {

// The game's own readers name a file by its asset name, which is a part of its path.
bool IsShorterForm(std::string_view line, std::string_view other)
{
    // "menu/start: no icon" is the shorter form of "content/scenes/Menu/Start.json: no icon". Case
    // is ignored in the name but not in the text after it, and the slash keeps "start" from
    // matching "Restart.json".
    const size_t end = line.find(": "), otherEnd = other.find(": ");
    if (end == line.npos || otherEnd == other.npos)
        return line == other;
    const std::string name = Text::Lower(line.substr(0, end)), path = Text::Lower(other.substr(0, otherEnd));
    return line.substr(end) == other.substr(otherEnd) &&
           (name == path || path.ends_with("/" + name + ".json"));
}

}

void Mistakes::AddLine(std::string line)
{
    if (std::ranges::any_of(lines, [&](const std::string& known) { return IsShorterForm(line, known); }))
        return;
    std::erase_if(lines, [&](const std::string& known) { return IsShorterForm(known, line); });
    lines.push_back(std::move(line));
}

void Mistakes::AddName(const std::string& file, std::string_view name, const std::string& text,
                       const std::vector<std::string_view>& valid)
{
    const std::string_view nearest = Text::Nearest(name, valid);
    Add(file, "\"" + std::string(name) + "\" " + text +
                  (nearest.empty() ? "" : "; the nearest is \"" + std::string(nearest) + "\""));
}
