/*
 * Holds the version, the address and the table of bundles of one namespace, reads them from a
 * manifest entry and writes them back, and moves them on to the version that the server offers.
 * The list of bundles drives this: reading it brings the table up to date and yields the keys that
 * changed. Update does so in a copy, fetches the changed bundles, then moves the result into this
 * object and opens them in the current level.
 */
#include "framework/shell/content/NamespaceInfo.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Text.h"
#include "engine/run/Tasks.h"
#include "engine/tree/assets/Bundles.h"
#include "framework/core/LogTools.h"
#include "framework/shell/content/BundleLevels.h"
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
    // Without a slash, npos + 1 wraps to 0 and nothing is cut. "Android/Common_ab12.bundle"
    // becomes "Common_ab12.bundle", then "Common_ab12", and at last "common".
    fullName.remove_prefix(fullName.rfind('/') + 1);
    fullName = fullName.substr(0, fullName.rfind('.'));
    return Text::Lower(fullName.substr(0, fullName.rfind('_')));
}

}

// Members are set in the order of their declaration, so url copies the parameter home before the
// member home, declared last, takes it by move.
NamespaceInfo::NamespaceInfo(std::string ns, const Json& entry, std::string home)
    : ns(std::move(ns)), stream(entry["local"].ToBool()), version(entry["version"].ToText()),
      url(entry.Has("url") ? Located(entry["url"].ToText()) : home), size(entry["size"].ToInt()),
      listHash(entry["listHash"].ToText()), home(std::move(home))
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

