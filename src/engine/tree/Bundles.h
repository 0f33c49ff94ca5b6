#pragma once

#include "engine/base/Hash128.h"
#include "engine/run/Task.h"
#include "engine/tree/Bundle.h"
#include "engine/tree/Loading.h"

#include <functional>
#include <memory>
#include <string>

// The open bundles and those on their way.
namespace Bundles {

class Load : public Loading
{
public:
    // None until it is done, and when it failed.
    const std::shared_ptr<Bundle>& Result() const { return bundle; }

    std::shared_ptr<Bundle> bundle;
};

// From a path, a "file://" URL or a server. A download is kept under its version: the same version is never
// fetched again. Asked for one that is on its way or open, it answers with that.
std::shared_ptr<const Load> Open(const std::string& address, Hash128 version = {});

// Who downloads: hands out the bytes and tells the progress, 0 to 1.
using Fetch = std::function<Task<std::string>(std::string url, std::function<void(float)> progress)>;
void SetFetch(Fetch fetch);

enum class Taken
{
    Keep,   // what was taken from the bundle lives on
    Destroy // each Ref to it reads as none
};
// Takes effect at the end of the frame.
void Unload(const std::shared_ptr<Bundle>& bundle, Taken taken);

// In any open bundle.
Asset* FindAsset(std::string_view fullName, AssetKind kind);

// For the frame loop.
void EndFrame();

}
