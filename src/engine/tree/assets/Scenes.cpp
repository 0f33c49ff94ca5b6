/*
 * Keeps at most one pending scene request and swaps scenes when CarryOut is called. Load only
 * records the request and hands back its Loading; ReadAhead may parse the file before the swap,
 * otherwise CarryOut parses it itself. The old scene is ended only once the new roots are at hand,
 * so a failed read never leaves the tree half changed.
 */
#include "engine/tree/assets/Scenes.h"

#include "engine/base/Log.h"
#include "engine/base/files/Resources.h"
#include "engine/tree/Endings.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/templates/ObjectFile.h"

namespace {

using Roots = Result<std::vector<std::unique_ptr<SceneObject>>>;

struct Request
{
    std::string name;
    std::shared_ptr<Bundle> bundle; // none for a packaged scene
    std::shared_ptr<Loading> loading = std::make_shared<Loading>();
    // Held by pointer so that a Request stays copyable, as Ask needs: the roots themselves can
    // only be moved.
    std::shared_ptr<Roots> roots = {}; // once they were read
};

struct ScenesState
{
    std::optional<Request> request;
    std::string current;
};

ScenesState& GetScenesState()
{
    static ScenesState state;
    return state;
}

std::shared_ptr<const Loading> Ask(Request request)
{
    if (GetScenesState().request)
        request.loading->Finish("another scene is being loaded");
    else
        GetScenesState().request = request;
    return request.loading;
}

Roots Read(const Request& request)
{
    const auto text = request.bundle ? request.bundle->Find(request.name, AssetKind::Scene)
                                     : Resources::Find(request.name, AssetKind::Scene);
    if (!text)
        return Error{"there is no such scene"};
    return ObjectFile::Read(request.name, *text);
}

}

std::shared_ptr<const Loading> Scenes::Load(std::string_view packagedName)
{
    return Ask({std::string(packagedName), nullptr});
}

std::shared_ptr<const Loading> Scenes::Load(const std::shared_ptr<Bundle>& bundle)
{
    const auto paths = bundle->ScenePaths();
    // A bundle without scenes is not refused here: the empty name goes on to be looked up when the
    // scene is read.
    return Ask({paths.empty() ? std::string() : std::string(paths.front()), bundle});
}

const std::string& Scenes::Current()
{
    return GetScenesState().current;
}

void Scenes::ReadAhead()
{
    if (auto& request = GetScenesState().request)
        request->roots = std::make_shared<Roots>(Read(*request));
}

void Scenes::Forget()
{
    GetScenesState().request.reset();
}

void Scenes::CarryOut()
{
    // Taken out first: the new scene may ask for the next one while it is created.
    const auto request = std::exchange(GetScenesState().request, std::nullopt);
    if (!request)
        return;
    // Roots that were read ahead are moved out instead of parsed again; the request has already
    // left the state, so no later call meets the emptied result.
    Roots roots = request->roots ? std::move(*request->roots) : Read(*request);
    if (!roots)
    {
        Log::Error("The scene \"{0}\" can't be loaded: {1}", request->name, roots.ErrorText());
        return request->loading->Finish(roots.ErrorText());
    }
    ObjectTree::Get().EndScene();
    Endings::EndScene();
    // Set before the roots are placed, so that whatever runs during Place sees the new name in
    // Current().
    GetScenesState().current = request->name;
    for (auto& root : *roots)
        ObjectTree::Get().Place(std::move(root), nullptr);
    request->loading->Finish();
}