// The entry is changed in place although it is const: Set writes through it, and the arrays that
// Set returns are the ones inside it. The needs of a bundle are not written, so they are known
// only after the list of bundles was read.
void NamespaceInfo::WriteTo(const Json& entry) const
{
    entry.Set("version", version);
    entry.Set("local", stream);
    entry.Set("size", size);
    // Without the content server, whose address is a setting and may change.
    const std::string& server = Resource::Settings().AppInfoPath;
    // Join adds the closing slash, so that the server "host/a" is not found at the start of
    // "host/ab/x". The cut may leave a slash in front, as in "/shop" from "host/a/shop"; Located
    // joins it again without doubling it.
    entry.Set("url", url.starts_with(ContentFiles::Join(server, "")) ? url.substr(server.size()) : url);
    entry.Set("listHash", listHash);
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

// The pointer leads into the vector, so it is valid only until bundles grows or is replaced. Don't
// hold it across a co_await.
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

// Brings the table in line with the manifest and returns the keys of the bundles that are new,
// renamed or not yet there. Entries that the manifest lacks are left alone.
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
        // The same full name is not enough: a bundle that is neither packaged nor downloaded still
        // counts as changed. Its entry gets the namespace's version at hand, while an unchanged
        // one keeps its older version, and with it the hash it has in Downloads.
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

std::string NamespaceInfo::Located(std::string_view place)
{
    const bool hasServer = place.find("://") != place.npos;
    return hasServer ? std::string(place) : ContentFiles::Join(Resource::Settings().AppInfoPath, place);
}

Hash128 NamespaceInfo::ListVersion() const
{
    // The list has the same name in every version, so the hash of, say, "shop/7" tells its
    // versions apart.
    return Hash128::Of(ns + "/" + version);
}

std::vector<Bundles::Address> NamespaceInfo::Downloads() const
{
    std::vector<Bundles::Address> all = {{GetUrl(GetName(build)), ListVersion()}};
    for (const BundleInfo& bundle : bundles)
        if (!bundle.stream)
            all.push_back({GetUrl(GetName(bundle.fullName)), Hash128::Of(bundle.version)});
    return all;
}

Task<std::optional<NamespaceInfo::BundleList>> NamespaceInfo::ReadManifest(std::string address)
{
    const auto load = Bundles::Open(address, ListVersion());
    // A silent server holds up the game once. The load goes on, and whoever asks next may find it done.
    const bool wasSilent = Resource::CanUpdateApp() && Resource::GetAppInfo().version.empty();
    // When the server has already failed to name an app version, the wait shrinks from 5 to 1.
    const double patience = wasSilent ? 1 : 5;
    // The patience counts from the start of the load, not from this call, and only until the first
    // progress. A load that has begun to arrive is waited for to its end.
    while (!load->IsDone() && (load->Progress() > 0 || Clock::RealTime() - load->begun < patience))
        co_await Tasks::NextFrame();
    const std::shared_ptr<Bundle> file = load->Result();
    if (!file)
    {
        Log::Error(load->IsDone() ? load->ErrorText() : address + ": the server is silent");
        co_return std::nullopt;
    }
    const auto* manifest = file->Load<BundleManifest>("assetbundlemanifest");
    // The hash is compared only when listHash is known. The table and loaded change after both
    // checks, so a list that is refused leaves this object as it was.
    if (!manifest || (!listHash.empty() && Hash128::Of(file->Items().front().bytes).ToText() != listHash))
    {
        Log::Error(manifest ? "{0}: is not the list of this version" : "{0}: is no list of bundles", address);
        Bundles::Discard(file);
        co_return std::nullopt;
    }
    loaded = true;
    co_return BundleList{file, LoadAllBundleName(*manifest)};
}

Task<> NamespaceInfo::InitBundle()
{
    const std::string name = GetName(build);
    const std::string address = stream ? GetStream(name) : GetUrl(name);
    LogTools::Info("Init Bundle Manifest({0}):{1}, hash:{2}", ns, address, ListVersion().ToText());
    // The result is dropped: a failure shows only in the log and in loaded not being set.
    co_await ReadManifest(address);
}

// Fetches one bundle after the other. With mustBeWhole the first failure ends it; otherwise it
// goes on, and false only says that something is missing. Each key must have an entry in bundles,
// since the result of GetBundleInfo is used unchecked.
Task<bool> NamespaceInfo::FetchAll(std::vector<std::string> keys, bool mustBeWhole, UpdateCallback callback)
{
    std::vector<std::shared_ptr<Bundle>> opened;
    bool isWhole = true;
    auto remaining = int32_t(keys.size());
    for (const std::string& key : keys)
    {
        const auto bundle = co_await Fetch(*GetBundleInfo(key));
        isWhole &= bundle != nullptr;
        if (!isWhole && mustBeWhole)
        {
            // Full names are looked up in any open bundle, so an old scene would be built from these.
            for (const auto& newer : opened)
                Bundles::Unload(newer, Bundles::Taken::Destroy);
            co_return false;
        }
        // A bundle that was open under this key before is left out, as others use it and a later
        // failure must not unload it.
        if (bundle && bundle != BundleLevels::Find(key))
            opened.push_back(bundle);
        RunGuarded("content update", callback, remaining--, key);
    }
    co_return isWhole;
}

Task<bool> NamespaceInfo::Update(bool automatic, bool mustBeWhole, UpdateCallback callback)
{
    // All happens in a copy, which takes the place of this one when it is whole.
    NamespaceInfo next = *this;
    // Throws when there is no offer yet, so LoadLastInfo must have had its answer before.
    next.version = lastVersion.value();
    next.url = lastUrl;
    next.size = lastSize;
    next.listHash = lastListHash;
    // LoadAllBundleName passes this on to new and changed entries, which are then fetched from the
    // server instead of the package.
    next.stream = false;
    const std::string address = next.GetUrl(GetName(build));
    LogTools::Info("Download Bundle Manifest({0}):{1}", ns, address);
    const auto list = co_await next.ReadManifest(address);
    if (!list)
    {
        LogTools::Error("Bundle Manifest not exist({0}):{1}", ns, address);
        co_return false;
    }
    // Without automatic there are no keys, and FetchAll returns true at once. The changed bundles
    // are then fetched when someone asks for them.
    const std::vector<std::string> fetched = automatic ? list->changed : std::vector<std::string>();
    const bool isWhole = co_await next.FetchAll(fetched, mustBeWhole, callback);
    if (!isWhole && mustBeWhole)
    {
        // The list itself may be what is wrong.
        Bundles::Discard(list->file);
        co_return false;
    }
    // Taken field by field: during the waits above, downloads may have changed files and loads may
    // have changed loadingBundles here, and assigning the whole copy would undo that.
    loaded = true;
    stream = false;
    version = next.version;
    url = next.url;
    size = next.size;
    listHash = next.listHash;
    bundles = std::move(next.bundles);
    // Comes after the new table is in place, because LoadBundleInline looks the key up in it.
    for (const std::string& key : fetched)
        co_await LoadBundleInline(key, {});
    co_return isWhole;
}

}
