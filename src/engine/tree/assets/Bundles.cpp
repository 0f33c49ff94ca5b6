/*
 * Opens bundles from local files or a server and follows them until they are unloaded. Open shares
 * a load that is running or still open, or starts Begin, which opens a local pack or awaits
 * FromServer; that one prefers a cached file and otherwise downloads and stores. Reading, hashing
 * and storing for downloads run on workers, which get their values as arguments and don't touch
 * the shared state. Unload closes a bundle and either keeps its assets or leaves them to EndFrame
 * to destroy.
 */
#include "engine/tree/assets/Bundles.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/Uri.h"
#include "engine/net/http/Http.h"
#include "engine/run/Workers.h"

#include <set>
#include <tuple>
#include <vector>

namespace {

// Address and version together identify a load, so one address may be open in two versions.
struct Known
{
    std::string address;
    Hash128 version;
    std::shared_ptr<Bundles::Load> load;
};

struct BundlesState
{
    std::vector<Known> known;
    std::vector<std::shared_ptr<Bundle>> kept;     // closed, with what was taken from them
    std::vector<std::shared_ptr<Bundle>> emptying; // at the end of the frame
};

BundlesState& GetBundlesState()
{
    // Never destroyed: a program may end with bundles open.
    static auto& state = *new BundlesState;
    return state;
}

std::string CacheFolder()
{
    return Folders::Data() + "/bundles/";
}

// Without the query, which may hold a token: the only form for errors.
std::string PlainAddress(std::string_view address)
{
    return std::string(address.substr(0, address.find_first_of("?#")));
}

// All zero when the name tells none.
Hash128 ContentHash(std::string_view address)
{
    const std::string plain = PlainAddress(address);
    // For "packs/ui_HASH?x=1" the query goes first and HASH is what remains after the last "_".
    // Without a "_", rfind gives npos, which plus one is 0, so the whole address is tried.
    return Hash128::FromText(std::string_view(plain).substr(plain.rfind('_') + 1));
}

// Turns a failed result into an exception, which passes through the awaiting coroutines to the
// catch in Begin.
std::shared_ptr<const Pack> Checked(Result<std::shared_ptr<const Pack>> pack)
{
    if (!pack)
        throw std::runtime_error(pack.ErrorText());
    return *pack;
}

// Off the main thread: checking and writing a large bundle takes longer than a frame.
std::shared_ptr<const Pack> Store(const std::string& path, const HttpReply& reply, Hash128 content)
{
    const std::string source = PlainAddress(reply.url);
    // An all-zero content hash means there is nothing to compare with, so the check is skipped.
    if (content != Hash128() && content != Hash128::Of(reply.bytes))
        throw std::runtime_error(source + " has other content than its name tells");
    const auto inMemory = Checked(Pack::FromBytes(reply.bytes, source));
    if (path.empty())
        return inMemory;
    // A full disk costs no more than the next download.
    const auto written = Files::Write(path, reply.bytes, Files::Durable::Yes);
    if (!written)
        Log::Error(written.ErrorText());
    return written ? Checked(Pack::Open(path)) : inMemory;
}

// Empty for a download without a version, which is not kept.
std::string CachePath(const Uri& uri, Hash128 version)
{
    // A hash in the name wins over the version the caller gave.
    if (const Hash128 content = ContentHash(uri.text); content != Hash128())
        version = content;
    const std::string name = uri.path.substr(uri.path.rfind('/') + 1);
    return version == Hash128() ? "" : CacheFolder() + Files::SafeName(name) + "-" + version.ToText();
}

// Null when the file is damaged, so that it is fetched again.
std::shared_ptr<const Pack> OpenCached(const std::string& path, Hash128 content)
{
    // With a content hash the whole file is read and compared; without one, a file counts as
    // damaged only if the pack doesn't open.
    if (content != Hash128())
        if (const auto bytes = Files::Read(path); !bytes || Hash128::Of(*bytes) != content)
            return nullptr;
    const auto pack = Pack::Open(path);
    return pack ? *pack : nullptr;
}

// The parameters are taken by value because the coroutine outlives the caller's variables once it
// suspends.
Task<std::shared_ptr<const Pack>> FromServer(std::shared_ptr<Bundles::Load> load, Uri uri, Hash128 version)
{
    const std::string cached = CachePath(uri, version);
    const Hash128 content = ContentHash(uri.text);
    if (Files::Exists(cached))
        if (auto pack = co_await Workers::Run([cached, content] { return OpenCached(cached, content); }))
            co_return pack;
    const auto reply =
        co_await Http::Send({.url = uri.text, .progress = load->ShareProgress(), .received = load->received});
    if (!reply->error.empty())
        throw std::runtime_error(PlainAddress(uri.text) + ": " + reply->error);
    co_return co_await Workers::Run([cached, reply, content] { return Store(cached, *reply, content); });
}

Task<> Begin(std::shared_ptr<Bundles::Load> load, std::string address, Hash128 version)
{
    try
    {
        std::shared_ptr<const Pack> pack;
        const auto uri = Uri::Parse(address);
        // A plain path such as "data/ui" has no scheme and is opened as it stands. A "file"
        // address is unescaped first, so "my%20ui" becomes "my ui". Any other scheme is
        // downloaded.
        if (!uri || uri->scheme.empty())
            pack = Checked(Pack::Open(address));
        else if (uri->scheme == "file")
            pack = Checked(Pack::Open(Uri::Unescape(uri->path)));
        else
            pack = co_await FromServer(load, *uri, version);
        // The bundle is set before Finish, so that whoever sees the load as done also finds its
        // bundle.
        load->bundle = std::make_shared<Bundle>(std::move(pack));
        load->Finish();
    }
    catch (const std::exception& failure)
    {
        // The task is detached and nobody awaits it, so a failure can reach the caller only
        // through the load.
        load->Finish(failure.what());
    }
}

}

