/*
 * Reads a pack by lowercased names and keeps the assets made from it on a shelf of its own.
 */
#include "engine/tree/assets/Bundle.h"

#include "engine/base/text/Text.h"

std::vector<std::string_view> Bundle::ScenePaths() const
{
    std::vector<std::string_view> paths;
    for (const Pack::Item& item : Items())
        if (item.kind == AssetKind::Scene)
            paths.push_back(item.name);
    return paths;
}

std::optional<std::string_view> Bundle::Find(std::string_view fullName, AssetKind kind) const
{
    return isOpen ? pack->Find(Text::Lower(fullName), kind) : std::nullopt;
}

Asset* Bundle::Load(std::string_view fullName, AssetKind kind)
{
    // Once closed, Find gives no bytes, so even an asset already made is no longer handed out.
    return assets.Load(Text::Lower(fullName), kind, Find(fullName, kind));
}
