/*
 * Downloads a package into a file and hands it to the device for installing. Only one download
 * runs at a time: the shared progress pointer is set while it lasts, which Download checks and
 * Process reads. Start, failure and success are also raised as analytics events.
 */
#include "framework/shell/device/AndroidDownload.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Uri.h"
#include "engine/host/Android.h"
#include "engine/host/Device.h"
#include "engine/net/http/Http.h"
#include "framework/shell/device/AnalyticsManager.h"

namespace Qel::AndroidDownload {

namespace {

using Progress = std::shared_ptr<std::atomic<float>>;

Progress& Running()
{
    static Progress progress;
    return progress;
}

// In a folder of their own, so that no address can name a stored file of another kind.
std::string FileFor(const std::string& url)
{
    // The path "/files/game 1.apk" gives "game1.apk".
    const auto uri = Uri::Parse(url);
    std::string name = uri ? uri->path.substr(uri->path.rfind('/') + 1) : "";
    // The cast is needed because isalnum is undefined for negative characters.
    std::erase_if(name, [](char c) {
        return !std::isalnum(static_cast<unsigned char>(c)) && c != '.' && c != '-' && c != '_';
    });
    // Catches an empty name, and also "..", which would lead out of the folder.
    if (name.find_first_not_of('.') == name.npos)
        name = "package";
    return Folders::Data() + "/packages/" + name;
}

}

Task<std::optional<std::string>> Download(std::string url)
{
    if (Running())
        co_return std::nullopt;
    // Nothing is awaited between the check above and this line, so no second call on this thread
    // can slip in.
    const Progress progress = Running() = std::make_shared<std::atomic<float>>(0.0f);
    // The query may hold a token.
    const std::string told = url.substr(0, url.find('?'));
    const std::string file = FileFor(url);

    Log::Info("download: {0}", told);
    AnalyticsManager::Event("downloadAndroidStart", {{"url", told}});
    const auto reply =
        co_await Http::Send({.url = url, .file = file, .mostBytes = int64_t(4) << 30, .progress = progress});
    // Comes before the error is looked at, so that a failed download does not block the next.
    Running().reset();
    if (!reply->error.empty())
    {
        Log::Info("download fail: {0}", told);
        AnalyticsManager::Event("downloadAndroidFail", {{"url", told}});
        co_return std::nullopt;
    }
    Log::Info("download success: {0}", told);
    AnalyticsManager::Event("downloadAndroidSuccess", {{"url", told}});
    co_return file;
}

float Process()
{
    // Falls back to 0 once the download ends, so 0 does not tell waiting from done.
    return Running() ? Running()->load() : 0;
}

void Install(const std::string& path)
{
    Android& android = Android::Get();
    const auto installer = android.CallStatic("com.tavrix.apk.InstallApk", "GetInstance");
    // The system's own way is the fallback when there is no installer object or its call fails.
    if (!installer || !android.Call(*installer, "installApp", {path}))
        Device::InstallPackage(path);
}

}
