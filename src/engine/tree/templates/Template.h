#pragma once

#include "engine/tree/SceneObject.h"
#include "engine/tree/assets/Asset.h"

// An object tree read once from its file, of which Instantiate makes copies. Nothing in it is ever active.
class Template : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Template;

    static Result<std::unique_ptr<Asset>> Read(std::string_view name, std::string_view text);

    const SceneObject& Root() const { return *root; }

private:
    explicit Template(std::unique_ptr<SceneObject> root) : root(std::move(root)) {}

    std::unique_ptr<SceneObject> root;
};
