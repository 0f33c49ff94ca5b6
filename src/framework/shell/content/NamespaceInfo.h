#pragma once

#include "engine/base/codecs/Hash128.h"
#include "engine/base/json/Json.h"
#include "engine/run/Task.h"
#include "engine/tree/assets/Bundle.h"
#include "engine/tree/assets/BundleManifest.h"
#include "engine/tree/assets/Bundles.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Qel {

// Told as a bundle loads: (n, bundle) for each that it needs, n counting down to 1, and at last (0, bundle),
// with none when it failed.
using BundleCallback = std::function<void(int32_t remaining, const std::shared_ptr<Bundle>& bundle)>;
// Told as an update loads: (n, name) for each changed bundle, n counting down to 1, and at last (0, "").
using UpdateCallback = std::function<void(int32_t remaining, const std::string& bundleName)>;

struct BundleInfo
{
    std::string name;     // lower case, without the hash
    std::string fullName; // as the manifest has it
    bool stream = true;   // packaged with the program
    bool download = false;
    std::string version; // of the namespace, when this bundle last changed
    std::vector<std::string> needs = {};
};

struct DownloadInfo
{
    std::string name;
    std::string hash; // the name of the kept file
    std::string version;
};

// A part of the content that is published by itself: its version, its place on the content server, its
// bundles and downloaded files.
class NamespaceInfo
{
public:
    // From its entry in the manifest of namespaces. The content server describes it at home + ".json", and
    // its files are at home too, until an update names another place.
    NamespaceInfo(std::string ns, const Json& entry, std::string home);
    void WriteTo(const Json& entry) const;

    // Reads the list of bundles of the version at hand.
    Task<> InitBundle();
    // Asks the content server what it offers.
    Task<> LoadLastInfo();
    // Takes the version that the server offers, with automatic also all that changed in it. False when
    // something of it did not come. If it must be whole, the version at hand stays then.
    Task<bool> Update(bool automatic, bool mustBeWhole, UpdateCallback callback);
    // By its key, after those that it needs. Who asks for one on its way waits for the same load.
    Task<std::shared_ptr<Bundle>> LoadBundleInline(std::string key, BundleCallback callback);
    // A file of the namespace, from the disk where this version of it was fetched before.
    Task<std::optional<std::string>> Download(std::string name);
    // Deletes the cached copy of such a file.
    void Forget(std::string_view name);

    // The list of bundles and the bundles of the version at hand, without packaged ones.
    std::vector<Bundles::Address> Downloads() const;

    BundleInfo* GetBundleInfo(std::string_view key);
    static std::string GetBundleName(std::string_view bundleName, std::string_view variant);

    std::string GetUrl(std::string_view name) const;
    static std::string GetName(std::string_view bundleName);
    std::string GetStream(std::string_view name) const;

    std::string ns;
    bool loaded = false; // the list of bundles is there
    bool stream = false; // packaged with the program
    std::string version; // a date and time
    std::string url;
    int32_t size = 0;
    // Of the list of bundles, whose name is the same in every version. Empty when the server names none.
    std::string listHash;

    // What the content server offers; none until it has answered.
    std::optional<std::string> lastVersion = {};
    std::string lastUrl = {};
    int32_t lastSize = 0;
    std::string lastListHash = {};

    // What has come of the version that is fetched, in bytes. Its copies share it, see Update.
    std::shared_ptr<int64_t> received = std::make_shared<int64_t>(0);

    std::vector<BundleInfo> bundles = {};
    std::vector<DownloadInfo> files = {};

private:
    struct LoadingBundle
    {
        TaskSource<std::shared_ptr<Bundle>> source = {};
        std::string waitsFor = {}; // the bundle that must come first
    };

    struct BundleList
    {
        std::shared_ptr<Bundle> file;
        std::vector<std::string> changed; // the keys of the bundles that are new or changed
    };

    // A place without a server is one on the content server.
    static std::string Located(std::string_view place);
    Hash128 ListVersion() const;
    Task<std::optional<BundleList>> ReadManifest(std::string address);
    // False when one is missing; then none of them stays open if they must be whole.
    Task<bool> FetchAll(std::vector<std::string> keys, bool mustBeWhole, UpdateCallback callback);
    std::vector<std::string> LoadAllBundleName(const BundleManifest& manifest);
    Task<std::shared_ptr<Bundle>> Fetch(BundleInfo info);
    Task<> LoadBundleDepend(BundleInfo info, BundleCallback callback);
    bool WaitsFor(std::string_view key, std::string_view other) const;

    std::string home;
    std::map<std::string, LoadingBundle, std::less<>> loadingBundles = {};
};

}
