#pragma once

#include "engine/base/Ref.h"
#include "engine/base/files/Pack.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

// Something packed that objects show or play: a texture, a sprite, a mesh, a template. Its pack owns it;
// everybody else holds a Ref, which reads as none once the pack is gone.
class Asset : public Referable
{
public:
    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }

private:
    std::string name;
};

// The assets of the packaged resources, made when first asked for and then kept.
namespace Assets {

// Each module that brings a kind says how its bytes become an asset. An error names the place in the bytes.
using Loader = std::function<Result<std::unique_ptr<Asset>>(std::string_view name, std::string_view bytes)>;
void SetLoader(AssetKind kind, const std::type_info& type, Loader loader);
Result<std::unique_ptr<Asset>> Make(AssetKind kind, std::string_view name, std::string_view bytes);
// The kind that a class of assets is packed as.
std::optional<AssetKind> KindOf(const std::type_info& type);

// None when there is no such asset; a broken one is logged once.
Asset* Load(std::string_view name, AssetKind kind);

// T names its kind: `static constexpr AssetKind assetKind`.
template <class T>
void SetLoader(Loader loader)
{
    SetLoader(T::assetKind, typeid(T), std::move(loader));
}
template <class T>
T* Load(std::string_view name)
{
    return static_cast<T*>(Load(name, T::assetKind));
}

// When the packs are closed: every Ref to an asset of theirs reads as none.
void Clear();

}
