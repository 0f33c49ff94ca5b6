#pragma once

#include "engine/base/json/Json.h"
#include "engine/tree/Classes.h"
#include "framework/startup/scenes/BundleLoad.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What the game adds to the start and to each change of scene: static functions of its class "game.Global",
// found by name, in the script package if that has them. One that is missing does nothing.
namespace Qel::ProjectHooks {

inline constexpr std::string_view mainProject = "game";

// "BaseBundle": for the whole run.
using BaseBundle = std::vector<BundleLoad>();
// "OnScene": the bundles of the scene that is entered.
using OnScene = std::vector<BundleLoad>(const std::string& scene, const Json& param);
// "OnInit", "OnSocial", "OnConnectSuccess", "OnLoginSuccess".
using Notice = void();

// Empty when no script has the hook. A script lists bundles as {Bundle, Variant, Namespace}.
std::optional<std::vector<BundleLoad>> CallScript(std::string_view method, const Json& first = {},
                                                  const Json& second = {});

template <class Signature, class... Args>
auto Call(std::string_view method, const Args&... arguments)
{
    using R = typename std::function<Signature>::result_type;
    if (auto bundles = CallScript(method, arguments...))
        return R(*std::move(bundles));
    const auto hook = Classes::Function<Signature>(std::string(mainProject) + ".Global", method);
    return hook ? hook(arguments...) : R();
}

}
