#include "tools/packer/SourceFile.h"

#include "engine/base/text/Text.h"

#include <algorithm>

Json SourceFile::ReadJson(JsonPlaces* places) const
{
    const auto json = Json::Parse(bytes, places);
    if (json)
        return *json;
    Mistake(json.ErrorText());
    return {};
}

void SourceFile::Add(AssetKind kind, const std::string& assetName, std::string content)
{
    const std::string lowerName = Text::Lower(assetName);
    const auto isSame = [&](const PackEntry& entry) { return entry.kind == kind && entry.name == lowerName; };
    if (std::ranges::any_of(entries, isSame))
        Mistake("another file makes the " + std::string(NameOf(kind)) + " \"" + lowerName + "\" too");
    else
        entries.push_back({lowerName, kind, std::move(content)});
}
