#pragma once

#include "engine/tree/assets/Asset.h"

#include <vector>

// Which bundles there are. Packed as JSON: { "full name": ["full name of a bundle it needs", ...], ... }.
class BundleManifest : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Manifest;

    struct Entry
    {
        std::string fullName; // the version hash stands after the last "_"
        std::vector<std::string> needs;
    };

    static Result<std::unique_ptr<Asset>> Read(std::string_view name, std::string_view text);

    // In the order of the file.
    std::vector<Entry> bundles;
};
