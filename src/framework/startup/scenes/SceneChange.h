#pragma once

#include "engine/base/json/Json.h"
#include "engine/run/Task.h"
#include "engine/tree/assets/Bundle.h"
#include "framework/startup/scenes/BundleLoad.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

// How one scene takes the place of another. Main thread.
namespace Qel::Project {

// With its bundles, told to the current page. False when the scene can't be had: the old one stays open, but
// without its bundles.
Task<bool> ChangeScene(std::string scene, Json param);
// The open scene again, as it was at first.
Task<bool> ReloadScene(std::string scene);

// All at the same time; the notice hears which part is there. Hands out the one with scenes, if any.
Task<std::shared_ptr<Bundle>> LoadBundle(std::vector<BundleLoad> list, std::function<void(float)> notice);

}
