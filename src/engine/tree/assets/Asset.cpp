/*
 * Holds the registry that tells how each kind of asset is made, and the shelf of assets from the
 * packaged resources. Load finds the bytes and passes them to the shelf, which calls Make on the
 * first request; Make picks the loader by kind. A kind's loader must be set before its first asset
 * is asked for.
 */
#include "engine/tree/assets/Asset.h"

#include "engine/base/files/Resources.h"
#include "engine/base/text/Text.h"
#include "engine/tree/assets/AssetShelf.h"

#include <typeindex>
#include <unordered_map>

namespace {

struct Kinds
{
    std::unordered_map<AssetKind, Assets::Loader> loaders;
    std::unordered_map<std::type_index, AssetKind> byType;
};

// Made at the first call, so a loader can be registered even while other globals are being
// initialised.
Kinds& GetKinds()
{
    static Kinds kinds;
    return kinds;
}

AssetShelf& Packaged()
{
    // Never destroyed: assets release their handles, and a program may end with some still loaded.
    static auto& shelf = *new AssetShelf;
    return shelf;
}

}

void Assets::SetLoader(AssetKind kind, const std::type_info& type, Loader loader)
{
    // Setting a kind again replaces its loader.
    GetKinds().loaders[kind] = std::move(loader);
    GetKinds().byType[type] = kind;
}

std::optional<AssetKind> Assets::KindOf(const std::type_info& type)
{
    const auto& byType = GetKinds().byType;
    const auto found = byType.find(type);
    return found == byType.end() ? std::nullopt : std::optional(found->second);
}

Result<std::unique_ptr<Asset>> Assets::Make(AssetKind kind, std::string_view name, std::string_view bytes)
{
    const auto& loaders = GetKinds().loaders;
    const auto loader = loaders.find(kind);
    if (loader == loaders.end())
        return Error{"nothing reads assets of the kind \"" + std::string(NameOf(kind)) + "\""};
    auto made = loader->second(name, bytes);
    if (made)
        (*made)->SetName(std::string(name));
    return made;
}

Asset* Assets::Load(std::string_view name, AssetKind kind)
{
    // The lowered name is the shelf's key, so "Hero" and "hero" give the same asset.
    return Packaged().Load(Text::Lower(name), kind, Resources::Find(name, kind));
}

void Assets::Clear()
{
    Packaged().Clear();
}
