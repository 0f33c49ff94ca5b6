/*
 * Reads a source file's JSON or a neighbouring document, and collects the assets made from it in
 * the shared list of entries.
 */
#include "tools/packer/SourceFile.h"

#include "engine/base/files/Files.h"
#include "engine/base/text/Text.h"

#include <algorithm>
#include <filesystem>

Json SourceFile::ReadJson(JsonPlaces* places) const
{
    const auto json = Json::Parse(bytes, places);
    if (json)
        return *json;
    Mistake(json.ErrorText());
    return {};
}

Json SourceFile::ReadOther(std::string_view otherPath) const
{
    std::filesystem::path folder = path;
    // One level for the file, one for the folder of its kind, and one for each slash in the name:
    // content/tables/attr.json, named "attr", goes up two levels to content.
    for (auto levels = std::ranges::count(name, '/') + 2; levels > 0; levels--)
        folder = folder.parent_path();
    const auto text = Files::Read(folder / otherPath);
    return text ? Json::ParseOrMissing(*text) : Json();
}

void SourceFile::Add(AssetKind kind, const std::string& assetName, std::string content)
{
    // Names are kept in lower case, so two that differ just in case clash within a kind; the first
    // stays.
    const std::string lowerName = Text::Lower(assetName);
    const auto isSame = [&](const PackEntry& entry) { return entry.kind == kind && entry.name == lowerName; };
    if (std::ranges::any_of(entries, isSame))
        Mistake("another file makes the " + std::string(NameOf(kind)) + " \"" + lowerName + "\" too");
    else
        entries.push_back({lowerName, kind, std::move(content)});
}
