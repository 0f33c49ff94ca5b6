/*
 * Asks the scripts' "game.Global" for a hook by name, calls it and copies the listed bundles into
 * BundleLoad values, which Call hands on or drops.
 */
#include "framework/startup/ProjectHooks.h"

#include "framework/scripts/Projects.h"
#include "framework/scripts/ScriptCalls.h"

namespace Qel::ProjectHooks {

std::optional<std::vector<BundleLoad>> CallScript(std::string_view method, const Json& first,
                                                  const Json& second)
{
    const ScriptObject hook =
        ScriptExt::Projects::GetFunction(std::string(mainProject) + ".Global", std::string(method));
    // No value, unlike an empty list, sends Call on to the compiled function of that name.
    if (!hook)
        return std::nullopt;
    const Json listed = ScriptExt::CallGuarded(method, hook, {first, second}).ToJson();
    std::vector<BundleLoad> bundles(listed.Count());
    for (size_t i = 0; i < bundles.size(); i++)
    {
        bundles[i].Bundle = listed[i]["Bundle"].ToText();
        bundles[i].Variant = listed[i]["Variant"].ToText();
        bundles[i].Namespace = listed[i]["Namespace"].ToText();
    }
    return bundles;
}

}
