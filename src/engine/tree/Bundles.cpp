/*
 * Opens packs from a path, a file address or a server and shares one load among those who ask for
 * the same address and version. Open starts Begin, which gets the pack, sets the bundle and
 * finishes the load, or finishes it with an error text. Unload closes a bundle and puts it in one
 * of two lists; EndFrame destroys the assets of those in the emptying one.
 */
#include "engine/tree/Bundles.h"

#include "engine/base/Files.h"
#include "engine/base/Uri.h"
#include "engine/run/Workers.h"

#include <tuple>
#include <vector>

namespace {

struct Known
{
    std::string address;
    Hash128 version;
    std::shared_ptr<Bundles::Load> load;
};

struct State
{
    std::vector<Known> known;
    Bundles::Fetch fetch;
    std::vector<std::shared_ptr<Bundle>> kept;     // closed, with what was taken from them
    std::vector<std::shared_ptr<Bundle>> emptying; // at the end of the frame
};

State& GetState()
{
    // Never destroyed: a program may end with bundles open.
    static auto& state = *new State;
    return state;
}

std::shared_ptr<const Pack> Checked(Result<std::shared_ptr<const Pack>> pack)
{
    if (!pack)
        throw std::runtime_error(pack.ErrorText());
    return *pack;
}

// Off the main thread: writing and checking a large bundle takes longer than a frame.
std::shared_ptr<const Pack> Store(const std::string& path, const std::string& bytes)
{
    if (const auto written = Files::Write(path, bytes); !written)
        throw std::runtime_error(written.ErrorText());
    auto pack = Pack::Open(path);
    if (!pack)
        std::ignore = Files::Delete(path);
    return Checked(std::move(pack));
}

Task<std::shared_ptr<const Pack>> FromServer(std::shared_ptr<Bundles::Load> load, Uri uri, Hash128 version)
{
    // The path /maps/forest.pack gives forest.pack, then the version, so that versions don't share
    // a file. Without a slash, rfind + 1 wraps to 0 and the whole path is the name.
    const std::string cached = Folders::Data() + "/bundles/" +
                               Files::SafeName(uri.path.substr(uri.path.rfind('/') + 1)) + "-" +
                               version.ToText();
    // Without a version the disk is neither read nor written, as nothing would tell an old file
    // from a new one.
    const bool hasVersion = version != Hash128();
    // One that was damaged on the disk is fetched again.
    if (hasVersion)
        if (const auto pack = Pack::Open(cached))
            co_return *pack;

    if (!GetState().fetch)
        throw std::runtime_error("nothing downloads bundles");
    std::string bytes =
        co_await GetState().fetch(uri.text, [load](float share) { load->SetProgress(share); });
    if (!hasVersion)
        co_return Checked(Pack::FromBytes(std::move(bytes), uri.path));
    co_return co_await Workers::Run([cached, bytes = std::move(bytes)] { return Store(cached, bytes); });
}

Task<> Begin(std::shared_ptr<Bundles::Load> load, std::string address, Hash128 version)
{
    try
    {
        std::shared_ptr<const Pack> pack;
        const auto uri = Uri::Parse(address);
        if (!uri || uri->scheme.empty())
            pack = Checked(Pack::Open(address));
        else if (uri->scheme == "file")
            pack = Checked(Pack::Open(Uri::Unescape(uri->path)));
        else
            pack = co_await FromServer(load, *uri, version);
        // Set before Finish, so that a load that is done without a failure has its bundle.
        load->bundle = std::make_shared<Bundle>(std::move(pack));
        load->Finish();
    }
    catch (const std::exception& failure)
    {
        // A failure ends here as text in the load, so nobody needs to await the task.
        load->Finish(failure.what());
    }
}

}

std::shared_ptr<const Bundles::Load> Bundles::Open(const std::string& address, Hash128 version)
{
    auto& known = GetState().known;
    // Failed loads and closed bundles go, so asking again starts afresh; a load still under way
    // stays and is shared.
    std::erase_if(known, [](const Known& entry) {
        return entry.load->IsDone() && !(entry.load->bundle && entry.load->bundle->IsOpen());
    });
    for (const Known& entry : known)
        if (entry.address == address && entry.version == version)
            return entry.load;
    const auto load = std::make_shared<Load>();
    known.push_back({address, version, load});
    // Runs at once up to its first wait: a local pack is loaded, or has failed, before Open
    // returns.
    Begin(load, address, version).Detach();
    return load;
}

void Bundles::SetFetch(Fetch fetch)
{
    GetState().fetch = std::move(fetch);
}

void Bundles::Unload(const std::shared_ptr<Bundle>& bundle, Taken taken)
{
    if (!bundle->IsOpen())
        return;
    bundle->Close();
    (taken == Taken::Keep ? GetState().kept : GetState().emptying).push_back(bundle);
}

Asset* Bundles::FindAsset(std::string_view fullName, AssetKind kind)
{
    for (const Known& entry : GetState().known)
        if (entry.load->bundle)
            if (Asset* asset = entry.load->bundle->Load(fullName, kind))
                return asset;
    return nullptr;
}

void Bundles::EndFrame()
{
    // The list is swapped out first: what is unloaded during the destruction waits for the next
    // call.
    for (const auto& bundle : std::exchange(GetState().emptying, {}))
        bundle->DestroyAssets();
}
