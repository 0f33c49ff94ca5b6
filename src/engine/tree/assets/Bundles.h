#pragma once

#include "engine/base/Clock.h"
#include "engine/base/codecs/Hash128.h"
#include "engine/tree/assets/Bundle.h"
#include "engine/tree/assets/Loading.h"

#include <memory>
#include <string>
#include <vector>

// The open bundles and those on their way.
namespace Bundles {

class Load : public Loading
{
public:
    // None until it is done, and when it failed.
    const std::shared_ptr<Bundle>& Result() const { return bundle; }

    std::shared_ptr<Bundle> bundle;
    const double begun = Clock::RealTime();
    const std::shared_ptr<std::atomic<int64_t>> received = std::make_shared<std::atomic<int64_t>>(0);
};

// From a path, a "file://" URL or a server. A download is kept under its version: the same version is never
// fetched again. One whose name ends with "_" and the hash of its content has that as its version, and other
// content is refused. Asked for one that is on its way or open, it answers with that.
std::shared_ptr<const Load> Open(const std::string& address, Hash128 version = {});
// For one that turns out not to be what it was asked for as: closed, and fetched again the next time.
void Discard(const std::shared_ptr<Bundle>& bundle);

struct Address
{
    std::string address;
    Hash128 version;
};
// In bytes; -1 when the disk does not have it.
int64_t KeptSize(const Address& download);
// Deletes all other downloads from the disk.
void KeepOnly(const std::vector<Address>& wanted);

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
