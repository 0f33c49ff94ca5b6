/*
 * Opens bundles together with those that they need, and fetches single files of a namespace with a
 * cache on the disk. A bundle is first sought among the open ones, then among the loads under way;
 * otherwise its needs are loaded, it is fetched, and it joins the current level. The map
 * loadingBundles ties this together: its entries let later callers join a load and show which load
 * waits for which. Files go through Download, which trusts a cached copy only if its record has
 * the version at hand.
 */
#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Text.h"
#include "engine/net/http/Http.h"
#include "engine/run/Tasks.h"
#include "engine/tree/assets/Bundles.h"
#include "framework/core/LogTools.h"
#include "framework/shell/content/BundleLevels.h"
#include "framework/shell/content/ContentFiles.h"
#include "framework/shell/content/NamespaceInfo.h"
#include "framework/shell/content/Resource.h"

#include <algorithm>

namespace Qel {

namespace {

std::string DownloadFolder()
{
    return Folders::Data() + "/download/";
}

void Tell(const BundleCallback& callback, int32_t remaining, const std::shared_ptr<Bundle>& bundle)
{
    if (callback)
        RunGuarded("bundle progress", callback, remaining, bundle);
}

}

Task<std::shared_ptr<Bundle>> NamespaceInfo::LoadBundleInline(std::string key, BundleCallback callback)
{
    if (auto open = BundleLevels::Find(key))
        co_return open;
    if (const auto load = loadingBundles.find(key); load != loadingBundles.end())
        co_return co_await load->second.source.GetTask();
    const BundleInfo* known = GetBundleInfo(key);
    if (!known)
    {
        LogTools::Warn("Miss Bundle:{0}", key);
        co_return nullptr;
    }
    // A copy, since Update may replace the table during the waits below.
    const BundleInfo info = *known;
    LogTools::Info("Get Bundle:{0}", key);
    // The entry is made before the first wait, so that a second caller finds it. The source is
    // held here because the entry is erased before Finish.
    const TaskSource<std::shared_ptr<Bundle>> source = loadingBundles[key].source;
    co_await LoadBundleDepend(info, callback);
    const auto bundle = co_await Fetch(info);
    if (bundle)
    {
        LogTools::Info("Download Bundle:{0}:{1}", key, info.fullName);
        // Looked up anew, as the table may have been replaced meanwhile.
        if (BundleInfo* current = GetBundleInfo(key))
            current->download = true;
        const bool hasFolder = !ns.empty() && Resource::NamespaceStatus();
        // The key "common" in the namespace "Shop" gives "bundle/shop/common/", or
        // "bundle/common/" when namespaces are off.
        BundleLevels::Add(key, bundle, "bundle/" + (hasFolder ? Text::Lower(ns) + "/" : "") + key + "/");
        LogTools::Info("Loaded Bundle:{0}", key);
    }
    // Erased before Finish, so that whoever goes on after a failed load can start a new one
    // instead of finding the old.
    loadingBundles.erase(key);
    source.Finish(bundle);
    co_return bundle;
}

// Loads the needs one after the other. One that is skipped or fails doesn't stop the rest, nor the
// bundle that needs them.
Task<> NamespaceInfo::LoadBundleDepend(BundleInfo info, BundleCallback callback)
{
    auto remaining = int32_t(info.needs.size());
    LogTools::Info("Load Bundle Dependencies:{0}=>{1}", info.name, remaining);
    for (const std::string& name : info.needs)
    {
        // Counts the skipped ones too: of three needs with the second already open, the callback
        // hears 3 and 1.
        const int32_t left = remaining--;
        if (BundleLevels::Find(name))
            LogTools::Warn("Already Bundle:{0}", name);
        else if (WaitsFor(name, info.name))
            LogTools::Warn("Depend Bundle:{0}", name);
        else
        {
            // Set only while the wait lasts, so that WaitsFor follows waits that are really going
            // on.
            loadingBundles[info.name].waitsFor = name;
            const auto bundle = co_await LoadBundleInline(name, {});
            loadingBundles[info.name].waitsFor.clear();
            if (bundle)
                Tell(callback, left, bundle);
        }
    }
}

// Whether the load of the one goes on only after that of the other, directly or through more of them.
bool NamespaceInfo::WaitsFor(std::string_view key, std::string_view other) const
{
    // Say "a" and "b" need each other. "a" waits for "b", and the load of "b" asks WaitsFor("a",
    // "b"): the step from "a" leads to "b", so the answer is true and "b" goes on without "a".
    // Otherwise both would wait forever. As no wait that closes a ring is begun, the chain has an
    // end.
    while (key != other)
    {
        const auto load = loadingBundles.find(key);
        if (load == loadingBundles.end())
            return false;
        key = load->second.waitsFor;
    }
    return true;
}

Task<std::shared_ptr<Bundle>> NamespaceInfo::Fetch(BundleInfo info)
{
    const std::string name = GetName(info.fullName);
    int64_t kept = 0;
    // Summed before the load is opened, so that its own bytes are not counted twice: 300 kept and
    // 50 of this load make 350. A negative size counts as 0.
    for (const Bundles::Address& download : Downloads())
        kept += std::max<int64_t>(Bundles::KeptSize(download), 0);
    const auto load = Bundles::Open(info.stream ? GetStream(name) : GetUrl(name), Hash128::Of(info.version));
    while (!load->IsDone())
    {
        co_await Tasks::NextFrame();
        *received = kept + *load->received;
        if (!load->IsDone())
            LogTools::NotAnError("Download Bundle:{0}->{1}", info.name, load->Progress());
    }
    if (!load->Result())
    {
        LogTools::Error("Error Bundle:{0}", info.name);
        Log::Error(load->ErrorText());
    }
    co_return load->Result();
}

Task<> NamespaceInfo::LoadLastInfo()
{
    const std::string address = home + ".json";
    LogTools::Process("Download Bundle info:{0}", address);
    const auto reply = co_await Http::Send(HttpRequest::ForText(address));
    // After an error the last offer stays as it was, or none if there was none.
    if (!reply->error.empty())
    {
        Log::Error("{0}: {1}", address, reply->error);
        co_return;
    }
    const Json offer = Json::ParseOrMissing(reply->bytes);
    LogTools::Info("{0} Namespace info:{1}", ns, offer);
    lastVersion = offer["version"].ToText();
    lastUrl = Located(offer["url"].ToText());
    lastListHash = offer["listHash"].ToText();
    // The offered hash fits the list at hand only if the versions are equal. A packaged namespace
    // keeps the hash it had.
    if (lastVersion == version && !stream)
        listHash = lastListHash;
    lastSize = offer["androidSize"].ToInt();
}

// Drops the record in memory only; Resource::UpdateNamespaceInfo is what writes it to the disk.
void NamespaceInfo::Forget(std::string_view name)
{
    const auto file = std::ranges::find(files, name, &DownloadInfo::name);
    if (file == files.end())
        return;
    std::ignore = Files::Delete(DownloadFolder() + Files::SafeName(file->hash));
    files.erase(file);
}

Task<std::optional<std::string>> NamespaceInfo::Download(std::string name)
{
    if (stream)
    {
        const std::string path = GetStream(name);
        LogTools::Info("Download From Stream({0}):{1}", ns, path);
        const auto bytes = Files::Read(path);
        co_return bytes ? std::optional(*bytes) : std::nullopt;
    }
    const std::string folder = DownloadFolder();
    if (const auto file = std::ranges::find(files, name, &DownloadInfo::name); file != files.end())
    {
        const std::string path = folder + Files::SafeName(file->hash);
        if (const auto bytes = Files::Read(path); bytes && file->version == version)
        {
            LogTools::Info("Download file in cache({0}):{1}", ns, path);
            co_return *bytes;
        }
        LogTools::Info("Download file clear cache({0}):{1}", ns, path);
        Forget(name);
    }
    // The version is noted before the wait. If an update changes it meanwhile, the record carries
    // the old one, and the next call fetches the file again.
    const std::string address = GetUrl(name), fetched = version;
    LogTools::Info("Download({0}):{1}", ns, address);
    const auto reply = co_await Http::Send({.url = address});
    if (!reply->error.empty())
    {
        Log::Error("{0}: {1}", address, reply->error);
        co_return std::nullopt;
    }
    const std::string hash = Hash128::Of(ns + "/" + name + "/" + fetched).ToText();
    // When writing fails, the caller still gets the bytes, but no record is made, so the next call
    // fetches them again.
    if (const auto written = Files::Write(folder + hash, reply->bytes, Files::Durable::Yes); !written)
        Log::Error(written.ErrorText());
    else
    {
        // Another call for the same file may have finished during the wait; its record goes, so
        // that each name has one.
        std::erase_if(files, [&](const DownloadInfo& file) { return file.name == name; });
        files.push_back({name, hash, fetched});
        LogTools::Info("Download file save cache({0}):{1}", ns, folder + hash);
    }
    co_return reply->bytes;
}

}