std::shared_ptr<const Bundles::Load> Bundles::Open(const std::string& address, Hash128 version)
{
    // The same choice as in CachePath: calls that differ just in a version the name overrules
    // share one load.
    if (const Hash128 content = ContentHash(address); content != Hash128())
        version = content;
    auto& known = GetBundlesState().known;
    // Failed loads and closed bundles are forgotten, so opening their address again starts anew. A
    // load still running stays and is shared.
    std::erase_if(known, [](const Known& entry) {
        return entry.load->IsDone() && !(entry.load->bundle && entry.load->bundle->IsOpen());
    });
    for (const Known& entry : known)
        if (entry.address == address && entry.version == version)
            return entry.load;
    const auto load = std::make_shared<Load>();
    known.push_back({address, version, load});
    Begin(load, address, version).Detach();
    return load;
}

void Bundles::Discard(const std::shared_ptr<Bundle>& bundle)
{
    Unload(bundle, Taken::Destroy);
    // Only files in the cache folder are deleted; a bundle opened from another local path keeps
    // its file. This happens even if the bundle was closed before.
    if (bundle->Source().starts_with(CacheFolder()))
        std::ignore = Files::Delete(bundle->Source());
}

int64_t Bundles::KeptSize(const Address& download)
{
    const auto uri = Uri::Parse(download.address);
    // An address that can't be parsed gives -1.
    return uri ? Files::Size(CachePath(*uri, download.version)) : -1;
}

void Bundles::KeepOnly(const std::vector<Address>& wanted)
{
    std::set<std::string> paths;
    for (const Address& one : wanted)
        if (const auto uri = Uri::Parse(one.address))
            paths.insert(CachePath(*uri, one.version));
    for (const std::string& name : Files::List(CacheFolder()))
        if (!paths.contains(CacheFolder() + name))
            std::ignore = Files::Delete(CacheFolder() + name);
}

void Bundles::Unload(const std::shared_ptr<Bundle>& bundle, Taken taken)
{
    // The first unloading decides what happens to the assets; a later call with the other choice
    // changes nothing.
    if (!bundle->IsOpen())
        return;
    bundle->Close();
    (taken == Taken::Keep ? GetBundlesState().kept : GetBundlesState().emptying).push_back(bundle);
}

Asset* Bundles::FindAsset(std::string_view fullName, AssetKind kind)
{
    // Bundles are asked in the order they were opened, and the first that has the asset wins.
    // Closed ones give none.
    for (const Known& entry : GetBundlesState().known)
        if (entry.load->bundle)
            if (Asset* asset = entry.load->bundle->Load(fullName, kind))
                return asset;
    return nullptr;
}

void Bundles::EndFrame()
{
    // The list is taken out before the walk: a bundle unloaded while assets are destroyed goes
    // into the new list and waits for the next call.
    for (const auto& bundle : std::exchange(GetBundlesState().emptying, {}))
        bundle->DestroyAssets();
}
