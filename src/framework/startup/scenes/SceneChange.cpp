/*
 * Replaces the open scene by loading first the bundles that the project's hook names and then the
 * scene itself. ChangeScene and ReloadScene both end in LoadScene, which remembers the bundle of
 * the open scene and unloads the one before it only after the new scene has loaded. Progress goes
 * out as messages while the bundles load.
 */
#include "framework/startup/scenes/SceneChange.h"

#include "engine/run/Tasks.h"
#include "engine/tree/assets/Bundles.h"
#include "engine/tree/assets/Scenes.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Game.h"
#include "framework/shell/content/Resource.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectHooks.h"

namespace Qel::Project {

namespace {

// The one that the open scene came from.
std::shared_ptr<Bundle>& CurrentBundle()
{
    static std::shared_ptr<Bundle> bundle;
    return bundle;
}

Task<bool> LoadScene(std::string scene, std::shared_ptr<Bundle> bundle)
{
    // With a bundle, the name serves only for the log; without one, the scene is found by its
    // name.
    const auto loading = bundle ? Scenes::Load(bundle) : Scenes::Load(scene);
    while (!loading->IsDone())
        co_await Tasks::NextFrame();
    if (!loading->ErrorText().empty())
    {
        Log::Error("Scene {0}: {1}", scene, loading->ErrorText());
        // Leaves before CurrentBundle is changed, so it still names the bundle of the last scene
        // that loaded.
        co_return false;
    }
    // A bundle with scenes holds nothing else, so nothing that was taken from it is still in use.
    if (const auto previous = std::exchange(CurrentBundle(), bundle); previous && previous != bundle)
        Bundles::Unload(previous, Bundles::Taken::Destroy);
    co_return true;
}

}

Task<bool> ChangeScene(std::string scene, Json param)
{
    const SystemMessage& ids = SystemMessage::Ids();
    Tell(ids.LoadingScene, 0);
    Game::single->ClearLoop();
    const auto bundles = ProjectHooks::Call<ProjectHooks::OnScene>("OnScene", scene, param);
    // Stays null when the hook names no bundles, and also when none of those loaded holds scenes;
    // LoadScene then goes by name.
    std::shared_ptr<Bundle> bundle;
    if (!bundles.empty())
    {
        bundle = co_await LoadBundle(bundles, [&ids](float progress) { Tell(ids.LoadingScene, progress); });
        Localization::Instance().Update();
    }
    Tell(ids.LoadedScene);
    if (bundles.empty())
        Log::Info("empty load scene{0}", scene);
    else
        Log::Info("list load scene{0}:{1}", scene, bundle ? bundle->Source() : "");
    Log::Info("{0}->{1}", scene, bundle != nullptr);
    co_return co_await LoadScene(scene, bundle);
}

Task<bool> ReloadScene(std::string scene)
{
    Game::single->ClearLoop();
    // Passing the current bundle again makes previous and new equal in LoadScene, so it isn't
    // unloaded.
    return LoadScene(std::move(scene), CurrentBundle());
}

Task<std::shared_ptr<Bundle>> LoadBundle(std::vector<BundleLoad> list, std::function<void(float)> notice)
{
    int32_t total = 0;
    std::shared_ptr<Bundle> withScenes;
    std::vector<Task<>> loads;
    for (const BundleLoad& load : list)
        loads.push_back(Resource::LoadBundle(
            load.Bundle, load.Variant,
            [&, max = -1](int32_t remaining, const std::shared_ptr<Bundle>& bundle) mutable {
                // The first report of each load, recognised by max still being -1, adds its count
                // to the total. For a single load that starts at 4, the total is 4, and a later
                // report of 1 gives (4 - 1) / 4 = 0.75. A first report of 0 adds nothing and skips
                // the division.
                if (max < 0)
                    total += max = remaining;
                if (remaining > 0)
                    notice(float(total - remaining) / float(total));
                else if (bundle && bundle->HoldsScenes())
                    withScenes = bundle;
            },
            load.Namespace));
    // The callbacks hold references to total, withScenes and notice in this coroutine, so it must
    // not end before all the loads have.
    co_await Tasks::All(std::move(loads));
    co_return withScenes;
}

}
