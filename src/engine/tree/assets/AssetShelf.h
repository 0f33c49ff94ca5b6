#pragma once

#include "engine/tree/assets/Asset.h"

#include <map>

// The assets of one source, made when first asked for.
class AssetShelf
{
public:
    // None when the source has no bytes for it, or when they are broken, which is logged once.
    Asset* Load(std::string_view lowerName, AssetKind kind, std::optional<std::string_view> bytes);
    void Clear() { assets.clear(); }

private:
    std::map<std::pair<AssetKind, std::string>, std::unique_ptr<Asset>, std::less<>> assets;
};
