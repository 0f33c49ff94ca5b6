/*
 * Answers what the settings allow and owns the namespaces for the whole run. GetNamespace builds
 * one from its entry in the map at first use, and UpdateNamespaceInfo writes it back into the map
 * and to the disk. SetNamespaces therefore belongs before the first GetNamespace, since a
 * namespace that is already built doesn't look at a new map.
 */
#include "framework/shell/content/Resource.h"

#include "engine/base/files/Resources.h"
#include "framework/core/LogTools.h"
#include "framework/shell/content/ContentFiles.h"

namespace Qel::Resource {

namespace {

struct State
{
    // The nodes of a std::map don't move, so references from GetNamespace stay valid while more
    // are added, also across a co_await.
    std::map<std::string, NamespaceInfo, std::less<>> namespaces;
    Json namespaceMap = Json::Object(); // all of them as they are kept
};

State& GetState()
{
    // Never destroyed: a program may end while bundles load.
    static auto& state = *new State;
    return state;
}

AppMainifestSettings LoadSettings()
{
    const auto found = Resources::Settings<AppMainifestSettings>("AppMainifestSettings");
    if (!found)
        LogTools::Error("ResourceSettings is not exist (Resources)");
    return found ? *found : AppMainifestSettings();
}

}

const AppMainifestSettings& Settings()
{
    static const AppMainifestSettings settings = LoadSettings();
    return settings;
}

bool CanUpdateApp()
{
    return CanUpdateNamespace() && !Settings().AppInfoPath.empty();
}

bool CanUpdateNamespace()
{
    // With CStatus set, this check and the other switches are false, whatever their own setting
    // says.
    return Settings().Update && !Settings().CStatus;
}

bool AssetBundleStatus()
{
    return Settings().AssetBundle && !Settings().CStatus;
}

bool NamespaceStatus()
{
    return Settings().Namespace && !Settings().CStatus;
}

bool Script()
{
    return !Settings().ScriptLocal && !Settings().CStatus;
}

const std::string& MainNamespace()
{
    return Settings().ns;
}

Task<std::vector<NamespaceInfo*>> InitNamespace()
{
    std::vector<NamespaceInfo*> others;
    const Json map = GetState().namespaceMap;
    for (size_t i = 0; i < map.Count(); i++)
    {
        if (map.NameAt(i) == MainNamespace())
            continue;
        NamespaceInfo& info = GetNamespace(map.NameAt(i));
        // Without updates the namespaces are still returned, but nothing is asked of the server.
        if (CanUpdateNamespace())
            co_await info.LoadLastInfo();
        others.push_back(&info);
    }
    co_return others;
}

Task<std::optional<std::string>> Download(std::string filename, std::string ns)
{
    LogTools::Process("Load File:{0}", filename);
    NamespaceInfo& info = GetNamespace(ns);
    const auto bytes = co_await info.Download(filename);
    // Also after a failure, because the download may have dropped an outdated record before it
    // failed.
    UpdateNamespaceInfo(info);
    co_return bytes;
}

NamespaceInfo& GetNamespace(std::string_view ns)
{
    State& state = GetState();
    const std::string name(ns.empty() ? MainNamespace() : ns);
    if (const auto found = state.namespaces.find(name); found != state.namespaces.end())
        return found->second;
    const Json entry = state.namespaceMap[name];
    LogTools::Process("Load Namespace({0}):{1}", name, entry);
    // For program version 1.2, the namespace "shop" has its home at "1.2/namespace/shop" below
    // AppInfoPath.
    const std::string place = Format("{0}/namespace/{1}", GetLocalAppInfo().version, name);
    return state.namespaces.try_emplace(name, name, entry, ContentFiles::Join(Settings().AppInfoPath, place))
        .first->second;
}

void SetNamespaces(const Json& manifest)
{
    LogTools::Process("Load LocalNamespaceInfo: {0}", manifest);
    GetState().namespaceMap = manifest;
}

void ClearOldBundles()
{
    // The main namespace is asked for by itself, since the map need not list it. The others are
    // built here if nobody has used them yet, so that their bundles are kept too.
    std::vector<Bundles::Address> wanted = GetNamespace("").Downloads();
    const Json map = GetState().namespaceMap;
    for (size_t i = 0; i < map.Count(); i++)
        std::ranges::copy(GetNamespace(map.NameAt(i)).Downloads(), std::back_inserter(wanted));
    Bundles::KeepOnly(wanted);
}

bool Exist(std::string_view ns)
{
    return !GetState().namespaceMap[ns].IsNone();
}

void UpdateNamespaceInfo(const NamespaceInfo& info)
{
    const Json& map = GetState().namespaceMap;
    const Json entry = map[info.ns];
    // An entry that is there is changed in place; otherwise a new object is put into the map and
    // filled.
    info.WriteTo(entry.IsObject() ? entry : map.Set(info.ns, Json::Object()));
    LogTools::Process("Update namespace map:{0}", map);
    // Without a name for the manifest, the change lasts only for this run.
    if (!Settings().NamespaceManifest.empty())
        ContentFiles::Keep(Settings().NamespaceManifest, map);
}

}
