#include "framework/shell/content/NamespaceInfo.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Text.h"
#include "engine/run/Tasks.h"
#include "engine/tree/assets/Bundles.h"
#include "framework/core/LogTools.h"
#include "framework/shell/content/ContentFiles.h"
#include "framework/shell/content/Resource.h"

#include <algorithm>

namespace Qel {

namespace {

// The build that the content is made for; it names the list of bundles.
constexpr std::string_view build = "Android";

// "Common_<hash>" has the key "common".
std::string KeyOf(std::string_view fullName)
{
    fullName.remove_prefix(fullName.rfind('/') + 1);
    fullName = fullName.substr(0, fullName.rfind('.'));
    return Text::Lower(fullName.substr(0, fullName.rfind('_')));
}

}

NamespaceInfo::NamespaceInfo(std::string ns, const Json& entry, std::string url)
    : ns(std::move(ns)), stream(entry["local"].ToBool()), version(entry["version"].ToText()),
      url(std::move(url)), size(entry["size"].ToInt())
{
    for (size_t i = 0; i < entry["bundles"].Count(); i++)
    {
        const Json bundle = entry["bundles"][i];
        Log::Info("load namespace:{0}", bundle["name"]);
        bundles.push_back({bundle["name"].ToText(), bundle["fullName"].ToText(), bundle["stream"].ToBool(),
                           bundle["download"].ToBool(), bundle["version"].ToText()});
    }
    for (size_t i = 0; i < entry["files"].Count(); i++)
    {
        const Json file = entry["files"][i];
        files.push_back({file["name"].ToText(), file["hash"].ToText(), file["version"].ToText()});
    }
}

void NamespaceInfo::WriteTo(const Json& entry) const
{
    entry.Set("version", version);
    entry.Set("local", stream);
    entry.Set("size", size);
    const Json bundleList = entry.Set("bundles", Json::Array());
    for (const BundleInfo& bundle : bundles)
        bundleList.Append(Json::Object({{"download", bundle.download},
                                        {"stream", bundle.stream},
                                        {"name", bundle.name},
                                        {"fullName", bundle.fullName},
                                        {"version", bundle.version}}));
    const Json fileList = entry.Set("files", Json::Array());
    for (const DownloadInfo& file : files)
        fileList.Append(Json::Object({{"name", file.name}, {"version", file.version}, {"hash", file.hash}}));
}

BundleInfo* NamespaceInfo::GetBundleInfo(std::string_view key)
{
    const auto found = std::ranges::find(bundles, key, &BundleInfo::name);
    return found == bundles.end() ? nullptr : &*found;
}

std::string NamespaceInfo::GetBundleName(std::string_view bundleName, std::string_view variant)
{
    return Text::Lower(bundleName) + (variant.empty() ? "" : "." + Text::Lower(variant));
}

std::string NamespaceInfo::GetUrl(std::string_view name) const
{
    return ContentFiles::Join(url, name);
}

std::string NamespaceInfo::GetName(std::string_view bundleName)
{
    return Format("Bundle/{0}/{1}", build, bundleName);
}

std::string NamespaceInfo::GetStream(std::string_view name) const
{
    const std::string folder = Folders::Packaged() + "/Namespace/";
    return folder + (Resource::NamespaceStatus() ? ns + "/" : "") + std::string(name);
}

std::vector<std::string> NamespaceInfo::LoadAllBundleName(const BundleManifest& manifest)
{
    std::vector<std::string> changed;
    for (const BundleManifest::Entry& entry : manifest.bundles)
    {
        const std::string key = KeyOf(entry.fullName);
        BundleInfo* info = GetBundleInfo(key);
        const bool isSame = info && info->fullName == entry.fullName;
        LogTools::Info("{0} map:{1}=>{2}", info ? isSame ? "No Change" : "Update" : "Add", key,
                       entry.fullName);
        if (!isSame || !(info->stream || info->download))
        {
            if (!info)
                info = &bundles.emplace_back();
            *info = {key, entry.fullName, stream, false, version};
            changed.push_back(key);
        }
        info->needs.clear();
        std::ranges::transform(entry.needs, std::back_inserter(info->needs), KeyOf);
    }
    return changed;
}

Task<std::optional<std::vector<std::string>>> NamespaceInfo::ReadManifest(std::string address)
{
    const auto load = Bundles::Open(address, Hash128::Of(version));
    while (!load->IsDone())
        co_await Tasks::NextFrame();
    if (!load->Result())
    {
        Log::Error(load->ErrorText());
        co_return std::nullopt;
    }
    const auto* manifest = load->Result()->Load<BundleManifest>("assetbundlemanifest");
    if (!manifest)
    {
        Log::Error("{0}: is no list of bundles", address);
        Bundles::Discard(load->Result());
        co_return std::nullopt;
    }
    loaded = true;
    co_return LoadAllBundleName(*manifest);
}

Task<> NamespaceInfo::InitBundle()
{
    const std::string name = GetName(build);
    const std::string address = stream ? GetStream(name) : GetUrl(name);
    LogTools::Info("Init Bundle Manifest({0}):{1}, hash:{2}", ns, address, Hash128::Of(version).ToText());
    co_await ReadManifest(address);
}

Task<> NamespaceInfo::Update(bool automatic, UpdateCallback callback)
{
    // All happens in a copy, which takes the place of this one when it is whole.
    NamespaceInfo next = *this;
    next.version = lastVersion.value();
    next.url = lastUrl;
    next.size = lastSize;
    next.stream = false;
    const std::string address = next.GetUrl(GetName(build));
    LogTools::Info("Download Bundle Manifest({0}):{1}", ns, address);
    const auto changed = co_await next.ReadManifest(address);
    if (!changed)
    {
        LogTools::Error("Bundle Manifest not exist({0}):{1}", ns, address);
        co_return;
    }
    auto remaining = int32_t(changed->size());
    for (size_t i = 0; automatic && i < changed->size(); i++)
    {
        const std::string& key = (*changed)[i];
        // With nothing older to stay with, what is missing is asked for again when it is needed.
        if (!co_await next.Fetch(*next.GetBundleInfo(key)) && loaded)
            co_return;
        RunGuarded("content update", callback, remaining--, key);
    }
    loaded = true;
    stream = false;
    version = next.version;
    url = next.url;
    size = next.size;
    bundles = std::move(next.bundles);
    for (size_t i = 0; automatic && i < changed->size(); i++)
        co_await LoadBundleInline((*changed)[i], {});
}

}
