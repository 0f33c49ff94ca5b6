/*
 * Makes an asset at its first request and returns that same one until Clear.
 */
#include "engine/tree/assets/AssetShelf.h"

#include "engine/base/Log.h"

Asset* AssetShelf::Load(std::string_view lowerName, AssetKind kind, std::optional<std::string_view> bytes)
{
    if (!bytes)
        return nullptr;
    // The entry is null while its asset is made, and stays null after a failure, so broken bytes
    // aren't read again.
    const auto [place, isNew] = assets.try_emplace({kind, std::string(lowerName)});
    if (isNew)
    {
        // Making one may load others: a map keeps its places.
        if (auto made = Assets::Make(kind, lowerName, *bytes))
            place->second = std::move(*made);
        else
            Log::Error("{0}: {1}", lowerName, made.ErrorText());
    }
    return place->second.get();
}
