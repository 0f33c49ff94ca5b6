/*
 * Decides at start whether the program or its content is due for an update, and carries content
 * updates out. InitApp reads the local manifests, compares them with the copies kept by an earlier
 * start, asks for the latest versions where that is allowed, and sums the result up in a
 * ContentCheck. The app info found on the way stays in one shared state, which the getters at the
 * end read, so they have nothing to tell before InitApp has run. Update and UpdateNamespace then
 * fetch what is offered.
 */
#include "engine/base/Log.h"
#include "engine/base/files/Aside.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/DatePattern.h"
#include "engine/net/http/Http.h"
#include "engine/run/Tasks.h"
#include "framework/core/LogTools.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/content/ContentFiles.h"
#include "framework/shell/content/Resource.h"

#include <algorithm>

namespace Qel::Resource {

namespace {

struct CheckState
{
    // What the last download told, empty before it and after one that failed. The next field comes
    // from the local manifest.
    AppInfo info;
    AppInfo localInfo;
    bool isNewInstall = false;
};

CheckState& GetCheckState()
{
    static CheckState state;
    return state;
}

AppInfo ReadAppInfo(const Json& manifest)
{
    return {.version = manifest["version"].ToText(),
            .iosUrl = manifest["ios"].ToText(),
            .androidUrl = manifest["android"].ToText(),
            .date = manifest["date"].ToText(),
            .androidSize = manifest["androidSize"].ToInt()};
}

// Whether the manifest that an earlier start kept is that of another program.
bool VerifyNewInstall(const Json& kept)
{
    if (kept.IsMissing())
        return true;
    LogTools::Process("Load persistent manifest");
    LogTools::Info("Manifest:{0}", kept);
    // The local info must have been read before this. Any difference counts, not just a later
    // date, so going back to an older build is a new install as well.
    const AppInfo &local = GetCheckState().localInfo, last = ReadAppInfo(kept);
    return last.version != local.version || last.date != local.date;
}

// Whether the kept map of namespaces is missing, or of another date than the packaged one.
bool VerifyNewUpdate(const Json& kept, const Json& packaged)
{
    if (kept.IsMissing())
        return true;
    LogTools::Process("Load persistent manifest namespace");
    LogTools::Info("Manifest Namespace:{0}", kept);
    // The date of the main namespace alone decides for the whole map.
    const auto dateOf = [](const Json& map) { return map[MainNamespace()]["date"].ToText(); };
    LogTools::Process("Persistent {0}=> local {1}", dateOf(kept), dateOf(packaged));
    return dateOf(kept) != dateOf(packaged);
}

// Each namespace goes on with the last version that it took whole, unless the packaged one is newer.
void Resume(const Json& manifest, const Json& kept)
{
    for (size_t i = 0; i < kept.Count(); i++)
    {
        const auto keptDate = DatePattern::Read(kept.At(i)["version"].ToText());
        const auto packagedDate = DatePattern::Read(manifest[kept.NameAt(i)]["version"].ToText());
        // On equal dates the kept entry wins, and also when the packaged one has no readable date,
        // as for a namespace that the package does not list. A kept entry without a readable date
        // is passed over.
        if (keptDate && (!packagedDate || *keptDate >= *packagedDate))
            manifest.Set(kept.NameAt(i), kept.At(i));
    }
}

// Must run before LoadLocalNamespaceInfo. On a new install it forgets the kept map of namespaces,
// which makes VerifyNewUpdate answer true there, so that the packaged map replaces it.
Task<> LoadLocalAppInfo()
{
    Aside::ClearLeftovers(Folders::Data());
    LogTools::Process("Load LocalAppInfo");
    if (const std::string& name = Settings().Manifest; !name.empty())
    {
        LogTools::Info("Local manifest:{0}", ContentFiles::Join(Folders::Data(), name));
        const Json manifest = ContentFiles::LoadManifest(name);
        // Set before the check below, which compares the kept manifest with it.
        GetCheckState().localInfo = ReadAppInfo(manifest);
        if (VerifyNewInstall(ContentFiles::ReadKept(name)))
        {
            LogTools::Process("New install, update manifest:{0}", manifest);
            GetCheckState().isNewInstall = true;
            // Delete first, so a crash here repeats the install step.
            ContentFiles::Forget(Settings().NamespaceManifest);
            ContentFiles::Keep(name, manifest);
        }
    }
    co_await Tasks::NextFrame();
}

Task<> LoadLocalNamespaceInfo()
{
    // Without a manifest name, SetNamespaces still gets an object, only an empty one.
    Json manifest = Json::Object();
    if (const std::string& name = Settings().NamespaceManifest; !name.empty())
    {
        LogTools::Process("Local namespace manifest:{0}", ContentFiles::Join(Folders::Data(), name));
        manifest = ContentFiles::LoadManifest(name);
        if (const Json kept = ContentFiles::ReadKept(name); VerifyNewUpdate(kept, manifest))
        {
            ContentFiles::Keep(name, manifest);
            LogTools::Process("Copy to Persistent:{0}", manifest);
        }
        else
            Resume(manifest, kept);
    }
    SetNamespaces(manifest);
    co_await Tasks::NextFrame();
}

Task<> LoadLastAppInfo()
{
    // Emptied first, so that after a failed request nothing of an earlier answer is left to
    // compare with.
    GetCheckState().info = {};
    const std::string url = ContentFiles::Join(Settings().AppInfoPath, Settings().Manifest);
    LogTools::Process("Download app info:{0}", url);
    const auto reply = co_await Http::Send(HttpRequest::ForText(url));
    const Json manifest = Json::ParseOrMissing(reply->bytes);
    LogTools::Info("app info:{0}", manifest);
    if (reply->error.empty())
        GetCheckState().info = ReadAppInfo(manifest);
    else
        Log::Error("{0}: {1}", url, reply->error);
}

// Tells an unreadable date, which is an error, from a date that is not later, which is false.
// Equal dates give false.
Result<bool> IsLater(std::string_view what, const std::string& last, const std::string& current)
{
    const auto lastDate = DatePattern::Read(last);
    const auto currentDate = DatePattern::Read(current);
    // The error is that of the date which could not be read, and that of the last one when neither
    // could.
    if (!lastDate || !currentDate)
        return Error{Format("{0} Date: {1}", what, (lastDate ? currentDate : lastDate).ErrorText())};
    const bool isLater = *lastDate > *currentDate;
    LogTools::Info("{0} Date: {1} {2} -> {3}", what, last, current, isLater);
    return isLater;
}

// After a release was taken back, what a player lacks of it comes no more.
bool LacksSome(const NamespaceInfo& info)
{
    // A negative size stands for a download that is not kept. Namespaces that stream never count
    // as lacking something.
    const auto isMissing = [](const auto& download) { return Bundles::KeptSize(download) < 0; };
    return !info.stream && std::ranges::any_of(info.Downloads(), isMissing);
}

bool IsUpdateOffered(const NamespaceInfo& info)
{
    // Without an answer from the server, or with the same version, there is nothing to offer and
    // the dates are not read.
    if (!info.lastVersion || info.lastVersion == info.version)
        return false;
    const auto isLater = IsLater("Main Bundle", *info.lastVersion, info.version);
    if (!isLater)
        Log::Error(isLater.ErrorText());
    // The first test asks whether the dates could be read, the second for the answer itself. A
    // version that differs but is older is offered only while some download is missing; with all
    // of them there, the player stays on the newer one.
    return isLater && (*isLater || LacksSome(info));
}

ContentCheck Failed(const std::string& error)
{
    Log::Write(Log::Severity::Exception, error);
    return {.success = false};
}

}

// The steps build on each other: local manifests, then the program, then the content. A due
// program update returns before any bundle is opened, since the content is checked again at the
// next start. A date that can't be read ends the check as failed.
Task<ContentCheck> InitApp()
{
    // From here on the downloaded texts are found too.
    Localization::Instance().SetLoader([](const std::string& name) -> std::optional<std::string> {
        const auto text = LoadText(name);
        return text ? std::optional(std::string(*text)) : std::nullopt;
    });
    co_await LoadLocalAppInfo();
    co_await LoadLocalNamespaceInfo();
    // Looked up only now, as the step above sets the namespaces.
    NamespaceInfo& main = GetNamespace("");
    if (CanUpdateApp())
    {
        co_await LoadLastAppInfo();
        const AppInfo &last = GetAppInfo(), &local = GetLocalAppInfo();
        LogTools::Info("App Version: {0} {1} -> {2}", local.version, last.version,
                       local.version != last.version);
        // The dates matter only when the versions differ. A different version with an earlier or
        // equal date is no update, and the check goes on with the content.
        if (local.version != last.version)
        {
            const auto isLater = IsLater("App", last.date, local.date);
            if (!isLater)
                co_return Failed(isLater.ErrorText());
            if (*isLater)
            {
                LogTools::Info("App update:{0}->{1}", local.version, last.version);
                co_return ContentCheck{.app = true};
            }
        }
    }
    if (AssetBundleStatus())
        co_await main.InitBundle();
    if (CanUpdateNamespace())
        co_await main.LoadLastInfo();
    // An answer that names no version is a failure, unlike none at all.
    if (main.lastVersion && main.lastVersion != main.version)
    {
        // The same rule as in IsUpdateOffered, except that an unreadable date fails the whole
        // check here, while there it is logged and the update is not offered.
        const auto isLater = IsLater("Main Bundle", *main.lastVersion, main.version);
        if (!isLater)
            co_return Failed(isLater.ErrorText());
        if (*isLater || LacksSome(main))
        {
            LogTools::Info("Main Bundle update:{0}->{1}", main.version, *main.lastVersion);
            co_return ContentCheck{.resource = true};
        }
    }
    // Not while an update is due: it goes on with what an interrupted one has fetched.
    if (main.lastVersion && main.loaded)
        ClearOldBundles();
    co_return ContentCheck();
}

Task<> Update(UpdateCallback callback)
{
    // Not a coroutine itself: the task of UpdateNamespace is handed straight to the caller.
    LogTools::Process("Update MainNamespace");
    return UpdateNamespace(MainNamespace(), Settings().Auto, std::move(callback));
}

Task<> UpdateNamespace(std::string ns, bool automatic, UpdateCallback callback)
{
    NamespaceInfo& info = GetNamespace(ns);
    // InitApp may have asked for the last version already, and then it is not asked for again.
    if (CanUpdateNamespace() && !info.lastVersion)
        co_await info.LoadLastInfo();
    if (IsUpdateOffered(info))
    {
        // A copy, because LoadLastInfo below may put another version in its place.
        const auto offered = info.lastVersion;
        // At most two attempts are made. If "A" was offered and the second look finds "B", the
        // update is tried again even with an older version loaded and complete.
        if (!co_await info.Update(automatic, true, callback))
        {
            // What did not come may be gone since a newer release.
            co_await info.LoadLastInfo();
            // With nothing older to stay with, what is missing is asked for again when it is needed.
            if (IsUpdateOffered(info) && (!info.loaded || LacksSome(info) || info.lastVersion != offered))
                co_await info.Update(automatic, info.loaded, callback);
        }
        UpdateNamespaceInfo(info);
    }
    // Reached with or without an update, and after a failed one too, so the callback can take this
    // call as the end.
    RunGuarded("content update", callback, 0, "");
}

// The reference leads into the shared state, so a later LoadLastAppInfo changes what its holder
// sees.
const AppInfo& GetAppInfo()
{
    return GetCheckState().info;
}

const AppInfo& GetLocalAppInfo()
{
    return GetCheckState().localInfo;
}

bool IsNewInstall()
{
    return GetCheckState().isNewInstall;
}

}
