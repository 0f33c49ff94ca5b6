#pragma once

#include "engine/tree/assets/Asset.h"

// A packed text or binary file as an asset, so that templates can refer to it.
class TextAsset : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Text;

    explicit TextAsset(std::string bytes) : bytes(std::move(bytes)) {}

    static Result<std::unique_ptr<Asset>> Read(std::string_view, std::string_view bytes)
    {
        return std::unique_ptr<Asset>(std::make_unique<TextAsset>(std::string(bytes)));
    }

    const std::string& Bytes() const { return bytes; }

private:
    std::string bytes;
};
