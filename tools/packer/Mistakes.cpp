#include "tools/packer/Mistakes.h"

#include "engine/base/text/Text.h"

void Mistakes::AddName(const std::string& file, std::string_view name, const std::string& text,
                       const std::vector<std::string_view>& valid)
{
    const std::string_view nearest = Text::Nearest(name, valid);
    Add(file, "\"" + std::string(name) + "\" " + text +
                  (nearest.empty() ? "" : "; the nearest is \"" + std::string(nearest) + "\""));
}
