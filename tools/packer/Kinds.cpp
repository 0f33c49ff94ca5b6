/*
 * Turns a content folder into pack entries. Each name directly in the folder picks the step with
 * that folder name, and the step's function is called for the files at any depth below. Mistakes
 * don't stop the run, so the entries returned may be incomplete when some were added.
 */
#include "tools/packer/Packer.h"
#include "tools/packer/Steps.h"

#include <algorithm>
#include <filesystem>

namespace {

void PackKind(const Step& step, const std::string& folder, const std::string& below,
              std::vector<PackEntry>& entries, Mistakes& mistakes)
{
    for (const std::string& name : Files::List(folder))
    {
        const std::string path = folder + "/" + name;
        if (Files::IsFolder(path))
        {
            PackKind(step, path, below + name + "/", entries, mistakes);
            continue;
        }
        auto bytes = Files::Read(path);
        if (!bytes)
        {
            mistakes.Add(path, bytes.ErrorText());
            continue;
        }
        // Only the last extension goes: menu/Start.v2.json below the kind's folder is packed as
        // "menu/Start.v2".
        const std::string stem = std::filesystem::path(name).stem();
        SourceFile file(path, below + stem, *std::move(bytes), entries, mistakes);
        step.pack(file);
    }
}

}

std::vector<PackEntry> PackKinds(const std::string& folder, const std::vector<std::string_view>& others,
                                 Mistakes& mistakes)
{
    std::vector<PackEntry> entries;
    // Holds the names the caller handles itself along with the step folders, so a misspelt name
    // can be matched with either.
    std::vector<std::string_view> valid = others;
    for (const Step& step : Steps())
        valid.push_back(step.folder);
    for (const std::string& name : Files::List(folder))
    {
        const auto step = std::ranges::find(Steps(), name, &Step::folder);
        if (step != Steps().end())
            PackKind(*step, folder + "/" + name, "", entries, mistakes);
        else if (std::ranges::find(others, name) == others.end())
            mistakes.AddName(folder, name, "is no kind of content", valid);
    }
    return entries;
}
