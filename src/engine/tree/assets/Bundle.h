#pragma once

#include "engine/tree/assets/AssetShelf.h"

#include <memory>
#include <string_view>
#include <vector>

// A pack of assets that comes and goes while the program runs.
class Bundle
{
public:
    explicit Bundle(std::shared_ptr<const Pack> pack) : pack(std::move(pack)) {}

    const std::string& Source() const { return pack->Source(); }
    // Everything in it, by full name (a project path in lower case), in order.
    const std::vector<Pack::Item>& Items() const { return pack->Items(); }
    std::vector<std::string_view> ScenePaths() const;
    bool HoldsScenes() const { return !ScenePaths().empty(); }

    // What is read as text or bytes; valid while the bundle is open.
    std::optional<std::string_view> Find(std::string_view fullName, AssetKind kind) const;
    // None when there is no such asset, or after the unloading.
    Asset* Load(std::string_view fullName, AssetKind kind);
    template <class T>
    T* Load(std::string_view fullName)
    {
        return static_cast<T*>(Load(fullName, T::assetKind));
    }

    bool IsOpen() const { return isOpen; }
    // For Bundles: nothing is taken from it any more; what was taken lives on, or goes.
    void Close() { isOpen = false; }
    void DestroyAssets() { assets.Clear(); }

private:
    std::shared_ptr<const Pack> pack;
    AssetShelf assets;
    bool isOpen = true;
};
