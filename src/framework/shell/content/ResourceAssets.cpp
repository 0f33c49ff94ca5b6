/*
 * Finds texts, textures, sounds and other assets by name, in the open bundles or among what is
 * packaged with the program, and opens and closes those bundles. AssetBundleStatus() decides how
 * Look searches: with it on, BundleLevels names the bundle that has the asset; with it off, the
 * folders noted by LoadBundle are tried in turn. Textures and sounds are kept by tag in one shared
 * state, misses included. LoadBundle drops the misses from it and PopBundle drops everything kept,
 * so both are asked for again.
 */
#include "engine/base/Log.h"
#include "engine/base/files/Resources.h"
#include "engine/base/text/Text.h"
#include "engine/tree/templates/Template.h"
#include "engine/view/art/Texture.h"
#include "engine/view/audio/AudioClip.h"
#include "framework/core/LogTools.h"
#include "framework/shell/content/BundleLevels.h"
#include "framework/shell/content/Resource.h"

#include <algorithm>
#include <map>

namespace Qel::Resource {

namespace {

template <class T>
using Shown = std::map<std::string, Ref<T>, std::less<>>;

struct AssetsState
{
    // Where the assets of a bundle stand that is packaged and never opened.
    std::vector<std::string> folders;
    // With none for those that are not there.
    Shown<Texture> textures;
    Shown<AudioClip> audioClips;
};

AssetsState& GetAssetsState()
{
    static AssetsState state;
    return state;
}

// The first answer other than none, from an open bundle or from the packaged assets.
template <class FromBundle, class FromPackage>
auto Look(std::string_view name, FromBundle fromBundle, FromPackage fromPackage)
{
    if (AssetBundleStatus())
    {
        // Bundles are searched in lower case, and the packaged assets then get the lower-case name
        // too. With bundles off, the name is passed on as it was written.
        const std::string lower = Text::Lower(name);
        LogTools::Process("Load Assets {0}", lower);
        const auto place = BundleLevels::FindAsset(lower);
        if (!place)
            return fromPackage(lower);
        LogTools::Process("Resource Load {0}", place->fullName);
        return fromBundle(*place->bundle, place->fullName);
    }
    // The folder noted first wins. For folder "ui" and name "Data/a" the order is
    // "Bundle/ui/Data/a", then "ui/Data/a", and only then the next folder.
    for (const std::string& folder : GetAssetsState().folders)
        for (const char* pattern : {"Bundle/{0}/{1}", "{0}/{1}"})
            if (const auto found = fromPackage(Format(pattern, folder, name)))
                return found;
    const auto found = fromPackage(std::string(name));
    if (!found)
        LogTools::Warn("Resource Load Local miss: {0}", name);
    return found;
}

// A scene that is being left asks for pictures that are gone, and will be there again when it comes back.
void ForgetMissing()
{
    const auto isMissing = [](const auto& shown) { return !shown.second; };
    std::erase_if(GetAssetsState().textures, isMissing);
    std::erase_if(GetAssetsState().audioClips, isMissing);
}

template <class T>
T* Remember(Shown<T>& shown, std::string_view folder, std::string_view tag)
{
    // The empty entry goes in before the search and stays if nothing is found, so a missing
    // picture asked for in every frame costs one search until ForgetMissing runs.
    const auto [place, isNew] = shown.try_emplace(std::string(tag));
    if (isNew)
        place->second = LoadAsset<T>(Format("{0}/{1}", folder, tag));
    return place->second.Get();
}

}

Asset* LoadAsset(std::string_view name, AssetKind kind)
{
    // Both functions must return the same type, since Look has its own return type deduced from
    // them.
    return Look(
        name, [kind](Bundle& bundle, const std::string& fullName) { return bundle.Load(fullName, kind); },
        [kind](const std::string& packaged) { return Assets::Load(packaged, kind); });
}

std::optional<std::string_view> LoadText(std::string_view name)
{
    return Look(
        name,
        [](Bundle& bundle, const std::string& fullName) { return bundle.Find(fullName, AssetKind::Text); },
        [](const std::string& packaged) { return Resources::Find(packaged, AssetKind::Text); });
}

Texture* GetTexture(std::string_view tag)
{
    return Remember(GetAssetsState().textures, "Texture", tag);
}

AudioClip* GetAudioClip(std::string_view tag)
{
    return Remember(GetAssetsState().audioClips, "Audio", tag);
}

std::optional<std::string_view> GetLanguage(std::string_view language)
{
    return LoadText(Format("Language/{0}", language));
}

std::optional<std::string_view> GetOnlineLanguage(std::string_view language)
{
    return LoadText(Format("language/{0}", language));
}

std::optional<std::string_view> GetData(std::string_view data, std::optional<std::string_view> language)
{
    return LoadText(language ? Format("Data/{0}/{1}", *language, data) : Format("Data/{0}", data));
}

Template* GetObject(std::string_view path)
{
    // This does not go through Look, so neither the noted folders nor the lower-case search apply
    // to templates.
    return Assets::Load<Template>(path);
}

std::vector<Template*> GetAllObject(std::string_view path)
{
    std::vector<Template*> all;
    for (const std::string& name : Resources::Under(path, AssetKind::Template))
        all.push_back(GetObject(name));
    // Names that gave no template are dropped, so callers need not test for null.
    std::erase(all, nullptr);
    return all;
}

// The parameters are taken by value because the coroutine may go on after the caller's arguments
// are gone. All three ways out go through finish: the bundle is open already, it is packaged, or
// the namespace loads it.
Task<> LoadBundle(std::string bundleName, std::string variant, BundleCallback callback, std::string ns)
{
    // The misses go before the callback runs, so that the callback can already ask for pictures
    // which the new bundle brings.
    const auto finish = [&callback](const std::shared_ptr<Bundle>& bundle) {
        ForgetMissing();
        if (callback)
            RunGuarded("bundle", callback, 0, bundle);
    };
    const std::string key = NamespaceInfo::GetBundleName(bundleName, variant);
    LogTools::Process("Load Web Bundle:{0}:{1}:{2}", bundleName, key, AssetBundleStatus());
    if (const auto open = BundleLevels::Find(key))
    {
        LogTools::Process("Hit Bundle:{0}", key);
        finish(open);
        co_return;
    }
    NamespaceInfo& info = GetNamespace(ns);
    if (!AssetBundleStatus())
    {
        // Namespace "main" and key "ui" give "main/ui" when namespaces are on, otherwise just
        // "ui". The search below keeps a folder from being listed twice.
        const std::string folder = (Settings().Namespace ? info.ns + "/" : "") + key;
        auto& folders = GetAssetsState().folders;
        if (Settings().AssetBundle && std::ranges::find(folders, folder) == folders.end())
            folders.push_back(folder);
        finish(nullptr);
        co_return;
    }
    if (!info.loaded)
        co_await info.InitBundle();
    finish(co_await info.LoadBundleInline(key, callback));
    UpdateNamespaceInfo(info);
}

void PushBundle()
{
    if (AssetBundleStatus())
        BundleLevels::Push();
}

void PopBundle()
{
    // When no level was popped, the kept textures and sounds stay.
    if (!AssetBundleStatus() || !BundleLevels::Pop())
        return;
    // Their bundle may be among those that went.
    GetAssetsState().textures.clear();
    GetAssetsState().audioClips.clear();
}

void UnloadBundle()
{
    if (AssetBundleStatus())
        BundleLevels::Unload();
    else
        GetAssetsState().folders.clear();
}

}
